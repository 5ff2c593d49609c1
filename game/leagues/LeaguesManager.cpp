#include "game/leagues/LeaguesManager.h"

#include <limits>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/ResourceCleaner.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SocialNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/Localization.h"
#include "game/app/logs/D.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/LeaguesTracker.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/purchases/SubscriptionHandler.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "game/storage/KnobsModel.h"
#include "game/sync/ServerHandler.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(LeaguesManager, Component)

void LeaguesManager::Describe(ClassTable<LeaguesManager>& t) {
  using M = LeaguesManager;
  t.Call(kServerResponded, &M::OnServerResponded);
  t.Call(kServerImportResponded, &M::OnServerImportResponded);
  t.Call(kPurchaseCompleted, &M::OnPurchaseCompleted);
  t.Call(kFreeSpinContinueClick, &M::FreeSpinContinueClick);
  t.Call(kMyProfileUpdateRecieved, &M::OnMyProfileUpdateRecieved);
  t.Call("CountPowerPlay", &M::CountPowerPlay).Call("ShowProBonus", &M::ShowProBonus);
  t.Call("LoadClubScene", &M::LoadClubScene);
}

void LeaguesManager::OnCreated() {
  if (FeatureCanBeShown()) return SceneSingleton::OnCreated();
  if (CompanyDevices::CompanyDevice()) {
    Log::Error(
        "LeaguesManager loaded when Leagues is not available. Destroying associated gameobject :P");
  }
  Owner()->Destroy();
}

void LeaguesManager::InitSceneSingleton() {
  serverController = Owner()->Add<LeaguesServerController>();
  dataController = Owner()->Add<LeaguesDataController>();
  chatController = Owner()->Add<LeaguesChatController>();
  eventsController = Owner()->Add<LeaguesEventsController>();
  notifyController = Owner()->Add<LeaguesNotifyController>();
  auto filter = [this](const Json& answer) { dataController->DataFilter(answer); };
  serverController->RegisterDataFilter(filter);
  chatController->RegisterDataFilter(filter);
  eventsController->RegisterDataFilter(filter);

  NotificationCenter::AddObserver(
      this, {kServerResponded, kServerImportResponded, kPurchaseCompleted, kFreeSpinContinueClick,
             kMyProfileUpdateRecieved});
  Scenes::OnLoaded().Add(this, [this](const std::string&) { OnSceneLoaded(); });
  PowerPlay.init();
  leaguesProSubscription.Init();
  CallEvery("CountPowerPlay", 0, 1);
}

LeaguesDataController* LeaguesManager::DAO() {
  return Instance() ? Instance()->dataController.Get() : nullptr;
}
LeaguesServerController* LeaguesManager::API() {
  return Instance() ? Instance()->serverController.Get() : nullptr;
}
LeaguesChatController* LeaguesManager::CHAT_API() {
  return Instance() ? Instance()->chatController.Get() : nullptr;
}
LeaguesEventsController* LeaguesManager::EVENTS_API() {
  return Instance() ? Instance()->eventsController.Get() : nullptr;
}
LeaguesNotifyController* LeaguesManager::NOTIFY_API() {
  return Instance() ? Instance()->notifyController.Get() : nullptr;
}

void LeaguesManager::OnStart() {
  dataController->CollectMvpPerk();  // of a player who left before the season's end was told
  RequestInitialData();
}

// --- questions

bool LeaguesManager::FeatureCanBeShown() {
  return FeatureLocker::FeatureCanBeShown(FeatureNames::LEAGUES);
}

bool LeaguesManager::IsAvailable() {
  return DAO() && !Player::Instance().isTroll &&
         FeatureLocker::IsFeatureUnlocked(FeatureNames::LEAGUES);
}

bool LeaguesManager::IsLeagueEventActiveForMachine(const std::string& machine) {
  return IsAvailableAndInGuild() && EVENTS_API()->IsEventMachine(machine) &&
         !EVENTS_API()->IsEventCompleted(machine);
}

bool LeaguesManager::LeagueEventMachineHighlight() {
  return Instance() && KnobsModel::getGameplayKnobs().getBool("lem_he");
}

bool LeaguesManager::isUsingLeaguesproSubscription() {
  using namespace CanopexGames;
  return IsPlaying(GameNames::Emberlis) || IsPlaying(GameNames::Kellamount);
}

TimeSpan LeaguesManager::GetSeasonTimeRemaining() const { return seasonEnd - GameClock::UtcNow(); }

TimeSpan LeaguesManager::GetEventsTimeRemaining() const {
  return std::max(eventsEnd - GameClock::UtcNow(), TimeSpan());
}

int LeaguesManager::GetClubCountByTier(int row) const {
  return row >= 0 && row < std::ssize(clubCountByTier) ? clubCountByTier[row] : 0;
}

// --- the first answer

void LeaguesManager::RequestInitialData() {
  if (!inInitialRequest && IsAvailable()) SendInitialRequest();
}

void LeaguesManager::SendInitialRequest() {
  if (Trim(Player::Instance().id).empty()) return;
  inInitialRequest = true;
  serverController->InitialRequest(
      {[this](const Json& answer) { Start(ReadInitialAnswer(answer)); },
       [this] { inInitialRequest = false; }});
}

// A step a frame. The data filter has taken "myself" already.
Routine LeaguesManager::ReadInitialAnswer(Json answer) {
  if (Logger::Leagues) Log::Info("INITIAL RESPONSE: " + answer.WritePretty());
  LeaguesDataController& data = *dataController;
  InitialResponseSuccess = true;
  data.UpdateMyProfileInfo();
  data.SendConfirmations();
  co_await NextFrame();

  if (answer.Has("guild") && data.DecodeAndAddOrMergeGuild(answer["guild"])) {
    data.GetMembersAndUpdateMyGuild();
    data.GetGuildChat();
    data.GetGuildLog();
    data.GetGuildsInMyTier();
    data.GetEvents();  // or the first spins would feed none
    ChallengeTracker::JoinClub();
  } else {
    data.UpdateEligibleGuildsToJoin();
    data.UpdateMyGuildInvites();
  }
  co_await NextFrame();

  if (answer.Has("economy")) {
    LeaguesEconomy::Update(answer["economy"]);
    ReadPowerPlaySettings(answer["economy"]["power_play"]);
  }
  co_await NextFrame();

  for (auto [key, end] :
       {std::pair{"season_remaining", &seasonEnd}, {"events_remaining", &eventsEnd}}) {
    if (answer.Has(key)) *end = GameClock::UtcNow() + TimeSpan::Seconds(answer[key].AsInt());
  }
  if (answer["clubs_counts"].IsList()) clubCountByTier.clear();
  for (const Json& count : answer["clubs_counts"].Items()) clubCountByTier.push_back(count.AsInt());
  co_await NextFrame();

  inInitialRequest = false;
  ShowProMembershipPromo();
}

void LeaguesManager::ReadPowerPlaySettings(const Json& fromServer) {
  const Json knob = KnobsModel::getPowerPlayData().getData();
  auto number = [&](const char* key, const char* knobKey, int& setting) {
    setting = knob[knobKey].AsInt(fromServer[key].AsInt(setting));
  };
  number("free_minutes", "f_t", PowerPlay.free);
  number("multiplier", "m", PowerPlay.multiplier);
  number("extension_minutes", "xt", PowerPlay.extension);
  PowerPlay.hasVideo = knob["fpp"].AsBool(fromServer["free_power_play"].AsBool(PowerPlay.hasVideo));
  PowerPlay.enabled = fromServer["enabled"].AsBool(PowerPlay.enabled);
  ApplyPowerPlayKnob();
  if (PowerPlay.enabled) PowerPlay.Reload();
}

// --- keeping in touch

void LeaguesManager::OnFrame() {
  if (Time::Now() <= nextSlowRefresh) return;
  ResetTimeToNextRefreshCycle(SlowRefreshRequestInterval);
  Poll();
}

void LeaguesManager::ResetTimeToNextRefreshCycle(float seconds) {
  nextSlowRefresh = Time::Now() + seconds;
}

void LeaguesManager::Poll() {
  if (!InitialResponseSuccess || GetEventsTimeRemaining() == TimeSpan()) RequestInitialData();
  if (!InitialResponseSuccess) return;
  LeaguesDataController& data = *dataController;
  data.SendConfirmations();
  if (data.MyGuild()) {
    data.UpdateMyProfileInfo();
    data.GetEvents();
  } else {
    data.GetMembersAndUpdateMyGuild();  // if a private one has let the player in meanwhile
    data.UpdateMyGuildInvites();
    data.UpdateEligibleGuildsToJoin();
  }
}

void LeaguesManager::OnServerResponded() {
  if (!InitialResponseSuccess) RequestInitialData();
}

void LeaguesManager::OnServerImportResponded() {
  // What clubs cost whoever was here before isn't this purse's.
  LeaguesPayments payments;
  for (const std::string& id : payments.TakeUnanswered()) payments.End(id, false);
  LeaguesDataController::SetIsMaster(false);
  LeaguesDataController::SetIsOfficer(false);
  LeaguesDataController::SetPref_GuildId(-1);
  dataController->FirstGuild = false;
  dataController->HasCollectedFirstGuildReward = true;
  if (IsAvailable()) SendInitialRequest();
}

void LeaguesManager::OnMyProfileUpdateRecieved() {
  LeaguesSocialSlots::CopyMyProfile(*dataController->MyProfile());
}

void LeaguesManager::HandleError(const std::string& url, const Json& answer) {
  if (answer.IsNone()) return notifyController->Notify(kErrorNullResponse);
  const std::string first = answer["errors"][0].AsText();
  if (first == "Forbidden") {
    // That player has moved to another device: the first answer tells who plays here now.
    if (Contains(url, "/memberships/")) RequestInitialData();
    // Not when it was one of these that was forbidden: that would never end.
    if (url.ends_with("/open/") || url.ends_with("/invites/")) return;
    dataController->UpdateMyGuildInvites();
    dataController->UpdateEligibleGuildsToJoin();
  } else if (first == "Private club" || first == "Vip level required" || first == "Club is full" ||
             first == "Name not allowed") {
    if (int club = answer["guild"].AsInt(-1); club != -1) dataController->GetGuildAndMembers(club);
    std::string message;
    for (const Json& error : answer["errors"].Items()) {
      message += Localization::Localize(error.AsText(), error.AsText()) + "\n";
    }
    if (CompanyDevices::CompanyDevice()) message += "\nAPI Call: " + url;
    DisplayError(std::string(Trim(message)), Localization::Localize("leagues_news"));
  } else if (first == "Nothing to collect") {
    NotificationCenter::PostNotification(this, kNothingToCollectError);
  }
}

void LeaguesManager::DisplayError(const std::string& message, const std::string& title) {
  NotificationCenter::PostNotification(this, kDisplayLeaguesErrorPopup);
  LeaguesScreenSlots::ShowError(message, title);
}

// --- spins

void LeaguesManager::ContributePointsFromWinnings(const Decimal& winnings,
                                                  const std::string& machine, bool updateUI,
                                                  const std::function<void()>& callback) {
  if (!IsAvailableAndInGuild()) return;
  LeaguesPowerPlay& powerPlay = Instance()->PowerPlay;
  if (long long points = LeaguesEconomy::GetLeaguePointsFromWinnings(winnings); points > 0) {
    if (powerPlay.enabled && powerPlay.SecondsLeft() > 0) points *= powerPlay.multiplier;
    points = std::clamp<long long>(points, 1, std::numeric_limits<int>::max());
    auto& listeners = Instance()->OnContributeLeaguePointsFromWinningsCallback;
    if (updateUI && !listeners.Empty()) {
      listeners.Emit(points);
      if (callback) callback();
    }
    if (Logger::Leagues) {
      Log::Info(Format("ContributePointsFromWinnings() winnings: {0:#,##0}, league points: {1}",
                       {winnings, points}));
    }
    DAO()->ContributePoints(static_cast<int>(points));
  }
  if (EVENTS_API()->IsEventCompleted(machine)) return;
  DAO()->ContributeCoinsToEvent(
      machine, LeaguesEconomy::GetMultiplierFromWinningsForEventContributions(winnings), winnings);
}

// --- joining and leaving

void LeaguesManager::OnGuildStatusChanged(GuildStateChange state, std::string_view source) {
  using enum GuildStateChange;
  LeaguesScreenSlots::ResetRefreshTime();
  ResetRefreshTime();
  if (state == joinGuild || state == leaveGuild) eventsController->CurrentEvents.clear();
  if (state == joinGuild) {
    dataController->LeftGuildId = -1;
    dataController->GetEvents();
  }
  if (state == leaveGuild) LeaguesDataController::SetPref_GuildId(-1);  // nobody was removed
  if (state != joinGuild && state != createGuild) return;
  LeaguesScreenSlots::OnJoinSucceeded();
  LeaguesTracker::TrackGuildJoined(state == createGuild, source == "accepted_invite");
  ChallengeTracker::JoinClub();
  LeaguesSocialSlots::SyncDonations();
}

void LeaguesManager::OnLeaveGuildClicked(int clubToJoin, bool inviteRequired) {
  guildIdToJoin = clubToJoin;
  if (!dataController->MyGuild()) return OnLeaveGuildConfirm();
  LeaguesScreenSlots::ShowLeaveConfirmation(clubToJoin != -1, inviteRequired);
}

void LeaguesManager::OnLeaveGuildConfirm() {
  const int clubToJoin = std::exchange(guildIdToJoin, -1);
  auto ended = [](bool) { LeaguesScreenSlots::CloseWait(); };
  if (clubToJoin == -1 && dataController->MyGuild()) {
    dataController->RemoveGuildMember(dataController->MyProfile(), ended);
    LeaguesScreenSlots::ShowWait("Leaving your Club.\nPlease Wait...", kMyProfileUpdate);
  } else if (GuildRef club = dataController->JoinGuild(clubToJoin, ended);
             club && !club->InviteRequired) {
    LeaguesScreenSlots::ShowWait("Joining Club.\nPlease Wait...", kMyGuildUpdate);
  }
}

Routine LeaguesManager::LeadToClubs() {
  co_await EndOfFrame();
  EntryPoint = LeaguesEntryPoint::Leagues_Daily_Goals;
  if (dataController->FirstGuild && !dataController->MyGuild()) {
    LeaguesScreenSlots::ShowPromo();
  } else {
    OpenClubScene();
  }
}

void LeaguesManager::TellOffline(const Living* owner, std::function<void()> tapped) {
  RequestInitialData();
  NoConnectionPopup::ShowPopup(
      "OnClickLoadClub", Localization::Localize("leagues_requires_internet"),
      NoConnectionPopup::Again(this, [this, owner = Ref<const Living>(owner), tapped] {
        Start(TryAgain(owner, tapped));
      }));
}

Routine LeaguesManager::TryAgain(Ref<const Living> owner, std::function<void()> tapped) {
  constexpr float kPatience = 5, kStep = 0.1f;
  const auto isReachable = [] { return JsonApiRequester::Instance().Reachable(); };
  const auto isReady = [this] { return InitialResponseSuccess && !inInitialRequest; };
  if (isReachable()) RequestInitialData();  // or the server opens an account first
  for (float waited = 0; waited < kPatience && isReachable() && !isReady(); waited += kStep) {
    co_await Seconds(kStep);
  }
  if (!owner) co_return;
  isReachable() && isReady() ? tapped() : TellOffline(owner, tapped);
}

void LeaguesManager::OpenClubScene() {
  if (!InitialResponseSuccess || !JsonApiRequester::Instance().Reachable()) {
    return TellOffline(this, [this] { OpenClubScene(); });  // the hall would be empty
  }
  CancelCall("LoadClubScene");
  NotificationCenter::PostNotification(this, kClubsLoading);
  Art::PrepareLater({"leagues", "clubhouse"});
  CallLater("LoadClubScene", 0.8f);
}

void LeaguesManager::LoadClubScene() {
  ResourceCleaner::Release();
  TMRWrapper::LoadLevel("Leagues_Scene");
}

// --- each scene

void LeaguesManager::OnSceneLoaded() {
  UpdatePowerplayEnabled();
  if (PowerPlay.enabled) PowerPlay.CheckAndUpdateStatus();
  if (GameLevelLoadLogic::InLobby()) EventEntryPoint = LeagueEventEntryPoint::Lobby;
  if (GameLevelLoadLogic::GetCurrentLoadedScene() == GameScenes::clubs) {
    EventEntryPoint = LeagueEventEntryPoint::League_Events_Tab;
  }
  if (auto* subscriptions = SubscriptionHandler::Instance()) subscriptions->UpdateOnSceneChanged();
  Start(GreetInScene());
}

Routine LeaguesManager::GreetInScene() {
  co_await EndOfFrame();
  OfferPowerPlay();
  if (InitialResponseSuccess && GameLevelLoadLogic::InLobby() &&
      GameLevelLoadLogic::GetPreviousLoadedScene() == GameScenes::game &&
      dataController->FirstGuild && !dataController->MyGuild()) {
    LeaguesScreenSlots::ShowPromo();
  }
  ShowProMembershipPromo();
  notifyController->Notify(PowerPlay.enabled && PowerPlay.IsInPowerPlay() ? kPowerPlayStarted
                                                                          : kPowerPlayfinish);
}

// --- power play

// False when the knob says nothing.
bool LeaguesManager::ApplyPowerPlayKnob() {
  const JsonDictionary knob = KnobsModel::getPowerPlayData();
  if (!knob.Contains("en")) return false;
  PowerPlay.enabled =
      knob.getData()["en"].AsBool() && Player::Instance().level() > 1 && IsAvailableAndInGuild();
  if (!PowerPlay.enabled) TimedSalesHandler::RemoveSale(SaleType::TimedSale19_LeaguePowerPlay);
  return true;
}

void LeaguesManager::UpdatePowerplayEnabled() {
  const bool wasEnabled = PowerPlay.enabled;
  // Reloading also grants the perk again, which went when power play was switched off.
  if (ApplyPowerPlayKnob() && PowerPlay.enabled && !wasEnabled) PowerPlay.Reload();
}

// Once a second, to notice its end.
void LeaguesManager::CountPowerPlay() {
  if (PowerPlay.enabled) PowerPlay.GetRemainingTime();
}

void LeaguesManager::OfferPowerPlay() {
  if (!PowerPlay.enabled || !GameLevelLoadLogic::InGame() ||
      !eventsController->IsEventMachine(LevelManager::currentLevelName())) {
    return;
  }
  if (!PowerPlay.freeActivated && PowerPlay.SecondsLeft() == 0) {
    LeaguesScreenSlots::ShowFreePowerPlayOffer();
  }
  if (PowerPlay.IsFreeFinished() && !PowerPlay.extensionActivated &&
      SaleWindowManager::Instance() && !LeaguesPowerPlay::IsPopedExtensionInEventManchineOnce()) {
    LeaguesPowerPlay::SetPopedExtensionInEventManchineOnce(true);
    LeaguesPowerPlay::OfferExtension(TrackerPurchasePoints::power_play_upsell);
  }
}

void LeaguesManager::FreeSpinContinueClick() {
  if (std::exchange(hasPowerplayHappenInFreeGame, false)) {
    LeaguesPowerPlay::OfferExtension(TrackerPurchasePoints::Sale_Club);
  }
}

// --- pro membership

void LeaguesManager::OfferProMembership() {
  if (!DAO()) return;
  if (!isUsingLeaguesproSubscription()) return LeaguesScreenSlots::ShowProPromo(false);
  LeaguesScreenSlots::ShowSubscription(!LeaguesProSubscription::hasEverSubscribed());
}

void LeaguesManager::ShowProMembershipPromo() {
  const GuildMemberRef me = dataController->MyProfile();
  if (!isUsingLeaguesproSubscription() && GameLevelLoadLogic::InLobby() &&
      !me->isProMembershipActive && me->proMembershipExpireTimestamp > 0 &&
      !LeaguesDataController::Pref_HasSeenProRenewal()) {
    LeaguesScreenSlots::ShowProPromo(true);
  }
}

void LeaguesManager::OnPurchaseCompleted(const Notification& notice) {
  const auto purchase = notice.Get(kPurchaseCompleted);
  if (purchase && Contains(ToLower(purchase->id), "pro")) justPurchasedProMembership = true;
}

void LeaguesManager::OnProMembershipStatusChanged(bool becameActive) {
  if (becameActive && std::exchange(justPurchasedProMembership, false))
    CallLater("ShowProBonus", 1);
}

void LeaguesManager::ShowProBonus() {
  if (!dataController->MyProfile()->hasCollectedProRewardToday) LeaguesScreenSlots::ShowProBonus();
}

void LeaguesManager::CheckLeagueProBonusReady() {
  if (dataController->MyProfile()->isProMembershipActive &&
      dataController->GetProTimeUntilCollect() < TimeSpan()) {
    LeaguesScreenSlots::ShowProBonus();
  }
}
