#pragma once
// Holds what moves behind the reels: the template that the machine's look names.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class MachineScenery : public Component {
 public:
  static void Describe(ClassTable<MachineScenery>& t);
  void OnCreated() override;
  void OnReelsBuilt();
};
