/*
 * Decides when panels take taps and how far a finger may slip. CanvasRaycastController keeps the
 * names of those that hold the focus and lets its panel be touched while there are none. Another
 * component copies a camera's state to a panel frame by frame, and the drag distance is set at the
 * start from the screen's density.
 */
#include "game/ui/controls/TapControl.h"

#include <algorithm>
#include <cmath>

#include "game/app/bus/NotificationCenter.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(CanvasRaycastController, Component)
REGISTER_COMPONENT(RaycasterToggleBasedOnCamera, Component)
REGISTER_COMPONENT(UUI_EventsController, Component)

void CanvasRaycastController::Describe(ClassTable<CanvasRaycastController>& t) {
  t.Field("graphicRaycaster", &CanvasRaycastController::graphicRaycaster);
  t.Call(kShowOtherWindowFocus, &CanvasRaycastController::OnShowOtherWindowFocus);
  t.Call(kCloseOtherWindowFocus, &CanvasRaycastController::OnCloseOtherWindowFocus);
}

// It heard nothing while it slept, so it looks for itself.
void CanvasRaycastController::OnEnabled() {
  NotificationCenter::AddObserver(this, kShowOtherWindowFocus);
  NotificationCenter::AddObserver(this, kCloseOtherWindowFocus);
  if (!graphicRaycaster) graphicRaycaster = Owner()->GetOrAdd<Panel>();
  focused.clear();
  auto* queue = Scenes::Find<OtherWindowsManager>();
  Object* window = queue ? queue->CurrentActiveWindow() : nullptr;
  if (window && window->Get<QueuedWindow>()->sendTakeFocusNotification) {
    // This must be the name that the close notice will carry, or erase would miss it and the panel
    // would stay shut.
    focused.insert(queue->ClassName());
  }
  graphicRaycaster->touchable = focused.empty();
}

void CanvasRaycastController::OnShowOtherWindowFocus(const Notification& notice) {
  focused.insert(notice.Get(kShowOtherWindowFocus));
  graphicRaycaster->touchable = false;
}

void CanvasRaycastController::OnCloseOtherWindowFocus(const Notification& notice) {
  // With two names in the set, the first close leaves the panel shut; a name that isn't there
  // changes nothing.
  focused.erase(notice.Get(kCloseOtherWindowFocus));
  graphicRaycaster->touchable = focused.empty();
}

void RaycasterToggleBasedOnCamera::Describe(ClassTable<RaycasterToggleBasedOnCamera>& t) {
  t.Field("camera", &RaycasterToggleBasedOnCamera::camera);
  t.Field("raycaster", &RaycasterToggleBasedOnCamera::raycaster);
}

void RaycasterToggleBasedOnCamera::OnFrame() {
  if (camera && raycaster) raycaster->touchable = camera->IsOn();
}

void UUI_EventsController::OnStart() { SetDragThresholdByDPI(Pointer::ScreenDpi()); }

void UUI_EventsController::SetDragThresholdByDPI(float dpi) {
  constexpr float kPlainDpi = 160, kPlain = Pointer::kDragDistance;
  // Up to 160 dpi, and at 0, the plain distance stands; at 480 it is three times as long, rounded
  // down to a whole number.
  Pointer::SetDragDistance(std::max(kPlain, std::floor(dpi * kPlain / kPlainDpi)));
}
