// The tournament of `Game`: after each spin of the player every opponent plays one too.
#include <algorithm>

#include "core/Json.h"
#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/phone/SpecialsManager.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/storage/TournamentHistory.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/Preferences.h"

static constexpr Notice<> kTournamentMoveObject{"TournamentMoveObject"};

namespace {

constexpr int kPlayerId = -1;

std::vector<Game::TourneyPlayer> MakePlayers() {
  std::vector<Game::TourneyPlayer> players;
  // Ids run from -1 to 98, which makes 100 with the player.
  for (int id = kPlayerId; id < Game::tournamentTotalPlayers - 1; ++id) players.push_back({id, 0});
  return players;
}
std::vector<Game::TourneyPlayer> players = MakePlayers();

// The order of `players` is the ranking, and a place is an index into it. Equal scores go by id,
// so the player, with -1, stands ahead of opponents with the same score.
void SortPlayers() {
  std::ranges::sort(players, [](const auto& a, const auto& b) {
    return a.score != b.score ? a.score > b.score : a.id < b.id;
  });
}

int PlayersPlace() {
  return static_cast<int>(std::ranges::find(players, kPlayerId, &Game::TourneyPlayer::id) -
                          players.begin());
}

// What the places pay, in buy-ins: the first four one by one, then up to the 10th and the 50th.
Decimal ByPlace(int place, const Decimal (&factors)[6], const Decimal& others) {
  if (place < 0 || place >= 50) return others;
  return factors[place < 4 ? place : place < 10 ? 4 : 5];
}

}  // namespace

// The reference is to a slot of the vector. A sort may put somebody else there, so it must be
// fetched again after a spin.
Game::TourneyPlayer& Game::tournamentPlayer() {
  return players[static_cast<std::size_t>(PlayersPlace())];
}
const std::vector<Game::TourneyPlayer>& Game::tournamentPlayers() { return players; }

void Game::initTournamentSystem() {
  players = MakePlayers();
  activateTourneyWithCurrentLevel();
}

void Game::activateTourneyWithCurrentLevel() {
  activateTournamentMode(Localization::Localize(MachineSlots::currentLevelName()));
}

void Game::activateTournamentMode(const std::string& name) {
  Log::Info("activateTournamentMode");
  tournamentSpins = 40;
  tournamentName = name.empty() ? "Tournament" : name;
  for (TourneyPlayer& player : players) player.score = 0;
  // With all scores at 0 the ids decide, and the player begins at place 0.
  SortPlayers();
  // Opponents can't push the player below this place. A first tournament ends well.
  if (TournamentHistory::Finished().empty()) {
    // Counted from 1: the lowest index that opponents can push the player to is 9.
    tournamentMinPlace_ = 10;
  } else if (Random::Rules().Next(1, 11) <= 6) {
    // Six times in ten there is no floor but the last place; otherwise it lies between 45 and 55.
    tournamentMinPlace_ = tournamentTotalPlayers;
  } else {
    tournamentMinPlace_ = tournamentTotalPlayers / 2 + Random::Rules().Next(-5, 6);
    Log::Info(Str(">-- tournament minimum place is ", tournamentMinPlace_, " --<"));
  }
}

void Game::playedTournamentSpin() {
  --tournamentSpins;
  // The player's new score is in but not yet ranked, so the list is sorted before the place is
  // taken.
  SortPlayers();
  int place = PlayersPlace();
  const Decimal score = players[place].score;
  // If the player is already beyond the floor, only the opponents after him play, and those ahead
  // keep their scores.
  for (std::size_t i = place < tournamentMinPlace_ ? 0 : place; i < players.size(); ++i) {
    TourneyPlayer& opponent = players[i];
    if (opponent.id == kPlayerId) continue;
    Decimal total = opponent.score + EngineSlots::RunOpponentTournamentSpin();
    // On the floor, a result that would reach the player's score is dropped. With a minimum place
    // of 10 and the player at index 8, one opponent may pass and make it 9; after that no other
    // can.
    if (place >= tournamentMinPlace_ - 1 && total >= score) continue;
    // Counts the passing by hand, as the list itself is sorted only after the loop.
    if (opponent.score <= score && total > score) ++place;
    opponent.score = total;
  }
  SortPlayers();
  if (tournamentSpins <= 0) FinishTournament(PlayersPlace());
}

void Game::FinishTournament(int place) {
  EngineSlots::CancelAutoAndPending();
  // Cleared before the notice, so that its observers find the tournament over.
  tournamentMode = false;
  NotificationCenter::PostNotification(nullptr, kTournamentMoveObject);
  Decimal payout = getTournamentPayout(place), experience = getTournamentExp(place);
  PlayerScore::AddCredits(payout, 0, false, true, Events::DO_NOT_TRACK);
  TrackerManager::track(Str(Events::TOURNAMENT_WIN, " ", tournamentBuyin.Truncate()), "Amount",
                        payout);
  PlayerScore::AddExp(experience);
  Log::Info(Str("TOURNEY: complete.  Won ", payout, " credits, and ", experience, " exp"));
  Player::Instance().SaveState(true);
  Preferences::Flush();  // the prize first: the history is a file of its own
  TournamentHistory::Add(Json::MakeMap({{"name", tournamentName},
                                        {"date", GameClock::Now().ToText()},
                                        {"rank", place + 1},
                                        {"exp", experience},
                                        {"payout", payout}}));
}

Decimal Game::getTournamentPayout(int place) {
  static const Decimal factors[] = {25, 15, 11, 11, 3, 0.25_d};
  // For a buy-in of 1000, and without the special, place 0 pays 25000, place 12 pays 250 and place
  // 50 nothing.
  return ByPlace(place, factors, 0) * tournamentBuyin *
         (SpecialsManager::IsActive(SpecialsManager::half_price_tournament) ? 2 : 1);
}

Decimal Game::getTournamentExp(int place) {
  static const Decimal factors[] = {5, 4, 3, 3, 2, 1.5_d};
  // The two specials do not multiply each other: the first five places take ten times if that one
  // is active, and doubling is looked at only otherwise.
  int bonus = place <= 4 && SpecialsManager::IsActive(SpecialsManager::ten_xp_top_tournament) ? 10
              : SpecialsManager::IsActive(SpecialsManager::double_xp_tournament)              ? 2
                                                                                              : 1;
  // Places from index 50 on still earn one buy-in, unlike in the payout.
  return ByPlace(place, factors, 1) * tournamentBuyin * bonus;
}
