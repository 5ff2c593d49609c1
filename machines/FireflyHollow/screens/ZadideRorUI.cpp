// Firefly Hollow
#include <algorithm>
#include <vector>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/ui/wheels/LightEffects.h"
#include "machines/FireflyHollow/ZadideRorSlotMachine.h"
#include "runtime/scene/Describe.h"

// The multipliers of Firefly Hollow's free spins, on their status bar: the one in force, those that
// this set can reach, and a firefly for each spin on the way to the next.
class ZadideRorUI : public Component {
 public:
  static void Describe(ClassTable<ZadideRorUI>& t) {
    using Self = ZadideRorUI;
    t.Field("multiplierValues", &Self::multiplierValues).Field("multipliers", &Self::multipliers);
    t.Field("multDisabled", &Self::multDisabled).Field("multUsed", &Self::multUsed);
    t.Field("bonusGlows", &Self::bonusGlows).Field("lights", &Self::lights);
    t.Field("backgroundLightEffect", &Self::backgroundLightEffect);
    t.Call(kSpinStarted, &Self::updateDisplay).Call(kSpinEnded, &Self::updateDisplay);
  }
  std::vector<int> multiplierValues;
  // Indexed together with multiplierValues, so none may be shorter than it.
  std::vector<Ref<Object>> multipliers, multDisabled, multUsed;  // one for each value
  std::vector<Ref<Object>> bonusGlows;
  Ref<LightEffects> lights;
  Ref<Object> backgroundLightEffect;

  void OnCreated() override {
    NotificationCenter::AddObserver(this, kSpinStarted);
    NotificationCenter::AddObserver(this, kSpinEnded);
  }
  void OnEnabled() override {
    // Stands for nothing shown yet, so that the first update after enabling doesn't set off the
    // lights.
    prevCreditWinningsMult = 0;
    updateDisplay();
  }

 private:
  static constexpr int kLeast = 2, kSpinsAStep = 5;

  void updateDisplay() {
    const auto& machine = dynamic_cast<const ZadideRorSlotMachine&>(PlayedMachine());
    const int most = machine.freespinMaxMult;
    // Outside free spins the machine's value can be 1 or 0, and the bar then shows the lowest
    // step.
    const int now = std::max(machine.FreeSpinMultiplier(), kLeast);
    // Must come before the old value is overwritten, as the lights mark a change between two
    // updates.
    ShowLights(prevCreditWinningsMult != now && prevCreditWinningsMult != 0);
    prevCreditWinningsMult = now;
    for (std::size_t i = 0; i < multiplierValues.size(); ++i) {
      const int value = multiplierValues[i];
      multipliers.at(i)->SetActive(value == now);
      multDisabled.at(i)->SetActive(value > most);
      // Covers the steps already passed as well as those still to come. With 3 in force and a cap
      // of 4, the 2 and the 4 are marked here and a 5 is disabled.
      multUsed.at(i)->SetActive(value <= most && value != now);
    }
    for (int i = 0; Object * glow : bonusGlows) {
      // On spin 8, (8 - 1) % 5 = 2 lights the glows 0, 1 and 2. At the cap no further step exists
      // and all are lit. The index moves on either way, since the left side is evaluated first.
      glow->SetActive((machine.freespinNumber - 1) % kSpinsAStep >= i++ || now >= most);
    }
  }

  void ShowLights(bool on) {
    backgroundLightEffect->SetActive(on);
    // Stopped first, so that no running animation plays over the state set next.
    lights->ForceStopAllAnimations();
    lights->SetAllLights(on);
    if (on && IsActive()) lights->Idle1();
  }

  int prevCreditWinningsMult = 0;
};
REGISTER_COMPONENT(ZadideRorUI, Component)
