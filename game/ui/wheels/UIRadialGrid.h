#pragma once
// Turns each object below it, the first by one step and each further one by a step more. Whatever
// these objects show away from their own middle then lies on a circle.
#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

NAMED_ENUM(RadialAxis, X, Y, Z)

class UIRadialGrid : public Component {
 public:
  static void Describe(ClassTable<UIRadialGrid>& t);
  using AXIS = RadialAxis;

  bool perfectCircle = false;  // the steps add up to a full turn
  bool includeInactive = true;
  float degrees = 25;
  AXIS axis = AXIS::Z;
  bool usePositionOffset = false;  // also moves them along a line
  Vec3 positionOffset;
  bool repositionNow = false;  // in the next frame

  void Reposition() { CalculateAndRotate(); }
  void CalculateAndRotate();
  void RotationOnAxis(Object* child, float angle) const;
  static int GetActiveChildren(const Object* parent);

  void OnStart() override { CalculateAndRotate(); }
  void OnFrame() override;
};
