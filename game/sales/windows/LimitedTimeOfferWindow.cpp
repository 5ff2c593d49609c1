#include "game/sales/windows/LimitedTimeOfferWindow.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/perks/PerkSlots.h"
#include "game/sales/SaleClocks.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/perks/LimitedTimePerksDisplay.h"
#include "game/sales/perks/PerkPurchases.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LimitedTimeOfferWindow, SaleWindow)
void LimitedTimeOfferWindow::Describe(ClassTable<LimitedTimeOfferWindow>& t) {
  using Self = LimitedTimeOfferWindow;
  t.Field("priceLabel", &Self::priceLabel).Field("perkTitleLabel", &Self::perkTitleLabel);
  t.Field("titleObject", &Self::titleObject).Field("mostPopularRoot", &Self::mostPopularRoot);
  t.Field("upButton", &Self::upButton).Field("downButton", &Self::downButton);
  t.Field("countDown_main_pos", &Self::countDown_main_pos);
  t.Field("countDown_alt_pos", &Self::countDown_alt_pos);
}

void LimitedTimeOfferWindow::RegisterListeners() {
  SaleWindow::RegisterListeners();
  if (upButton) upButton->onClick.Add(this, [this] { AdjustLTOSale(1); });
  if (downButton) downButton->onClick.Add(this, [this] { AdjustLTOSale(-1); });
  Switch(mostPopularRoot, false);
}

// --- the three packages

void LimitedTimeOfferWindow::SetCurrentSale(const SaleRef& sale) {
  currentSale = sale;
  if (!sale) return;
  sale->originalPrice = sale->pricePoint;
  selectedSale = std::make_shared<Sale>(*sale);

  constexpr float kSmall = 9.99f, kMiddleForSmall = 19.99f;
  if (SalesHandler::UseNewLogicV26() && SalesHandler::IsLegitV26LTO(sale->saleType)) {
    const bool isSmall = sale->pricePoint <= kSmall;
    ChoosePackagesAround(isSmall ? kMiddleForSmall : sale->pricePoint);
    return SwitchState(isSmall && packages[kLower] ? kLower : kMiddle);
  }
  // At an end of the store's list the sale's own package is an outer one.
  ChoosePackagesAround(sale->pricePoint);
  const int own = !packages[kLower] ? kLower : !packages[kUpper] ? kUpper : kMiddle;
  const PurchaseRef inward = packages[kUpper - own];
  if (own != kMiddle && inward) ChoosePackagesAround(inward->sale_price);
  SwitchState(inward ? own : kMiddle);
}

void LimitedTimeOfferWindow::ChoosePackagesAround(float price) {
  Sale middle = *currentSale;
  middle.pricePoint = price;
  packages = {SalesHandler::GetNextNearestSalePackage(middle, true),
              SalesHandler::GetNearestSalePackage(middle),
              SalesHandler::GetNextNearestSalePackage(middle, false)};
}

bool LimitedTimeOfferWindow::CanStep(int step) const {
  return state + step >= kLower && state + step <= kUpper && packages[state + step];
}

void LimitedTimeOfferWindow::AdjustLTOSale(int step) {
  if (CanStep(step)) SwitchState(state + step);
}

void LimitedTimeOfferWindow::SwitchState(int newState) {
  state = newState;
  if (packages[state]) SalesHandler::SetPrice(*selectedSale, packages[state]->sale_price);
  if (upButton) upButton->SetUsable(CanStep(1));
  if (downButton) downButton->SetUsable(CanStep(-1));
  Refresh();
}

void LimitedTimeOfferWindow::OnPurchaseSale() {
  SaleWindowManager::Instance()->Purchase(selectedSale);
  Hide();
}

// --- what it says

void LimitedTimeOfferWindow::Refresh() {
  if (!currentSale->IsTimedSale()) return;
  const SaleType type = currentSale->saleType;
  for (Object* title : titleObject) Switch(title, title && title->Name() == EnumName(type));
  SetCountdownPosition(type);
  const std::string price = LocalPriceOf(*selectedSale);
  Write(perkTitleLabel, LimitedTimePerksDisplay::getTitle(type));
  Write(saleDescriptionLabel, Format(GetDescriptionForLimitedTimeOffer(type), {price}));
  Write(creditsQuantityLabel,
        FormatNumber(PerkPurchases::GetCreditsFromPricePointPackage(*selectedSale), "##,###"));
  Write(priceLabel, Str(Localization::Localize("for_lower"), " ", price));
  RefreshTimer();
}

void LimitedTimeOfferWindow::SetCountdownPosition(SaleType type) {
  if (!countDownLabel) return;
  Object* group = countDownLabel->Owner()->Parent();
  const bool isAside = type == SaleType::TimedSale9_2xHousePrizeWinning ||
                       type == SaleType::TimedSale10_2xTournamentWinning;
  group->SetPosition(isAside ? countDown_alt_pos : countDown_main_pos);
  group->SetActive(ShouldShowCountdown(type));
}

bool LimitedTimeOfferWindow::ShouldShowCountdown(SaleType type) {
  return type < SaleType::TimedSale13_VipStatusBoost;
}

std::string LimitedTimeOfferWindow::Countdown(TimeSpan left) const {
  return Str(Localization::Localize("limited_time_offer_no_break_upper"), " ",
             SaleClocks::Countdown(*currentSale, left, showsHours));
}

std::string LimitedTimeOfferWindow::GetDescriptionForLimitedTimeOffer(SaleType type) {
  if (type == SaleType::TimedSale19_LeaguePowerPlay) return GetDescriptionForLeaguePowerPlay();
  return Localization::Localize(
      LimitedTimePerksDisplay::LooksOf(type)["offer"].AsText("not_implemented_lower"));
}

std::string LimitedTimeOfferWindow::GetDescriptionForLeaguePowerPlay() {
  const int hours = PowerPlaySlots::extension() / 60, minutes = PowerPlaySlots::extension() % 60;
  const char* key = minutes == 0 ? "power_play_extension_sale_info"
                    : hours == 0 ? "power_play_extension_sale_info_minutes"
                                 : "power_play_extension_sale_info_mixed";
  return Format(Localization::Localize(key, Localization::Localize(key), hours == 1),
                {"{0}", PowerPlaySlots::multiplier(), hours == 0 ? minutes : hours, minutes});
}
