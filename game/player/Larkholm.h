#pragma once
// A challenge inside a machine: once the player has won enough, a minute begins in which a goal is
// to be reached for a prize. Goes by the device's clock; one that is set back ends the minute.
// No screen shows it: what players know as the Larkholm challenge is in game/goals/larkholm.
#include "core/DateTime.h"
#include "core/Decimal.h"
#include "game/player/Game.h"

class Game::Larkholm {
 public:
  static void init();  // when a machine is set
  static void gainWinnings(const Decimal& amount);
  static double getRemainingTime();  // seconds, 0 or less when no minute runs
  static void startChallenge();
  static void extendChallenge();    // a minute from now
  static void completeChallenge();  // pays the prize if the goal is reached, and ends it

  static inline Decimal winningsToStart;
  static inline Decimal goal, prize, progress;

 private:
  static void Close();
  static inline DateTime endTime_, lastTime_;
};
