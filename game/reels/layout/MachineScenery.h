#pragma once
// Dresses the screen for the machine that is open: what moves before its background, and the
// sign with its name, which shrinks while a jackpot stands below it.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class ScreenPlace;

class MachineScenery : public Component {
 public:
  static void Describe(ClassTable<MachineScenery>& t);
  void OnCreated() override;
  void OnLateFrame() override;
  void OnReelsBuilt();

  Ref<Object> sign;
  Ref<ScreenPlace> jackpot;

 private:
  float shared_ = 0;  // how far the sign has given way
};
