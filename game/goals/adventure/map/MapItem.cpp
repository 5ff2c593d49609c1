#include "game/goals/adventure/map/MapItem.h"

#include <algorithm>

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(MapItem, Component)

void MapItem::Describe(ClassTable<MapItem>& t) {
  t.Field("MapWidth", &MapItem::MapWidth).Field("MapHeight", &MapItem::MapHeight);
  t.Field("RandomWeight", &MapItem::RandomWeight).Field("allowInvert", &MapItem::allowInvert);
}

MapItem::Size MapItem::size() const {
  const int longer = std::max(MapWidth, MapHeight);
  if (longer >= bigElementSize) return Size::Big;
  return longer >= mediumElementSize ? Size::Medium : Size::Small;
}

void MapItem::Invert() {
  constexpr Vec3 kMirror{-1, 1, 1};
  Owner()->SetScale(Owner()->Scale() * kMirror);
  for (Object* child : Owner()->Children()) child->SetPosition(child->Position() * kMirror);
}
