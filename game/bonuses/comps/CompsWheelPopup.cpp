/*
 * Runs the wheel window and the window that serves a drink. A click chooses the wedge, the wheel
 * turns to it, and when it stops OnSpinStopped hands the same rewardIndex to CompsManager for the
 * reward. Progress lives in the manager's CompsState, from which UpdateDisplay redraws the
 * buttons, drinks and coins. The drink window collects through the manager and then opens the
 * wheel again.
 */
#include "game/bonuses/comps/CompsWheelPopup.h"

#include <algorithm>

#include "core/Random.h"
#include "core/Text.h"
#include "game/bonuses/comps/CompsManager.h"
#include "game/player/Player.h"
#include "game/ui/coins/CanvasGenericCoinsGainedAnim.h"
#include "game/ui/hud/TickUpLabel.h"
#include "game/ui/wheels/CircleLightEffects.h"
#include "game/ui/wheels/SpinnableWheel.h"
#include "game/ui/wheels/WheelWedgeData.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

void ShowCompsJackpots(const Object& tiers) {
  for (int tier = 0; tier < CompsState::kTiers; ++tier) {
    // The children must stand in tier order, from Mini to Grand, each with a child called Prize.
    tiers.Children()[tier]->Child("Prize")->Get<Label>()->SetText(
        FormatNumber(CompsManager::GetJackpotReward(tier), "#,##0"));
  }
}

// --- the wheel

REGISTER_COMPONENT(CompsWheelPopup, Component)
void CompsWheelPopup::Describe(ClassTable<CompsWheelPopup>& t) {
  using Self = CompsWheelPopup;
  t.Field("wheel", &Self::wheel).Field("lights", &Self::lights).Field("Pointer", &Self::Pointer);
  t.Field("spinBtn", &Self::spinBtn).Field("jackpotBtn", &Self::jackpotBtn);
  t.Field("closeBtn", &Self::closeBtn).Field("moreSpins", &Self::moreSpins);
  t.Field("JackpotRewards", &Self::JackpotRewards).Field("Drinks", &Self::Drinks);
  t.Field("CoinPrize", &Self::CoinPrize).Field("CoinPrizeTxt", &Self::CoinPrizeTxt);
  t.Call("OnSpinBtnClick", &Self::OnSpinBtnClick)
      .Call("OnJackpotBtnClick", &Self::OnJackpotBtnClick);
  t.Call("OnBackKey", &Self::OnBackKey);
}

void CompsWheelPopup::OnCreated() {
  wheel->onSpinComplete.Add(this, [this] { Start(OnSpinStopped()); });
}

void CompsWheelPopup::OnEnabled() {
  if (!CompsManager::Instance()) return;
  // Spinning by itself ends with the window, so a reopened wheel waits for the player.
  isSpinning = spinsOn_ = false;
  SetupPopup();
  UpdateDisplay();
}

void CompsWheelPopup::SetupPopup() {
  const CompsState& state = Comps().currentState();
  ShowCompsJackpots(*JackpotRewards);
  for (int i = 0; i < CompsState::kWedges; ++i) {
    if (state.Wheel[i].IsDrink()) continue;
    // The wheel's children are matched to the wedges by index, so their order in the scene must be
    // that of state.Wheel.
    wheel->Owner()->Children()[i]->Child("Amount")->Get<Label>()->SetText(
        WheelWedgeData::FormatLabel(FormatNumber(state.Wheel[i].credits, "#,##0")));
  }
  CoinPrizeTxt->SetText(state.WheelWinnings, "#,##0");
}

void CompsWheelPopup::UpdateDisplay() {
  const CompsState& state = Comps().currentState();
  // Neither a spin nor the jackpot game is owed.
  const bool isSpent = !state.IsInJackpot && state.SpinsLeft < 1;
  jackpotBtn->SetActive(state.IsInJackpot);
  spinBtn->SetActive(!state.IsInJackpot);
  lights->SetActive(!state.IsInJackpot);
  Pointer->SetActive(!state.IsInJackpot);
  closeBtn->SetActive(isSpent);  // a spin that is owed must be taken
  moreSpins->SetActive(isSpent);
  for (int i = 0; i < CompsState::kDrinks; ++i) {
    Drinks->Children()[i]->Child("Check")->SetActive(state.DrinksRecieved[i]);
    Drinks->Children()[i]->Get<Sprite>()->SetAlpha(state.DrinksRecieved[i] ? 1 : 0.4f);
  }
  CoinPrize->SetActive(state.WheelWinnings > 0);
  if (state.WheelWinnings > 0) CoinPrizeTxt->TickTo(state.WheelWinnings, "#,##0");
}

void CompsWheelPopup::OnSpinBtnClick() {
  if (isSpinning) return;
  CompsManager& comps = Comps();
  if (comps.infiniteRespinEnabled) comps.SpinReady();
  // Without a spin the purchase window takes this one's place, and no wedge is drawn.
  if (comps.currentState().SpinsLeft < 1) {
    comps.ShowPopup(CompsManager::CompsWindows::Purchase);
    return SetActive(false);
  }
  // The prize is settled before the wheel moves; the turning just shows it.
  ChooseWedge();
  // If Spin answers false, isSpinning stays false and the button can be tried again.
  isSpinning = wheel->Spin(rewardIndex, CompsState::kWedges);
  lights->AddActions(false, {{CircleLightEffectsMode::RoundThree, -1}});
  UpdateDisplay();
}

// The way out leads through whatever is owed.
void CompsWheelPopup::OnBackKey() {
  if (closeBtn->IsOn()) return SetActive(false);
  if (jackpotBtn->IsOn()) return OnJackpotBtnClick();
  // Stays set while the window is open, so OnSpinStopped goes on spinning after coins.
  spinsOn_ = true;
  OnSpinBtnClick();
}

void CompsWheelPopup::ChooseWedge() {
  if (!Comps().forceGetDrink) {
    // Drawn from Rules, not Looks, because this decides a prize.
    rewardIndex = Random::Rules().Next(CompsState::kWedges);
    return;
  }
  const CompsState& state = Comps().currentState();
  const auto missing = std::ranges::find_if(state.Wheel, [&](const CompsWheelWedge& wedge) {
    return wedge.IsDrink() && !state.DrinksRecieved[wedge.drinkID];
  });
  // The first missing drink in wheel order: if drinks 0 and 1 are there, drink 2 at wedge 5 is
  // next. With all six collected, rewardIndex keeps its last value.
  if (missing != state.Wheel.end()) rewardIndex = static_cast<int>(missing - state.Wheel.begin());
}

Routine CompsWheelPopup::OnSpinStopped() {
  lights->AddActions(false, {{CircleLightEffectsMode::EvenSkip, -1}});
  // A drink closes the window; first the player sees it under the pointer.
  if (Comps().currentState().Wheel[rewardIndex].IsDrink()) co_await Seconds(1);
  // Cleared after the wait above, so a tap during that second can't start another spin before this
  // one is rewarded.
  isSpinning = false;
  Comps().RewardPlayerWheel(rewardIndex);
  // The reward may have closed this window, and then there is nothing to redraw or spin on.
  if (!IsActive()) co_return;
  UpdateDisplay();
  co_await Seconds(0.6f);
  // Once the jackpot is won UpdateDisplay has hidden the spin button, which ends the spinning.
  if (spinsOn_ && spinBtn->IsOn()) OnSpinBtnClick();
}

void CompsWheelPopup::OnJackpotBtnClick() {
  Comps().EnterJackpot();
  SetActive(false);
}

// --- the drink

REGISTER_COMPONENT(CompsCollectPopup, Component)
void CompsCollectPopup::Describe(ClassTable<CompsCollectPopup>& t) {
  using Self = CompsCollectPopup;
  t.Field("coinTxt", &Self::coinTxt).Field("creditPrize", &Self::creditPrize);
  t.Field("drinkHolder", &Self::drinkHolder).Field("coinsAnim", &Self::coinsAnim);
  t.Field("collectAnimationTime", &Self::collectAnimationTime);
  t.Call("OnCollectBtnClick", &Self::OnCollectBtnClick);
  t.Call("OnBackKey", &Self::OnCollectBtnClick);
}

void CompsCollectPopup::UpdateCoinTxt(const std::string& coinsWon) {
  coinTxt->SetText(coinsWon);
  // The comparison is with text, so a caller must write zero as exactly "0" to hide the coins.
  creditPrize->SetActive(coinsWon != "0");
}

void CompsCollectPopup::UpdateDrinkImage(int drinkIndex) {
  drinkHolder->Get<Sprite>()->SetPicture(Str("comps/drink-", drinkIndex));
}

void CompsCollectPopup::OnCollectBtnClick() {
  // A second tap while the coins fly must not collect again.
  if (!collecting_.IsRunning()) collecting_ = Start(Collect());
}

Routine CompsCollectPopup::Collect() {
  // Taken before collecting, because the rise in the balance tells whether there are coins to
  // animate and from where to count. A drink without coins goes straight back to the wheel.
  const Decimal before = Player::Instance().credits();
  Comps().CollectFromWheel();
  if (const Decimal after = Player::Instance().credits(); after > before) {
    coinsAnim->Play(before, after, 1);
    co_await Seconds(collectAnimationTime);
    coinsAnim->SetActive(false);
  }
  Comps().ShowPopup(CompsManager::CompsWindows::Wheel);
  SetActive(false);
}
