/*
 * Reports the vault's changes from two sources. UpdateLogic polls the economy for the exclamation
 * icon and the remaining hours, while notices tell of contributions. Celebrate compares the prize
 * with the one last spoken of and shows the difference, at once for a spin and after the store
 * closes for a purchase. Both paths end in ShowToolTip, which shows one kind of tip at a time.
 */
#include "game/sales/vault/TheVaultButton.h"

#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/time/FrameSkipper.h"
#include "game/player/PlayerNotices.h"
#include "game/sales/vault/TheVaultController.h"
#include "game/ui/effects/shake.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(TheVaultButton, UILobbyTopMenuButton)
void TheVaultButton::Describe(ClassTable<TheVaultButton>& t) {
  using Self = TheVaultButton;
  t.Field("vaultExclamationIcon", &Self::vaultExclamationIcon);
  t.Field("tooltipGroup", &Self::tooltipGroup).Field("showTooltips", &Self::showTooltips);
  t.Field("tooltipCash", &Self::tooltipCash).Field("tooltipValueLabel", &Self::tooltipValueLabel);
  t.Field("tooltipReset", &Self::tooltipReset).Field("tooltipTimeLabel", &Self::tooltipTimeLabel);
  t.Field("shakeComponent", &Self::shakeComponent);
  t.Field("particlesHighlight", &Self::particlesHighlight);
  t.Call(kIncreaseVaultPrize, &Self::IncreaseVaultPrize).Call(kStoreClose, &Self::OnStoreClose);
  // ShowToolTip schedules this call by its name, so the two strings must match.
  t.Call("HideToolTip", &Self::HideToolTip);
}

void TheVaultButton::OnCreated() {
  TheVaultController::Instance();  // it must hear of a contribution first
  // Celebrate reads the prize from the economy, so the controller must have added the contribution
  // by then.
  NotificationCenter::AddObserver(this, kIncreaseVaultPrize);
  NotificationCenter::AddObserver(this, kStoreClose);
  Owner()->GetOrAdd<FrameSkipper>()->updateLogic.Add(this, [this] { UpdateLogic(); });
}

void TheVaultButton::OnEnabled() {
  // Both starting points are taken afresh, so that a showing doesn't announce hours or growth that
  // passed while the button was off.
  lastNotifiedHours_ = static_cast<int>(TheVault().TimeLeft().TotalHours());
  knownPrize_ = TheVault().GetCurrentPrizeAmount();
  UpdateLogic();
}

void TheVaultButton::UpdateLogic() {
  vaultExclamationIcon->SetActive(TheVault().ShouldShowCriticalMassVaultIcon());
  if (!TheVault().ShouldShowTimer()) return;
  int hours = static_cast<int>(TheVault().TimeLeft().TotalHours());
  // Fires once for each change of the whole hour: from 5:00:00 to 4:59:59 the count goes from 5 to
  // 4 and the tip appears.
  if (std::exchange(lastNotifiedHours_, hours) != hours) ShowToolTip(TooltipType::LEFT_TIME);
  if (currentTooltip == TooltipType::LEFT_TIME) {
    tooltipTimeLabel->SetText(TheVaultController::Instance()->GetTimerText());
  }
}

// What a purchase adds is shown once the store is out of the way.
void TheVaultButton::IncreaseVaultPrize(const Notification& notice) {
  if (notice.data.Get<bool>("isSpin", true)) return Celebrate();
  showOnStoreClose = true;
}

void TheVaultButton::OnStoreClose() {
  // Several purchases in one visit to the store give one celebration, with their sum in the tip.
  if (std::exchange(showOnStoreClose, false)) Celebrate();
}

void TheVaultButton::Celebrate() {
  shakeComponent->Shake();
  particlesHighlight->Play();
  // Both by today's terms: a purchase may have changed what the store gives.
  const Decimal before =
      VaultEconomy::ValueInStore(std::exchange(knownPrize_, TheVault().GetCurrentPrizeAmount()));
  const Decimal added = TheVault().GetLocalizedValue() - before;
  // After a reset the worth may have fallen. No tip is shown then, but knownPrize_ has already
  // moved to the new amount, so the next growth is measured from there.
  if (added <= 0) return;
  tooltipValueLabel->SetText("+" + FormatNumber(added, "$##"));
  ShowToolTip(TooltipType::BADGE_PRICE);
}

void TheVaultButton::ShowToolTip(TooltipType type) {
  constexpr float kShownSeconds = 4;
  if (!showTooltips) return;
  currentTooltip = type;
  tooltipGroup->SetActive(true);
  tooltipCash->SetActive(type == TooltipType::BADGE_PRICE);
  tooltipReset->SetActive(type == TooltipType::LEFT_TIME);
  // Drops the hide call of an earlier tip. Otherwise a tip shown 3 seconds after another would
  // vanish after 1 second instead of 4.
  CancelCalls();
  CallLater("HideToolTip", kShownSeconds);
}
