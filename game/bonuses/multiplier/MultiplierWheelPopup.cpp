#include "game/bonuses/multiplier/MultiplierWheelPopup.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/multiplier/MultiplierWheelManager.h"
#include "game/bonuses/multiplier/MultiplierWheelWedge.h"
#include "game/player/Game.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/ui/hud/TickUpLabel.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/wheels/SpinnableWheel.h"
#include "game/ui/windows/StrayTaps.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

static constexpr int kMultiplierWedges = MultiplierWheelManager::WHEEL_WEDGE_NUM;

REGISTER_COMPONENT(MultiplierWheelPopup, Component)
void MultiplierWheelPopup::Describe(ClassTable<MultiplierWheelPopup>& t) {
  using P = MultiplierWheelPopup;
  t.Field("maxMultiplierLabel", &P::maxMultiplierLabel).Field("pointerGroup", &P::pointerGroup);
  t.Field("pointerLabel", &P::pointerLabel).Field("spinnableWheel", &P::spinnableWheel);
  t.Field("spinButton", &P::spinButton).Field("wedgeTemplate", &P::wedgeTemplate, "template");
  t.Field("totalPrizeLabel", &P::totalPrizeLabel);
  t.Field("totalPrizeAmountLabel", &P::totalPrizeAmountLabel);
  t.Field("goldenMultiplierCounter", &P::goldenMultiplierCounter);
  t.Field("goldenMultiplierCounterLabel", &P::goldenMultiplierCounterLabel);
  t.Field("goldenMultiplierTick", &P::goldenMultiplierTick);
  t.Field("goldenMultiplierWedges", &P::goldenMultiplierWedges);
  t.Field("collectPopupMultiplierLabel", &P::collectPopupMultiplierLabel);
  t.Field("collectPopupAmountLabel", &P::collectPopupAmountLabel);
  t.Field("continueButton", &P::continueButton).Field("closeButton", &P::closeButton);
  t.Field("infoPopup", &P::infoPopup).Field("collectPopup", &P::collectPopup);
  t.Field("purchasePopup", &P::purchasePopup).Field("lightEffects", &P::lightEffects);
  t.Field("spinLabel", &P::spinLabel);
  t.Field("goldenAnimationDelay", &P::goldenAnimationDelay);
  t.Field("goldenAnimationInterval", &P::goldenAnimationInterval);
  t.Call("OnSpinButtonClicked", &P::OnSpinButtonClicked);
  t.Call("OnPointerClicked", &P::OnPointerClicked).Call("OnWheelClicked", &P::OnWheelClicked);
  t.Call("OnContinueButtonClicked", &P::OnContinueButtonClicked);
  t.Call("OnCollectButtonClicked", &P::OnCollectButtonClicked);
  t.Call("OnCloseButtonClicked", &P::OnCloseButtonClicked);
  t.Call("OnInfoButtonClicked", &P::OnInfoButtonClicked).Call("UpdateUI", &P::UpdateUI);
  t.Call("OnInfoCloseButtonClicked", &P::OnInfoCloseButtonClicked).Call("OnBackKey", &P::OnBackKey);
}

// --- shown and hidden

void MultiplierWheelPopup::OnCreated() {
  spinnableWheel->onSpinStart.Add(this, [this] { OnSpinStart(); });
  spinnableWheel->onSpinComplete.Add(this, [this] { OnSpinComplete(); });
  CreateMultiplierWedges();
}

// The one that is hit comes to rest at 180 degrees.
void MultiplierWheelPopup::CreateMultiplierWedges() {
  for (int i = 0; i < kMultiplierWedges; ++i) {
    Object* wedge = Template::Make(wedgeTemplate, spinnableWheel->Owner());
    wedge->SetTurn(180 - SpinnableWheel::GetAngle(i, kMultiplierWedges));
    multiplierWheelWedges.push_back(wedge->Get<MultiplierWheelWedge>());
  }
}

void MultiplierWheelPopup::OnEnabled() {
  manager_ = MultiplierWheelManager::Instance();
  maxMultiplierLabel->SetText(Headline());
  infoPopupLocked = golden = false;
  for (int i = 0; i < kMultiplierWedges; ++i)
    multiplierWheelWedges[i]->SetWedge(MultiplierWheelManager::wheelMultiplier[i], false);
  for (Object* panel : {infoPopup.Get(), collectPopup.Get(), purchasePopup.Get()})
    panel->SetActive(false);
  totalPrizeAmountLabel->SetText(manager_->InitialPrizeAmount(), Game::numberFormatInt);
  UpdateUI();
  CallLater("UpdateUI", 0);  // the bulbs wake after the window
}

void MultiplierWheelPopup::OnDisabled() {
  CancelCalls();
  if (manager_) manager_->BoundFeatureHandlePopupClose();
  if (auto* effects = WinEffects::Instance()) effects->OnBigWinComplete();
}

// --- the view

std::string MultiplierWheelPopup::Headline() {
  return Format(Localization::Localize("up_to_your_win_upper"),
                {FormatNumber(MultiplierWheelManager::GetTotalMultiplier(), "#.##")});
}

void MultiplierWheelPopup::UpdateUI() {
  if (infoPopupLocked || !manager_) return;  // it would give the result away
  const bool hasSpin = manager_->SpinsLeft() > 0, canBuy = manager_->CanBuySpins();
  const bool isDone = manager_->GoldenSpinDone();
  if (!golden && manager_->GetWheelMultiplierHit() >= kMultiplierWedges) {
    golden = true;
    Start(SetMultiplierWheelWedgesGolden());
  } else {
    spinButton->SetUsable(golden ? !isDone : hasSpin || canBuy);
  }
  const bool sellsSpins = !hasSpin && !golden;
  spinLabel->SetText(
      Localization::Localize(sellsSpins ? "multiplier_get_spins" : "wheel_spin_upper"));
  RefuseStrayTaps(spinButton->Owner(), sellsSpins);
  RefuseStrayTaps(pointerGroup, sellsSpins);
  SetTotalPrizeLabels();
  SetGoldenCounterWedges();
  SetPointerLabel();
  closeButton->SetActive(isDone || (!hasSpin && !golden));
  const bool isOver = isDone || (!hasSpin && !canBuy && !golden);
  continueButton->SetActive(isOver);
  goldenMultiplierCounter->SetActive(!isOver);
  pointerGroup->SetActive(!isOver);
  lightEffects->ChangeState(LightEffects::STATE::IDLE);
}

Routine MultiplierWheelPopup::SetMultiplierWheelWedgesGolden() {
  spinButton->SetUsable(false);
  co_await Seconds(goldenAnimationDelay);
  Sound::Play("bonuses/golden");
  for (int i = 0; i < kMultiplierWedges; ++i) {
    multiplierWheelWedges[i]->SetWedge(MultiplierWheelManager::goldenWheelMultiplier[i], true);
    co_await Seconds(goldenAnimationInterval);
  }
  co_await Seconds(2);
  spinButton->SetUsable(true);
}

void MultiplierWheelPopup::SetTotalPrizeLabels() {
  const Decimal& multiplier = manager_->TotalMultiplier();
  totalPrizeLabel->SetText(multiplier > 1 ? Format(Localization::Localize("total_prize_inc_upper"),
                                                   {FormatNumber(multiplier, "#.##")})
                                          : Localization::Localize("total_prize_upper"));
  totalPrizeAmountLabel->TickTo(manager_->InitialPrizeAmount() * multiplier, Game::numberFormatInt);
}

void MultiplierWheelPopup::SetGoldenCounterWedges() {
  const int hits = manager_->GetWheelMultiplierHit();
  for (int i = 0; Object * cover : goldenMultiplierWedges) cover->SetActive(i++ >= hits);
  goldenMultiplierTick->SetActive(golden);
  goldenMultiplierCounterLabel->SetText(golden ? "" : Str(hits, "/", kMultiplierWedges));
}

void MultiplierWheelPopup::SetPointerLabel() {
  const int left = manager_->SpinsLeft();
  const std::string text = golden      ? Localization::Localize("golden_spin_upper")
                           : left > 1  ? Localization::Localize("spins_remaining_top")
                           : left == 1 ? Localization::Localize("spin_remaining_top")
                           : manager_->CanBuySpins()
                               ? Localization::Localize("multiplier_get_spins")
                               : "";
  pointerLabel->SetText(Format(text, {left}));
}

// --- a spin

void MultiplierWheelPopup::OnSpinButtonClicked() {
  if (!golden && manager_->SpinsLeft() < 1) return purchasePopup->SetActive(true);
  if (infoPopupLocked) return;
  lastHitIndex = manager_->SpinWheel(golden);
  spinnableWheel->Spin(lastHitIndex, kMultiplierWedges);
}

void MultiplierWheelPopup::OnPointerClicked() {
  if (spinButton->IsUsable()) OnSpinButtonClicked();
}

void MultiplierWheelPopup::OnSpinStart() {
  spinButton->SetUsable(false);
  lightEffects->ChangeState(LightEffects::STATE::ACTION);
  infoPopupLocked = true;
}

void MultiplierWheelPopup::OnSpinComplete() {
  if (!IsActive() || !std::exchange(infoPopupLocked, false)) return;  // of an earlier offer
  const bool isFirstHit = !golden && manager_->WheelMultiplierHitArr()[lastHitIndex] == 1;
  if (isFirstHit) multiplierWheelWedges[lastHitIndex]->SetComplete();
  Sound::Play(isFirstHit || golden ? "wheels/win" : "ui/error", {.delay = 0.2f});
  UpdateUI();
}

// --- the end

void MultiplierWheelPopup::OnWheelClicked() {
  if (continueButton->IsOn()) OnContinueButtonClicked();
}

void MultiplierWheelPopup::OnContinueButtonClicked() {
  const Decimal &multiplier = manager_->TotalMultiplier(), &win = manager_->InitialPrizeAmount();
  collectPopupMultiplierLabel->SetText(FormatNumber(multiplier, "#.##") + "X");
  collectPopupAmountLabel->TickTo(win * multiplier, win, Game::numberFormatInt, 1);
  collectPopup->SetActive(true);
  Sound::Play("ui/reward");
}

// It closes a panel also while spins are left, when the window has no close button.
void MultiplierWheelPopup::OnBackKey() {
  for (Object* panel : {infoPopup.Get(), purchasePopup.Get()}) {
    if (panel->IsOn()) return panel->SetActive(false);
  }
  if (closeButton->IsOn()) OnCloseButtonClicked();
}

void MultiplierWheelPopup::OnCloseButtonClicked() {
  if (manager_->TotalMultiplier() > 1 && !collectPopup->IsOn()) return OnContinueButtonClicked();
  SetActive(false);
}
