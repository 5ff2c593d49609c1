#include "game/machine_screens/ZovozidAruzide/FactoryRespinEffects.h"
#include "game/machines/factory/ZovozidAruzideSlotMachine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/growing/ExpandingHandlers.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"

// Shows the features of the factory's games: wilds that fill their reel, a multiplier that turns
// over, reels that rewind. Nudges are the reels view's own.
class ZovozidAruzideReelsHandler : public MachineReelsHandler {
  using State = BlazingFeature::State;

  void Init() override {
    if (!factory_.Feature(BlazingFeatureType::LibertyFreespins)) return;
    expandingWildHandler = ReelsEffectsManager::Instance()->Setup<ExpandingWildHandler>();
  }

  bool SpinsBackwards() const override {
    const BlazingFeature* rewind = factory_.Feature(BlazingFeatureType::Rewind);
    return rewind && rewind->featureState == State::Running;
  }

  Routine OnSpinStart() override {
    for (int reel = 0; expandingWildHandler && reel < machine.numberOfReels; ++reel) {
      if (!machine.reelsLocked[reel]) expandingWildHandler->Hide(reel);
    }
    co_await NextFrame();
  }

  void OnReelLanded(Reel& reel, std::string& heard) override {
    if (!respin_ || !respin_->IsCued() || reel.reelNumber != respin_->featureReel) return;
    WinBoxes::Instance()->Prehighlight(respin_->featureReel, respin_->featureRow, {0, 0, 0, 0});
    reelsManager->reelFX()->Play<ReelFXTypeColorOscilate>(reel.reelNumber);
    heard = "fe";
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    if (machine.isAnyReelExpanding) co_await ExpandWilds();
    if (respin_ && respin_->featureState == State::Running) co_await TurnMultiplierOver();
    LightTriggerLines();
  }

  Routine OnSpinEndedAfterWinLine() override {
    for (int reel = 0; expandingWildHandler && reel < machine.numberOfReels; ++reel) {
      if (!machine.reelsLocked[reel]) expandingWildHandler->HideEnergyBG(reel);
    }
    co_await NextFrame();
  }

  bool IsFreeSpinTrigger(int reel, int row) const override {
    return machine.slotResults[reel][row] == "fe" && machine.slotWinningSymbols.Has(reel, row);
  }

  void ClearUIForRespin() override {
    if (expandingWildHandler) expandingWildHandler->HideAll();
  }

  Routine ExpandWilds() {
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      if (!machine.reelsExpanding[reel]) continue;
      expandingWildHandler->ExpandSymbol(reel, machine.rowToExpandFrom[reel]);
    }
    co_await Seconds(0.4f);  // just before the growing wilds leave the reel to its own
    for (Reel* reel : reelsManager->reels()) {
      if (machine.reelsExpanding[reel->reelNumber]) reel->UpdateNextSymbolStripSprites();
    }
  }

  Routine TurnMultiplierOver() {
    if (machine.spinType == SpinType::RESPIN) co_return;
    if (machine.NextToken() == SpinType::RESPIN) {
      FreeSpinUI::Instance()->Panel<RivOrerereFreeSpinEffect>()->ShowEffect();
      co_await Seconds(2);
    }
    WinBoxes::Instance()
        ->GetWinBoxHighlighter(respin_->featureReel, respin_->featureRow)
        ->DoSwapAnimation(respin_->featureMult->symbol.ToText());
    co_await Seconds(0.5f);
  }

  // A line that starts a feature and pays nothing would not be shown as a win.
  void LightTriggerLines() {
    if (machine.NextToken() != SpinType::RESPIN && !machine.freespinFeatureTriggered) return;
    for (int line = 0; line < machine.numberOfLines(); ++line) {
      if (!factory_.linePayouts[line] || !machine.lineCreditValues[line].IsZero()) continue;
      std::vector<SymbolCoordinates> cells;
      for (int reel = 0; reel < machine.numberOfReels; ++reel) {
        const int row = machine.lineStrings[line][reel];
        if (machine.slotResults[reel][row] != "bl") cells.push_back({reel, row});
      }
      ReelWinCycler::Instance()->AddWinProperty(
          {.reelSymbolPos = cells, .colour = {0, 1, 1, 1}, .cyclWithOthers = false});
    }
  }

  const ZovozidAruzideSlotMachine& factory_ = dynamic_cast<ZovozidAruzideSlotMachine&>(machine);
  const Respin2x3x4xFeature* respin_ =
      static_cast<const Respin2x3x4xFeature*>(factory_.Feature(BlazingFeatureType::Respin2x3x4x));
  Ref<ExpandingWildHandler> expandingWildHandler;
};
REGISTER_REELS_HANDLER(ZovozidAruzide, ZovozidAruzideReelsHandler)
