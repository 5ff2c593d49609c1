#include "game/tournaments/rules/BYOCBot.h"

#include <algorithm>
#include <array>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/RandomSet.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"

namespace {

// Times the spin's price, and how often in a thousand spins: 95.15 % come back.
constexpr std::pair<Decimal, int> winList[] = {
    {0, 580},    {0.1_d, 60}, {0.2_d, 50}, {0.3_d, 40}, {0.4_d, 40}, {0.5_d, 30}, {0.6_d, 30},
    {0.7_d, 20}, {0.8_d, 20}, {0.9_d, 15}, {1, 10},     {1.5_d, 10}, {2, 10},     {2.5_d, 10},
    {3, 10},     {4, 10},     {5, 10},     {6, 10},     {8, 7},      {10, 6},     {12, 5},
    {15, 5},     {20, 5},     {25, 3},     {30, 1},     {35, 1},     {40, 1},     {50, 1}};

Decimal DrawBotWin() {
  static RandomSet winRoller = [] {
    RandomSet roller(true);
    for (int i = 0; i < std::ssize(winList); ++i) roller.add(i, winList[i].second);
    return roller;
  }();
  return winList[winRoller.roll()].first;
}

// Of the ladder; its lowest when no other spin can be had for that.
Decimal HighestBetWithin(const Decimal& credits) {
  int index = Economy::getBetCount() - 1;
  while (index > 0 && Economy::getBet(index) * BYOCBot::lineCount > credits) --index;
  return Economy::getBet(index);
}

// The bets of players who spend a whole pack of the store on one spin.
const Decimal& BetTier(int profile) {
  static const std::array tiers{HighestBetWithin(Game::base199CreditPackSize()),
                                HighestBetWithin(Game::base499CreditPackSize()),
                                HighestBetWithin(Game::base999CreditPackSize()),
                                HighestBetWithin(Game::base1999CreditPackSize()),
                                HighestBetWithin(Game::base4999CreditPackSize()),
                                HighestBetWithin(Game::base9999CreditPackSize())};
  return tiers.at(profile - BYOCBot::Base1);
}

// The longer the player has gone without a prize, the sooner the others give up.
int DropOutMultiplier() {
  constexpr int kSteps[] = {5, 7, 9, 12, 15};
  return 1 + static_cast<int>(std::ranges::count_if(
                 kSteps, [](int step) { return BYOCTournamentManager::tourneyBoost >= step; }));
}

}  // namespace

Decimal BYOCBot::BetPerLine(const Decimal& playerScore, const Decimal& highestPlayerBet) const {
  const Decimal bet = highestPlayerBet.IsZero()
                          ? std::max(SlotsEngine::betLevelSelection, Economy::getBet(1))
                          : highestPlayerBet;
  switch (behavior) {
    case Doppel:
      return bet;
    case Doppel2x:
      return bet * 2;
    case Doppel5x:
      return bet * 5;
    case Doppel10x:
      return bet * 10;
    case Pacekeeper:
      return std::max(bet * 5, HighestBetWithin(playerScore - score));
    case Quarter1:
      return BetTier(Base1) / 4;
    case Half1:
      return BetTier(Base1) / 2;
    default:
      return BetTier(behavior);
  }
}

Decimal BYOCBot::runBot(const Decimal& dropch, const Decimal& playerScore,
                        const Decimal& highestPlayerBet) {
  if (behavior == Inactive) return 0;
  const Decimal price = BetPerLine(playerScore, highestPlayerBet) * lineCount;
  const Decimal chanceInTenThousand = dropch * DropOutMultiplier() * 100;
  Decimal spend;
  while (playsToMake > 0 && behavior != Inactive) {
    const int spins = playsToMake >= 10 ? 10 : 1;  // a backlog is settled ten at a draw
    spend += price * spins;
    score += DrawBotWin() * price * spins;
    for (int i = 0; i < spins; ++i) {
      if (RandomSet::singleInRange(0, 9999) < chanceInTenThousand) behavior = Inactive;
    }
    playsToMake -= spins;
  }
  return spend;
}

void BYOCBot::TakeNumber(int stored) {
  if (stored < 1 || stored > 1'000'000) return;
  botNumber = stored;
  numBots = std::max(numBots, stored);
}

std::string BYOCBot::Name() const {
  constexpr const char* kNames[] = {"Alma",  "Bruno", "Cleo",  "Dario", "Edith", "Farid",
                                    "Greta", "Hugo",  "Imani", "Jules", "Kaito", "Lotte",
                                    "Mateo", "Nadia", "Oskar", "Pilar", "Ravi",  "Signe",
                                    "Theo",  "Ulla",  "Viggo", "Wanda", "Yusuf"};
  return Str(kNames[botNumber % std::size(kNames)], " ",
             static_cast<char>('A' + botNumber * 7 % 26), ".");
}
