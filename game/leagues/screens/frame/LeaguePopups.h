#pragma once
// The plain words of the leagues: messages, errors, what is being waited for, and the rules.
#include <optional>
#include <string>

#include "core/ClassTableFwd.h"
#include "game/leagues/requests/LeaguesServerController.h"
#include "runtime/scene/Component.h"

class Label;
class LeaguesUITabManager;
struct Notification;

class LeaguesUIMessagePopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIMessagePopup>& t);
  void ShowMessage(const std::string& message);
};

// Closes by itself at a notice, if it is told to wait for one of the four that it hears:
// kLeaguesDataUpdate, kMyProfileUpdate, kMyGuildUpdate or kGuildMembersUpdate.
class LeaguesUIErrorPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIErrorPopup>& t);

  void ShowError(const std::string& message, const std::string& title,
                 std::optional<LeaguesNotifyType> waitFor = {});
  void HideAndReset();  // also while it waits in the queue: it is passed over then

  void OnStart() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Hear(const Notification& notice);

  std::optional<LeaguesNotifyType> waitForNotificationtype;
  bool isWanted_ = false;
};

// "Joining Club. Please Wait...", which an error replaces.
class LeaguesUIWaitMessagePopup : public LeaguesUIErrorPopup {
 public:
  static void Describe(ClassTable<LeaguesUIWaitMessagePopup>& t);
  void OnStart() override;
};

class LeaguesUIHelpPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIHelpPopup>& t);
  Ref<LeaguesUITabManager> helpTabManager;
  void SelectTab(int index);
};

// How points are earned, in numbers that depend on the player's.
class LeaguesUIHelpPopupLeaguesTab4 : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIHelpPopupLeaguesTab4>& t);
  Ref<Label> labelText;
  void OnEnabled() override;
};
