// Coin Press Works
#include <utility>

#include "game/player/Game.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/growing/ExpandingHandlers.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "machines/CoinPressWorks/RuruVodoSlotMachine.h"

// Wild reels grow as the spin begins. Through free spins they stay, and glide from reel to reel.
class RuruVodoReelsHandler : public MachineReelsHandler {
  RuruVodoSlotMachine& mint = dynamic_cast<RuruVodoSlotMachine&>(machine);
  Ref<MovingExpandingWildHandler> movingExpandingWildHandler;
  std::vector<int> showUpreels;  // on which those that show have grown
  bool alreadyInFreeSpin = false;

  void Init() override {
    movingExpandingWildHandler =
        ReelsEffectsManager::Instance()->Setup<MovingExpandingWildHandler>();
  }

  void OnReelsInitialized() override {
    if (Game::tournamentMode || !mint.ResumeBoughtSpins()) return;
    FreeSpinUI::Instance()->ShowFreeSpinWindow();
  }

  Routine OnSpinStart() override {
    std::vector<int> reels;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      if (mint.wildStacks[reel]) reels.push_back(reel);
    }
    const bool isFree = machine.spinType == SpinType::FREESPIN;
    if (std::exchange(alreadyInFreeSpin, isFree) && isFree && reels.size() == showUpreels.size()) {
      co_await Seconds(0.3f);
      for (std::size_t i = 0; i < reels.size(); ++i) {
        movingExpandingWildHandler->MoveExpandingSymbol(showUpreels[i], reels[i]);
      }
      co_return;
    }
    movingExpandingWildHandler->HideAll();
    movingExpandingWildHandler->ResetPosition();
    for (int reel : reels) movingExpandingWildHandler->ExpandSymbol(reel, 1);
    showUpreels = reels;
  }

  Routine OnSpinEndedBeforeWinLine() override {
    if (machine.NextToken() != SpinType::FREESPIN) alreadyInFreeSpin = false;
    co_return;
  }
};
REGISTER_REELS_HANDLER(RuruVodo, RuruVodoReelsHandler)
