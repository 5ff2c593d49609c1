// Penguin Thaw
#include "game/engine/machine/MachineFront.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/PenguinThaw/screens/MeltyReelEffects.h"
#include "runtime/scene/Template.h"

// The ice follows the machine: it melts after a paid spin, and is back after the last free one.
class ReverAvuveReelsHandler : public MachineReelsHandler {
  void Init() override {
    meltyReelEffectHandler = ReelsEffectsManager::Instance()->Setup<MeltyReelEffectHandler>();
  }
  void OnReelsInitialized() override {
    Template::Make("machines/PenguinThaw/OpenRow", reelsManager->Owner());
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    if (machine.spinType == SpinType::FREESPIN) co_return;
    meltyReelEffectHandler->SetMeltedSymbols();
    if (machine.spinType == SpinType::NORMAL && FreeSpinFollows()) co_await Seconds(1.5f);
  }

  void OnSymbolLifted(WinBoxHighlighter&, const std::string& symbol, bool mayMove) override {
    if (symbol != "bo" || !mayMove) return;
    SlotsSoundManager::PlaySound(SlotsSoundManager::reels().reverAvuvEpecialSymbolSound, "UI");
  }

  Routine OnSpinEndedAfterWinLine() override {
    co_await NextFrame();
    const bool wasLastFreeSpin = machine.spinType == SpinType::FREESPIN && !FreeSpinFollows();
    if (machine.freespinFeatureTriggered || wasLastFreeSpin) {
      meltyReelEffectHandler->SetFrozenSymbols();
    }
  }

  void ClearUIForRespin() override {
    if (machine.freespinRetryCount > 0) meltyReelEffectHandler->ForceFreeAllSymbols();
  }

  // Suns under the ice, or beside the open row, have done nothing.
  bool IsFreeSpinTrigger(int reel, int row) const override {
    return machine.scatterWinningSymbols.Has(reel, row) &&
           MachineReelsHandler::IsFreeSpinTrigger(reel, row);
  }

  bool FreeSpinFollows() const { return machine.NextToken() == SpinType::FREESPIN; }

  Ref<MeltyReelEffectHandler> meltyReelEffectHandler;
};
REGISTER_REELS_HANDLER(ReverAvuve, ReverAvuveReelsHandler)
