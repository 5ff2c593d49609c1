#include "game/bonuses/levels/PlayerLevelUpFrictionless.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/levels/LevelRewardLooks.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/engine/controller/SlotsEngine.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(PlayerLevelUpFrictionless, LevelupFrictionless)
void PlayerLevelUpFrictionless::Describe(ClassTable<PlayerLevelUpFrictionless>& t) {
  t.Field("rewardSprite", &PlayerLevelUpFrictionless::rewardSprite);
}

void PlayerLevelUpFrictionless::ShowReward(const PlayerLevelUpEconomy::LevelUpReward& reward) {
  if (IsActive() && reward.level != currentReward.level) RewardPlayer();  // it has been seen
  SetActive(false);
  currentReward = reward;
  TurnOn();
}

void PlayerLevelUpFrictionless::SetUp() {
  Replay(tweenAlpha);
  rewardAmount = currentReward.amount;
  rewardSprite->SetPicture(LevelRewardLooks::Icon(currentReward.levelUpRewardType));
  levelLabel->SetText(Format(Localization::Localize("level_x"), {currentReward.level}));
}

void PlayerLevelUpFrictionless::ShowAmount(const Decimal& amount) {
  SetLabelAmount(LevelRewardLooks::Amount(amount) +
                 (currentReward.Is(LevelUpRewardType::FREE_VIP_POINTS) ? " PTS" : ""));
}

void PlayerLevelUpFrictionless::RewardAndClose() {
  RewardPlayer();
  ShowAvailableTeasers();
  SlotsEngine::WaitForLevelUp = false;
  SetActive(false);
}

void PlayerLevelUpFrictionless::RewardPlayer() {
  PlayerLevelUpController::Instance()->HandleCollectClicked(currentReward);
}
