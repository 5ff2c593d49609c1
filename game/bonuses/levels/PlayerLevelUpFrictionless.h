#pragma once
// Where there is no star jackpot, a level's coins or VIP points slide in below the level bar while
// play goes on. Cut short, the slide-in pays nothing, and the level stays pending.
#include "game/bonuses/levels/PlayerLevelUpEconomy.h"
#include "game/ui/slide_ins/LevelupFrictionless.h"

class Sprite;

class PlayerLevelUpFrictionless : public LevelupFrictionless {
 public:
  static void Describe(ClassTable<PlayerLevelUpFrictionless>& t);

  void ShowReward(const PlayerLevelUpEconomy::LevelUpReward& reward);
  void RewardAndClose() override;

  Ref<Sprite> rewardSprite;

 private:
  void SetUp() override;
  void RewardPlayer() override;
  void ShowAmount(const Decimal& amount) override;
  void OnDisabled() override { StopAll(); }

  PlayerLevelUpEconomy::LevelUpReward currentReward;
};
