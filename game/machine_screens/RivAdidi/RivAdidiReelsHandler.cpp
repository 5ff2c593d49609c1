#include "game/engine/machine/SlotMachine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"

// Nine round cells, each a reel; a grenade is heard and seen as it lands.
class RivAdidiReelsHandler : public MachineReelsHandler {
  void OnWinBoxCreated(WinBoxHighlighter& box) override {
    box.SetOutline("wins/WinHighlightCircle_noGlow");
  }

  void OnReelLanded(Reel& reel, std::string&) override {
    if (machine.slotResults[reel.reelNumber][0] != SlotMachine::SYMBOL_FREESPIN) return;
    WinBoxes::Instance()->Prehighlight(reel.reelNumber, 0);
    reelsManager->reelFX()->Play<ReelFXTypeColorOscilate>(reel.reelNumber);
    SlotsSoundManager::PlaySound(SlotsSoundManager::GetGrenadeSound(), "UI");
  }
};
REGISTER_REELS_HANDLER(RivAdidi, RivAdidiReelsHandler)
