#pragma once
// One stretch of the map: a region with its challenges, the path between them and its decorations.
// Its layout follows from its index alone, so it is recycled once it has scrolled away. x runs from
// its left edge, y up from its middle.
#include <span>
#include <vector>

#include "game/goals/adventure/map/MapItem.h"
#include "runtime/scene/Component.h"

class Label;
class MapChallengeItem;
class MapController;
class Random;
class Sprite;
struct AdventureChallengeDefinition;

class MapGrid : public Component {
 public:
  static void Describe(ClassTable<MapGrid>& t);
  using Challenges = std::span<const AdventureChallengeDefinition* const>;

  Ref<Object> challengesGroup, pathGroup, mapGroup;
  Ref<Sprite> ground;
  Ref<Label> regionLabel;

  int gridIndex() const { return index_; }  // -1 while it is free
  void InitGridMap(MapController* controller) { map = controller; }
  void LoadGridMap(int index, Challenges challenges);
  void UnloadGridMap();
  void UpdateStatus();  // of its buttons and its path
  void UpdatePerspetive(Vec2 direction);

 private:
  struct Point {  // a block of cells
    int x, y, width, height;
  };
  struct MapItemPosition {
    Ref<MapItem> mapItem;
    Vec2 pos;
    bool invert;
  };

  Random RandomForGrid(int index) const;
  std::vector<Vec2> ChallengePositions(int count, Random& random) const;
  void PlaceChallenges(Challenges challenges, Random& random);
  void DrawPath();
  void DrawElements(Random& random);
  Routine AddMapItems(std::vector<MapItemPosition> items);

  Point BlockAt(Vec2 position, int width, int height) const;
  void SetElement(Point block);
  bool isFree(Point block) const;
  std::vector<Point> GetFreeSpace(int width, int height) const;

  Ref<MapController> map;
  int index_ = -1;
  std::vector<Vec2> stops_;  // of the path: also the nearest challenges of both neighbours
  std::vector<Ref<MapChallengeItem>> challengesUI;
  std::vector<Ref<Object>> pathObjs;
  std::vector<std::vector<bool>> taken_;  // [column][row]
};
