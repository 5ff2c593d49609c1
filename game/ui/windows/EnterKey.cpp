// Enter presses the green button of the window that is shown, if it has just one; Space does so
// where a wheel waits to be turned, as in the machines. A button with a price is never pressed, and
// by Space, which plays the reels, none that leads to one.
#include <algorithm>
#include <utility>
#include <vector>

#include "game/purchases/NoPurchases.h"
#include "game/ui/wheels/TurningWheel.h"
#include "game/ui/windows/StrayTaps.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/input/Keys.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

namespace {

// On a button that keys pass by. Those with a price have it: ui/BuyButton, and the one of
// frames/Offer, where a window that asks for no money switches it off.
class TapOnly : public Component {
 public:
  static void Describe(ClassTable<TapOnly>&) {}
};
REGISTER_COMPONENT(TapOnly, Component)

Object* ShownWindow() {
  const std::vector<Object*> windows = WindowStack::FromTop();
  const auto shown = std::ranges::find_if(windows, WindowStack::TakesTheScreen);
  return shown != windows.end() ? *shown : nullptr;
}

// None when there are several, or when a finger couldn't press it.
Ref<Object> GreenButton(Object* window) {
  Object* green = nullptr;
  for (Button* button : window->GetAllBelow<Button>()) {
    Object* object = button->Owner();
    auto* face = object->Get<Sprite>();
    if (!face || face->Picture() != "ui/button-green" || !SceneView::PlaceToTap(object)) continue;
    if (std::exchange(green, object)) return nullptr;
  }
  if (green && IsTapRefused(green)) return nullptr;
  const auto* tapOnly = green ? green->Get<TapOnly>() : nullptr;
  return tapOnly && tapOnly->IsEnabled() ? nullptr : green;
}

void Hear() {
  bool enter = Keys::WasPressed("Return") || Keys::WasPressed("Keypad Enter");
  if (!enter && !Keys::WasPressed("Space")) return;
  Object* window = ShownWindow();
  if (!window || (!enter && !window->GetBelow<TurningWheel>())) return;
  NoPurchases hold;  // whatever the button does
  Ref<Object> button = GreenButton(window);
  if (button && (enter || !LeadsToPayment(button))) button->Send("OnClick");
}

// After the frame hooks: the SPIN button must still see the window that this Space closes.
const bool joined = (Frame::At(Frame::Phase::Late, Hear), true);

}  // namespace
