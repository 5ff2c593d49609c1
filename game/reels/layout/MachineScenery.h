#pragma once
// Dresses the screen for the machine that is open: its background, what moves before that, and its
// name on the frame.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

class MachineScenery : public Component {
 public:
  static void Describe(ClassTable<MachineScenery>& t);
  void OnCreated() override;
  void OnReelsBuilt();

  Ref<Sprite> background;
  Ref<Label> title;
};
