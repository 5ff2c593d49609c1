#pragma once
// A component whose periodic work runs every N frames, the first time at once.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class FrameSkipper : public Component {
 public:
  static void Describe(ClassTable<FrameSkipper>& t);
  void OnFrame() override;

  virtual void UpdateLogic() {}
  Signal<> updateLogic;  // further work, by others
  void UpdateImmediately() { updateLogic.Emit(); }

  int framesToSkip = 30;
  bool disableSkip = false;  // no work at all

 private:
  int frameSkipper_ = 0;
};
