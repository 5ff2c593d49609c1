#pragma once
// Stands on a full-screen window, beside its camera, and turns both on and off; frames/FullScreen
// has one. A window that is simply switched off gives the cameras back all the same.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Camera;

class CameraOperator : public Component {
 public:
  static void Describe(ClassTable<CameraOperator>& t);
  float openDelay = 0.7f, closeDelay = 0.1f;
  bool ignoreOnEnable = false;

  void TurnOn();
  bool TurnOff();  // false: not now, and the window stays
  void TurnOffImmediate();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Ref<Camera> camera;
};
