#include "game/tournaments/rules/TournamentAnalytics.h"

#include "core/Text.h"
#include "game/tournaments/rules/BYOCTournament.h"
#include "game/tournaments/rules/BYOCTourneyJackpot.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"

static void TrackTournamentJackpotEnded(const BYOCTourneyJackpot& streak) {
  Json event = Json::MakeMap({{"tournament name", streak.tourneyName}});
  for (std::size_t i = 0; i < streak.prevPositions.size(); ++i)
    event.Set(Str("progress ", i), streak.prevPositions[i]);
  event.Set("multiplier", streak.prizeMult);
  event.Set("2nd chance tournament LTO", streak.purchasedExtention);
  event.Set("tournament jackpoit credits", streak.prizePool);
  TrackerManager::track(Events::TOURNAMENT_JACKPOT, event);
}

void TrackTournamentEnded(const BYOCTournament& t, int durationSeconds, int difficulty) {
  const double minutes = (t.timeEnd - t.firstPlayed).TotalMinutes();
  if (t.playerScore <= 0 || minutes < 0 || minutes * 60 > durationSeconds) return;
  const int spins = t.totalPlayerPaidSpins;
  Json event = Json::MakeMap(
      {{"Tournament Name", t.name},
       {"Tournament Total Duration", static_cast<float>(durationSeconds / 60)},
       {"Place", t.getPlayerPlace()},
       {"Average Bet", spins > 0 ? (t.totalPlayerSpent / spins).Truncate() : Decimal()},
       {"Remaining Time Before Play", minutes},
       {"Win", t.getPlayerPayout() > 0},
       {"Paused", t.resumed},
       {"Difficulty", difficulty}});
  if (!t.lastMachinePlayed.empty()) event.Set("Machine", t.lastMachinePlayed);
  TrackerManager::track(Events::TOURNAMENT_ENDED, event);
  if (const auto* streak = BYOCTourneyJackpot::get(t.name)) TrackTournamentJackpotEnded(*streak);
}
