#pragma once
// The part of the level-up window that shows the coins, and whatever else the economy says that
// the latest level has raised. Every group is optional.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class CountUpLabel;
class GeneralCoinStackManager;
class Label;

class LevelUpRewardCluster : public Component {
 public:
  static void Describe(ClassTable<LevelUpRewardCluster>& t);

  void Init();
  void InitMapReward();
  void SetActiveAvalanche(bool on);
  void SetActiveMaxBet(bool on);
  void SetActiveRubyWorth(bool on);
  void SetActiveBonusCollect(bool on);
  void SetActiveRegularCoinGroup(bool on);

  bool IsShowingCoinStacks() const { return showCoinStacks; }
  void PlayCoinStack();
  void SetActiveCoinStackManager(bool on);
  void CashOutStacks();

  Ref<GeneralCoinStackManager> coinStackManager;
  float coinstackDelay = 0.5f;
  Ref<Object> regularCoinGroup, avalancheGroup, maxBetGroup, rubyGroup, bonusCollectGroup;
  Ref<CountUpLabel> rewardCountUpLabel, avalancheRewardLabel, maxBetRewardLabel, rubyWorthLabel,
      bounsCollectRewardLabel;
  Ref<Label> freeCurrencyLabel, rubyPreviousWorthLabel;

 private:
  bool HasCoinStacks() const;
  void PlayCoinStackSoon();

  bool showCoinStacks = true;
  Decimal currentReward;
};
