#include "game/engine/machine/MachineType.h"
#include "game/machines/locks/CasinoSlotMachine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/growing/ExpandingHandlers.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"

// The wild reels of a streak. Where the art has a wild as tall as a reel, that grows over each;
// elsewhere the reel's symbols turn over.
class CasinoReelsHandler : public MachineReelsHandler {
  void Init() override {
    expandingColumnHandler = ReelsEffectsManager::Instance()->Setup<ExpandingColumnHandler>();
    reelsManager->reelFX()->LoadOnDemand("StreakParticleBurst (ReelFX)");
  }

  Routine DoWindUpSpecialAnimations() override {
    if (casino_.winningStreak >= 2) AddWildReel(casino_.NewestWildReel());
    co_await NextFrame();
  }

  Routine OnSpinStart() override {
    if (casino_.winningStreak < 1) expandingColumnHandler->HideAll();
    co_await NextFrame();
  }

  Routine OnSpinEndedAfterWinLine() override {
    if (casino_.winningStreak == 1 && FullColumnGrowEffect::ContainsWiEx()) {
      expandingColumnHandler->Show(casino_.NewestWildReel(), false);
    }
    co_await NextFrame();
  }

  void OnSymbolSwapped(int reel, int row) override {
    if (type != MachineType::Casino || machine.reelsLocked[reel]) return;
    WinBoxes::Instance()->LockSymbol(reel, row, true, true, true);
  }

  void AddWildReel(int reel) {
    const bool isTall = FullColumnGrowEffect::ContainsWiEx();
    // Below a tall wild too, or the old symbols would be back when it goes.
    for (int row = 0; row < machine.numberOfRows; ++row) {
      reelsManager->SwapSymbol(reel, row, "wi", !isTall, AnimatedSwapStyle::AnimatedFlipX, false);
    }
    if (isTall) return expandingColumnHandler->Show(reel, false);
    reelsManager->reelFX()->Play<ReelFXTypeStreakParticleBurst>(reel);
    SlotsSoundManager::PlaySound(SlotsSoundManager::reels().stackStreak, "UI");
  }

  const CasinoSlotMachine& casino_ = dynamic_cast<CasinoSlotMachine&>(machine);
  Ref<ExpandingColumnHandler> expandingColumnHandler;
};
REGISTER_REELS_HANDLER(Casino, CasinoReelsHandler)
REGISTER_REELS_HANDLER(CasinoDeluxe, CasinoReelsHandler)
