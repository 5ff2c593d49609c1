/*
 * Turns its own object to the wedge the caller names and passes each stage of the spin on as an
 * event.
 */
#include "game/ui/wheels/SpinnableWheel.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SpinnableWheel, TurningWheel)
void SpinnableWheel::Describe(ClassTable<SpinnableWheel>& t) {
  using W = SpinnableWheel;
  t.Field("clockwise", &W::clockwise).Field("extraRotations", &W::extraRotations);
  t.Field("onSpinStart", &W::onSpinStart).Field("onWindupComplete", &W::onWindupComplete);
  t.Field("onSpinComplete", &W::onSpinComplete).Field("onPunchComplete", &W::onPunchComplete);
  t.Call("ResetAngleto", &W::ResetAngleto);
}

bool SpinnableWheel::Spin(int target, int wedges) {
  // Settling counts as spinning, so without this call the test below would refuse the spin.
  FinishSettling();
  if (isSpinning() || wedges < 1) return false;
  targetIndex = target;
  // Wedge 3 of 12 rests at 90 degrees; clockwise, ten rounds make the goal 90 - 3600 = -3510, the
  // same position.
  TurnTo(GetAngle(target, wedges), clockwise ? -extraRotations : extraRotations);
  onSpinStart.Fire();
  return true;
}

void SpinnableWheel::ResetAngleto(float angle) {
  FinishSettling();
  if (!isSpinning()) Owner()->SetTurn(angle);
}

Tween SpinnableWheel::Settle(float degrees) {
  return Tween::PunchTurn(Owner(), {0, 0, degrees}, stage3Duration, 10, 1);
}
