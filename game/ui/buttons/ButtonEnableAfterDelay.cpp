// Keeps the button beside it from taking a stray tap in the moment in which it appears.
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"

class ButtonEnableAfterDelay : public Component {
 public:
  static void Describe(ClassTable<ButtonEnableAfterDelay>& t) {
    t.Field("delay", &ButtonEnableAfterDelay::delay);
    t.Call("EnableButton", &ButtonEnableAfterDelay::EnableButton);
  }
  float delay = 0.4f;

  void OnEnabled() override {
    Get<Button>()->SetUsable(false);
    CancelCalls();
    CallLater("EnableButton", delay);
  }
  void EnableButton() { Get<Button>()->SetUsable(true); }
};
REGISTER_COMPONENT(ButtonEnableAfterDelay, Component)
