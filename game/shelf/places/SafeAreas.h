#pragma once
// The part of the window that no notch hides, in pixels from its lower left.
#include "runtime/scene/Component.h"

// Narrows the clipping of the panel beside it.
class UISafeArea : public Component {
 public:
  static Rect GetSafeArea();
  void ApplySafeArea(const Rect& pixels);
  void OnStart() override;
};

// Holds its camera; the desktop has no notches.
class UICameraSafeArea : public Component {
 public:
  static bool UseFixedViewport();  // a band at the top or the bottom is unsafe
};
