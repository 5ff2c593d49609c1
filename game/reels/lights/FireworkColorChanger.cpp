/*
 * Gives the particle systems below an object one shared random start colour, renews it at a fixed
 * interval, and hides the object once its main system has played out. Enabling starts both the
 * repeated call and the waiting routine, and disabling cancels the calls.
 */
#include <algorithm>

#include "core/Random.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"

// Fireworks in ever new colours. They hide their object when the last spark is out.
class FireworkColorChanger : public Component {
 public:
  static void Describe(ClassTable<FireworkColorChanger>& t) {
    using Firework = FireworkColorChanger;
    t.Field("PS", &Firework::PS).Field("exception", &Firework::exception);
    t.Field("colorChangeTime", &Firework::colorChangeTime);
    t.Call("ApplyColorChange", &Firework::ApplyColorChange);
  }

  void OnCreated() override { PS->playOnEnable = true; }
  void OnEnabled() override {
    ApplyColorChange();
    CallEvery("ApplyColorChange", colorChangeTime, colorChangeTime);
    Start(ShutOff());
  }
  void OnDisabled() override { CancelCalls(); }

 private:
  void ApplyColorChange() {
    Random& random = Random::Looks();
    Colour colour{random.Range(0, 1), random.Range(0, 1), random.Range(0, 1), 1};
    for (Particles* each : Owner()->GetAllBelow<Particles>(Inactive::Include)) {
      // Compares the pointer inside each Ref, so a listed system is skipped.
      if (std::ranges::count(exception, each, &Ref<Particles>::Get) == 0)
        each->startColour = colour;
    }
  }
  Routine ShutOff() {
    // The full duration passes before IsAlive is asked, so a lull between two bursts within it
    // doesn't hide the object early.
    co_await Seconds(PS->duration);
    co_await Until([this] { return !PS->IsAlive(); });
    SetActive(false);
  }

  Ref<Particles> PS;
  std::vector<Ref<Particles>> exception;  // keep their colour
  float colorChangeTime = 0.7f;
};
REGISTER_COMPONENT(FireworkColorChanger, Component)
