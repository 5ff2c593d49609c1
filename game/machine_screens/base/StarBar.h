#pragma once
// A bar among the panels of the free spins that collects stars which fly out of the reels. It hears
// "DestinationReached" of each.
#include "runtime/scene/Component.h"

class StarBar : public Component {
 public:
  virtual Object* GetNextBonusStar(int reel) = 0;  // where one from this reel flies; none: it stays
};
