#pragma once
// The one screen of "Leagues_Scene": it decides which container shows (no club, one's club, or the
// standings), turns news into messages, asks the server when it is time, and opens the scene's
// windows for everything in it:
//
//   LeaguesUIMainManager::Instance()->ShowGuildInfoPopup(club->ServerId);
//
// To come in on a certain tab, or with something to do there, set the two class-wide values before
// LeaguesManager::OpenClubScene.
#include <functional>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/leagues/model/Guild.h"

struct LeagueEvent;
class LeaguesDataController;
class LeaguesUIEventDetails;
class LeaguesUIEventRewardsPopup;
class LeaguesUIHasGuildContainer;
class LeaguesUIHelpPopup;
class LeaguesUIMessagePopup;
class LeaguesUIRemovePlayerConfirmDialog;
class LeaguesUISeasonRewards;
class LeaguesUITierViewStandalone;

class LeaguesUIMainManager : public SceneSingleton<LeaguesUIMainManager> {
 public:
  static void Describe(ClassTable<LeaguesUIMainManager>& t);
  static inline int tabIndexFromOtherScene = -1;  // of one's club
  static inline std::function<void()> DoOnStart;  // once

  Ref<Object> headerUI, noGuildContainer, guildStandingsTiersContainer;
  Ref<LeaguesUIHasGuildContainer> hasGuildContainer;
  Ref<Object> collectCoinsPos;  // where the purse hangs while coins fly

  // --- the containers
  void OnDataUpdate();  // notices what has changed while the player was away
  void ResetRefreshTime();
  void TellOfNextFailure() { hasToldOfFailure = false; }
  void OnGuildJoinSuccess();
  void ToggleGuildStandingsTearsConainer();

  // --- the windows
  Ref<LeaguesUITierViewStandalone> tiersViewStandalone;
  Ref<LeaguesUIHelpPopup> helpPopup;
  Ref<Object> contributePopup, loadingPopup;
  Ref<LeaguesUIMessagePopup> messagePopup;
  Ref<LeaguesUISeasonRewards> seasonRewardsPopup;
  Ref<LeaguesUIEventDetails> eventDetailsPopup;
  Ref<LeaguesUIEventRewardsPopup> eventRewardsPopup;
  Ref<LeaguesUIRemovePlayerConfirmDialog> removePlayerPopup;

  void ShowTiersViewStandalone(int tier);
  void ShowGuildInfoPopup(int guildId);
  void OnInfoButtonClicked(int helpTab);
  void OnShowContributePopup();
  void ShowLeagueEventDetails(const LeagueEvent* event);
  void ShowRemovePlayerConfirmDialog(const GuildMemberRef& member);
  void ShowPlayerProfile(int serverId);
  void ToggleLoadingPopup(bool state);  // while a list fills, or a machine is fetched
  void ShowBank();

  void OnStart() override;
  void OnFrame() override;

 private:
  void TellOfMembership(LeaguesDataController& data);
  void ShowNextReward();
  void ShowContainers();
  void ShowMessage(const std::string& message);
  void OnError_Null_Response();
  void UpdatePurse();

  bool showingStandings = false;
  bool owesFirstClubPrize = false;
  bool hasToldOfFailure = false;  // that the server can't be reached
  Decimal creditsShown;
  double nextRefresh = 0, nextSlowRefresh = 0;  // seconds since the app's start
};
