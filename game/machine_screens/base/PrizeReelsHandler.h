#pragma once
// For machines on which a few symbols win a prize at once: it is shown as a win of its own, before
// the lines.
#include "game/reels/view/MachineReelsHandler.h"

class PrizeReelsHandler : public MachineReelsHandler {
 public:
  Routine OnSpinEndedBeforeBigWin() override;
};
