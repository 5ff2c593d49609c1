// Mystery Parcel Depot. The parcels flip open, and what was in them is shown as one win.
#include "game/reels/reel/AnimatedReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/MysteryParcelDepot/DorerodaruSlotMachine.h"

class DorerodaruReelsHandler : public MachineReelsHandler {
  Routine PostspinAnimsBeforTallySymbols() override {
    WinBoxes::Instance()->HideOnlyCyclingWins(true);
    co_await Seconds(0.7f);
    if (!rules_.flippingSymbols.Any()) co_return;
    OpenBoxes();
    co_await Seconds(1);
  }

  void DoStandardLineWinEffects() override {
    if (machine.minigameHitCreditValue.Sign() <= 0) return;
    ReelWinProperties win{.reelSymbolPos = {}, .colour = {0, 1, 0, 1}};
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (machine.GetSymbol(reel, row) != rules_.selectedFeatureSymbol) continue;
        win.reelSymbolPos.push_back({reel, row});
      }
    }
    ReelWinCycler::Instance()->AddWinProperty(std::move(win));
  }

  void OpenBoxes() {
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("unpack"));
    const std::string content = rules_.selectedFeatureSymbol.ToText();
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (!rules_.flippingSymbols.Has(reel, row)) continue;
        // One that is locked lies in its win box, over the reel.
        WinBoxHighlighter& box = *WinBoxes::Instance()->GetWinBoxHighlighter(reel, row);
        if (box.locked()) {
          box.DoSwapAnimation(content);
        } else {
          reelsManager->SwapSymbol(reel, row, content, true, AnimatedSwapStyle::AnimatedFlipY,
                                   true);
        }
        box.PlayEffect(WinBoxParticles::ARCANE_SPARKS_BURST, false);
      }
    }
  }

  DorerodaruSlotMachine& rules_ = dynamic_cast<DorerodaruSlotMachine&>(machine);
};

REGISTER_REELS_HANDLER(Dorerodaru, DorerodaruReelsHandler)
