#pragma once
// The card draw of double or nothing: a guessed colour doubles the stake, a guessed suit makes it
// four times as much, a wrong guess loses it.
#include <vector>

#include "core/Decimal.h"
#include "game/player/Game.h"

class Game::ZuzEdara {
 public:
  static constexpr int SPADE = 1, HEART = 2, CLUB = 4, DIAMOND = 8;
  static constexpr int BLACK = SPADE | CLUB, RED = HEART | DIAMOND;

  static void draw(int choice, bool is2X);  // a colour with true, a suit with false

  // Whoever won more than this share of his games must hit twice.
  static inline const Decimal TwoMaxRatio = 0.45_d, FourMaxRatio = 0.22_d;
  static inline Decimal last_awarded_amount;  // at stake; after a draw what came of it
  static inline int cardDrawn = 0;            // its suit
  static inline std::vector<int> cardList;    // every card of this session
  static inline Decimal winLoss;              // what the latest right guess made
  static inline bool cheat = false;           // every guess wins
  static void CheatToggle() { cheat = !cheat; }
};
