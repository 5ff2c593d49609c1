#pragma once
// A machine whose window leaves rows out at its top and its foot alike derives from this, too.
#include "game/engine/machine/MachineFront.h"

class HidesRows {
 public:
  virtual int HiddenRows() const = 0;  // at each end, in this spin

 protected:
  ~HidesRows() = default;
};

inline int HiddenRows(const MachineFront& machine) {
  const auto* hides = dynamic_cast<const HidesRows*>(&machine);
  return hides ? hides->HiddenRows() : 0;
}
