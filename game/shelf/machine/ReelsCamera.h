#pragma once
// For a screen that draws its reels through a camera of their own: keeps that camera's part of the
// window between two corner markers.
//   <Camera layers="Reels"/><UIViewport/><ReelViewportFindTopLeftAndBottomRight/>
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Camera;

class UIViewport : public Component {
 public:
  static void Describe(ClassTable<UIViewport>& t);

  Ref<Camera> sourceCamera;  // that sees the markers; none: the plain view
  Ref<Object> topLeft, bottomRight;
  float fullSize = 1;        // above 1 it shows more, and smaller
  bool sizeByWidth = false;  // how much it shows follows its width instead of its height

  void OnLateFrame() override;
};
