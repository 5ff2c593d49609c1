#pragma once
// An opponent in a tournament. Its profile says what it bets, mostly a multiple of the player's
// own bet; all win by one table, and each may give up for good at any spin.
#include <string>

#include "core/Decimal.h"

class BYOCBot {
 public:
  // Stored by number.
  enum Behaviors {
    Inactive,
    Doppel,
    Doppel2x,
    Doppel5x,
    Doppel10x,
    Pacekeeper,
    Quarter1,
    Half1,
    Base1,
    Base4,
    Base9,
    Base19,
    Base49,
    Base99
  };
  static constexpr int kProfiles = Base99;  // that play
  static constexpr int lineCount = 30;

  BYOCBot(const Decimal& score, int behavior)
      : botNumber(++numBots), score(score), behavior(behavior) {}

  // Plays all pending spins and answers what they cost. `dropch` is in percent a spin.
  Decimal runBot(const Decimal& dropch, const Decimal& playerScore,
                 const Decimal& highestPlayerBet);
  std::string Name() const;
  void TakeNumber(int stored);  // it is who it was before the restart

  int botNumber;  // gives it its name and its face
  Decimal score;
  int behavior;
  int playsToMake = 0;

 private:
  Decimal BetPerLine(const Decimal& playerScore, const Decimal& highestPlayerBet) const;

  static inline int numBots = 0;
};
