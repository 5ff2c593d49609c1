#pragma once
// A machine that hides single cells of its window derives from this, too: nothing is planted there.
#include "game/engine/machine/Grid.h"

class CoversCells {
 public:
  virtual CellSet CoveredCells() const = 0;

 protected:
  ~CoversCells() = default;
};
