#pragma once
// A new level's star and reward, to be collected. Set up again while it is open, it turns to the
// newer level.
#include "core/ClassTableFwd.h"
#include "game/bonuses/levels/PlayerLevelUpEconomy.h"
#include "runtime/scene/Component.h"

class Button;
class CountUpLabel;
class Label;
class LevelUpRewardCluster;
class Sprite;

class PlayerLevelUpPopup : public Component {
 public:
  static void Describe(ClassTable<PlayerLevelUpPopup>& t);

  void Setup(const PlayerLevelUpEconomy::LevelUpReward& reward);
  static void OnVideoFailed();

  Ref<Label> levelLabel, rewardLabel;
  Ref<CountUpLabel> amountLabel;
  Ref<Sprite> starTexture, rewardSprite, starRewardSprite;
  Ref<Object> sliceGroup, oldFlowGroup, newFlowGroup, coinStart, coinEnd;
  Ref<Button> collectButton, doubleCoinsButton, closeButton, infoButton;
  Ref<LevelUpRewardCluster> cluster;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowPrize();
  void SetButtons(bool usable);
  void Collect();
  void OnDoubleCoinsClicked();
  void OnInfoClicked();
  void OnBackKey();
  void ShowBank();
  void Close() { SetActive(false); }
  bool IsCoins() const { return CurrentReward.Is(LevelUpRewardType::FREE_COINS); }

  PlayerLevelUpEconomy::LevelUpReward CurrentReward;
  RoutineHandle closing_;  // until the coins have landed
  bool isCollected_ = false;
  bool bankWaits_ = false;  // it shows, and no coins are on their way that would end it
};
