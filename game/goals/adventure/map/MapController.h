#pragma once
// The band of the adventure's map, which the player drags sideways. Only the grids near the window
// exist. Their layers lean towards the pointer, as they would with the tilt of a phone.
#include <functional>
#include <vector>

#include "game/goals/adventure/map/MapGrid.h"

class ScrollView;

class MapController : public Component {
 public:
  static void Describe(ClassTable<MapController>& t);

  Ref<ScrollView> mapGroup;
  Ref<Object> regions;  // switched off; a child for each region, which holds its decorations
  float gridSize = 50;  // of a cell
  int gridRows = 24, challengesPerGrid = 8, challengeDistColumns = 10;
  float challengeDistRowsUpper = 5, challengeDistRowsLower = 5;
  float pathDist = 55;  // from dot to dot
  int B_SEGMENTS = 15;  // by which a curve is measured
  int bigElementsCount = 10, mediumElementsCount = 15, smallElementCount = 5;
  int randomSeed = 10;
  float renderRange = 1.2f;  // windows to either side
  std::function<void(int challengeId)> onClickChallenge;

  void LoadMapChallenges();
  void CenterOnChallenge(int id);
  void GridShown();
  void OnChallengeCompleted();

  // --- for the grids
  int gridColumns() const { return challengesPerGrid * challengeDistColumns; }
  float ChallengeDistance() const { return gridSize * challengeDistColumns; }
  int currentChallengeId() const { return currentId_; }
  Object* RegionOf(int grid) const;
  MapItem* GetRandomMapItem(int grid, MapItem::Size size, Random& random) const;  // by weight

  void OnStart() override;
  void OnFrame() override;

 private:
  void FillWindow();
  float GridWidth() const { return gridSize * gridColumns(); }
  void LoadMapGrid(int index);
  MapGrid* GetEmptyMapGrid();
  std::vector<const AdventureChallengeDefinition*> GetChallengesForGrid(int index) const;

  std::vector<Ref<MapGrid>> mapGrids;
  int currentId_ = 1, totalGrids = 0;
  bool targetCentered = false;
  Vec2 lean_;
};
