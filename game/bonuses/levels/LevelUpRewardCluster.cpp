#include "game/bonuses/levels/LevelUpRewardCluster.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/GameCurrencyTheme.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/phone/SpecialsManager.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/ui/coins/GeneralCoinStack.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LevelUpRewardCluster, Component)
void LevelUpRewardCluster::Describe(ClassTable<LevelUpRewardCluster>& t) {
  using C = LevelUpRewardCluster;
  t.Field("coinStackManager", &C::coinStackManager).Field("coinstackDelay", &C::coinstackDelay);
  t.Field("rewardCountUpLabel", &C::rewardCountUpLabel);
  t.Field("freeCurrencyLabel", &C::freeCurrencyLabel);
  t.Field("regularCoinGroup", &C::regularCoinGroup).Field("avalancheGroup", &C::avalancheGroup);
  t.Field("avalancheRewardLabel", &C::avalancheRewardLabel);
  t.Field("maxBetGroup", &C::maxBetGroup).Field("maxBetRewardLabel", &C::maxBetRewardLabel);
  t.Field("rubyGroup", &C::rubyGroup).Field("rubyWorthLabel", &C::rubyWorthLabel);
  t.Field("rubyPreviousWorthLabel", &C::rubyPreviousWorthLabel);
  t.Field("bonusCollectGroup", &C::bonusCollectGroup);
  t.Field("bounsCollectRewardLabel", &C::bounsCollectRewardLabel);
  t.Call("Init", &C::Init).Call("InitMapReward", &C::InitMapReward);
  t.Call("PlayCoinStack", &C::PlayCoinStack).Call("CashOutStacks", &C::CashOutStacks);
}

void LevelUpRewardCluster::Init() {
  currentReward = Economy::levelCreditBonus() *
                  (SpecialsManager::IsActive(SpecialsManager::double_levelup_reward) ? 2 : 1);
  showCoinStacks = true;
  freeCurrencyLabel->SetText("Free " + GameCurrencyTheme::Current().MainCurrencyPrettyName() + "!");
  if (!regularCoinGroup) rewardCountUpLabel->SetText(currentReward, 0);
  if (avalancheGroup) SetActiveAvalanche(Economy::incLevelCreditAvalanche);
  if (maxBetGroup) SetActiveMaxBet(Economy::incMaxBet && Economy::mustDisplayMaxBetIncrease);
  if (rubyGroup) SetActiveRubyWorth(Economy::incRubyPerSymbol);
  if (bonusCollectGroup) SetActiveBonusCollect(Economy::incPeriodicBonus);
  if (showCoinStacks) PlayCoinStackSoon();
}

void LevelUpRewardCluster::InitMapReward() {
  PlayCoinStackSoon();
  currentReward = Economy::doubleCredits ? Player::Instance().credits().Truncate()
                                         : Economy::levelCreditBonus();
  rewardCountUpLabel->SetText(currentReward, 0);
}

// --- the groups

void LevelUpRewardCluster::SetActiveAvalanche(bool on) {
  SetActiveRegularCoinGroup(!on);
  avalancheGroup->SetActive(on);
  if (!on) return;
  showCoinStacks = false;
  avalancheRewardLabel->SetText(currentReward, 0);
}

void LevelUpRewardCluster::SetActiveRegularCoinGroup(bool on) {
  if (!regularCoinGroup) return;
  regularCoinGroup->SetActive(on);
  if (on) rewardCountUpLabel->SetText(currentReward, 0);
}

void LevelUpRewardCluster::SetActiveMaxBet(bool on) {
  const MachineFront* machine = SlotsEngine::IfMade() ? SlotsEngine::IfMade()->machine() : nullptr;
  maxBetGroup->SetActive(on && machine);
  if (!on || !machine) return;
  showCoinStacks = false;
  maxBetRewardLabel->SetText(Economy::getBet(Economy::getBetCount() - 1) *
                             machine->lineLevelSelection);
}

void LevelUpRewardCluster::SetActiveRubyWorth(bool on) {
  rubyGroup->SetActive(on);
  if (!on) return;
  showCoinStacks = false;
  rubyWorthLabel->SetText(Economy::maxRubyPerSymbol);
  rubyPreviousWorthLabel->SetText(FormatNumber(Economy::lastMaxRubyPerSymbol, "#,##0"));
}

void LevelUpRewardCluster::SetActiveBonusCollect(bool on) {
  bonusCollectGroup->SetActive(on);
  if (on) bounsCollectRewardLabel->SetText(Economy::periodicCreditBonus);
}

// --- the piles

bool LevelUpRewardCluster::HasCoinStacks() const {
  if (!coinStackManager) Log::Warning(Name() + " has no coin stacks");
  return coinStackManager.Get() != nullptr;
}

void LevelUpRewardCluster::PlayCoinStackSoon() {
  CancelCalls();
  CallLater("PlayCoinStack", coinstackDelay);
}

void LevelUpRewardCluster::PlayCoinStack() {
  if (!HasCoinStacks()) return;
  coinStackManager->SetActive(true);
  coinStackManager->PlayDefaultStackAnimation();
}

void LevelUpRewardCluster::SetActiveCoinStackManager(bool on) {
  if (HasCoinStacks()) coinStackManager->SetActive(on);
}

void LevelUpRewardCluster::CashOutStacks() {
  if (HasCoinStacks()) coinStackManager->CashOutStacks();
}
