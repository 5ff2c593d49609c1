#pragma once
// Turns the objects below it, each a step further than the one before; the first stands at one
// step. What they show off their middle then lies on a circle.
#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

NAMED_ENUM(RadialAxis, X, Y, Z)

class UIRadialGrid : public Component {
 public:
  static void Describe(ClassTable<UIRadialGrid>& t);
  using AXIS = RadialAxis;

  bool perfectCircle = false;  // the steps fill a round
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
