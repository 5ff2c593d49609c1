#include "game/tournaments/lobby/GlobalTournamentResults.h"

#include <utility>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/tournaments/lobby/GlobalTournamentLobby.h"
#include "game/tournaments/machine/TournamentTexts.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"
#include "game/tracking/Events.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(GlobalTournamentResults, Component)
void GlobalTournamentResults::Describe(ClassTable<GlobalTournamentResults>& t) {
  t.Field("grid", &GlobalTournamentResults::grid);
}

void GlobalTournamentResults::OnEnabled() {
  const auto* manager = BYOCTournamentManager::Instance();
  if (!manager) return;
  const auto finished = manager->getFinishedTourneys();
  const auto panels = FitTournamentPanels(grid, "tournaments/ClaimPanel", finished.size());
  for (std::size_t i = 0; i < panels.size(); ++i)
    panels[i]->Get<TournamentClaimPanel>()->SetUpPrize(finished[i]);
}

REGISTER_COMPONENT(TournamentClaimPanel, Component)
void TournamentClaimPanel::Describe(ClassTable<TournamentClaimPanel>& t) {
  using Self = TournamentClaimPanel;
  t.Field("tournamentNameLabel", &Self::tournamentNameLabel).Field("placeLabel", &Self::placeLabel);
  t.Field("prizeAmountLabel", &Self::prizeAmountLabel).Field("cup", &Self::cup);
  t.Call("ClaimPrize", &Self::ClaimPrize);
}

void TournamentClaimPanel::SetUpPrize(TournamentRef tournament) {
  byocTournament = std::move(tournament);
  const Decimal payout = byocTournament->getPlayerPayout();
  const bool isDoubled = byocTournament->prizeDoubledFromPerk;
  playerPrize = isDoubled ? payout * 2 : payout;
  tournamentNameLabel->SetText(byocTournament->name);
  cup->SetPicture(TournamentCup(byocTournament->name));
  placeLabel->SetText(Str(Ordinal::GetOrdinalFormat(byocTournament->getPlayerPlace()), " ",
                          Localization::Localize("tournament_results_place")));
  prizeAmountLabel->SetText(TournamentTexts::Coins(payout) + (isDoubled ? " x2" : ""));
}

void TournamentClaimPanel::ClaimPrize() {
  const TournamentRef claimed = std::exchange(byocTournament, nullptr);
  if (!claimed) return;
  Log::Warning(Str("Claiming ", playerPrize, " from the tournament ", claimed->name));
  Player::Instance().AddCredits(playerPrize, std::string(Events::TOURNAMENT_REWARD));
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  BYOCTournamentManager::Instance()->clearFinishedTourney(claimed);
  Owner()->Destroy();
}
