#pragma once
// The reels' window as places of the machine's screen: its corners stand registered as "TopLeft"
// and "BottomRight", and what lies over the reels keeps to them.
#include "core/ClassTableFwd.h"
#include "game/app/time/FrameSkipper.h"

// A corner of the window.
class ReelViewportAdapter : public Component {
 public:
  static void Describe(ClassTable<ReelViewportAdapter>& t);
  bool topLeft = false, bottomRight = false;
  bool onlyX = false;
  bool useMachineOffset = false;  // the machine's own offset, where it has one
  float xOffset = 0;

  void OnCreated() override;
  void OnStart() override;  // it may have come after the reels
  void OnReelsBuilt();
};

class AdjustToReelDifference : public FrameSkipper {
 public:
  void UpdateLogic() override;

 protected:
  Ref<Object> viewportTopLeft, viewportBottomRight;
  virtual void Adjust() = 0;  // both are there
};

class PositionToReelDifference : public AdjustToReelDifference {  // halfway up the window
  void Adjust() override;
};

class ScaleToReelDifference : public AdjustToReelDifference {  // as large as the reels' effects
  void Adjust() override;
};
