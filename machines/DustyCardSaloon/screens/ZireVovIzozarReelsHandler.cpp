// Dusty Card Saloon
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/DustyCardSaloon/ZireVovIzozarSlotMachine.h"

// Free spins come from an ace and a jack, and count their own multiplier.
class ZireVovIzozarReelsHandler : public MachineReelsHandler {
  const ZireVovIzozarSlotMachine& Rules() const {
    return dynamic_cast<const ZireVovIzozarSlotMachine&>(machine);
  }
  void Init() override { reelsManager->reelFX()->LoadOnDemand("ShadeSymbols (ReelFX)"); }
  bool IsFreeSpinTrigger(int reel, int row) const override {
    return reel < 2 && Rules().IsAceJack(row);
  }
  Decimal ShownMultiplier() const override { return Rules().freespinMult; }
};
REGISTER_REELS_HANDLER(ZireVovIzozar, ZireVovIzozarReelsHandler)
