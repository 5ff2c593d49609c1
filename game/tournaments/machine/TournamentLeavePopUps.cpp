/*
 * Asks the player to confirm before a tournament is given up, in a plain form and in one that
 * shows the prize at stake. Both fetch their tournament through ForPopup when enabled, and both
 * leave through the same OnLeaveClicked, which hands over to the tournament handler.
 */
#include "game/tournaments/machine/TournamentLeavePopUps.h"

#include "game/tournaments/machine/TournamentTexts.h"
#include "game/tournaments/machine/UIBYOCTournamentHandler.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(TournamentLeavePopUp, Component)
void TournamentLeavePopUp::Describe(ClassTable<TournamentLeavePopUp>& t) {
  t.Call("OnLeaveClicked", &TournamentLeavePopUp::OnLeaveClicked);
}

void TournamentLeavePopUp::OnEnabled() {
  UIBYOCTournamentHandler::ForPopup(this, /*finished=*/false);
}

void TournamentLeavePopUp::OnLeaveClicked() {
  SetActive(false);
  // The handler may be gone by now; then the window just closes.
  if (auto* handler = UIBYOCTournamentHandler::Instance()) handler->LeaveTournament();
}

// The second window adds only labels; its button uses the OnLeaveClicked bound in the base class.
REGISTER_COMPONENT(TournamentLossAversionPopUp, TournamentLeavePopUp)
void TournamentLossAversionPopUp::Describe(ClassTable<TournamentLossAversionPopUp>& t) {
  using Self = TournamentLossAversionPopUp;
  t.Field("placeLabel", &Self::placeLabel).Field("rangePlaceLabel", &Self::rangePlaceLabel);
  t.Field("prizeAmountLabel", &Self::prizeAmountLabel);
}

void TournamentLossAversionPopUp::OnEnabled() {
  const TournamentRef tourney = UIBYOCTournamentHandler::ForPopup(this, /*finished=*/false);
  // Without a tournament the labels keep their old text.
  if (!tourney) return;
  placeLabel->SetText(TournamentTexts::Place(tourney->getPlayerPlace()));
  rangePlaceLabel->SetText(BYOCTournament::BracketOf(tourney->getPlayerPlace()));
  prizeAmountLabel->SetText(TournamentTexts::Coins(tourney->getPlayerPayout()));
}
