#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/HeldSymbols.h"
#include "game/machines/locks/RurirOvizuSlotMachine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/growing/ExpandingHandlers.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

class RurirOvizuReelsHandler : public MachineReelsHandler {
  void HighlightNudge() override {
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (!machine.IsWild(machine.GetSymbol(reel, row))) continue;
        WinBoxes::Instance()->AddWinBox({.reel = reel, .row = row, .colour = {0, 0, 0, 0}});
      }
    }
  }
};
REGISTER_REELS_HANDLER(RurirOvizu, RurirOvizuReelsHandler)

// A reel full of locked wilds shows them as one.
class DazirAdovedReelsHandler : public RurirOvizuReelsHandler {
  void Init() override {
    expandingWildHandler = ReelsEffectsManager::Instance()->Setup<ExpandingWildHandler>();
  }

  // The tall wild must cover the boxes of its three locked cells.
  void OnReelsInitialized() override {
    constexpr int kAboveWinBoxes = 40;
    for (int reel : RurirOvizuSlotMachine::kWildReels) {
      auto* effect = reelsManager->reelFX()->GetReelFX<ReelFXTypeExpandingSymbol>(reel);
      effect->fullSymbolGrowEffect->targetPanel->depth += kAboveWinBoxes;
    }
  }

  Routine OnSpinStart() override {
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      // Wilds lock by the reel here, and nothing else does.
      if (!machine.symbolsLocked.AnyOnReel(reel)) expandingWildHandler->Hide(reel);
    }
    co_await NextFrame();
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      if (!machine.reelsExpanding[reel]) continue;
      expandingWildHandler->ExpandSymbol(reel, machine.rowToExpandFrom[reel]);
    }
    if (machine.isAnyReelExpanding) co_await Seconds(0.5f);
    if (!machine.isAnyReelExpanding && machine.spinType != SpinType::FREESPIN) co_return;
    for (int reel : RurirOvizuSlotMachine::kWildReels) {
      reelsManager->GetReel(reel)->UpdateNextSymbolStripSprites();
    }
  }

  void ClearUIForRespin() override { expandingWildHandler->HideAll(); }

  Ref<ExpandingWildHandler> expandingWildHandler;
};
REGISTER_REELS_HANDLER(DazirAdoved, DazirAdovedReelsHandler)

namespace {

// Calls the respins of either machine, and counts them down on a plaque.
class WildRespinCounter : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<WildRespinCounter>& t) {
    using Self = WildRespinCounter;
    t.Field("banner", &Self::banner).Field("plaque", &Self::plaque).Field("count", &Self::count);
  }
  Ref<Object> banner, plaque;
  Ref<Label> count;

 private:
  void OnSpinStarted(const Notification&) override {
    if (respins_ > 0) count->SetText(Str(--respins_));
  }

  void OnSpinEnded(const Notification&) override {
    const auto& machine = dynamic_cast<RurirOvizuSlotMachine&>(PlayedMachine());
    const int respins = machine.freespinRespins + machine.GetTokenCount(SpinType::RESPIN);
    if (respins > respins_) CallRespins(*banner);
    respins_ = respins;
    plaque->SetActive(respins > 0);
    count->SetText(Str(respins));
  }

  int respins_ = 0;
};

}  // namespace

REGISTER_COMPONENT(WildRespinCounter, BaseMachineAnimationEffects)
