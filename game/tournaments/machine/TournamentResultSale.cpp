/*
 * Offers a credit pack after a tournament and settles that tournament when the window goes away.
 * OnEnabled takes the finished tournament and picks three packs, and SwitchState moves between
 * them, telling TimedSalesHandler which price is on offer. Buying or declining ends in
 * CloseWindow, which passes the result to the streak's pop-up before OnDisabled withdraws the
 * offer and has the handler clear and collect.
 */
#include "game/tournaments/machine/TournamentResultSale.h"

#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/sales/current/SalesHandler.h"
#include "game/store/StoreController.h"
#include "game/tournaments/machine/TournamentJackpotPopUp.h"
#include "game/tournaments/machine/TournamentTexts.h"
#include "game/tournaments/machine/UIBYOCTournamentHandler.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(TournamentResultSale, Component)
void TournamentResultSale::Describe(ClassTable<TournamentResultSale>& t) {
  using Self = TournamentResultSale;
  t.Field("creditsAmountLabel", &Self::creditsAmountLabel).Field("placeLabel", &Self::placeLabel);
  t.Field("pricePackageLabel", &Self::pricePackageLabel);
  t.Field("tournamentPayoutLabel", &Self::tournamentPayoutLabel);
  t.Field("topDetailLabel", &Self::topDetailLabel);
  t.Field("upButton", &Self::upButton).Field("downButton", &Self::downButton);
  t.Call("AdjustLTOSale", &Self::AdjustLTOSale).Call("OnPurchaseSale", &Self::OnPurchaseSale);
  t.Call(kPurchaseCompleted, &Self::OnPurchaseCompleted).Call("CloseWindow", &Self::CloseWindow);
}

void TournamentResultSale::OnCreated() {
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
  // Redraws the pack on show. Before the first opening packages_ is empty, so SwitchState does
  // nothing.
  KeepOfferTrue(this, [this] { SwitchState(state_); });
}

void TournamentResultSale::OnEnabled() {
  tourney_ = UIBYOCTournamentHandler::ForPopup(this, /*finished=*/true);
  if (!tourney_) return;
  topDetailLabel->SetText(Format(Localization::Localize("top_get_prizes"),
                                 {BYOCTournament::getMinimumPlaceToGetPayout()}));
  tournamentPayoutLabel->SetText(Format(Localization::Localize("tournament_sale_description"),
                                        {TournamentTexts::Coins(tourney_->prize)}));
  placeLabel->SetText(TournamentTexts::Place(tourney_->getPlayerPlace()));

  constexpr Consumable kCredits = Consumable::credits;
  const float price = SalesHandler::ChoosePriceForTimedSale(SaleType::TMR_default_saletype, 0);
  const auto nearest = StoreController::GetPackageList_NearestToPrice(kCredits, price, 1, true);
  // Nothing to sell still goes through CloseWindow, so the result is shown and the tournament
  // settled.
  if (nearest.empty()) return CloseWindow();
  // The order matters, as state_ is the index. A neighbour may be null, which HasPackage checks;
  // the middle one is the starting point.
  packages_ = {StoreController::GetPackage_NearestPackPrice(kCredits, *nearest[0], true),
               nearest[0],
               StoreController::GetPackage_NearestPackPrice(kCredits, *nearest[0], false)};
  SwitchState(1);
}

void TournamentResultSale::SwitchState(int state) {
  // A step past either end or onto an empty slot changes nothing: from 2, a step of 1 asks for 3
  // and is ignored.
  if (!HasPackage(state)) return;
  state_ = state;
  UpdatePackage(*packages_[state]);
  upButton->SetUsable(HasPackage(state + 1));
  downButton->SetUsable(HasPackage(state - 1));
}

void TournamentResultSale::UpdatePackage(const PurchaseModel& package) {
  // With extraCredits at 0.3, a pack of 1000 reads as 1300.
  creditsAmountLabel->SetText(
      TournamentTexts::Coins(CreditsToCome(package) * (1 + TimedSalesHandler::extraCredits)));
  pricePackageLabel->SetText(Str(Localization::Localize("for_lower"), " ", package.LocalPrice()));
  TimedSalesHandler::Instance()->isTournamentSaleActived = true;
  // Set at each switch, so the price point follows the pack on show.
  TimedSalesHandler::Instance()->tournamentPricePoint = package.sale_price;
}

void TournamentResultSale::OnPurchaseSale() {
  if (InAppPurchasesManager::inPurchaseIntent()) return;  // a second tap
  isPurchasing = true;
  PurchaseProxy::Purchase(packages_[state_]->id);
}

void TournamentResultSale::OnPurchaseCompleted(const Notification& notice) {
  const PurchaseRef purchase = notice.Get(kPurchaseCompleted);
  // Other purchases send this notice too; only the pack chosen here closes the window.
  if (!isPurchasing || !purchase || purchase->id != packages_[state_]->id) return;
  CloseWindow();
}

void TournamentResultSale::CloseWindow() {
  // Has to come before SetActive, because OnDisabled empties tourney_.
  if (tourney_) TournamentJackpotPopUp::ShowResult(tourney_);
  SetActive(false);
}

void TournamentResultSale::OnDisabled() {
  isPurchasing = false;
  if (auto* perks = TimedSalesHandler::Instance()) {  // the store pays what it says
    perks->isTournamentSaleActived = false;
    perks->tournamentPricePoint = 0;
  }
  // Owner still being on means that something above it was switched off. The offer is withdrawn,
  // but tourney_ stays and nothing is collected.
  if (Owner()->IsOn()) return;  // it merely goes with its scene
  auto* handler = UIBYOCTournamentHandler::Instance();
  // The exchange empties tourney_ as it is tested, so a second disable cannot collect the same
  // tournament again.
  if (std::exchange(tourney_, nullptr) && handler) handler->clearAndCollect();
}
