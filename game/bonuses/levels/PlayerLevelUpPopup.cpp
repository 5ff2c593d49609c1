#include "game/bonuses/levels/PlayerLevelUpPopup.h"

#include <utility>

#include "core/Text.h"
#include "game/bonuses/levels/LevelRewardLooks.h"
#include "game/bonuses/levels/LevelUpRewardCluster.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/ui/coins/GeneralCoinStack.h"
#include "game/ui/effects/CloseAfterCoins.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/slide_ins/SlideInSlots.h"
#include "game/ui/text/CountUpLabel.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(PlayerLevelUpPopup, Component)
void PlayerLevelUpPopup::Describe(ClassTable<PlayerLevelUpPopup>& t) {
  using P = PlayerLevelUpPopup;
  t.Field("levelLabel", &P::levelLabel).Field("starTexture", &P::starTexture);
  t.Field("rewardSprite", &P::rewardSprite).Field("rewardLabel", &P::rewardLabel);
  t.Field("amountLabel", &P::amountLabel).Field("cluster", &P::cluster);
  t.Field("sliceGroup", &P::sliceGroup).Field("starRewardSprite", &P::starRewardSprite);
  t.Field("oldFlowGroup", &P::oldFlowGroup).Field("newFlowGroup", &P::newFlowGroup);
  t.Field("coinStart", &P::coinStart).Field("coinEnd", &P::coinEnd);
  t.Field("collectButton", &P::collectButton).Field("doubleCoinsButton", &P::doubleCoinsButton);
  t.Field("closeButton", &P::closeButton).Field("infoButton", &P::infoButton);
  t.Call("Collect", &P::Collect).Call("OnDoubleCoinsClicked", &P::OnDoubleCoinsClicked);
  t.Call("OnInfoClicked", &P::OnInfoClicked).Call("ShowBank", &P::ShowBank);
  t.Call("ShowPrize", &P::ShowPrize);
  t.Call("OnBackKey", &P::OnBackKey);
}

void PlayerLevelUpPopup::Setup(const PlayerLevelUpEconomy::LevelUpReward& reward) {
  CurrentReward = reward;
  levelLabel->SetText(Str(reward.level));
  starTexture->SetPicture(LevelRewardLooks::StarOfLevel(reward.level));
  rewardSprite->SetPicture(LevelRewardLooks::Icon(reward.levelUpRewardType));
  rewardLabel->SetText(LevelRewardLooks::ShortName(reward.levelUpRewardType));
  rewardLabel->SetActive(!reward.IsCoinsOrPoints());
  amountLabel->SetActive(reward.IsCoinsOrPoints());

  starRewardSprite->SetPicture(LevelRewardLooks::Slice(reward.starRewardType));
  sliceGroup->SetActive(PlayerLevelUpController::UseStarJackpot());
  newFlowGroup->SetActive(PlayerLevelUpController::JackpotSliceFlowModified());
  oldFlowGroup->SetActive(!PlayerLevelUpController::JackpotSliceFlowModified());

  collectButton->SetActive(!reward.isDoubleCoinsEligible);
  doubleCoinsButton->SetActive(reward.isDoubleCoinsEligible);
  closeButton->SetActive(reward.isDoubleCoinsEligible);
  SetButtons(true);
  if (IsActive()) ShowPrize();
}

void PlayerLevelUpPopup::OnEnabled() { CallLater("ShowPrize", 0); }

void PlayerLevelUpPopup::ShowPrize() {
  CancelCalls();
  cluster->SetActiveCoinStackManager(false);
  cluster->Init();
  // The cluster takes every level for one of whole coins.
  amountLabel->SetText(CurrentReward.amount, 0);
  if (IsCoins()) return CallLater("ShowBank", 1);
  cluster->CancelCalls();
  cluster->freeCurrencyLabel->SetText(CurrentReward.IsCoinsOrPoints() ? rewardLabel->Text() : "");
}

void PlayerLevelUpPopup::ShowBank() {
  bankWaits_ = true;
  CoinsEffectsManager::Instance()->ShowBank(coinEnd, false);
}

void PlayerLevelUpPopup::OnDisabled() {
  CancelCalls();
  cluster->CancelCalls();
  SlotsEngine::WaitForLevelUp = false;
  if (std::exchange(isCollected_, false) && !Owner()->IsOn()) SlideInSlots::ShowSecretGiftTeaser();
  if (std::exchange(bankWaits_, false) && !Frame::IsQuitting()) {
    CoinsEffectsManager::Instance()->HideBank();
  }
}

// --- buttons

void PlayerLevelUpPopup::SetButtons(bool usable) {
  for (Button* button : {collectButton, doubleCoinsButton, closeButton}) button->SetUsable(usable);
  infoButton->SetUsable(usable && !CurrentReward.isDoubleCoinsEligible);
}

void PlayerLevelUpPopup::Collect() {
  if (IsCallPending("ShowPrize")) ShowPrize();  // it would cancel what begins here
  SetButtons(false);
  CancelCall("ShowBank");
  PlayerLevelUpController::Instance()->HandleCollectClicked(CurrentReward);
  isCollected_ = true;
  if (!IsCoins()) return Close();
  bankWaits_ = false;
  cluster->CancelCalls();
  if (cluster->coinStackManager->IsActive()) cluster->CashOutStacks();
  CoinsEffectsManager::Instance()->PlayEffect(coinStart, coinEnd, true, 2.5f);
  closing_ = CloseAfterCoins(this);
}

void PlayerLevelUpPopup::OnInfoClicked() {
  Collect();
  ConnectionlessPopupManager::EnableWindow("NewStarJackpotSlicePopup", QConsts::priority_new_star,
                                           true);
}

void PlayerLevelUpPopup::OnBackKey() {
  if (closing_.IsRunning()) return Close();
  if (collectButton->IsUsable()) Collect();
}

void PlayerLevelUpPopup::OnDoubleCoinsClicked() {
  SetButtons(false);
  PlayerLevelUpController::Instance()->HandleDoubleCoinsClicked(CurrentReward);
}

void PlayerLevelUpPopup::OnVideoFailed() {
  if (auto* popup = Scenes::Find<PlayerLevelUpPopup>()) popup->SetButtons(true);
}
