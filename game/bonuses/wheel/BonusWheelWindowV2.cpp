#include "game/bonuses/wheel/BonusWheelWindowV2.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "game/bonuses/wheel/BonusWheelButton.h"
#include "game/bonuses/wheel/BonusWheelManager.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/player/Game.h"
#include "game/player/PlayerNotices.h"
#include "game/player/VipHandler.h"
#include "game/player/VipTiers.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/wheels/SpinWheel.h"
#include "game/ui/windows/StrayTaps.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

static BonusWheelManager& TheBonusWheel() { return *BonusWheelManager::Instance(); }

REGISTER_COMPONENT(BonusWheelWindowV2, Component)
void BonusWheelWindowV2::Describe(ClassTable<BonusWheelWindowV2>& t) {
  using W = BonusWheelWindowV2;
  t.Field("purshasedSpinSection", &W::purshasedSpinSection);
  t.Field("freeSpinSection", &W::freeSpinSection).Field("winAmountSection", &W::winAmountSection);
  t.Field("collectRewardSection", &W::collectRewardSection).Field("luckSection", &W::luckSection);
  t.Field("restSection", &W::restSection);
  t.Field("spinButton", &W::spinButton).Field("moreSpinsButton", &W::moreSpinsButton);
  t.Field("homeButton", &W::homeButton).Field("timerLabel", &W::timerLabel);
  t.Field("spinWheel", &W::spinWheel).Field("currencyStats", &W::currencyStats);
  t.Field("coinLauncher", &W::coinLauncher);
  t.Field("coinLauncherSound", &W::coinLauncherSound, "sound");
  t.Field("collectButton", &W::collectButton).Field("spinBonusLabel", &W::spinBonusLabel);
  t.Field("vipBonusLabel", &W::vipBonusLabel).Field("totalLoginLabel", &W::totalLoginLabel);
  t.Field("vipLevelNameLabel", &W::vipLevelNameLabel).Field("amountLabel", &W::amountLabel);
  t.Field("spinsRemainingLabel", &W::spinsRemainingLabel);
  t.Call("OnSpinButton", &W::OnSpinButton).Call("OnMoreSpinsButton", &W::OnMoreSpinsButton);
  t.Call("OnCollectButton", &W::OnCollectButton).Call("OnDisableWindow", &W::OnDisableWindow);
  t.Call(kBonusWheelUpdate, &W::BonusWheelUpdate).Call(kPurchaseCompleted, &W::BonusWheelUpdate);
}

// --- shown and hidden

void BonusWheelWindowV2::OnCreated() {
  NotificationCenter::AddObserver(this, kBonusWheelUpdate);
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
  Owner()->GetOrAdd<FrameSkipper>()->updateLogic.Add(this, [this] { UpdateLogic(); });
}

void BonusWheelWindowV2::OnEnabled() {
  if (!BonusWheelManager::Instance()) return SetActive(false);
  if (auto* lobby = LobbyCameraManager::Instance()) lobby->SetCameraActive(false);
  Instance();  // so that the manager finds it when the wheel changes
  isSpinning = false;
  SetButtonsUsable(true);
  spinButton->SetActive(true);
  winAmountSection->SetActive(false);
  if (isWheelStale_) PrepareWheel();
  UpdateView(UpdateState());
  UpdateLogic();
  if (TheBonusWheel().HoldsResult()) Run(SpinToResult());
}

void BonusWheelWindowV2::OnDisabled() {
  if (Frame::IsQuitting()) return;
  if (auto* lobby = LobbyCameraManager::Instance()) lobby->SetCameraActive(true);
  CoinsEffectsManager::Instance()->ShowBalancesBelow();  // the purse here has counted the prize
  NotificationCenter::PostNotification(this, BonusMenuController::RETURN_CHECK);
}

void BonusWheelWindowV2::PrepareWheel() {
  isWheelStale_ = spinWheel->isSpinning();
  if (!isWheelStale_) spinWheel->PrepareWheel();
}

// --- the view

BonusWheelWindowV2::BonusWheelState BonusWheelWindowV2::UpdateState() {
  if (TheBonusWheel().FreeSpinAvailable()) return BonusWheelState::FREE_SPIN;
  return TheBonusWheel().NumberOfSpins() > 0 ? BonusWheelState::PURCHASED_SPINS
                                             : BonusWheelState::DEFAULT;
}

void BonusWheelWindowV2::BonusWheelUpdate() {
  if (!course_.IsRunning() && !TheBonusWheel().HoldsResult()) UpdateView(UpdateState());
}

void BonusWheelWindowV2::UpdateView(BonusWheelState state) {
  using enum BonusWheelState;
  currentState = state;
  freeSpinSection->SetActive(state == FREE_SPIN && !isSpinning);
  purshasedSpinSection->SetActive(state == DEFAULT || state == PURCHASED_SPINS);
  collectRewardSection->SetActive(state == COLLECTING_REWARD && !isSpinning);
  luckSection->SetActive(state == COLLECTING_REWARD && isSpinning);
  // Without a spin, the large button is the way to get some.
  spinButton->SetText(
      Localization::Localize(state == DEFAULT ? "wheel_more_spins" : "wheel_spin_upper"));
  RefuseStrayTaps(spinButton->Owner(), state == DEFAULT);
  moreSpinsButton->SetActive(state != DEFAULT);
  restSection->SetActive(state == DEFAULT);
  spinsRemainingLabel->SetActive(state == PURCHASED_SPINS);
  const int left = BonusWheelManager::NumberOfSpinsStatic();
  spinsRemainingLabel->SetText(
      Format(Localization::Localize("n_SPINS_REMAINING", {}, left == 1), {left}));
  EnableCurrencyStats(state == FREE_SPIN || state == COLLECTING_REWARD);
  if (state != COLLECTING_REWARD) return;

  collectButton->SetActive(false);
  for (TickUpLabel* label : {spinBonusLabel.Get(), vipBonusLabel.Get(), totalLoginLabel.Get()})
    label->SetText("");
  const auto tier = VipTiers::GetTierNameFromVipLevel(VipHandler::GetVIPLevel());
  vipLevelNameLabel->SetText(
      Str(ToUpper(EnumName(tier)), " ", Localization::Localize("vip_bonus")));
}

// The purse stays away until the free spin has been collected.
void BonusWheelWindowV2::EnableCurrencyStats(bool hold) {
  auto* slide = currencyStats->Get<TweenPosition>();
  currencyStats->SetHoldDisplayValue(hold);
  slide->Play(!hold);
  if (hold) slide->Finish();
}

void BonusWheelWindowV2::UpdateLogic() {
  const TimeSpan left = BonusWheelManager::GetTimeUntilNextBonusWheelSpin();
  timerLabel->SetText(left > TimeSpan() ? BonusWheelButton::Clock(left)
                                        : Localization::Localize("wheel_ready_upper"));
}

void BonusWheelWindowV2::SetButtonsUsable(bool usable) {
  for (Button* button : {spinButton.Get(), moreSpinsButton.Get(), homeButton.Get()})
    button->SetUsable(usable);
}

// --- a spin

void BonusWheelWindowV2::Run(Routine course) {
  Stop(course_);
  course_ = Start(std::move(course));
}

void BonusWheelWindowV2::OnSpinButton() {
  if (TheBonusWheel().NumberOfSpins() < 1) return OnMoreSpinsButton();
  if (TheBonusWheel().spinBonusWheel() >= 0) Run(SpinToResult());
}

void BonusWheelWindowV2::OnMoreSpinsButton() {
  if (TheBonusWheel().HoldsResult()) return;
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::More_Spins;
  ConnectionlessPopupManager::EnableWindow("BonusWheelBuyWindow", 1, false);
}

Routine BonusWheelWindowV2::SpinToResult() {
  const bool isFree = TheBonusWheel().IsResultOfFreeSpin();
  isSpinning = true;
  SetButtonsUsable(false);
  UpdateView(isFree ? BonusWheelState::COLLECTING_REWARD : BonusWheelState::PURCHASED_SPINS);
  UpdateLogic();
  co_await NextFrame();  // the wheel may be waking with the window
  co_await Until([this] { return !spinWheel->isSpinning(); });
  if (isWheelStale_) PrepareWheel();
  if (spinWheel->Spin(TheBonusWheel().bonusWheelResultIndex()))
    co_await Until([this] { return spinWheel->winGroup->IsOn(); });

  isSpinning = false;
  UpdateView(currentState);
  coinLauncher->Play();
  Sound::Play(coinLauncherSound);
  if (isFree) {
    co_await ShowLoginBonus();
  } else {
    co_await CollectPurchasedSpinBonus();
  }
}

Routine BonusWheelWindowV2::ShowLoginBonus() {
  constexpr float kLine = 1.2f;  // seconds from one line of the bill to the next
  const Decimal amount = TheBonusWheel().bonusWheelResultAmount();
  const Decimal vipBonus = TheBonusWheel().VipBonus();
  spinBonusLabel->TickTo(amount, 0, Game::numberFormatInt, 0);
  co_await Seconds(kLine);
  vipBonusLabel->TickTo(vipBonus, 0, Game::numberFormatInt, 0);
  if (vipBonus > 0) co_await Seconds(kLine);
  totalLoginLabel->TickTo(amount + vipBonus, 0, Game::numberFormatInt, 0);
  co_await Until([this] { return totalLoginLabel->GetCountUpTimeLeft() <= 0; });
  collectButton->SetActive(true);
  auto* slide = collectButton->Get<TweenPosition>();
  slide->Play(true);
  slide->Finish();
  spinButton->SetActive(false);  // it lies in the same place
}

void BonusWheelWindowV2::OnCollectButton() {
  if (!TheBonusWheel().HoldsResult()) return;
  currencyStats->ForceUpdate();  // it counts up from what the player had
  TheBonusWheel().CollectLoginBonus();
  Run(AfterLoginBonus());
}

Routine BonusWheelWindowV2::AfterLoginBonus() {
  collectButton->Get<TweenPosition>()->Play(false);
  homeButton->SetUsable(true);
  coinLauncher->Play();
  Sound::Play("wins/collect");
  EnableCurrencyStats(false);
  const float slide = currencyStats->Get<TweenPosition>()->duration;
  co_await Seconds(slide);
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
  co_await Seconds(2.5f - slide);
  co_await Until([this] { return !spinWheel->isSpinning(); });
  spinButton->SetActive(true);
  SetButtonsUsable(true);
  UpdateView(UpdateState());
}

Routine BonusWheelWindowV2::CollectPurchasedSpinBonus() {
  const Decimal amount = TheBonusWheel().bonusWheelResultAmount();
  amountLabel->TickTo(amount, Game::numberFormatInt, TickOptions::Instant);
  winAmountSection->SetActive(true);
  co_await Seconds(2);
  TheBonusWheel().CollectSpinBonus();
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  amountLabel->TickTo(0, amount, Game::numberFormatInt, 0, TickOptions::TickDownOnly);
  co_await Until(
      [this] { return amountLabel->GetCountUpTimeLeft() <= 0 && !spinWheel->isSpinning(); });
  SetButtonsUsable(true);
  winAmountSection->SetActive(false);
  UpdateView(UpdateState());
}
