/*
 * Shows how far a run of tournament results has built up a prize, pays it out once the run is
 * full, and after a miss sells a chance to keep it. Open stores the tournament and the mode before
 * it enables the window, because OnEnabled draws from both through SetupUI. The streak is not kept
 * in a field: Streak looks it up by tournament name at each use. IsAboutAMiss decides both what is
 * drawn and whether ClosePopup resets the streak, so the flags it depends on have to change before
 * the window is redrawn or closed.
 */
#include "game/tournaments/machine/TournamentJackpotPopUp.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/perks/SaleType.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/store/StoreController.h"
#include "game/tournaments/machine/TournamentJackpotUI.h"
#include "game/tournaments/machine/TournamentTexts.h"
#include "game/tournaments/machine/UIBYOCTournamentHandler.h"
#include "game/tournaments/rules/BYOCTourneyJackpot.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(TournamentJackpotPopUp, Component)
void TournamentJackpotPopUp::Describe(ClassTable<TournamentJackpotPopUp>& t) {
  using Self = TournamentJackpotPopUp;
  t.Field("jackpotTrophyUI", &Self::jackpotTrophyUI).Field("jackpotGroup", &Self::jackpotGroup);
  t.Field("completedShineGroup", &Self::completedShineGroup);
  t.Field("infoTextGroup", &Self::infoTextGroup).Field("collectButton", &Self::collectButton);
  t.Field("secondChanceButton", &Self::secondChanceButton);
  t.Field("secondChanceGroup", &Self::secondChanceGroup);
  t.Field("winningsLabel", &Self::winningsLabel).Field("multiplierLabel", &Self::multiplierLabel);
  t.Field("tournamentJackpotLabel", &Self::tournamentJackpotLabel);
  t.Field("lostPositionLabel", &Self::lostPositionLabel);
  t.Field("secondChanceInfoLabel", &Self::secondChanceInfoLabel);
  t.Field("creditsAmountLabel", &Self::creditsAmountLabel);
  t.Field("creditsPriceLabel", &Self::creditsPriceLabel);
  t.Call("Collect", &Self::Collect).Call("SecondChance", &Self::SecondChance);
  t.Call("SecondChancePurchaseSale", &Self::SecondChancePurchaseSale).Call("Back", &Self::Back);
  t.Call("OnBackKey", &Self::OnBackKey);
  // AddObserver in OnCreated names no method, so this entry is what ties the notice to
  // OnPurchaseCompleted.
  t.Call(kPurchaseCompleted, &Self::OnPurchaseCompleted);
}

void TournamentJackpotPopUp::Open(const TournamentRef& tourney, bool justShowProgress) {
  const auto* streak = tourney ? BYOCTourneyJackpot::get(tourney->name) : nullptr;
  if (!streak || streak->winStreak < 1) return;
  auto* popup = ConnectionlessPopupManager::GetWindow<TournamentJackpotPopUp>();
  if (!popup) return;
  popup->byocTournament = tourney;
  popup->showFromUI = justShowProgress;
  ConnectionlessPopupManager::EnableWindow<TournamentJackpotPopUp>(
      UIBYOCTournamentHandler::kPopupPriority, true);
}

void TournamentJackpotPopUp::OnCreated() {
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
  KeepOfferTrue(this, [this] {
    // No refresh while a purchase runs: it could replace currentPackage, and OnPurchaseCompleted
    // compares the bought id with that package.
    if (IsAboutAMiss() && !isPurchasing) SetupSecondChanceUI();
  });
}

BYOCTourneyJackpot* TournamentJackpotPopUp::Streak() const {
  return byocTournament ? BYOCTourneyJackpot::get(byocTournament->name) : nullptr;
}

// A full streak records no miss: it waits to be collected.
bool TournamentJackpotPopUp::IsAboutAMiss() const {
  // False whenever the window was opened to show progress, so looking at a streak and closing the
  // window cannot end it.
  return !showFromUI && Streak() && Streak()->winStreak > 0 && Streak()->jackpotLost &&
         byocTournament->getPlayerPlace() > BYOCTourneyJackpot::kLastQualifyingPlace;
}

// --- what it shows

void TournamentJackpotPopUp::SetupUI() {
  const BYOCTourneyJackpot* streak = Streak();
  // Without a streak IsAboutAMiss is false too, so this close resets nothing.
  if (!streak || streak->winStreak < 1) return ClosePopup();
  // After a purchase the offer is the visible group, so each setup starts by going back to the
  // jackpot.
  ShowSecondChance(false);
  SetupInfoUI(*streak);
  SetupOverallUI(*streak);
}

void TournamentJackpotPopUp::SetupInfoUI(const BYOCTourneyJackpot& streak) {
  const char* more = streak.IsFull() ? "" : "+";
  winningsLabel->SetText(TournamentTexts::Coins(streak.prizePool) + more);
  // One decimal at most: 1.5 reads 1.5X and 2 reads 2X.
  multiplierLabel->SetText(Format("{0:0.#}X", {streak.prizeMult}));
  tournamentJackpotLabel->SetText(TournamentTexts::Coins(streak.Amount()) + more);
}

void TournamentJackpotPopUp::SetupOverallUI(const BYOCTourneyJackpot& streak) {
  const bool missed = IsAboutAMiss();
  completedShineGroup->SetActive(streak.IsFull());
  collectButton->SetActive(streak.IsFull());
  // A full streak has no close button, and the back key collects, so the prize is not passed over
  // by closing.
  Owner()->Child("Close")->SetActive(!streak.IsFull());
  infoTextGroup->SetActive(!streak.IsFull() && !missed);
  secondChanceButton->SetActive(missed);
  for (int i = 0; i < std::ssize(jackpotTrophyUI); ++i) {
    // A miss counts as one more trophy. With winStreak 2 and a miss, trophies 0 and 1 are ticked,
    // 2 is crossed and the rest are blank. prevPositions must then hold three entries, since at()
    // throws beyond its end.
    if (i < streak.winStreak + missed)
      jackpotTrophyUI[i]->SetAchievedUI(streak.prevPositions.at(i), i < streak.winStreak);
    else
      jackpotTrophyUI[i]->SetBlankUI();
  }
  if (!missed) return;
  Owner()->Call("CancelTimer");  // whether he buys it back is for the player to say
  lostPositionLabel->SetText(TournamentTexts::Place(streak.prevPositions.back()));
  SetupSecondChanceUI();
}

void TournamentJackpotPopUp::SetupSecondChanceUI() {
  const auto nearest = StoreController::GetPackageList_NearestToPrice(
      Consumable::credits, Player::Instance().lastPurchasePrice, 1, true);
  // With no pack to sell the button goes, and with it the way to SecondChancePurchaseSale, which
  // dereferences currentPackage.
  if (nearest.empty()) return secondChanceButton->SetActive(false);
  currentPackage = nearest.front();
  // Marked before the sale, so that the copy handed to PurchaseProxy carries the sale type and the
  // tournament's name.
  currentPackage->saleType = SaleType::TourneyJackpot_2nd_Chance;
  currentPackage->extraInfo = byocTournament->name;
  const std::string price = FormatNumber(Decimal(currentPackage->sale_price), "##,##.##");
  secondChanceInfoLabel->SetText(
      Format(Localization::Localize("tournamentjackpot_purchase"), {price}));
  creditsAmountLabel->SetText(TournamentTexts::Coins(CreditsToCome(*currentPackage)));
  creditsPriceLabel->SetText(Format("{0} ${1}", {Localization::Localize("for_lower"), price}));
}

void TournamentJackpotPopUp::ShowSecondChance(bool shown) {
  jackpotGroup->SetActive(!shown);
  secondChanceGroup->SetActive(shown);
}

// --- its buttons

void TournamentJackpotPopUp::SecondChancePurchaseSale() {
  if (InAppPurchasesManager::inPurchaseIntent()) return;  // a second tap
  // From here until completion or closing, the offer stays as it is and ClosePopup spares the
  // streak.
  isPurchasing = true;
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Tournament_Jackpot_2nd_Chance;
  PurchaseProxy::Purchase(std::make_shared<PurchaseModel>(*currentPackage));
}

void TournamentJackpotPopUp::OnPurchaseCompleted(const Notification& notice) {
  const PurchaseRef purchase = notice.Get(kPurchaseCompleted);
  // The notice can be about any purchase, so it counts only if this window started one and the id
  // is that of its own pack.
  if (!isPurchasing || !purchase || purchase->id != currentPackage->id) return;
  if (BYOCTourneyJackpot* streak = Streak()) streak->updateStreakTime(byocTournament->timeEnd);
  isPurchasing = false;
  // Turns the window into a plain progress view. IsAboutAMiss is now false, so SetupUI draws no
  // cross or offer, and closing does not reset the streak just paid for.
  showFromUI = true;
  SetupUI();
}

void TournamentJackpotPopUp::Collect() {
  if (!Streak() || !Streak()->IsFull()) return ClosePopup();
  // The streak is collected inside the callback, before the two notices, so that whoever redraws
  // on them finds the new state. ClosePopup is not used on this path, hence the refresh notice
  // here.
  Get<WindowFrame>()->PayAndClose([this] {
    Streak()->collect();
    NotificationCenter::PostNotification(this, kUpdatePlayerStats);
    SlotsSoundManager::PlaySound(SlotsSoundManager::wins().collectWinSound, "UI");
    NotificationCenter::PostNotification(this, kRefreshTournamentJackpotUI);
  });
}

void TournamentJackpotPopUp::Back() {
  // From the offer, Back leads to the jackpot view first; only a second Back closes the window and
  // gives up the streak.
  if (secondChanceGroup->IsOn()) return ShowSecondChance(false);
  ClosePopup();
}

void TournamentJackpotPopUp::OnBackKey() { collectButton->IsActive() ? Collect() : Back(); }

void TournamentJackpotPopUp::ClosePopup() {
  // A payment may still come through. If none does, the next tournament ends the streak.
  if (IsAboutAMiss() && !isPurchasing) Streak()->reset();
  // Cleared only after the test above, which needs it. The refresh notice likewise follows the
  // reset, so the display beside the reels reads the streak as it now stands.
  isPurchasing = false;
  NotificationCenter::PostNotification(this, kRefreshTournamentJackpotUI);
  SetActive(false);
}
