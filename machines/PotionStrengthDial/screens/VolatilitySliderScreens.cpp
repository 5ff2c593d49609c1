// Potion Strength Dial
#include <cmath>

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/PotionStrengthDial/VolatilitySliderSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Slider.h"

// When the reels stand, the magic symbols turn over, reel after reel.
class VolatilitySliderReelsHandler : public MachineReelsHandler {
  Routine PostspinAnimsBeforTallySymbols() override {
    const CellSet flipping = dynamic_cast<VolatilitySliderSlotMachine&>(machine).flippingSymbols;
    if (flipping.Any()) SlotsSoundManager::PlaySFX("machines/PotionStrengthDial/bubbles");
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      if (!flipping.AnyOnReel(reel)) continue;
      if (!reelsManager->spinCancelled) co_await Seconds(0.08f);
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (!flipping.Has(reel, row)) continue;
        reelsManager->SwapSymbol(reel, row, machine.GetSymbol(reel, row).ToText(), true,
                                 AnimatedSwapStyle::AnimatedFlipX, true);
      }
    }
    if (flipping.Any() && !reelsManager->spinCancelled) co_await Seconds(0.6f);
    for (Reel* reel : reelsManager->reels()) reel->UpdateNextSymbolStripSprites();
  }
};
REGISTER_REELS_HANDLER(VolatilitySlider, VolatilitySliderReelsHandler)

// The slider below the reels. It runs from mild to fierce, and so against the machine's levels.
class VolatilityDial : public Component {
 public:
  static void Describe(ClassTable<VolatilityDial>& t) {
    t.Field("slider", &VolatilityDial::slider).Field("marks", &VolatilityDial::marks);
    t.Call("Take", &VolatilityDial::Take);
  }
  Ref<Slider> slider;
  std::vector<Ref<Object>> marks;  // by level; the chosen one shows

  void OnStart() override { Take(); }

 private:
  void Take() {
    auto* machine = dynamic_cast<VolatilitySliderSlotMachine*>(&PlayedMachine());
    if (!machine) return;
    const int before = machine->volatilitySetpoint();
    machine->SetVolatilityLevel(static_cast<int>(std::lround(slider->most - slider->Value())));
    const int chosen = machine->volatilitySetpoint();
    if (chosen != before) SlotsSoundManager::PlaySFX(chosen < before ? "ui/bet-up" : "ui/bet-down");
    for (int level = 0; level < std::ssize(marks); ++level)
      marks[level]->SetActive(level == chosen);
  }
};
REGISTER_COMPONENT(VolatilityDial, Component)
