// Bellhop Tower
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Template.h"

// Gates stand before the rows that pay in free spins only. Nudges are the reels' own business.
class QarrowinReelsHandler : public MachineReelsHandler {
  void OnReelsInitialized() override {
    Template::Make("machines/BellhopTower/Gates", reelsManager->Owner());
  }
};
REGISTER_REELS_HANDLER(Qarrowin, QarrowinReelsHandler)
