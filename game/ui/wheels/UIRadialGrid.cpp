/*
 * Fans out the children of its object by turning each around one axis, at the start, on request,
 * or when a frame finds repositionNow set.
 */
#include "game/ui/wheels/UIRadialGrid.h"

#include <algorithm>

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(UIRadialGrid, Component)
void UIRadialGrid::Describe(ClassTable<UIRadialGrid>& t) {
  using G = UIRadialGrid;
  t.Field("perfectCircle", &G::perfectCircle).Field("includeInactive", &G::includeInactive);
  t.Field("degrees", &G::degrees).Field("axis", &G::axis);
  t.Field("usePositionOffset", &G::usePositionOffset).Field("positionOffset", &G::positionOffset);
  t.Field("repositionNow", &G::repositionNow).Call("Reposition", &G::Reposition);
}

void UIRadialGrid::OnFrame() {
  if (std::exchange(repositionNow, false)) CalculateAndRotate();
}

int UIRadialGrid::GetActiveChildren(const Object* parent) {
  return static_cast<int>(std::ranges::count_if(parent->Children(), &Object::IsOn));
}

void UIRadialGrid::CalculateAndRotate() {
  const std::vector<Object*>& children = Owner()->Children();
  const int all = static_cast<int>(children.size());
  const int placed = includeInactive ? all : GetActiveChildren(Owner());
  if (placed < 1) return;
  // Overwrites the field: 12 placed children make it 30, so they get 30, 60 and so on up to 360.
  // The return above keeps this from dividing by zero.
  if (perfectCircle) degrees = 360.f / placed;
  for (int i = 0, steps = 0; i < all; ++i) {
    // Steps count the placed children, so one that is skipped here leaves no gap in the angles.
    if (!includeInactive && !children[i]->IsOn()) continue;
    RotationOnAxis(children[i], degrees * ++steps);
    if (usePositionOffset) {
      children[i]->SetWorldPosition(Owner()->WorldPosition() + positionOffset * (all * 0.5f + i));
    }
  }
}

void UIRadialGrid::RotationOnAxis(Object* child, float angle) const {
  child->SetTurn(Vec3(axis == AXIS::X, axis == AXIS::Y, axis == AXIS::Z) * angle);
}
