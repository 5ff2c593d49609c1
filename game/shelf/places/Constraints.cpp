/*
 * Copies scale, its inverse or the turn of a target onto the owner in the late frame, after
 * ordinary movement. The three components work independently, and each does nothing while
 * constrainTo is empty. ConstrainScale also remembers where its target stood at start, to measure
 * how far it has moved.
 */
#include "game/shelf/places/Constraints.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ConstrainInverseScale, Component)
REGISTER_COMPONENT(ConstrainRotation, Component)
REGISTER_COMPONENT(ConstrainScale, Component)

void ConstrainInverseScale::Describe(ClassTable<ConstrainInverseScale>& t) {
  t.Field("constrainTo", &ConstrainInverseScale::constrainTo);
  t.Field("originalScale", &ConstrainInverseScale::originalScale);
}

void ConstrainInverseScale::OnLateFrame() {
  if (!constrainTo) return;
  Vec3 scale = constrainTo->Scale();
  // Avoids dividing by zero; the owner keeps its last scale.
  if (scale.x == 0 || scale.y == 0 || scale.z == 0) return;  // nothing of it shows
  // With an originalScale of 1, a target scaled to 2 gives 0.5, and the two multiply back to 1.
  Owner()->SetScale(
      {originalScale.x / scale.x, originalScale.y / scale.y, originalScale.z / scale.z});
}

void ConstrainRotation::Describe(ClassTable<ConstrainRotation>& t) {
  t.Field("constrainTo", &ConstrainRotation::constrainTo);
}

void ConstrainRotation::OnLateFrame() {
  if (constrainTo) Owner()->SetTurn(constrainTo->Turn());
}

void ConstrainScale::Describe(ClassTable<ConstrainScale>& t) {
  t.Field("constrainTo", &ConstrainScale::constrainTo).Field("factor", &ConstrainScale::factor);
  t.Field("matchPositionOffset", &ConstrainScale::matchPositionOffset);
}

void ConstrainScale::OnStart() {
  OnLateFrame();
  if (constrainTo) targetOriginalPosition = constrainTo->Position();
}

void ConstrainScale::OnLateFrame() {
  if (!constrainTo) return;
  Owner()->SetScale(constrainTo->Scale() * factor);
  if (matchPositionOffset) {
    Owner()->SetPosition(constrainTo->Position() - targetOriginalPosition);
  }
}
