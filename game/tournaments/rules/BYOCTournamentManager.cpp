#include "game/tournaments/rules/BYOCTournamentManager.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/InterstitialAdsManager.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/MachineFront.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/links/ShowSceneManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PurchaseModel.h"
#include "game/storage/KnobsModel.h"
#include "game/tournaments/rules/BYOCTourneyJackpot.h"
#include "game/tournaments/rules/TournamentAnalytics.h"
#include "game/ui/text/Ordinal.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(BYOCTournamentManager, Component)
void BYOCTournamentManager::Describe(ClassTable<BYOCTournamentManager>& t) {
  t.Call(kMachinesCreated, &BYOCTournamentManager::init);
  t.Call(kPurchaseCompleted, &BYOCTournamentManager::OnPurchaseCompleted);
}

FILL_SLOTS {
  using Manager = BYOCTournamentManager;
  SpinSlots::PlayTournamentRound = Manager::IfThere<&Manager::playRound>();
  ShowSceneManager::TryForceIntialization = Manager::IfThere<&Manager::TryForceIntialization>();
}

namespace {

constexpr const char* prefkey = "BYOCTournamentData";  // [[running ones], [unpaid ones]]
constexpr const char* tourneyboostkey = "BYOCTournamentBoost";
constexpr const char* cachekey = "BYOCCachedDefsV2";
constexpr const char* difficultykey = "BYOCTourneyDifficulty";

constexpr SaleType kDoublingPerk = SaleType::TimedSale10_2xTournamentWinning;
constexpr int kCatchUpSecondsAFrame = 120;
constexpr TimeSpan kPresence = TimeSpan::Seconds(10);  // after the end

// Only a tournament that was really played shows how hard the next should be.
void AdaptDifficulty(const BYOCTournament& t) {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  const MachineFront* machine = engine ? engine->machine() : nullptr;
  if (!machine || t.playerScore <= machine->PlayPriceForBetLevel(Economy::getBet(0))) return;
  const int place = t.getPlayerPlace();
  BYOCTournamentManager::setCurrentTourneyDifficulty(
      BYOCTournamentManager::currentTourneyDifficulty + (place <= 40) - (place >= 66));
}

}  // namespace

// --- the start

void BYOCTournamentManager::InitSceneSingleton() {
  Owner()->KeepAcrossLoads();
  lastSaved = lastTick = GameClock::UtcNow();
  NotificationCenter::AddObserver(this, kMachinesCreated);
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
  Scenes::OnLoaded().Add(this, [this](const std::string&) { storeData(); });
}

void BYOCTournamentManager::init() {
  if (initialized) return;
  const Json stored = Json::Parse(Preferences::GetText(prefkey));
  for (const Json& record : stored[0].Items()) {
    const auto& t = activeTourneysList.emplace_back(std::make_shared<BYOCTournament>(record));
    t->resumed = true;
    ClaimMachines(t);
  }
  for (const Json& record : stored[1].Items()) {
    auto t = std::make_shared<BYOCTournament>(record);
    if (t->getPlayerPayout() > 0) finishedTourneys.push_back(t);
  }
  tourneyBoost = stored.IsList() ? Preferences::GetInt(tourneyboostkey) : 0;
  currentTourneyDifficulty = std::clamp(Preferences::GetInt(difficultykey, 4), 1, 10);
  BYOCTourneyJackpot::Load();
  defsToCheck = static_cast<int>(tourneyDefs.size());
  JsonApiRequester::Instance().DoGet(
      "/api/byoc_tournaments?v=3&platform=a",
      [this](const std::string&, const JsonDictionary& data) { requestResponse(data); },
      {.owner = this});
  initialized = true;
}

bool BYOCTournamentManager::TryForceIntialization() {
  init();
  return initialized;
}

void BYOCTournamentManager::requestResponse(const JsonDictionary& data) {
  const Json& templates = data.getData()["tournaments"];
  if (data.getData()["success"] != Json(true) || !templates.IsList()) return;
  Preferences::Set(cachekey, templates.Write());
  tourneyDefs.clear();
  for (const Json& sent : templates.Items()) {
    if (auto def = BYOCTournamentDef::loadDefObject(sent))
      tourneyDefs.push_back(std::move(*def));
    else
      Log::Warning(Str("A tournament's template can't be read: ", sent[0].AsText()));
  }
  for (const TournamentRef& t : activeTourneysList) {
    for (const BYOCTournamentDef& def : tourneyDefs) def.updateTourney(*t);
  }
  // A new day deals the machines anew, but where the player has begun, the tournament stays.
  std::erase_if(activeTourneys, [](const auto& entry) {
    const auto& [machine, t] = entry;
    return machine != t->lastMachinePlayed && std::ranges::count(t->machineList, machine) == 0;
  });
  for (const TournamentRef& t : activeTourneysList) ClaimMachines(t);
  defsToCheck = static_cast<int>(tourneyDefs.size());
  onMachinesChanged.Emit();
}

void BYOCTournamentManager::resetData() {
  Preferences::Remove(prefkey);
  activeTourneys.clear();
  activeTourneysList.clear();
  finishedTourneys.clear();
  initialized = false;
  init();
  onMachinesChanged.Emit();
}

// --- questions

bool BYOCTournamentManager::IsSwitchedOn() {
  return KnobsModel::getGameplayKnobs().getData()["t_e"].AsBool(true);
}

bool BYOCTournamentManager::IsDoubled(const BYOCTournament& t) {
  return t.prizeDoubledFromPerk || TimedSalesHandler::IsTimedSaleActive(kDoublingPerk);
}

void BYOCTournamentManager::KeepDoubled(BYOCTournament& t) {
  if (t.prizeDoubledFromPerk || !IsDoubled(t)) return;
  t.prizeDoubledFromPerk = true;
  StoreNow();
}

TournamentRef BYOCTournamentManager::getTournamentForMachine(const std::string& machineName) const {
  auto found = activeTourneys.find(machineName);
  return found == activeTourneys.end() ? nullptr : found->second;
}

int BYOCTournamentManager::GetDurationByName(const std::string& name) const {
  auto def = std::ranges::find(tourneyDefs, name, &BYOCTournamentDef::name);
  return def == tourneyDefs.end() ? 0 : def->durationSeconds;
}

TournamentRef BYOCTournamentManager::NextUnpaid() const {
  return finishedTourneys.empty() ? nullptr : finishedTourneys.front();
}

// --- the tick

void BYOCTournamentManager::OnFrame() {
  timeToUpdate -= Time::Delta();
  if (timeToUpdate > 0 || !initialized) return;
  FollowTheClock();
  if (!Simulate()) return;
  auto over = std::ranges::find_if(activeTourneysList,
                                   [](const TournamentRef& t) { return t->getSecondsLeft() < 0; });
  if (over != activeTourneysList.end()) End(*over);
  if (defsToCheck > 0) StartNext();
  timeToUpdate = 1;
  lastTick = GameClock::UtcNow();
}

// When the clock is set back, what is being played goes with it: nobody gains time or loses a
// prize. What was stored while it was ahead gives way to the tournaments of today.
void BYOCTournamentManager::FollowTheClock() {
  const TimeSpan jump = GameClock::UtcNow() - lastTick;
  if (jump < TimeSpan()) {
    for (const TournamentRef& t : activeTourneysList) t->Move(jump);
    lastTick = lastTick + jump;
  }
  auto isToCome = [](const TournamentRef& t) { return t->detectTimeCheat(); };
  if (std::erase_if(activeTourneysList, isToCome) == 0) return;
  std::erase_if(activeTourneys, [&](const auto& entry) { return isToCome(entry.second); });
  defsToCheck = static_cast<int>(tourneyDefs.size());
  onMachinesChanged.Emit();
}

bool BYOCTournamentManager::Simulate() {
  const TournamentRef t = getTournamentForMachine(LevelManager::currentLevelName());
  if (!t || !GameLevelLoadLogic::InGame()) return true;
  t->performTime(kCatchUpSecondsAFrame);
  if (t->SecondsBehind() > 0) return false;
  t->runBots();
  return true;
}

void BYOCTournamentManager::End(TournamentRef t) {
  t->prizeDoubledFromPerk = IsDoubled(*t);
  // The computer may have slept over the end: what counts is the last moment that was played.
  const bool isInTime = lastTick - t->timeEnd <= kPresence;
  const bool isPresent = GameLevelLoadLogic::InGame() && isInTime && !t->abandoned &&
                         getTournamentForMachine(LevelManager::currentLevelName()) == t;
  std::erase_if(activeTourneys, [&](const auto& entry) { return entry.second == t; });
  std::erase(activeTourneysList, t);
  ++defsToCheck;

  if (isPresent && t->getPlayerPayout() > 0) {
    finishedTourneys.push_back(t);
    ChallengeTracker::PlacedInTournament(t->getPlayerPlace());
    tourneyBoost = 0;
  } else {
    ++tourneyBoost;
  }
  FeedStreak(*t, isPresent);
  TrackTournamentEnded(*t, GetDurationByName(t->name), currentTourneyDifficulty);
  if (isInTime) AdaptDifficulty(*t);
  StoreNow();  // or a restart would end it once more
  onEnded.Emit(t);
}

void BYOCTournamentManager::FeedStreak(const BYOCTournament& t, bool isPresent) const {
  BYOCTourneyJackpot* streak = BYOCTourneyJackpot::get(t.name);
  if (!streak) return;
  const int place = t.getPlayerPlace();
  if (place > BYOCTourneyJackpot::kLastQualifyingPlace) return streak->addLost(place);
  if (!isPresent) return;
  if (!streak->canStreak(t.timeEnd, GetDurationByName(t.name))) streak->reset();
  streak->addWin(t.getPlayerPayout(), t.timeEnd, place);
}

void BYOCTournamentManager::StartNext() {
  --defsToCheck;
  auto idle = std::ranges::find_if(tourneyDefs, [this](const BYOCTournamentDef& def) {
    return std::ranges::count(activeTourneysList, def.name, &BYOCTournament::name) == 0;
  });
  if (idle == tourneyDefs.end()) return;
  activeTourneysList.push_back(idle->createTourney());
  for (const TournamentRef& t : activeTourneysList) ClaimMachines(t);  // what the last one freed
  onMachinesChanged.Emit();
}

void BYOCTournamentManager::ClaimMachines(const TournamentRef& t) {
  for (const std::string& machine : t->machineList) {
    if (!LobbySlots::HasReleaseEvent(machine)) activeTourneys.try_emplace(machine, t);
  }
}

// --- the player

void BYOCTournamentManager::playRound(const Decimal& spent, const Decimal& won) {
  const std::string machine = LevelManager::currentLevelName();
  const TournamentRef t = getTournamentForMachine(machine);
  if (!t) return;
  t->highestPlayerBet = std::max(t->highestPlayerBet, SlotsEngine::betLevelSelection);
  t->playerScore += won;
  if (t->firstPlayed == DateTime()) t->firstPlayed = GameClock::UtcNow();
  t->lastMachinePlayed = machine;
  t->incPrize(spent);
  if (spent > 0) t->playerPaidSpin(spent);
  StoreNow();  // in one write with the coins: a kill must not take from the score what they keep
}

void BYOCTournamentManager::clearFinishedTourney(const TournamentRef& t) {
  if (t->getPlayerPayout() > 0) Player::Instance().properties.tournaments_wins += 1;
  std::erase(finishedTourneys, t);
  // In one write with the balance: a prize is either paid or still here.
  Player::Instance().SaveState(true);
  StoreNow();
}

void BYOCTournamentManager::setCurrentTourneyDifficulty(int newDiff) {
  currentTourneyDifficulty = std::clamp(newDiff, 1, 10);
  Preferences::Set(difficultykey, currentTourneyDifficulty);
  Preferences::Save();
}

// What a tournament sold counts even when its window is gone, as after a restart.
void BYOCTournamentManager::OnPurchaseCompleted(const Notification& notice) {
  const PurchaseRef purchase = notice.Get(kPurchaseCompleted);
  if (!purchase) return;
  if (purchase->ContainsInstruction(PurchaseCommands::Tournament_Offer)) {
    setCurrentTourneyDifficulty(2);
  }
  if (purchase->saleType != SaleType::TourneyJackpot_2nd_Chance) return;
  init();
  const std::string& name = purchase->extraInfo;
  if (BYOCTourneyJackpot* streak = BYOCTourneyJackpot::get(name))
    streak->updateStreakTime(streak->lastStreakTime + TimeSpan::Seconds(GetDurationByName(name)));
}

// --- going away

void BYOCTournamentManager::storeData() {
  const bool isDue = GameClock::UtcNow() - lastSaved >= TimeSpan::Seconds(5);
  if (isDue && !activeTourneysList.empty()) StoreNow();
}

void BYOCTournamentManager::StoreNow() {
  if (!initialized) return;
  lastSaved = GameClock::UtcNow();
  const TimeSpan perkLeft = TimedSalesHandler::GetRemainingTimeForLTO(kDoublingPerk);
  Json running = Json::MakeList(), unpaid = Json::MakeList();
  for (const TournamentRef& t : activeTourneysList) {
    if (perkLeft > TimeSpan() && t->timeEnd < lastSaved + perkLeft) t->prizeDoubledFromPerk = true;
    running.Add(t->serialize());
  }
  for (const TournamentRef& t : finishedTourneys) unpaid.Add(t->serialize());
  Preferences::Set(prefkey, Json::MakeList({running, unpaid}).Write());
  Preferences::Set(tourneyboostkey, tourneyBoost);
  Preferences::Save();
}

void BYOCTournamentManager::OnAppPause(bool paused) {
  if (!activeTourneysList.empty()) StoreNow();
  if (paused) ScheduleReminderNotification();
}

void BYOCTournamentManager::ScheduleReminderNotification() const {
  if (InAppPurchasesManager::inPurchaseIntent() ||
      InterstitialAdsManager::ShowingVideoOrInterstitial) {
    return;
  }
  TournamentRef first;
  for (const TournamentRef& t : activeTourneysList) {
    const bool isAtStake = t->getSecondsLeft() > 0 && t->getPlayerPayout() > 0 &&
                           !t->lastMachinePlayed.empty() && !t->abandoned;
    if (isAtStake && (!first || t->timeEnd < first->timeEnd)) first = t;
  }
  if (!first) return;
  constexpr int kDelay = 5;
  const DateTime when = GameClock::UtcNow() + TimeSpan::Seconds(kDelay);
  const double minutes = std::max((first->getSecondsLeft() - kDelay) / 60, 1.0);
  LocalNotificationsPlugin::PostNotification(
      NotificationType::GENERAL, when,
      Format(Localization::Localize("LN_TOURNAMENT_REMINDER"),
             {Ordinal::GetOrdinalFormat(first->getPlayerPlace()),
              FormatNumber(Decimal(minutes), "##,##0")}),
      Json::MakeMap({{"scene", first->lastMachinePlayed}, {"notification_type", "20"}}),
      when + LocalNotificationsPlugin::kMoment);
}

// --- for the staff

void BYOCTournamentManager::debugSpeedUpTourneys() {
  DateTime end = GameClock::UtcNow() + TimeSpan::Seconds(20);
  for (const TournamentRef& t : activeTourneysList) {
    t->timeEnd = end;
    end = end + TimeSpan::Seconds(3);
  }
}

void BYOCTournamentManager::debugSpeedUpTourneysMore() {
  for (const TournamentRef& t : activeTourneysList) t->timeEnd = t->timeEnd - TimeSpan::Seconds(15);
}
