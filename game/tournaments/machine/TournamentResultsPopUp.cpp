/*
 * Shows the outcome of a finished tournament and sends its prize one of two ways: straight to the
 * player, or through the multiplier wheel first. OnEnabled takes the tournament from the handler
 * and keeps it in byocTournament, which stands for a prize this window may still hand over.
 * Collecting, continuing and going to the wheel each give that reference up, so a later press
 * finds it null and pays nothing. The credits are added by the handler, not here. The variant with
 * rankings fills its bracket labels once the base has run.
 */
#include "game/tournaments/machine/TournamentResultsPopUp.h"

#include <utility>

#include "game/app/data/Localization.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/tournaments/machine/TournamentJackpotPopUp.h"
#include "game/tournaments/machine/TournamentTexts.h"
#include "game/tournaments/machine/UIBYOCTournamentHandler.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(TournamentResultsPopUp, Component)
void TournamentResultsPopUp::Describe(ClassTable<TournamentResultsPopUp>& t) {
  using Self = TournamentResultsPopUp;
  t.Field("placeLabel", &Self::placeLabel).Field("perkLabel", &Self::perkLabel);
  t.Field("increaseRewardButton", &Self::increaseRewardButton);
  t.Field("emergencyEscapeButton", &Self::emergencyEscapeButton);
  t.Call("Collect", &Self::Collect).Call("IncreaseReward", &Self::IncreaseReward);
  t.Call("Continue", &Self::Continue);
}

void TournamentResultsPopUp::OnEnabled() {
  byocTournament = UIBYOCTournamentHandler::ForPopup(this, /*finished=*/true);
  if (!byocTournament) return;
  // Comes before the two reads below, since payout and multiplier both depend on the tournament's
  // prizeDoubledFromPerk.
  if (auto* manager = BYOCTournamentManager::Instance()) manager->KeepDoubled(*byocTournament);
  const auto* handler = UIBYOCTournamentHandler::Instance();
  const Decimal payout = handler->TotalLastFinishedTournamentPayment();
  const Decimal multiplier = handler->MultiplierOf(*byocTournament);
  Get<WindowFrame>()->SetTitle(ToUpper(byocTournament->name));
  Get<WindowFrame>()->SetAmount(payout);
  placeLabel->SetText(TournamentTexts::Place(byocTournament->getPlayerPlace()));
  perkLabel->SetActive(multiplier > 1);
  // Cut off rather than rounded up, so the label does not promise too much: 1.9996 reads 1.999,
  // not 2.
  perkLabel->SetText(
      Format(Localization::Localize("include_x_tournament_wins"),
             {FormatNumber(multiplier.Round(3, Rounding::TowardZero), "##,##0.###")}));
  increaseRewardButton->SetActive(handler->CanOfferWheel());
  if (emergencyEscapeButton) emergencyEscapeButton->SetActive(payout <= 0);
}

// Where the machine is gone, nothing is paid: the prize waits for the next one.
void TournamentResultsPopUp::Collect() {
  if (!byocTournament || !UIBYOCTournamentHandler::Instance()) return SetActive(false);
  Get<WindowFrame>()->PayAndClose([this] {
    // Has to precede Pay(), which empties byocTournament and lets the handler move on to its next
    // tournament.
    TournamentJackpotPopUp::ShowResult(byocTournament);
    SlotsSoundManager::PlaySound(SlotsSoundManager::wins().collectWinSound, "UI");
    Pay();
  });
}

void TournamentResultsPopUp::Pay() {
  auto* handler = UIBYOCTournamentHandler::Instance();
  if (std::exchange(byocTournament, nullptr) && handler) handler->clearAndCollect();
}

void TournamentResultsPopUp::Continue() {
  Pay();
  SetActive(false);
}

void TournamentResultsPopUp::IncreaseReward() {
  auto* handler = UIBYOCTournamentHandler::Instance();
  if (!byocTournament || !handler || !handler->CanOfferWheel()) return Collect();
  // Given up unpaid, because the handler pays from the wheel's callback.
  byocTournament = nullptr;
  handler->ShowMultiplierWheel();
  SetActive(false);
}

REGISTER_COMPONENT(TournamentResultsPopUpWithRankings, TournamentResultsPopUp)
void TournamentResultsPopUpWithRankings::Describe(
    ClassTable<TournamentResultsPopUpWithRankings>& t) {
  t.Field("brackets", &TournamentResultsPopUpWithRankings::brackets);
  t.Field("ownBracket", &TournamentResultsPopUpWithRankings::ownBracket);
}

void TournamentResultsPopUpWithRankings::OnEnabled() {
  // The brackets are 1, 2, 3, 4-5, 6-10, 11-25 and 26 onward. `brackets` needs a label for each of
  // them, as at() throws past its end.
  constexpr int kFirstOfBracket[] = {1, 2, 3, 4, 6, 11, 26};
  TournamentResultsPopUp::OnEnabled();
  if (!byocTournament) return;
  for (std::size_t i = 0; i < std::size(kFirstOfBracket); ++i) {
    Label* prize = brackets.at(i);
    prize->SetText(TournamentTexts::Coins(byocTournament->getPayoutAtPlace(kFirstOfBracket[i])));
    // The last match wins: place 8 passes 1, 2, 3, 4 and 6, so the marker stops at the fifth
    // label.
    if (byocTournament->getPlayerPlace() >= kFirstOfBracket[i])
      ownBracket->SetPosition(prize->Owner()->Parent()->Position());
  }
}
