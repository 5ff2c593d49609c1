#pragma once
// Holds the place of the canvas windows in the scene's queue. It shows nothing itself.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class CanvasMonolithTrigger : public Component {
 public:
  static void Describe(ClassTable<CanvasMonolithTrigger>& t);
  void CloseTrigger() { SetActive(false); }
  void OnEnabled() override;
};
