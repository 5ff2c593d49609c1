#pragma once
// A decoration of the map. Its object stands at the lower left corner of the cells that it takes.
#include "runtime/scene/Component.h"

class MapItem : public Component {
 public:
  static void Describe(ClassTable<MapItem>& t);
  enum class Size { Big, Medium, Small };
  static constexpr int bigElementSize = 6, mediumElementSize = 3;

  int MapWidth = 1, MapHeight = 1;  // in cells
  int RandomWeight = 1;
  bool allowInvert = true;

  Size size() const;
  void Invert();  // mirrors it where it stands
};
