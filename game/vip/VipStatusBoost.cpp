/*
 * Shows a running VIP status boost in a window and on a lobby button. The window writes its labels
 * when it is enabled; after that UpdateLogic moves the time and closes the window once the boost
 * has ended. The button takes the time from the same timed sale, and is in sight only while a
 * boost runs outside a boost weekend.
 */
#include "game/vip/VipStatusBoost.h"

#include "game/perks/TimedSalesHandler.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/ui/text/TimeTool.h"
#include "game/ui/windows/WindowSlots.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {
std::string BoostTimeLeft() {
  return TimeTool::FormatTimer(
      TimedSalesHandler::GetRemainingTimeForLTO(SaleType::TimedSale13_VipStatusBoost));
}
}  // namespace

REGISTER_COMPONENT(VipStatusBoostWindow, FrameSkipper)
void VipStatusBoostWindow::Describe(ClassTable<VipStatusBoostWindow>& t) {
  using Self = VipStatusBoostWindow;
  t.Field("timerLabel", &Self::timerLabel).Field("purchaseBonusLabel", &Self::purchaseBonusLabel);
  t.Field("loginBonusLabel", &Self::loginBonusLabel);
  t.Field("vipPointsBonusLabel", &Self::vipPointsBonusLabel);
  t.Field("cashBackBonusLabel", &Self::cashBackBonusLabel);
  t.Call("OnStoreButtonClicked", &Self::OnStoreButtonClicked);
}

void VipStatusBoostWindow::OnEnabled() {
  UpdateTimeLabel();
  UpdateBonusLabels();
}

void VipStatusBoostWindow::UpdateLogic() {
  UpdateTimeLabel();
  if (!VipHandler::IsStatusBoostLTOActive()) SetActive(false);
}

void VipStatusBoostWindow::UpdateTimeLabel() { WriteVipLabel(timerLabel, BoostTimeLeft()); }

void VipStatusBoostWindow::UpdateBonusLabels() {
  // One set of texts for the player's own level with the boost. UpdateLogic does not write them
  // again; only the time changes while the window is open.
  VipBenefitTexts gives(VipHandler::kOwn);
  WriteVipLabel(purchaseBonusLabel, gives.storePurchases);
  WriteVipLabel(loginBonusLabel, gives.loginBonus);
  WriteVipLabel(vipPointsBonusLabel, gives.vipPoints);
  WriteVipLabel(cashBackBonusLabel, gives.cashBack);
}

void VipStatusBoostWindow::OnStoreButtonClicked() {
  // Has to come before SetActive(false): closing runs OnDisabled, which puts purchasePoint back to
  // VIP_Status_Boost and would lose the point that the opener set.
  PurchaseProxy::CurrentPurchasePoint = purchasePoint;
  SetActive(false);
  WindowSlots::ShowCreditsStore("");
}

REGISTER_COMPONENT(VipStatusBoostLobbyButton, UILobbyTopMenuButton)
void VipStatusBoostLobbyButton::Describe(ClassTable<VipStatusBoostLobbyButton>& t) {
  t.Field("timerLabel", &VipStatusBoostLobbyButton::timerLabel);
}

void VipStatusBoostLobbyButton::OnCreated() {
  // The update hangs on the owner's FrameSkipper, which is added if the owner has none yet.
  Owner()->GetOrAdd<FrameSkipper>()->updateLogic.Add(this, [this] { UpdateLogic(); });
}

void VipStatusBoostLobbyButton::UpdateLogic() {
  // The weekend's boost has the weekend's button.
  bool shows = VipHandler::IsStatusBoostLTOActive() && !WindowSlots::IsStatusBoostWeekend();
  SetActiveStateAndHanldeGrid(shows);
  if (shows) WriteVipLabel(timerLabel, BoostTimeLeft());
}
