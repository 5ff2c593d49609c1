/*
 * Switches a target object on or off by the bool that is handed to Apply, one for each of two
 * layouts; without a target Apply does nothing.
 */
#include "game/ui/layout/TwoLayouts.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Object.h"

// Whether something is there at all.
class UISavedLayoutSetActive : public TwoLayouts<bool> {
 public:
  static void Describe(ClassTable<UISavedLayoutSetActive>& t) {
    DescribeBoth(t).Field("target", &UISavedLayoutSetActive::target);
  }
  Ref<Object> target;

  void Apply(const bool& activeState) override {
    if (target) target->SetActive(activeState);
  }
};
REGISTER_COMPONENT(UISavedLayoutSetActive, UISavedLayout)
