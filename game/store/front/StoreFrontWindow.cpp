/*
 * Shows the VIP level and the bonus it brings, and opens and closes the panels that explain more.
 * Refresh writes both labels: for the player's own level when the window is enabled, or for a
 * chosen package when a notice brings its level and points. The points give way to the percentage
 * by a delayed call, which still uses the level kept in previewVIPLevel.
 */
#include "game/store/front/StoreFrontWindow.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/player/VipTiers.h"
#include "game/store/StoreRootOnDemand.h"
#include "game/store/StoreSlots.h"
#include "game/store/StoreViewUI.h"
#include "game/vip/VIPBarDisplay.h"
#include "game/vip/VipPreviewer.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(StoreFrontWindow, Component)
void StoreFrontWindow::Describe(ClassTable<StoreFrontWindow>& t) {
  using C = StoreFrontWindow;
  t.Field("VipLevelLabel", &C::VipLevelLabel).Field("VipBonusLabel", &C::VipBonusLabel);
  t.Field("BenefitsWindow", &C::BenefitsWindow).Field("VipLevelsWindow", &C::VipLevelsWindow);
  t.Field("ThreeHourPowerButton", &C::ThreeHourPowerButton);
  t.Field("ThreeHourPowerWindow", &C::ThreeHourPowerWindow);
  t.Call("BenefitsButtonClicked", &C::BenefitsButtonClicked);
  t.Call("ThreeHourPowerButtonClicked", &C::ThreeHourPowerButtonClicked);
  t.Call("OnVipStatusAreaClicked", &C::OnVipStatusAreaClicked);
  t.Call(kUpdateVipPreviewFromSelection, &C::UpdateVipPreviewFromSelection);
  t.Call("RefreshDefaultVIPBonusLabel", &C::RefreshDefaultVIPBonusLabel);
}

// The order of the cases matters: a first qualifying purchase comes before everything, even a
// running boost. The boosted wording is left for a boost that runs, below the top tier and without
// a reminder sale.
static std::string VipBonusWording(bool isOfSelection) {
  if (VipHandler::IsFirstQualifyingPurchase()) {
    return Localization::Localize(Player::Instance().total_purchased > 0
                                      ? "Vip_Bonus_Percent_On_Next_Purchase"
                                      : "Vip_Bonus_Percent_On_First_Purchase");
  }
  if (VipHandler::IsNonBuyerWithReminderSale() || !VipHandler::IsStatusBoostLTOActive() ||
      VipTiers::IsPlayerMaxTier()) {
    return Localization::Localize(isOfSelection ? "Vip_Bonus_Percent_On_This_Purchase"
                                                : "Vip_Bonus_Percent_On_All_Purchases_Upper");
  }
  return Localization::Localize("Vip_Bonus_Percent_Boosted_Upper");
}

void StoreFrontWindow::OnCreated() {
  NotificationCenter::AddObserver(this, kUpdateVipPreviewFromSelection);
  // This is settled once, at creation; Refresh doesn't look at it again.
  ThreeHourPowerButton->SetActive(StoreSlots::PowerTimeRemaining.IsFilled());
}

void StoreFrontWindow::OnEnabled() { Refresh(-1, -1); }

void StoreFrontWindow::OnDisabled() {
  // A pending return to the percentage is dropped, as OnEnabled writes the labels anew.
  CancelCalls();
  while (CloseTopPanel()) {
  }
}

bool StoreFrontWindow::CloseTopPanel() {
  // One call closes one panel. With several open, this order decides which goes first, and
  // OnDisabled calls until none is left.
  for (const Ref<Object>& panel : {VipLevelsWindow, BenefitsWindow, ThreeHourPowerWindow}) {
    if (!panel->IsOn()) continue;
    panel->SetActive(false);
    return true;
  }
  return false;
}

void StoreFrontWindow::Refresh(int vipLevel, int vipAddPoints) {
  int earned = vipLevel < 0 ? VipHandler::EarnedLevel() : vipLevel;
  int boosted = VipHandler::GetVIPLevelBoosted(earned);
  if (VipLevelLabel) {
    // The old store shows the level without its boost, yet the percentage below counts the boost
    // in both stores.
    int shown = StoreRootOnDemand::UseOldStore() ? earned : boosted;
    VipLevelLabel->SetText(VipLevelEasyFontDisplay::Text(shown));
  }
  if (vipAddPoints >= 1) {
    VipBonusLabel->SetStyle("store-points");
    VipBonusLabel->SetText(VipPreviewer::PointsToCome(vipAddPoints));
    CallLater("RefreshDefaultVIPBonusLabel", 2);
  } else {
    float share = VipHandler::GetPurchasePercentByLevel(boosted);
    VipBonusLabel->SetStyle("store-bonus");
    // A share of 0.25 reads as 25. A level of 0 or more stands for a chosen package, so the
    // wording may speak of this purchase.
    VipBonusLabel->SetText(Format(VipBonusWording(vipLevel >= 0), {share * 100}));
  }
}

void StoreFrontWindow::RefreshWithBar() {
  Refresh(-1, -1);
  if (auto* bar = Owner()->GetBelow<VIPBarDisplay>()) bar->Refresh();
}

void StoreFrontWindow::UpdateVipPreviewFromSelection(const Notification& notice) {
  // Both values must be there; half a notice counts as none and resets the preview to -1.
  bool isWhole = notice.data.Has("VIPLevel") && notice.data.Has("VIPAddPoints");
  previewVIPLevel = isWhole ? notice.data.Get<int>("VIPLevel") : -1;
  // The labels stay as they are here. A delayed call that is still pending will use the level just
  // stored.
  if (previewVIPLevel <= 0) return;
  // Without this, a second choice made one second after the first could lose its points after only
  // one second, when the first one's call came due.
  CancelCall("RefreshDefaultVIPBonusLabel");
  Refresh(previewVIPLevel, notice.data.Get<int>("VIPAddPoints"));
}

void StoreFrontWindow::OnVipStatusAreaClicked() { StoreViewUI::ShowVipWindow(false); }
