#include "game/goals/house_prize/HousePrizeManager.h"

#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/bonuses/multiplier/MultiplierWheelManager.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSettlement.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/goals/house_prize/HousePrizeBarUI.h"
#include "game/goals/house_prize/HousePrizeSlots.h"
#include "game/lobby/LobbySlots.h"
#include "game/perks/SaleType.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/Events.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

namespace {

constexpr const char* kWinningsKey = "QF_winnings";
constexpr const char* kSpinsLeftKey = "QF_spins_left";
constexpr const char* kStartingLevelKey = "QF_starting_level";
constexpr const char* kRewardsKey = "QF_session_rewards";
constexpr const char* kMastersKey = "HP_masters";
constexpr const char* kVersionKey = "QF_economy_version";

// By how many of the cheapest packs each step raises the goal.
constexpr struct {
  int lastStep;
  Decimal packs;
} kGoalSteps[] = {{1, 0.5_d}, {50, 1}, {70, 2}, {80, 3}, {95, 4}, {99, 5}};
constexpr int kGoalPerReward = 200;

Decimal GoalIncrement(int step) {
  return std::ranges::find_if(kGoalSteps, [&](auto& band) { return step <= band.lastStep; })->packs;
}

Decimal StoredDecimal(const char* key) {
  return std::max(Decimal::ParseOr(Preferences::GetText(key), 0), Decimal());
}

bool IsStageFree() {
  const ReelsManager* reels = ReelsManager::Instance();
  const AbstractWindowsManager* windows = AbstractWindowsManager::Instance();
  return (!reels || reels->GetSpinState() == ReelsSpinState::Idle) && !AtRestSlots::IsWinNew() &&
         (!windows || windows->GetActiveWindowsCount() + windows->GetQueuedWindowsCount() == 0);
}

}  // namespace

REGISTER_COMPONENT(HousePrizeManager, Component)
void HousePrizeManager::Describe(ClassTable<HousePrizeManager>& t) {
  using Self = HousePrizeManager;
  t.Field("housePrizeBarUI", &Self::housePrizeBarUI);
  t.Call(kDataReady, &Self::OnDataReady).Call(kLeftUIUpdate, &Self::OnLeftUIUpdate);
}

FILL_SLOTS {
  using Self = HousePrizeManager;
  SpinSlots::FeedHousePrize = [](const SettledSpin& spin) {
    Self::AddWinnings(spin.payout, spin.IsLast(), true, false);
  };
  FreeSpinResultSlots::FeedHousePrize = [](const Decimal& won) {
    Self::AddWinnings(won, true, true, false);
  };
  ChallengeTracker::HousePrizePlayerLevel = Self::IfThere<&Self::PlayerLevel>();
  GoalSlots::playerMasters = Self::IfThere<&Self::PlayerMasters>();
  GoalSlots::SetPlayerMasters = Self::IfThere<&Self::SetPlayerMasters>();
  GoalSlots::ResetTheHousePrize = Self::ResetTheHousePrize;
}

// --- whether it is there

bool HousePrizeManager::CanBeShown() {
  ReadKnob();
  return FeatureLocker::FeatureCanBeShown(FeatureNames::HOUSE_PRIZE);
}

bool HousePrizeManager::IsFeatureAvailable() {
  return !HousePrizeSlots::AreMissionsAvailable() &&
         FeatureLocker::IsFeatureUnlocked(FeatureNames::HOUSE_PRIZE) && isHousePrizeActive;
}

bool HousePrizeManager::IsCounting() {
  return IsFeatureAvailable() && FeatureLocker::IsGameFeatureUnlocked(GameFeature::HOUSE_PRIZE);
}

void HousePrizeManager::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, kDataReady);
  isHousePrizeActive = true;
  ReadKnob();  // the data has mostly been ready long before a machine opens
  if (IsFeatureAvailable()) NotificationCenter::AddObserver(this, kLeftUIUpdate);
  InitializePlayerDataEcon();
}

void HousePrizeManager::OnStart() {
  if (IsMaxLevel() && rewardsThisSession > 0) Start(OfferUnpaidMasterPrize());
}

void HousePrizeManager::OnDisabled() {
  SlotsEngine* engine = SlotsEngine::IfMade();
  if (engine && engine->HasOverlay(kRewardOverlay)) engine->RemoveOverlay(kRewardOverlay);
}

bool HousePrizeManager::ReadKnob() {
  const JsonDictionary knobs = KnobsModel::getGameplayKnobs();
  if (!knobs.Contains("hp_e")) return false;
  if (auto* feature = FeatureLocker::Instance()->GetFeatureFromName(FeatureNames::HOUSE_PRIZE)) {
    feature->enabled = knobs.getBool("hp_e");
  }
  return true;
}

void HousePrizeManager::OnDataReady() {
  if (!ReadKnob() || IsFeatureAvailable()) return;
  isHousePrizeActive = false;
  SetActive(false);
}

void HousePrizeManager::OnLeftUIUpdate(const Notification& notice) {
  if (!IsFeatureAvailable()) return SetActive(false);
  isHousePrizeActive = notice.Get(kLeftUIUpdate, LEFT_UI_RANK) >= LEFT_UI_RANK;
  SetActive(isHousePrizeActive);
}

// --- what is stored

void HousePrizeManager::InitializePlayerDataEcon() {
  playerLevel = std::max(Player::Instance().properties.queensFavorLevel, 1);
  currLevelWinnings = StoredDecimal(kWinningsKey);
  spinsLeft =
      std::clamp(Preferences::GetInt(kSpinsLeftKey, FEATURE_SPIN_COUNT), 1, FEATURE_SPIN_COUNT);
  startingPlayerLevel = Preferences::GetInt(kStartingLevelKey, 1);
  rewardsThisSession = StoredDecimal(kRewardsKey);
  playerMasters = StoredDecimal(kMastersKey);
  CheckForUpdate();
  SavePlayerData();
  SetEconomyToPlayerLevel(true);
}

void HousePrizeManager::CheckForUpdate() {
  const int version = Preferences::GetInt(kVersionKey);
  if (version == ECON_VERSION) return;
  if (version == 1 && playerLevel >= MAX_LEVEL) playerLevel = MAX_LEVEL + 1;
  ClearCycle();
}

void HousePrizeManager::SavePlayerData() const {
  Preferences::Set(kWinningsKey, currLevelWinnings.ToText());
  Preferences::Set(kSpinsLeftKey, spinsLeft);
  Preferences::Set(kStartingLevelKey, startingPlayerLevel);
  Preferences::Set(kRewardsKey, rewardsThisSession.ToText());
  Preferences::Set(kMastersKey, playerMasters.ToText());
  Preferences::Set(kVersionKey, ECON_VERSION);
  Preferences::Save();
}

void HousePrizeManager::SetPlayerMasters(const Decimal& crowns) {
  playerMasters = crowns;
  SavePlayerData();
}

void HousePrizeManager::SetEconomyToPlayerLevel(bool reset) {
  if (reset) winningsGoal = econLevel = 0;
  for (; econLevel < PlayerLevel(); ++econLevel) {
    winningsGoal += GoalIncrement(econLevel) * Game::base199CreditPackSize();
  }
  currLevelReward = winningsGoal / kGoalPerReward;
}

// --- play

float HousePrizeManager::CurrentProgress() const {
  return winningsGoal.IsZero() ? 0 : (currLevelWinnings / winningsGoal).ToFloat();
}

Decimal HousePrizeManager::CurrentLevelReward() const {
  const bool isDoubled =
      TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale9_2xHousePrizeWinning);
  return currLevelReward * (isDoubled ? 2 : 1);
}

void HousePrizeManager::AddWinnings(const Decimal& amount, bool chargeSpin, bool progressBarUpdate,
                                    bool cheat) {
  HousePrizeManager* prize = Instance();
  if (!prize || prize->IsMaxLevel() || !IsCounting()) return;
  if (prize->winningsGoal.IsZero()) {
    return Log::Error(
        "Error in HousePrizeManager: Winnings Goal is 0, not adding winnings to avoid divide by 0");
  }
  prize->amountForSpin += amount;
  if (!chargeSpin && !cheat) return;
  if (!cheat) prize->spinsLeft = std::max(prize->spinsLeft - 1, 0);
  prize->CountSpin(progressBarUpdate);
  prize->CheckEndOfCycle();
}

void HousePrizeManager::CountSpin(bool progressBarUpdate) {
  const Decimal won = std::exchange(amountForSpin, 0);
  if (won <= 0) return;
  currLevelWinnings += won;
  if (progressBarUpdate) housePrizeBarUI->TweenProgressBar(std::min(CurrentProgress(), 1.0f));
  if (currLevelWinnings >= winningsGoal) CompleteLevel();
}

// What was won beyond the goal is dropped.
void HousePrizeManager::CompleteLevel() {
  rewardsThisSession += CurrentLevelReward();
  Player& player = Player::Instance();
  int& known = player.properties.queensFavorLevel;  // the server may have told of a higher one
  playerLevel = known = std::max(known, playerLevel) + 1;
  if (playerLevel == MAX_LEVEL + 1) playerMasters += 1;
  player.SaveState(true);  // with the prize, which is saved in this frame too
  ChallengeTracker::HousePrizeLeveledUp(playerLevel);
  SetEconomyToPlayerLevel(false);
  currLevelWinnings = 0;
}

void HousePrizeManager::CheckEndOfCycle() {
  if (IsMaxLevel() || spinsLeft == 0) {
    const bool hasPrize = playerLevel > startingPlayerLevel && rewardsThisSession > 0;
    if (!IsMaxLevel() && !hasPrize) return RestartSpinCycle();
    ShowRewardWindow();
  }
  SavePlayerData();
  housePrizeBarUI->SetSpinsCount();
}

void HousePrizeManager::ClearCycle() {
  currLevelWinnings = rewardsThisSession = 0;
  startingPlayerLevel = playerLevel;
  spinsLeft = FEATURE_SPIN_COUNT;
}

void HousePrizeManager::RestartSpinCycle() {
  ClearCycle();
  SavePlayerData();
  housePrizeBarUI->SetSpinsCount();
  housePrizeBarUI->TweenProgressBar(0);
}

// --- the end of a cycle

// No further spin would bring a master's window back.
Routine HousePrizeManager::OfferUnpaidMasterPrize() {
  co_await Seconds(0.5f);  // a feature that was cut short takes up again first
  co_await Until(IsPlayAtRest);
  if (IsCounting() && rewardsThisSession > 0) ShowRewardWindow();
}

void HousePrizeManager::ShowRewardWindow() {
  if (!rewardWait_.IsRunning()) rewardWait_ = Start(ShowRewardWindowWhenReady());
}

Routine HousePrizeManager::ShowRewardWindowWhenReady() {
  SlotsEngine::Instance()->AddOverlay(kRewardOverlay);
  co_await NextFrame();  // the spin may yet queue windows of its own
  co_await Until(IsStageFree);
  housePrizeBarUI->HideHousePrizePopup(false, true);
  ConnectionlessPopupManager::EnableWindow("HousePrizeRewardPopup", 128, true);
}

void HousePrizeManager::ShowMultiplierWheel() {
  MultiplierWheelManager* wheel = MultiplierWheelManager::Instance();
  if (!wheel || LobbySlots::IsAdventureRunning() || rewardsThisSession <= 0) return;
  wheel->ShowPopup(rewardsThisSession, OnMultiplierWheelClosed);
  wheel->TrackShown(true);
}

void HousePrizeManager::OnMultiplierWheelClosed(const Decimal& totalReward,
                                                const Decimal& totalMult) {
  HousePrizeManager* prize = Instance();
  if (!prize || !prize->IsActive()) {  // the machine was left: it waits for the next visit
    Preferences::Set(kRewardsKey, totalReward.ToText());
    return Preferences::Save();
  }
  prize->rewardsThisSession = totalReward;
  totalMult > 1 ? prize->CollectRewards() : prize->ShowRewardWindow();
}

void HousePrizeManager::CollectRewards() {
  const Decimal prize = std::exchange(rewardsThisSession, 0);
  if (prize <= 0) return;
  PlayerScore::AddCredits(prize, 0, false, true, Events::HOUSE_PRIZE);
  Player::Instance().SaveState(true);
  SlotsSoundManager::PlaySound(SlotsSoundManager::wins().collectWinSound, "UI");
  housePrizeBarUI->ToggleMasterUI();
  housePrizeBarUI->HideHousePrizePopup(IsMaxLevel(), true);
  IsMaxLevel() ? SavePlayerData() : RestartSpinCycle();
}

void HousePrizeManager::ResetTheHousePrize() {
  Player::Instance().properties.queensFavorLevel = 1;
  Player::Instance().SaveState(true);
  for (const char* key : {kWinningsKey, kSpinsLeftKey, kStartingLevelKey, kRewardsKey}) {
    Preferences::Remove(key);
  }
  HousePrizeManager* prize = Instance();
  if (!prize) return;
  prize->amountForSpin = 0;
  prize->InitializePlayerDataEcon();
  prize->housePrizeBarUI->UpdateHousePrizeUI();
  prize->housePrizeBarUI->HideHousePrizePopup(false, true);
  prize->housePrizeBarUI->ToggleMasterUI();
}

// --- for the staff

void HousePrizeManager::GainPercentProgress(const Decimal& percent) {
  AddWinnings((winningsGoal * percent).Truncate(), false, false, true);
  housePrizeBarUI->UpdateHousePrizeUI();
}

void HousePrizeManager::IncreaseLevel(int levels) {
  for (int i = 0; i < levels; ++i) AddWinnings(WinningsRequired(), false, false, true);
  housePrizeBarUI->UpdateHousePrizeUI();
  housePrizeBarUI->ToggleMasterUI();
}

void HousePrizeManager::SetToAlmostMaster() {
  IncreaseLevel(MAX_LEVEL - PlayerLevel());
  AddWinnings((WinningsRequired() - 1).Truncate(), false, false, true);
  housePrizeBarUI->UpdateHousePrizeUI();
}

void HousePrizeManager::ReduceSpinsPercent(float percent) {
  spinsLeft = std::max(static_cast<int>((1 - percent) * static_cast<float>(spinsLeft)), 1);
  AddWinnings(0, false, false, true);
}
