/*
 * Turns winnings into fortune ranks and ranks into prizes. Both directions use one rising table of
 * requirements, built on the first call that finds a valid pack size and kept from then on. Until
 * then no requirement can be met in practice, and rank prizes are zero.
 */
#include "game/tournaments/release/ReleaseEventEconomy.h"

#include <algorithm>
#include <vector>

#include "core/Log.h"
#include "game/player/Game.h"
#include "game/player/Player.h"

// Priced once, so that no rank moves away while the game runs. Empty while there is no price.
static const std::vector<Decimal>& WinningRequirementValues() {
  static std::vector<Decimal> values;
  if (!values.empty()) return values;
  const Decimal pack = Game::base199CreditPackSize();
  if (pack <= 0) {
    Log::Error("Couldn't Calculate ReleaseEvent Economy");
    return values;
  }
  const struct {
    int upToRank;
    Decimal step;
  } bands[] = {{1, 0.1_d}, {7, 0.15_d}, {15, 0.25_d}, {25, 0.5_d}, {35, 1},     {51, 2},
               {66, 5},    {76, 15},    {95, 25},     {110, 50},   {130, 100},  {142, 250},
               {167, 500}, {198, 1000}, {216, 2500},  {237, 5000}, {250, 10000}};
  values.push_back(0);
  // Each band adds its step per rank: rank 1 needs 0.1 packs, rank 7 needs 0.1 + 6 * 0.15 = 1 and
  // rank 15 needs 3. The last band must end at MAX_FORTUNE_LEVEL, or GetReqForLevel would read
  // past the table.
  for (const auto& [upToRank, step] : bands) {
    while (std::ssize(values) <= upToRank) values.push_back(values.back() + step * pack);
  }
  return values;
}

Decimal ReleaseEventEconomy::GetReqForLevel(int level) {
  const auto& values = WinningRequirementValues();
  return values.empty() ? Decimal::Max() : values[std::clamp(level, 0, MAX_FORTUNE_LEVEL)];
}

int ReleaseEventEconomy::GetGemLevelFromWinnings(const Decimal& winnings) {
  const auto& values = WinningRequirementValues();
  // Finds the first requirement above the winnings; the rank is the one before it, so meeting a
  // requirement exactly is enough. An empty table gives -1, raised to 0.
  const auto beyond = std::upper_bound(values.begin(), values.end(), winnings);
  return std::max(static_cast<int>(beyond - values.begin()) - 1, 0);
}

Decimal ReleaseEventEconomy::GetPrizeAmountForLevel(int level) {
  constexpr int kFirstFlatRank = 220;
  // Otherwise the prize would be a share of Decimal::Max().
  if (WinningRequirementValues().empty()) return 0;
  if (level < kFirstFlatRank) return GetReqForLevel(level) * 0.00002_d;
  // Grows by 0.01 packs a rank, from 2.2 at rank 220 to 2.5 at rank 250.
  return Game::base199CreditPackSize() * (2.2_d + 0.01_d * (level - kFirstFlatRank));
}

bool ReleaseEventEconomy::IsWorthNaming(const Decimal& prize) {
  return prize >= Player::Instance().GetMinimumBet();
}

Decimal ReleaseEventEconomy::GetPrizeByRanking(int ranking) {
  constexpr struct {
    int upToPlace, packs;
  } kPlaces[] = {{0, 0}, {1, 25}, {2, 15}, {3, 10}, {10, 5}, {25, 2}};
  // The first row that reaches the place decides, so the rows must stay in rising order. Place 7
  // gets 5 packs, -1 gets nothing, and places after 25 fall through to one pack.
  for (const auto& [upToPlace, packs] : kPlaces) {
    if (ranking <= upToPlace) return Game::base199CreditPackSize() * packs;
  }
  return Game::base199CreditPackSize();
}
