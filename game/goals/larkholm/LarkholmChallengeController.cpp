#include "game/goals/larkholm/LarkholmChallengeController.h"

#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/time/FrameSkipper.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/lobby/LobbySlots.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/UnpaidPrize.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

namespace {

constexpr const char* defaultKnobs = R"({"ver":"23","v28":{"min_bl":25,"max_bl":50,"int_days":1}})";
constexpr StoredDay kLastOffer("larkholm_last_triggered");
// The longest head start, of the way from the first goal to the second.
constexpr Decimal MAX_PERCENT = 0.5_d;
constexpr UnpaidPrize kChests{Events::LARKHOLM};

bool IsInMidSpin() {
  const ReelsManager* reels = ReelsManager::Instance();
  return SlotsEngine::Instance()->HasState(SlotsEngineState::SPINNING) ||
         (reels && reels->GetSpinState() != ReelsSpinState::Idle);
}

float ShareOf(const Decimal& part, const Decimal& whole) {
  return whole.IsZero() ? 0 : (part / whole).ToFloat();
}

}  // namespace

REGISTER_COMPONENT(LarkholmChallengeController, Component)
void LarkholmChallengeController::Describe(ClassTable<LarkholmChallengeController>& t) {
  t.Field("frameSkipper", &LarkholmChallengeController::frameSkipper);
}

FILL_SLOTS {
  using Self = LarkholmChallengeController;
  ChallengeSlots::IsWinTargetRunning = Self::IfThere<&Self::IsRunning>();
  ChallengeSlots::IsBetLocked = Self::IfThere<&Self::IsBetLocked>();
  LobbySlots::IsLarkholmBetLocked = Self::IfThere<&Self::IsBetLocked>();
  BigWinSlots::CountExtra = Self::IfThere<&Self::IncrementCredits>();
}

void LarkholmChallengeController::InitSceneSingleton() {
  frameSkipper->updateLogic.Add(this, [this] { FeatureUpdate(); });
  ReadFromKnobs();
  triggerAmount = CalculateTriggerAmount();
}

// What is no number counts as 0.
void LarkholmChallengeController::ReadFromKnobs() {
  Json knobs = KnobsModel::getGameplayKnobs().getData()["lkc"];
  if (knobs.IsNone()) knobs = Json::Parse(defaultKnobs);
  auto number = [](const Json& value) {
    return std::clamp(Decimal::ParseOr(value.AsText(), 0), Decimal(), Decimal(1'000'000));
  };
  featureEnabled = number(knobs["ver"]) > 0;
  useV28 = number(knobs["ver"]) == 28;
  min_bl = number(knobs["v28"]["min_bl"]).ToFloat();
  max_bl = number(knobs["v28"]["max_bl"]).ToFloat();
  int_days = number(knobs["v28"]["int_days"]).ToInt();
  if (CompanyDevices::CompanyDevice()) {
    Log::Info(Str("LarkholmChallengeController: Knobs updated.\n", knobs.WritePretty()));
  }
}

// --- the offer

bool LarkholmChallengeController::IsAvailable() const {
  return FeatureEnabled() && (!useV28 || HasLapsedEnoughDays()) && FeatureUnlocked();
}

bool LarkholmChallengeController::FeatureEnabled() const {
  return featureEnabled && FeatureLocker::FeatureCanBeShown(FeatureNames::LARKHOLM_CHALLENGE);
}

bool LarkholmChallengeController::FeatureUnlocked() {
  return FeatureLocker::IsFeatureUnlocked(FeatureNames::LARKHOLM_CHALLENGE, 8);
}

bool LarkholmChallengeController::HasLapsedEnoughDays() const {
  return Day::Today() - LastTriggered() >= int_days;
}

Day LarkholmChallengeController::LastTriggered() { return kLastOffer.Get(); }

std::string LarkholmChallengeController::CurrentVersion() const {
  return !featureEnabled ? "NONE" : useV28 ? "V28" : "V23";
}

std::string LarkholmChallengeController::TriggerAmount() const {
  return FormatNumber(triggerAmount, Game::numberFormatInt);
}

Decimal LarkholmChallengeController::CurrentBet() {
  return PlayedMachine().PlayPriceForBetLevel(SlotsEngine::betLevelSelection);
}

Decimal LarkholmChallengeController::CalculateTriggerAmount() const {
  auto ofBalance = [](float factor) {
    return (Decimal(factor) * Player::Instance().credits() / 1'000'000).Round() * 1'000'000;
  };
  if (useV28) return ofBalance(Random::Rules().Range(min_bl, max_bl) / 100);
  return std::max(ofBalance(Random::Rules().Range(4, 10)), Game::base199CreditPackSize());
}

void LarkholmChallengeController::IncrementCredits(const Decimal& amount) {
  if (isRunning || !IsAvailable()) return;
  accumulatedTrigger += amount;
  TraceLKC(amount, ContributionType::ToStartLarkholm);
  CheckShowLarkholm(false);
}

void LarkholmChallengeController::CheckShowLarkholm(bool forced) {
  // The bet stays locked until the chests are collected: new tiers would take them away.
  if (LobbySlots::IsAdventureRunning() || betLocked) return;
  const bool isTriggered =
      useV28 ? Player::Instance().credits() <= triggerAmount : accumulatedTrigger >= triggerAmount;
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  // It is offered for the player's own bet.
  const bool isDue = offersUnasked && isTriggered && !ranOnce &&
                     !SlotsEngine::Instance()->IsBetLent() &&
                     (!machine || machine->NextToken() == SpinType::NONE);
  if (!forced && !isDue) return;
  challengeTiers = LarkholmChallengeEconomy::InitLarkholmChallengeTiers(CurrentBet());
  NotificationCenter::PostNotification(this, kStartLarkholmChallenge);
  kLastOffer.SetToday();
}

void LarkholmChallengeController::Initialize() {
  const Decimal first = challengeTiers[0].winningsGoal, second = challengeTiers[1].winningsGoal;
  currTier = 0;
  currentTotalWins =
      std::min(std::exchange(prevWinnings, 0), first + (second - first) * MAX_PERCENT);
  UpdateCurrentTier();
  SetTimer(DurationInSeconds);
}

void LarkholmChallengeController::DisableLarkholmChallenge() {
  ranOnce = true;
  TrackOpportunity(false);
}

// --- the run

void LarkholmChallengeController::StartingChallenge() {
  if (!betLocked) lockedBetLevel = SlotsEngine::betLevelSelection;
  toStart = true;
  NotificationCenter::PostNotification(this, kStartLarkholmChallenge);
  SetBetLocked(true);
  UpdateCurrentTier();
  if (!std::exchange(trackingStarts, true)) TrackStart();
}

void LarkholmChallengeController::SetBetLocked(bool locked) {
  betLocked = locked;
  NotificationCenter::PostNotification(this, kBetLockRefresh);
}

// An empty purse lowers the bet, so that play can go on; but the goals stand for the locked one.
void LarkholmChallengeController::RestoreLockedBet() {
  if (!betLocked || SlotsEngine::betLevelSelection >= lockedBetLevel) return;
  if (IsInMidSpin() || !MayBetNow()) return;
  if (PlayedMachine().PlayPriceForBetLevel(lockedBetLevel) > Player::Instance().credits()) return;
  SlotsEngine::Instance()->RestoreBet(lockedBetLevel);
  NotificationCenter::PostNotification(this, kBetLockRefresh);
}

void LarkholmChallengeController::Play() {
  if (!std::exchange(toStart, false)) return;
  SetTimer(DurationInSeconds);
  isRunning = true;
}

void LarkholmChallengeController::SetTimer(int seconds) {
  gameOver = false;
  timeLeft = TimeSpan::Seconds(seconds);
  countedUntil = Time::Now();
}

void LarkholmChallengeController::FeatureUpdate() {
  RestoreLockedBet();
  if (!isRunning) return;
  MayBetNow() ? Resume() : Pause();
  if (!isPaused && timeLeft <= TimeSpan() && !IsInMidSpin()) OnTimerEnded();
  NotificationCenter::PostNotification(this, kLarkholmChallengeUpdate);
}

// Only what is played counts: the minute stands still while the computer sleeps.
void LarkholmChallengeController::CountTime() {
  const double now = Time::Now(), passed = now - std::exchange(countedUntil, now);
  if (isRunning && !isPaused) timeLeft = timeLeft - TimeSpan::Seconds(passed);
}

void LarkholmChallengeController::Pause() {
  CountTime();
  isPaused = isRunning;
}

void LarkholmChallengeController::Resume() {
  CountTime();
  isPaused = false;
}

// Free spins that the last spin has won still belong to the run.
void LarkholmChallengeController::EndSpin(const Decimal& payout) {
  currentTotalWins += payout;
  TraceLKC(payout, ContributionType::LarkholmWinnings);
  if (IsFeatureNext()) return;
  UpdateCurrentTier();
  if (IsComplete() || timeLeft < TimeSpan::Seconds(0.01)) OnTimerEnded();
}

void LarkholmChallengeController::OnTimerEnded() {
  isRunning = isPaused = false;
  gameOver = true;
}

void LarkholmChallengeController::AddBoughtTime() {
  if (!gameOver || IsComplete()) return;
  extraTimePurchased = true;
  ++challengeTiers[currTier].multiplier;
  SetTimer(DurationInSeconds);
  StartingChallenge();
}

void LarkholmChallengeController::Collect() {
  if (!std::exchange(gameOver, false)) return;
  prevWinnings = kChests.Take();
  PlayerScore::AddCredits(prevWinnings, 0, false, true, Events::LARKHOLM);
  Player::Instance().SaveState(true);
  triggerAmount = CalculateTriggerAmount();
  TrackEnd();
  SetBetLocked(false);
}

// --- the tiers

void LarkholmChallengeController::UpdateCurrentTier() {
  while (!IsComplete() && currentTotalWins >= challengeTiers[currTier].winningsGoal) ++currTier;
  if (betLocked) kChests.Note(GetTotalRewards());  // they are his, also if he leaves now
}

const LarkholmChallengeTier& LarkholmChallengeController::GetChallengeTier(int index) const {
  return challengeTiers[std::clamp(index, 0, TotalChallengeTiers - 1)];
}

float LarkholmChallengeController::ProgressPercent() const {
  return ShareOf(currentTotalWins, CurrentChallengeTier().winningsGoal);
}

float LarkholmChallengeController::GetCurrTierProgressPercent() const {
  if (IsComplete()) return 1;
  const Decimal previous = currTier == 0 ? 0 : challengeTiers[currTier - 1].winningsGoal;
  return ShareOf(currentTotalWins - previous, CurrentChallengeTier().winningsGoal - previous);
}

Decimal LarkholmChallengeController::GetTotalRewards() const {
  Decimal total;
  for (int i = 0; i < currTier; ++i)
    total += challengeTiers[i].reward * challengeTiers[i].multiplier;
  return total;
}

// --- analytics

void LarkholmChallengeController::TrackOpportunity(bool optIn) const {
  TrackerManager::track(Events::LARKHOLM_OPP,
                        Json::MakeMap({{"Opt in", optIn}, {"Larkholm Version", CurrentVersion()}}));
}

void LarkholmChallengeController::TrackStart() {
  extraTimePurchased = false;
  startingTier = currTier;
  TrackerManager::track(
      Events::LARKHOLM_START,
      Json::MakeMap({{"Starting Tier", startingTier},
                     {"Starting Progress", ProgressPercent()},
                     {"Next Tier Credit Goal", CurrentChallengeTier().winningsGoal},
                     {"Final Tier Credit Goal", challengeTiers.back().winningsGoal},
                     {"Bet For Challenge", CurrentBet()}}));
  TrackOpportunity(true);
}

void LarkholmChallengeController::TrackEnd() {
  trackingStarts = false;
  TrackerManager::track(Events::LARKHOLM_END,
                        Json::MakeMap({{"Tier Reached", currTier},
                                       {"Time Purchased", extraTimePurchased},
                                       {"Credits Won", prevWinnings},
                                       {"Tiers Completed", currTier - startingTier},
                                       {"Completed", IsComplete()}}));
}

// --- for the staff

void LarkholmChallengeController::DebugLarkholmChallenge() {
  if (IsAvailable() && !isRunning) CheckShowLarkholm(true);
}

void LarkholmChallengeController::DebugCompleteCurrentTier() {
  if (!betLocked || gameOver) return;
  currentTotalWins = CurrentChallengeTier().winningsGoal + 1;
  UpdateCurrentTier();
}

void LarkholmChallengeController::TraceLKC(const Decimal& contribution, ContributionType kind) {
  traceLarkholm.push_back(
      kind == ContributionType::ToStartLarkholm
          ? Format(
                "<color=#cc00ff>+ {0:#,##0} ToStartLarkholm</color> total: {1:#,##0} needed: {2}",
                {contribution, accumulatedTrigger, TriggerAmount()})
          : Format("<color=#ffffaa>+ {0:#,##0} LarkholmWinnings</color> total: {1:#,##0}",
                   {contribution, currentTotalWins}));
  if (traceLarkholm.size() >= 1000) traceLarkholm.pop_front();
}

std::string LarkholmChallengeController::DebugTraceLarkholm() const {
  std::string text;
  for (const std::string& line : traceLarkholm) text += line + "\n";
  return text;
}
