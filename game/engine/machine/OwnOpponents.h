#pragma once
// A machine whose lines can't be read straight off its strips derives from this, too, and scores
// the simulated opponents of a tournament itself.
#include "game/engine/machine/Grid.h"

class ScoresOpponents {
 public:
  virtual int OpponentLinePays(SymbolGrid grid) = 0;  // in bets of a line

 protected:
  ~ScoresOpponents() = default;
};
