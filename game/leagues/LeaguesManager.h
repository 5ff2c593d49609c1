#pragma once
// The leagues: clubs of players that compete in weekly seasons. This is their facade, on the
// persistent root. It keeps in touch with the server, turns winnings into points, and decides when
// a window is due.
//
//   DAO()           what is known, and all that a screen may ask of the server
//   EVENTS_API()    the club's events and their uncollected rewards
//   PowerPlay       LeaguesEconomy has the numbers, LeaguesNotices.h what to redraw at
//
// Where the feature is locked for good there is no manager, and every accessor gives none.
#include <functional>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/leagues/LeaguesDataController.h"
#include "game/leagues/LeaguesPowerPlay.h"
#include "game/leagues/LeaguesProMembership.h"
#include "game/leagues/requests/LeaguesEventsController.h"
#include "runtime/scene/Signal.h"

struct Notification;

NAMED_ENUM(LeaguesEntryPoint, Not_Set, League_Exclusive_Machine, Leagues_Main_Menu_Button,
           Leagues_Game_Scene_Button, Leagues_Social_Button, Leagues_Donation_Button,
           Leagues_Daily_Goals)
NAMED_ENUM(LeagueEventEntryPoint, Not_Set, Lobby, League_Events_Tab)

class LeaguesManager : public SceneSingleton<LeaguesManager> {
 public:
  static void Describe(ClassTable<LeaguesManager>& t);
  enum class GuildStateChange { joinGuild, leaveGuild, createGuild, seasonRollover };
  static constexpr float RefreshRequestInterval = 30, SlowRefreshRequestInterval = 45;  // seconds

  static LeaguesDataController* DAO();
  static LeaguesServerController* API();
  static LeaguesChatController* CHAT_API();
  static LeaguesEventsController* EVENTS_API();
  static LeaguesNotifyController* NOTIFY_API();

  // --- these may be asked without a manager
  static bool FeatureCanBeShown();
  static bool IsAvailable();  // to this player, at this level
  static bool IsAvailableAndInGuild() { return IsAvailable() && DAO()->MyGuild(); }
  static bool IsLeagueEventActiveForMachine(const std::string& machine);
  static bool LeagueEventMachineHighlight();
  static bool isUsingLeaguesproSubscription();
  // The callback runs only when the slide-out was told of points.
  static void ContributePointsFromWinnings(const Decimal& winnings, const std::string& machine,
                                           bool updateUI = true,
                                           const std::function<void()>& callback = {});

  // --- the server
  void RequestInitialData();
  void ResetRefreshTime() { nextSlowRefresh = 0; }
  void ResetTimeToNextRefreshCycle(float seconds);
  TimeSpan GetSeasonTimeRemaining() const;  // below 0 once it is over
  TimeSpan GetEventsTimeRemaining() const;
  int GetClubCountByTier(int row) const;  // Bronze is 0, Master 5
  void HandleError(const std::string& url, const Json& answer);
  void DisplayError(const std::string& message, const std::string& title);
  void OnGuildStatusChanged(GuildStateChange state, std::string_view source = {});

  // --- for the screens' buttons
  void OnLeaveGuildClicked(int clubToJoin, bool inviteRequired);  // -1: only leave
  void OnLeaveGuildConfirm();
  void OnLeaveGuildCancel() { guildIdToJoin = -1; }
  void ChallengeJoinClubButtonPressed() { Start(LeadToClubs()); }
  void OpenClubScene();  // behind the curtain; set EntryPoint first
  // Says that the leagues can't be reached. "Try again" waits for their first answer, too, before
  // it does again what was tapped.
  void TellOffline(const Living* owner, std::function<void()> tapped);
  void LoadClubScene();

  // --- pro membership and power play
  static void OfferProMembership();  // set PurchaseProxy::CurrentPurchasePoint first
  void CheckLeagueProBonusReady();   // at each change of tab
  void OnProMembershipStatusChanged(bool becameActive);
  void UpdatePowerplayEnabled();

  void OnCreated() override;
  void OnStart() override;
  void OnFrame() override;

  static inline LeaguesEntryPoint EntryPoint = LeaguesEntryPoint::Not_Set;
  static inline LeagueEventEntryPoint EventEntryPoint = LeagueEventEntryPoint::Not_Set;
  Signal<const Decimal&> OnContributeLeaguePointsFromWinningsCallback;  // each spin's points
  LeaguesPowerPlay PowerPlay;
  LeaguesProSubscription leaguesProSubscription;
  bool InitialResponseSuccess = false;  // until then the lobby's button says "Connecting"
  bool inInitialRequest = false;
  bool IsInSeasonRollover = false;
  bool hasPowerplayHappenInFreeGame = false;

 private:
  void InitSceneSingleton() override;
  void SendInitialRequest();
  Routine ReadInitialAnswer(Json answer);
  void ReadPowerPlaySettings(const Json& fromServer);
  bool ApplyPowerPlayKnob();
  void Poll();

  void OnSceneLoaded();
  Routine GreetInScene();
  void OfferPowerPlay();
  void ShowProMembershipPromo();
  void ShowProBonus();
  Routine LeadToClubs();
  Routine TryAgain(Ref<const Living> owner, std::function<void()> tapped);
  void CountPowerPlay();

  void OnServerResponded();
  void OnServerImportResponded();
  void OnPurchaseCompleted(const Notification& notice);
  void FreeSpinContinueClick();
  void OnMyProfileUpdateRecieved();

  Ref<LeaguesServerController> serverController;
  Ref<LeaguesDataController> dataController;
  Ref<LeaguesChatController> chatController;
  Ref<LeaguesEventsController> eventsController;
  Ref<LeaguesNotifyController> notifyController;
  DateTime seasonEnd, eventsEnd;  // UTC
  std::vector<int> clubCountByTier{80000, 6000, 800, 60, 30, 15};
  double nextSlowRefresh = SlowRefreshRequestInterval;
  int guildIdToJoin = -1;
  bool justPurchasedProMembership = false;
};

inline constexpr Notice<> kDisplayLeaguesErrorPopup{"DisplayLeaguesErrorPopup"};
inline constexpr Notice<> kNothingToCollectError{"NothingToCollectError"};
