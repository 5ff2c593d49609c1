#pragma once
// The plain words of the leagues: messages, errors, what is being waited for, and the rules.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/leagues/requests/LeaguesServerController.h"
#include "runtime/scene/Component.h"

class Label;
class LeaguesUITabManager;

class LeaguesUIMessagePopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIMessagePopup>& t);
  void ShowMessage(const std::string& message);
};

// Closes by itself at a notice, if it is told to wait for one of the four that it knows:
// OnDataUpdate, OnMyProfileUpdate, OnMyGuildUpdate or OnGuildMembersUpdate.
class LeaguesUIErrorPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIErrorPopup>& t);

  void ShowError(const std::string& message, const std::string& title,
                 LeaguesNotifyType waitFor = LeaguesNotifyType::IGNORE);
  void HideAndReset();  // also while it waits in the queue: it is passed over then

  void OnStart() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  template <LeaguesNotifyType notice>
  void Heard() {
    if (waitForNotificationtype == notice) HideAndReset();
  }

  LeaguesNotifyType waitForNotificationtype = LeaguesNotifyType::IGNORE;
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
