/*
 * Keeps a pool of grids along a sideways scrolling band and decides which of them are loaded. The
 * start and each completed challenge lead to LoadMapChallenges, which measures the band, moves to
 * the current challenge and has GridShown fill the range around the window. Every frame calls
 * GridShown again, so dragging needs no event of its own. The grids ask back for measures, regions
 * and random decorations.
 */
#include "game/goals/adventure/map/MapController.h"

#include <algorithm>
#include <cmath>

#include "core/Random.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/CompanyDevices.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "game/goals/adventure/screens/MapPopups.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Pin.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(MapController, Component)

void MapController::Describe(ClassTable<MapController>& t) {
  using Map = MapController;
  t.Field("mapGroup", &Map::mapGroup).Field("regions", &Map::regions);
  t.Field("challengeDistRowsUpper", &Map::challengeDistRowsUpper);
  t.Field("challengeDistRowsLower", &Map::challengeDistRowsLower);
  t.Field("bigElementsCount", &Map::bigElementsCount);
  t.Field("mediumElementsCount", &Map::mediumElementsCount);
  t.Field("smallElementCount", &Map::smallElementCount).Field("randomSeed", &Map::randomSeed);
  t.Call(kChallengeCompleted, &Map::OnChallengeCompleted);
}

// A view of the manager's own list, empty without a manager. Fetch it anew rather than keep it,
// since growth of the list can leave it dangling.
static std::span<const AdventureChallengeDefinition> Journey() {
  const AdventureModeManager* adventure = AdventureModeManager::Instance();
  return adventure ? adventure->Challenges() : std::span<const AdventureChallengeDefinition>();
}

// The ground is as high as most windows; in a taller one the map grows.
void MapController::FillWindow() {
  constexpr float kGround = 1460;  // without what the lean needs
  // A window 1825 high gives 1825 / 1460 = 1.25; up to 1460 it stays 1. An unchanged scale returns
  // early, as this runs every frame.
  const float scale = std::max(1.f, SceneView::Visible().height / kGround);
  if (Owner()->Scale().x == scale) return;
  Owner()->SetScale(scale);
  mapGroup->Get<Pin>()->Place();
}

void MapController::OnStart() {
  FillWindow();
  NotificationCenter::AddObserver(this, kChallengeCompleted);
  LoadMapChallenges();
}

void MapController::LoadMapChallenges() {
  const int count = static_cast<int>(Journey().size());
  currentId_ = AdventureModeManager::CurrentChallengeId();
  // Rounds up: 20 challenges at 8 to a grid need 27 / 8 = 3 grids. The band then ends at 21.5 *
  // 500 = 10750 instead of 12000, one distance after the closing sign.
  totalGrids = (count + challengesPerGrid - 1) / challengesPerGrid;
  mapGroup->SetLength(std::min(totalGrids * GridWidth(), (count + 1.5f) * ChallengeDistance()));
  CenterOnChallenge(currentId_);
  GridShown();
}

void MapController::OnChallengeCompleted() {
  // Comes first, as it reads the new current id by which the grids draw the walked path. It leaves
  // grids that are already loaded as they are, hence the refresh below.
  LoadMapChallenges();
  for (MapGrid* grid : mapGrids) {
    if (grid->gridIndex() >= 0) grid->UpdateStatus();
  }
}

void MapController::CenterOnChallenge(int id) {
  constexpr float kGentle = 6;
  // Ids count from 1 and each stands in the middle of its stretch: challenge 3 is at 2.5 * 500 =
  // 1250.
  const float middle = (id - 0.5f) * ChallengeDistance() - mapGroup->ViewLength() / 2;
  const float target = std::clamp(middle, 0.f, mapGroup->Range());
  const bool isNear = std::abs(target - mapGroup->Offset()) <= GridWidth() / 2;
  // The first call always jumps, as there is no earlier place to glide from; later ones spring if
  // the target is within half a grid.
  if (std::exchange(targetCentered, true) && isNear)
    mapGroup->SpringTo(target, kGentle);
  else
    mapGroup->Jump(target);
}

void MapController::OnFrame() {
  FillWindow();
  GridShown();
  if (CompanyDevices::isLowEndDevice()) return;
  constexpr float kFollows = 0.08f;  // of the way, in a frame
  const Vec2 pointer = Pointer::Position(), window = SceneView::Size();
  const Vec2 towards{std::clamp(2 * pointer.x / window.x - 1, -1.f, 1.f),
                     std::clamp(1 - 2 * pointer.y / window.y, -1.f, 1.f)};
  lean_ = lean_ + (towards - lean_) * kFollows;
  for (MapGrid* grid : mapGrids) grid->UpdatePerspetive(lean_);
}

// --- grids

void MapController::GridShown() {
  const float width = mapGroup->ViewLength();
  // With a view of 1000 at offset 3000, the reach is 1200 around 3500, so 2300 to 4700 shows grids
  // 0 and 1.
  const float middle = mapGroup->Offset() + width / 2, reach = width * renderRange;
  const int first = std::max(int((middle - reach) / GridWidth()), 0);
  const int last = std::min(int((middle + reach) / GridWidth()), totalGrids - 1);
  // Unload first, so that the grids set free here are reused below before new ones are made.
  for (MapGrid* grid : mapGrids) {
    const int index = grid->gridIndex();
    if (index >= 0 && (index < first || index > last)) grid->UnloadGridMap();
  }
  for (int index = first; index <= last; ++index) {
    auto showsIt = [index](MapGrid* grid) { return grid->gridIndex() == index; };
    if (std::ranges::none_of(mapGrids, showsIt)) LoadMapGrid(index);
  }
}

void MapController::LoadMapGrid(int index) {
  MapGrid* grid = GetEmptyMapGrid();
  grid->Owner()->SetPosition(Vec2{GridWidth() * index, 0});
  grid->LoadGridMap(index, GetChallengesForGrid(index));
}

MapGrid* MapController::GetEmptyMapGrid() {
  for (MapGrid* grid : mapGrids) {
    if (grid->gridIndex() < 0) return grid;
  }
  auto* grid = Template::Make("adventure/Grid", mapGroup->content)->Get<MapGrid>();
  grid->InitGridMap(this);
  return mapGrids.emplace_back(grid);
}

// A grid that isn't full ends with none, for the closing sign.
std::vector<const AdventureChallengeDefinition*> MapController::GetChallengesForGrid(
    int index) const {
  std::vector<const AdventureChallengeDefinition*> challenges;
  for (int i = index * challengesPerGrid; i < (index + 1) * challengesPerGrid; ++i) {
    challenges.push_back(i < std::ssize(Journey()) ? &Journey()[i] : nullptr);
    if (!challenges.back()) break;
  }
  return challenges;
}

Object* MapController::RegionOf(int grid) const {
  // Regions repeat along the journey: with three, grid 4 gets child 1. There must be at least one.
  return regions->Children()[grid % regions->Children().size()];
}

MapItem* MapController::GetRandomMapItem(int grid, MapItem::Size size, Random& random) const {
  std::vector<MapItem*> lots;
  for (Object* decoration : RegionOf(grid)->Children()) {
    auto* item = decoration->Get<MapItem>();
    // An item goes in as often as its weight: weights 3 and 1 make four lots, so the first is
    // drawn three times in four.
    if (item->size() == size) lots.insert(lots.end(), item->RandomWeight, item);
  }
  return lots.empty() ? nullptr : lots[random.Next(static_cast<int>(lots.size()))];
}
