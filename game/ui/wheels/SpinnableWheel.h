#pragma once
// Turns its object to a wedge that the caller has drawn. Wedge i lies i steps clockwise from the
// pointer; wheels/Wheel is such a wheel, with rim, bulbs and pointer.
//
//   wheel->onSpinComplete.Add(this, [this] { ShowPrize(); });
//   wheel->Spin(drawn, 12);
#include "game/ui/wheels/TurningWheel.h"
#include "runtime/scene/Event.h"

class SpinnableWheel : public TurningWheel {
 public:
  static void Describe(ClassTable<SpinnableWheel>& t);

  bool clockwise = false;
  int extraRotations = 10;
  Event onSpinStart, onWindupComplete;
  Event onSpinComplete, onPunchComplete;  // it has stopped; it has settled
  int targetIndex = 0;

  // Both are refused until the wheel has stopped, and cut its settling short.
  bool Spin(int target, int wedges);
  void ResetAngleto(float angle);
  static float GetAngle(int index, int wheelWedges) { return 360.f / wheelWedges * index; }

 private:
  Tween Settle(float degrees) override;
  void OnWindupComplete() override { onWindupComplete.Fire(); }
  void OnSpinStop() override { onSpinComplete.Fire(); }
  void OnSpinComplete() override { onPunchComplete.Fire(); }
};
