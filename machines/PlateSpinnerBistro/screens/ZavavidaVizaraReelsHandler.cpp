// Plate Spinner Bistro
#include "game/machine_screens/base/BonusAnticipationSound.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/growing/ExpandingHandlers.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "machines/PlateSpinnerBistro/ZavavidaVizaraSlotMachine.h"

// A tall wild covers each wild reel while the others spin.
class ZavavidaVizaraReelsHandler : public MachineReelsHandler {
  void Init() override {
    expandingWildHandler = ReelsEffectsManager::Instance()->Setup<ExpandingWildHandler>();
  }

  Routine OnSpinStart() override {
    co_await Seconds(0.3f);
    // The cast to a reference throws if this handler is ever paired with another machine.
    const auto& rules = dynamic_cast<ZavavidaVizaraSlotMachine&>(machine);
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      // A count of -1 marks the second of the two wild spins. The tall wild from the first one is
      // still standing, so it is left in place instead of being hidden and grown again.
      const bool goesOn = machine.spinType == SpinType::NORMAL && rules.wildReelTokens[reel] == -1;
      if (goesOn && expandingWildHandler->IsShowing(reel)) continue;
      expandingWildHandler->Hide(reel);
      if (rules.IsWildReel(reel)) expandingWildHandler->ExpandSymbol(reel, 1);
    }
  }

  void OnReelStop(int reelNumber) override {
    // Reels are numbered from 1 in this call, but HasSymbolInReel expects them from 0.
    PlayIfShown(MachineFront::SYMBOL_FREESPIN, reelNumber - 1, "bonusSymbol");
    PlayIfShown(MachineFront::SYMBOL_MINIGAME, reelNumber - 1, "WildStack");
    const int shown = GetNumberOfSymbolInReels(reelNumber, MachineFront::SYMBOL_FREESPIN);
    if (reelNumber == machine.numberOfReels) {
      // The last reel has its own ending, for three or more symbols. On earlier reels the second
      // symbol starts the anticipation and the third ends it.
      if (shown >= 3) anticipation_.EndWith("bonusWin");
    } else if (shown == 2) {
      anticipation_.Play();
    } else if (shown == 3) {
      anticipation_.EndWith("bonusObtained");
    }
  }

  // The wild of the last free spin has no further free spin to move it on, so it is cleared here.
  void OnFreeSpinsEnd() override { expandingWildHandler->HideAll(); }

  void PlayIfShown(Symbol symbol, int reel, std::string_view sound) const {
    if (!machine.HasSymbolInReel(symbol, reel)) return;
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(sound));
  }

  Ref<ExpandingWildHandler> expandingWildHandler;
  BonusAnticipationSound anticipation_;
};
REGISTER_REELS_HANDLER(ZavavidaVizara, ZavavidaVizaraReelsHandler)
