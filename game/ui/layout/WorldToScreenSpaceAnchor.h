#pragma once
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Camera;

// Stands on the screen where another object is seen, also through another camera.
class WorldToScreenSpaceAnchor : public Component {
 public:
  static void Describe(ClassTable<WorldToScreenSpaceAnchor>& t);

  Ref<Object> anchorTo;
  bool doOnce = true;  // else it follows in every frame
  bool done = false;
  bool lateUpdateOnce = false;  // once more, a moment later
  bool repeat = false;
  float repeatInterval = 0.5f;
  bool ignoreZ = false;
  Ref<Camera> screenCamera, worldCamera;  // none: the one above each object, or that sees it

  static Camera* FindCameraInHierarchy(const Object* object);  // none: the plain view
  void Init();
  void Anchor();

  void OnStart() override { Init(); }
  void OnLateFrame() override;

 private:
  double lastAnchorTime_ = 0;
};
