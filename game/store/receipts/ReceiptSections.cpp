/*
 * Shows a purchase's side gains in sections that are reused from one receipt to the next. For
 * clubs and VIP, ShowReceipt first sets the labels to the state before the purchase, and
 * ShowDisplaysInOrder later counts the gain down while the total goes up. The vault has a single
 * amount and no animation. The wheel section takes nothing from the purchase: it reads the time
 * left whenever UpdateLogic runs.
 */
#include "game/store/receipts/ReceiptSections.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/store/StoreSlots.h"
#include "game/ui/hud/TickUpLabel.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/text/TimeTool.h"
#include "game/vip/VIPBarDisplay.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

static constexpr const char* kPointsFormat = "#,##0";

// --- clubs

REGISTER_COMPONENT(RecieptSectionClubs, Component)
void RecieptSectionClubs::Describe(ClassTable<RecieptSectionClubs>& t) {
  using C = RecieptSectionClubs;
  t.Field("clubPointsGainedDisplay", &C::clubPointsGainedDisplay);
  t.Field("clubPointsGained", &C::clubPointsGained).Field("totalClubPoints", &C::totalClubPoints);
  t.Field("clubPoints2x", &C::clubPoints2x).Field("clubPointCollectGlow", &C::clubPointCollectGlow);
  t.Field("clubPointsParticleSystem", &C::clubPointsParticleSystem);
}

void RecieptSectionClubs::ShowReceipt(const PurchaseModel& purchase,
                                      const Decimal& prePurchaseClubPoints) {
  // Kept for the later count. With 1,000 points before and 250 gained, the labels start at 1,000
  // and 250 and end at 1,250 and 0.
  total_ = prePurchaseClubPoints + purchase.clubsContribution;
  // Without club points the whole section is off, and the receipt tests this before it starts the
  // animation.
  SetActive(purchase.clubsContribution > 0);
  totalClubPoints->SetText(prePurchaseClubPoints, kPointsFormat);
  clubPointsGained->SetText(purchase.clubsContribution, kPointsFormat);
  // The previous animation ended by hiding this part, so it must be switched on again.
  clubPointsGainedDisplay->SetActive(true);
  clubPointCollectGlow->SetActive(false);
  clubPoints2x->SetActive(TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale12_2xClubPoints));
}

Routine RecieptSectionClubs::ShowDisplaysInOrder() {
  clubPointsParticleSystem->Play();
  clubPointCollectGlow->SetActive(true);
  co_await Seconds(0.73f);
  clubPointsGained->TickTo(0, kPointsFormat, TickOptions::TickDownOnly);
  totalClubPoints->TickTo(total_, kPointsFormat, TickOptions::TickTo);
  co_await Seconds(clubPointsGained->countDuration);
  clubPointsGainedDisplay->SetActive(false);
  // The two waits add up to 2.5 seconds whatever the count takes, up to that length: a count of 1
  // second leaves 1.5 here. The glow thus ends 3.23 seconds after the start.
  co_await Seconds(2.5f - clubPointsGained->countDuration);
  clubPointCollectGlow->SetActive(false);
}

// --- VIP

REGISTER_COMPONENT(RecieptSectionVIP, Component)
void RecieptSectionVIP::Describe(ClassTable<RecieptSectionVIP>& t) {
  using C = RecieptSectionVIP;
  t.Field("vipPointsGainedDisplay", &C::vipPointsGainedDisplay);
  t.Field("vipPointsGained", &C::vipPointsGained).Field("vipPointsTotal", &C::vipPointsTotal);
  t.Field("vipBarDisplay", &C::vipBarDisplay).Field("newVipLevelLabel", &C::newVipLevelLabel);
  // Registered under the notice's own name, because AddObserver is given that name and no method.
  t.Call(kShowNewVipLevelLabel, &C::ShowNewVipLevelLabel);
}

void RecieptSectionVIP::OnCreated() {
  NotificationCenter::AddObserver(this, kShowNewVipLevelLabel);
}

void RecieptSectionVIP::PrepReceipt() {
  vipBarDisplay->Initialize();
  vipBarDisplay->InstantRefresh();  // points may have come without a receipt
}

void RecieptSectionVIP::ShowReceipt(const PurchaseModel& purchase, int prePurchasePoints) {
  // The earlier points come from the caller, since the player's own figure may already include the
  // purchase.
  vipPointsTotal->SetText(prePurchasePoints, kPointsFormat);
  vipPointsGained->SetText(purchase.vipContribution, kPointsFormat);
  // Only the gain is hidden when there is none; unlike the club section, this one stays on with
  // its total and bar.
  vipPointsGainedDisplay->SetActive(purchase.vipContribution > 0);
  // Stays hidden until the notice of a new level arrives.
  newVipLevelLabel->SetActive(false);
}

Routine RecieptSectionVIP::ShowDisplaysInOrder() {
  vipBarDisplay->Refresh();
  // Both counters run as long as the bar's slider, but for a second at least: 0.4 becomes 1, and
  // 2.5 stays 2.5.
  const float seconds = std::max(vipBarDisplay->GetSliderTimeTotal(), 1.0f);
  vipPointsGained->countDuration = vipPointsTotal->countDuration = seconds;
  vipPointsGained->TickTo(0, kPointsFormat, TickOptions::TickDownOnly);
  // Ends on the player's present points, not on a sum of the two labels, so it agrees with the
  // actual balance.
  vipPointsTotal->TickTo(Player::Instance().vipPoints(), kPointsFormat, TickOptions::TickUpOnly);
  co_await Seconds(seconds);
  vipPointsGainedDisplay->SetActive(false);
}

void RecieptSectionVIP::ShowNewVipLevelLabel() { newVipLevelLabel->SetActive(true); }

void RecieptSectionVIP::Disable() { vipBarDisplay->InstantRefresh(); }

// --- the vault

REGISTER_COMPONENT(RecieptSectionVault, Component)
void RecieptSectionVault::Describe(ClassTable<RecieptSectionVault>& t) {
  t.Field("vaultIncrease", &RecieptSectionVault::vaultIncrease);
}

void RecieptSectionVault::ShowReceipt(const Decimal& added) {
  // Switches the section off when nothing went to the vault.
  SetActive(added > 0);
  vaultIncrease->SetText("+" + MetricSystem::Abbreviate(added, 3, false));
}

// --- the wheel

REGISTER_COMPONENT(RecieptSection3hrPwr, FrameSkipper)
void RecieptSection3hrPwr::Describe(ClassTable<RecieptSection3hrPwr>& t) {
  using C = RecieptSection3hrPwr;
  t.Field("timerLabel", &C::timerLabel).Field("powerLabel", &C::powerLabel);
  t.Field("powerGroup", &C::powerGroup).Field("captionLabel", &C::captionLabel);
}

void RecieptSection3hrPwr::UpdateLogic() {
  constexpr SaleType kPerk = SaleType::TimedSale16_2hourPower;
  const bool isPerk = TimedSalesHandler::IsTimedSaleActive(kPerk);
  const TimeSpan left =
      isPerk ? TimedSalesHandler::GetRemainingTimeForLTO(kPerk) : StoreSlots::PowerTimeRemaining();
  // Hidden as soon as no time is left, though the labels below are still written.
  powerGroup->SetActive(left > TimeSpan());
  powerLabel->SetText(isPerk ? "2HR\nPWR" : "3HR\nPWR");
  captionLabel->SetText(Format(Localization::Localize("store_receipt_wheel"), {isPerk ? 2 : 3}));
  timerLabel->SetText(TimeTool::FormatTimer(left));
}
