#pragma once
// Dresses the screen for the machine that is open: its background, and what moves before that.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Sprite;

class MachineScenery : public Component {
 public:
  static void Describe(ClassTable<MachineScenery>& t);
  void OnCreated() override;
  void OnReelsBuilt();

  Ref<Sprite> background;
};
