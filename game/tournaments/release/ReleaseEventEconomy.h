#pragma once
// What the fortune ranks of a release event ask for and pay, all measured in the store's first
// pack.
#include "core/Decimal.h"

struct ReleaseEventEconomy {
  static constexpr int MAX_FORTUNE_LEVEL = 250;

  static Decimal GetReqForLevel(int level);  // the winnings that reach it
  static int GetGemLevelFromWinnings(const Decimal& winnings);
  static Decimal GetPrizeAmountForLevel(int level);
  // The first ranks pay a few coins, which nobody is told of: from the price of a spin on.
  static bool IsWorthNaming(const Decimal& prize);
  static Decimal GetPrizeByRanking(int ranking);  // at the event's end; nothing without a place
};
