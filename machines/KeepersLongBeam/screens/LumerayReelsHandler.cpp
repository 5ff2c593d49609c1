// Keeper's Long Beam
#include <algorithm>

#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/growing/ExpandingHandlers.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

// A wild grows into a beam, which stands for as long as its reel is locked.
class LumerayReelsHandler : public MachineReelsHandler {
  void Init() override {
    expandingWildHandler = ReelsEffectsManager::Instance()->Setup<ExpandingWildHandler>();
  }

  // Beams stay bright while a win darkens the reels.
  void OnReelsInitialized() override {
    constexpr int kAboveWinBoxes = 40;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      auto* beam = reelsManager->reelFX()->GetReelFX<ReelFXTypeExpandingSymbol>(reel);
      beam->fullSymbolGrowEffect->targetPanel->depth += kAboveWinBoxes;
    }
  }

  Routine OnSpinStart() override {
    if (std::ranges::count(machine.reelsLocked, true) == 0) expandingWildHandler->HideAll();
    co_await NextFrame();
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    if (!machine.isAnyReelExpanding) co_return;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      if (!machine.reelsExpanding[reel]) continue;
      expandingWildHandler->ExpandSymbol(reel, machine.rowToExpandFrom[reel]);
    }
    co_await Seconds(0.5f);
    for (Reel* reel : reelsManager->reels()) {
      if (machine.reelsExpanding[reel->reelNumber]) reel->UpdateNextSymbolStripSprites();
    }
  }

  Routine OnSpinEndedAfterWinLine() override {
    auto isWon = [](SpinType spin) {
      return spin == SpinType::FREESPIN || spin == SpinType::RESPIN;
    };
    if (isWon(machine.spinType) && !isWon(machine.NextToken())) {
      expandingWildHandler->HideAllEnergyBG();
    }
    co_await NextFrame();
  }

  void ClearUIForRespin() override { expandingWildHandler->HideAll(); }

  Ref<ExpandingWildHandler> expandingWildHandler;
};
REGISTER_REELS_HANDLER(Lumeray, LumerayReelsHandler)

// Calls each respin as it starts, and stays until the last has paid.
class WildReSpinPopup : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<WildReSpinPopup>& t) {
    using Self = WildReSpinPopup;
    t.Field("effectRoot", &Self::effectRoot).Field("animGroup", &Self::animGroup);
  }
  Ref<Object> effectRoot, animGroup;

  void ShowEffect() {
    animGroup->SetActive(false);  // so that its clip starts anew
    effectRoot->SetActive(true);
    animGroup->SetActive(true);
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(MachineSoundNormalType::respin));
  }
  void HideEffect() { effectRoot->SetActive(false); }

 private:
  void OnSpinStarted(const Notification&) override {
    if (PlayedMachine().spinType == SpinType::RESPIN) ShowEffect();
  }
  void OnSpinEnded(const Notification&) override {
    if (PlayedMachine().NextToken() != SpinType::RESPIN) HideEffect();
  }
};
REGISTER_COMPONENT(WildReSpinPopup, BaseMachineAnimationEffects)
