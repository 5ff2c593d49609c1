/*
 * Shows the vault and leads a tap through to the store. The window redraws everything from the
 * controller at each update, and TheVault3DUIHelper looks after the 3D vault, the fade and the
 * buttons. On a tap, OpenAndBuy starts the opening, waits for it, fades to white, closes the
 * window and only then calls the controller's Purchase. The vault's sounds are started and stopped
 * by name from its animation.
 */
#include "game/sales/vault/TheVaultWindow.h"

#include <utility>

#include "game/ads/AdsSlots.h"
#include "game/ads/AdsUIController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/sales/vault/TheVaultController.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

// --- the window

REGISTER_COMPONENT(TheVaultWindow, FrameSkipper)
void TheVaultWindow::Describe(ClassTable<TheVaultWindow>& t) {
  using Self = TheVaultWindow;
  t.Field("amountVaultLabel", &Self::amountVaultLabel);
  t.Field("openVaultPriceLabel", &Self::openVaultPriceLabel);
  t.Field("resetTimerGroup", &Self::resetTimerGroup).Field("resetLabel", &Self::resetLabel);
  t.Field("daysRemainingLabel", &Self::daysRemainingLabel);
  t.Field("valueBadgeGroup", &Self::valueBadgeGroup);
  t.Field("vaultBadgePriceLabel", &Self::vaultBadgePriceLabel);
  t.Field("percentBonusPerkGroup", &Self::percentBonusPerkGroup);
  t.Field("animationTime", &Self::animationTime);
  t.Call(kUpdateVaultWindow, &Self::UpdateVaultWindow).Call("PurchaseVault", &Self::PurchaseVault);
}

void TheVaultWindow::OnCreated() { NotificationCenter::AddObserver(this, kUpdateVaultWindow); }

void TheVaultWindow::OnEnabled() {
  // Comes before the drawing, so that the first frame doesn't show a vault that has run out.
  TheVaultController::Instance()->CheckVaultToBeReset();
  UpdateVaultWindow();
}

void TheVaultWindow::OnDisabled() {
  AdsUIController* ads = AdsUIController::Instance();
  // The banner is resumed only if OpenAndBuy had hidden it, and only once; an ordinary visit
  // leaves it alone.
  if (std::exchange(hidesBanner_, false) && ads) ads->ResumeBanner();
}

// A perk or the vault itself may end while the window is open: what it shows is what the player
// would get.
void TheVaultWindow::UpdateLogic() {
  TheVaultController* controller = TheVaultController::Instance();
  // With no time left the controller is asked for a reset first, and the redraw below then shows
  // whatever vault stands.
  if (controller->VaultEcon().TimeLeft() <= TimeSpan()) controller->CheckVaultToBeReset();
  UpdateVaultWindow();
}

void TheVaultWindow::UpdateVaultWindow() {
  TheVaultController* controller = TheVaultController::Instance();
  const VaultEconomy& vault = controller->VaultEcon();
  amountVaultLabel->SetText(FormatNumber(vault.GetCurrentPrizeAmount(), "#,##0"));
  openVaultPriceLabel->SetText(controller->GetLocalPricePoint());
  // The timer text leaves out whole days, so it is shown only when the economy says that the timer
  // applies.
  resetTimerGroup->SetActive(vault.ShouldShowTimer());
  resetLabel->SetText(controller->GetTimerText());
  daysRemainingLabel->SetText(controller->GetLocalizedDaysRemaining());
  valueBadgeGroup->SetActive(vault.ShouldShowValueBadge());
  vaultBadgePriceLabel->SetText(vault.GetLocalizedValueBadge());
  percentBonusPerkGroup->SetActive(VaultEconomy::IsPlus50Percent());
}

void TheVaultWindow::PurchaseVault() {
  // The helper's flag goes up when the door starts to open and stays up until the next showing, so
  // further taps don't start a second purchase.
  if (!Get<TheVault3DUIHelper>()->isPurchasing()) Start(OpenAndBuy());
}

// It ends with the window, so that a player who leaves meanwhile buys nothing.
Routine TheVaultWindow::OpenAndBuy() {
  constexpr float kFadeSeconds = 0.6f;
  auto* vault = Get<TheVault3DUIHelper>();
  if (AdsUIController* ads = AdsUIController::Instance()) ads->HideBanner();
  hidesBanner_ = true;
  // Runs before the first wait, so the buttons are locked in the same call as the tap.
  vault->OpenVault();
  // The fade takes the last part of the animation: with 7 seconds, 6.4 pass before it and 0.6
  // during it. animationTime must therefore not be below kFadeSeconds.
  co_await Seconds(animationTime - kFadeSeconds);
  vault->StartFadeToWhite();
  co_await Seconds(kFadeSeconds);
  vault->OnPurchaseHappening();
  if (AdsSlots::IsAdventureMachineRunning()) {
    // Set before Purchase, so that the sale is put down to the adventure's vault icon.
    PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Adventure_the_vault_icon;
  }
  // This runs OnDisabled, which brings the banner back. Nothing is awaited after it, so the
  // routine still reaches Purchase although its window is off.
  SetActive(false);
  TheVaultController::Instance()->Purchase();
}

// --- its stage

REGISTER_COMPONENT(TheVault3DUIHelper, Effect3DInstiator)
void TheVault3DUIHelper::Describe(ClassTable<TheVault3DUIHelper>& t) {
  using Self = TheVault3DUIHelper;
  t.Field("viewport", &Self::viewport).Field("fadeToWhite", &Self::fadeToWhite);
  t.Field("foregroundPanel", &Self::foregroundPanel).Field("buttons", &Self::buttons);
}

void TheVault3DUIHelper::OnInstantiatedEffect3D() { effect3DInstance()->SetParent(viewport); }

void TheVault3DUIHelper::OnEnabled() {
  Effect3DInstiator::OnEnabled();
  // This and the lines below undo what the last opening left behind: the flag, the locked buttons,
  // the white screen and the faded panel.
  isPurchasing_ = false;
  SetButtonState(true);
  fadeToWhite->SetActive(false);
  // A fade-out from the last opening may still be running and would pull against the new fade-in.
  Tween::Kill(foregroundPanel);
  foregroundPanel->SetAlpha(0);
  Tween::Alpha(foregroundPanel.Get(), 1, 0.5f);
}

// The next showing gets a vault that is shut.
void TheVault3DUIHelper::OnDisabled() {
  Effect3DInstiator::OnDisabled();
  DestroyEffect();
}

void TheVault3DUIHelper::OpenVault() {
  isPurchasing_ = true;
  SetButtonState(false);
  // The 3D vault may not be there. The purchase then goes on without its animation.
  if (Object* vault = effect3DInstance()) vault->Get<StateMachine>()->Set("Open", 1);
  Tween::Kill(foregroundPanel);
  Tween::Alpha(foregroundPanel.Get(), 0, 1);
}

void TheVault3DUIHelper::OnPurchaseHappening() {
  // Ends the loops before the store takes over, without waiting for the vault to be destroyed.
  if (Object* vault = effect3DInstance()) vault->Get<TheVault3DAnimatorEvents>()->StopAllSounds();
}

void TheVault3DUIHelper::SetButtonState(bool usable) {
  for (Button* button : buttons) button->SetUsable(usable);
}

// --- its sounds

REGISTER_COMPONENT(TheVault3DAnimatorEvents, Component)
void TheVault3DAnimatorEvents::Describe(ClassTable<TheVault3DAnimatorEvents>& t) {
  using Self = TheVault3DAnimatorEvents;
  // The animation clip calls these methods by the names given here, so renaming one silences its
  // sound.
  t.Field("lockTurningLoop", &Self::lockTurningLoop).Field("lockUnlock", &Self::lockUnlock);
  t.Field("coinsLoop", &Self::coinsLoop).Call("PlayLockUnlock", &Self::PlayLockUnlock);
  t.Call("PlayLockTurningLoop", &Self::PlayLockTurningLoop);
  t.Call("StopLockTurningLoop", &Self::StopLockTurningLoop);
  t.Call("PlayCoinsLoop", &Self::PlayCoinsLoop).Call("StopCoinsLoop", &Self::StopCoinsLoop);
}

void TheVault3DAnimatorEvents::Loop(SoundHandle& playing, const std::string& sound) {
  // The handle is about to be overwritten. A loop still playing under it could no longer be
  // stopped.
  playing.Stop();
  // The pitch range, from 0.96 to 1.03, keeps repeated loops from sounding identical.
  playing = Sound::Play(sound, {.pitch = {0.96f, 1.03f}, .loop = true});
}

// Plays once and its handle isn't kept, so StopAllSounds doesn't cut it short.
void TheVault3DAnimatorEvents::PlayLockUnlock() { Sound::Play(lockUnlock); }

void TheVault3DAnimatorEvents::StopAllSounds() {
  StopLockTurningLoop();
  StopCoinsLoop();
}
