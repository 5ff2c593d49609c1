#pragma once
// What may be tapped, and when. A "raycaster" is the panel whose contents take taps or don't.
#include <set>
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notification.h"
#include "game/app/singletons/SceneSingleton.h"

class Camera;
class Panel;

// No taps while a queued window or the store has the focus.
class CanvasRaycastController : public Component {
 public:
  static void Describe(ClassTable<CanvasRaycastController>& t);
  Ref<Panel> graphicRaycaster;  // none: the one beside it

  void OnShowOtherWindowFocus(const Notification& notice);
  void OnCloseOtherWindowFocus(const Notification& notice);
  void OnEnabled() override;

 private:
  std::set<std::string> focused;  // the posters
};

// No taps while a camera is off.
class RaycasterToggleBasedOnCamera : public Component {
 public:
  static void Describe(ClassTable<RaycasterToggleBasedOnCamera>& t);
  Ref<Camera> camera;
  Ref<Panel> raycaster;

  void OnFrame() override;
};

// On a dense screen a finger may slip further before its tap becomes a drag.
class UUI_EventsController : public SceneSingleton<UUI_EventsController> {
 public:
  static void SetDragThresholdByDPI(float dpi);  // 0: unknown
  void OnStart() override;
};
