/*
 * Enters scene objects under a name with the TransformPositionManager, either a single one or a
 * whole list. Without a manager or a name nothing is entered, and no error is logged.
 */
#include "game/reels/places/RegisterTransformPosition.h"

#include "game/reels/places/TransformPositionManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(RegisterTransformPosition, Component)
REGISTER_COMPONENT(RegisterMultipleTransformPositions, Component)

void RegisterTransformPosition::Describe(ClassTable<RegisterTransformPosition>& t) {
  t.Field("place", &RegisterTransformPosition::place);
  t.Field("position", &RegisterTransformPosition::position);
}

void RegisterTransformPosition::RegistPosition() {
  auto* manager = TransformPositionManager::Instance();
  // If no position is set, the component's own object stands in for it.
  if (manager && !place.empty())
    manager->RegisterPosition(place, position ? position.Get() : Owner());
}

void RegisterMultipleTransformPositions::Describe(
    ClassTable<RegisterMultipleTransformPositions>& t) {
  t.Field("place", &RegisterMultipleTransformPositions::place);
  t.Field("positions", &RegisterMultipleTransformPositions::positions);
}

void RegisterMultipleTransformPositions::OnCreated() {
  auto* manager = TransformPositionManager::Instance();
  // Tried once, on creation, so the manager has to exist by then.
  if (manager && !place.empty()) manager->RegisterPositions(place, positions);
}
