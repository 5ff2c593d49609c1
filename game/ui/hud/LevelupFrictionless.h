#pragma once
// A new level, in a panel that slides in without stopping play. It counts the reward up and pays it
// when it closes, however that happens. Machine screens have one: <Object base="hud/LevelUp"/>.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class CountUpLabel;
class Label;
class TweenPosition;

class LevelupFrictionless : public Component {
 public:
  static void Describe(ClassTable<LevelupFrictionless>& t);

  Ref<TweenPosition> tweenPos;  // on the panel, which is switched off until then
  Ref<Label> levelLabel;
  Ref<CountUpLabel> amountLabel;
  Ref<Object> reward;     // around the amount; hidden when there is none
  float closesAfter = 4;  // seconds; 0: only when told

  void TurnOn();  // also by "OnLevelUp"
  void RewardAndClose();

  void OnCreated() override;
  void OnDisabled() override { RewardPlayer(); }

 private:
  void RewardPlayer();
  Decimal rewardAmount;  // not paid yet
};
