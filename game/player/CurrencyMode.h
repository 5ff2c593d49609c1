#pragma once
// Remembers how often each bet was played, session by session, and answers with the bet that the
// player uses most; recent sessions count more.
#include "core/Decimal.h"

class CurrencyMode {
 public:
  static void Load();                             // with the player; begins a new session
  static void makeCreditBet(const Decimal& bet);  // one paid spin
  static Decimal getCreditBetMode();              // 0.1 before the first
  static void storeData();                        // with every save of the player
  static void resetData();

  // Where bets vary freely they are counted by steps: 1, 3, 5, 8, 12, 17, 23 ...
  static Decimal snapToExpoScale(const Decimal& bet);
  static inline bool useExpoScale = false;
};
