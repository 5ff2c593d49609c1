#pragma once
// Dresses the screen for the machine that is open: what moves before its background, and the
// sign with its name, which shrinks while a jackpot stands below it. In a tall window, all that
// crowns the reels grows into the room above them.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Pin;
class ScreenPlace;

class MachineScenery : public Component {
 public:
  static void Describe(ClassTable<MachineScenery>& t);
  void OnCreated() override;
  void OnLateFrame() override;
  void OnReelsBuilt();

  Ref<Object> sign;
  Ref<ScreenPlace> jackpot, crown;
  Ref<Pin> background;

 private:
  void FillHeadroom();

  float shared_ = 0;  // how far the sign has given way
};
