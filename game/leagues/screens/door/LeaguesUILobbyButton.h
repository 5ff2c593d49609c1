#pragma once
// The way into the leagues, in the lobby and beside the reels. Its label says where the player
// stands with them, which others may ask too. Beside the reels it also shows the power play, a
// reward that waits for this machine's event, and once that the season is over.
#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

NAMED_ENUM(LeaguesButtonState, no_internet, never_in_club, not_in_club, has_reward, club_member,
           no_initial_response)

class LeaguesUILobbyButton : public Component {
 public:
  static void Describe(ClassTable<LeaguesUILobbyButton>& t);
  static LeaguesButtonState DetermineState();

  Ref<Object> button;  // what is seen; off until the player has reached the leagues
  Ref<Label> statusLabel;
  Ref<Sprite> crest;  // the club's, once there is one; these may be missing:
  Ref<Object> rewardsAvailableNotifier, seasonOverTooltip;
  Ref<Label> powerPlayMultiplier;
  bool ignoreNewcomerOpen = false;  // a newcomer is let in without the promotion

  void OnClick();
  void UpdateStatusLabel();

  void OnCreated() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDisabled() override { isFlashingMessage = false; }

 private:
  void OnDataUpdate();
  void UpdatePowerPlayMultiplier();
  void HideSeasonOverTip() { seasonOverTooltip->SetActive(false); }
  bool ShowIfOpen();
  void ShowCrest();
  Routine TellOfSeasonsEnd();
  void Enter(bool reachable);
  static void SetLeaguesEntryPoint();

  bool isFlashingMessage = false;  // the news of the season's end has the label
  bool hasShownSeasonOverTip = false;
  double nextRefresh = 30;
};

// The badge of the lobby's button: a first club to join, an event to finish, or news in the chat.
class LeaguesUILobbyNotif : public Component {
 public:
  static void Describe(ClassTable<LeaguesUILobbyNotif>& t);
  Ref<Object> notifObject;

  static bool HasNeverJoined();
  static bool HasIncompleteEvent();
  static bool HasUnreadChat();

  void OnStart() override;
  void OnEnabled() override { OnDataUpdate(); }

 private:
  void OnDataUpdate();
};
