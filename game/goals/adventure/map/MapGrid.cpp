/*
 * Lays out one stretch of the map: challenge buttons, the dotted path through them, and
 * decorations in the cells left over. Loading goes in that order, and each step marks its cells in
 * taken_ so that decorations keep clear of them. One random source, seeded from the grid's index,
 * runs through it all, so a grid loaded again gets the same layout. Buttons and dots are kept for
 * reuse; decorations are cloned anew and destroyed on unloading.
 */
#include "game/goals/adventure/map/MapGrid.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "core/Random.h"
#include "game/app/data/Localization.h"
#include "game/goals/adventure/map/MapChallengeItem.h"
#include "game/goals/adventure/map/MapController.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(MapGrid, Component)

void MapGrid::Describe(ClassTable<MapGrid>& t) {
  t.Field("challengesGroup", &MapGrid::challengesGroup).Field("pathGroup", &MapGrid::pathGroup);
  t.Field("mapGroup", &MapGrid::mapGroup).Field("ground", &MapGrid::ground);
  t.Field("regionLabel", &MapGrid::regionLabel);
}

namespace {

constexpr float kRiver = -60, kRiverWidth = 190;  // of the ground's picture, with its banks

using Bezier = std::array<Vec2, 4>;

Vec2 CalculateCubicBezierPoint(const Bezier& p, float t) {
  const float u = 1 - t;
  return p[0] * (u * u * u) + p[1] * (3 * u * u * t) + p[2] * (3 * u * t * t) + p[3] * (t * t * t);
}

float LengthOf(const Bezier& curve, int pieces) {
  float length = 0;
  for (int i = 1; i < pieces; ++i) {
    const Vec2 piece = CalculateCubicBezierPoint(curve, float(i) / pieces) -
                       CalculateCubicBezierPoint(curve, float(i - 1) / pieces);
    length += std::hypot(piece.x, piece.y);
  }
  return length;
}

}  // namespace

void MapGrid::LoadGridMap(int index, Challenges challenges) {
  index_ = index;
  SetActive(true);
  const std::string& region = map->RegionOf(index)->Name();
  ground->SetPicture("adventure/ground-" + region);
  ground->depth = index;  // its river bank lies over the region before
  Art::PrepareLater({ground->Picture()});
  regionLabel->SetText(Localization::Localize("adventure_region_" + region));

  const int columns = map->gridColumns(), rows = map->gridRows;
  taken_.assign(columns, std::vector<bool>(rows));
  // The river's picture reaches from x -155 to 35, which is column 0 here; the next grid's begins
  // at 3845, about column 77.
  SetElement({0, 0, 2, rows});  // the rivers at both ends
  SetElement({columns - 3, 0, 3, rows});
  SetElement(BlockAt(regionLabel->Owner()->Position().XY() - Vec2{300, 50}, 12, 3));

  Random random = RandomForGrid(index);
  PlaceChallenges(challenges, random);
  DrawPath();
  DrawElements(random);
}

void MapGrid::UnloadGridMap() {
  // A negative index marks the grid as free for GetEmptyMapGrid.
  index_ = -1;
  SetActive(false);
  for (Object* decoration : mapGroup->Children()) {
    decoration->SetActive(false);
    decoration->Destroy();
  }
}

void MapGrid::UpdateStatus() {
  for (MapChallengeItem* button : challengesUI) button->UpdateStatus();
  DrawPath();
}

void MapGrid::UpdatePerspetive(Vec2 direction) {
  constexpr float kReach = 20;
  mapGroup->SetPosition(direction * (kReach * 0.8f));
  pathGroup->SetPosition(direction * (kReach * 0.6f));
  challengesGroup->SetPosition(direction * (kReach * 0.35f));
}

// --- challenges and path

// A source of its own: seeding the game's would make wheels and card packs repeat.
Random MapGrid::RandomForGrid(int index) const { return Random(map->randomSeed + 3 * index); }

// Even places lie above the middle and odd ones below, so the path winds. Each place takes one
// draw, in order, so a shorter count still gives the same first positions.
std::vector<Vec2> MapGrid::ChallengePositions(int count, Random& random) const {
  std::vector<Vec2> positions;
  for (int k = 0; k < count; ++k) {
    const float rows = k % 2 == 0 ? random.Range(0, map->challengeDistRowsUpper)
                                  : random.Range(-map->challengeDistRowsLower, 0);
    positions.push_back({map->ChallengeDistance() * (k + 0.5f), map->gridSize * rows});
  }
  return positions;
}

void MapGrid::PlaceChallenges(Challenges challenges, Random& random) {
  const int count = static_cast<int>(challenges.size());
  stops_ = ChallengePositions(count, random);
  while (std::ssize(challengesUI) < count) {
    auto* button = Template::Make("adventure/Challenge", challengesGroup)->Get<MapChallengeItem>();
    // The map's handler is looked up at the press, so it may be set after the button is made.
    button->onClickChallenge = [this](int id) { map->onClickChallenge(id); };
    challengesUI.push_back(button);
  }
  for (int k = 0; k < std::ssize(challengesUI); ++k) {
    challengesUI[k]->SetActive(k < count);
    if (k >= count) continue;
    challengesUI[k]->Owner()->SetPosition(stops_[k]);
    challengesUI[k]->LoadChallenge(challenges[k]);
    // A stop at (250, 100) lies in column 5, row 14; its block takes columns 3 to 7 and rows 12 to
    // 18.
    SetElement(BlockAt(stops_[k] - Vec2{2, 2} * map->gridSize, 5, 7));  // with the logo above it
  }

  // A neighbour may not be loaded, so its positions are drawn again from its own seed. This holds
  // only while ChallengePositions is the first to draw from a grid's source.
  auto positionsOf = [this](int index) {
    Random theirs = RandomForGrid(index);
    return ChallengePositions(map->challengesPerGrid, theirs);
  };
  const float apart = map->ChallengeDistance();
  // Added after the buttons are placed, because the stop put in front shifts the indices. On a
  // full grid the next one's first stop is at 8.5 * 500 = 4250 and the previous one's last at
  // -250.
  stops_.push_back({(count + 0.5f) * apart, positionsOf(index_ + 1).front().y});
  if (index_ > 0) stops_.insert(stops_.begin(), {-0.5f * apart, positionsOf(index_ - 1).back().y});
}

// The last segment is the next grid's to draw; here it only keeps its cells free.
void MapGrid::DrawPath() {
  const int firstId = index_ * map->challengesPerGrid + (index_ > 0 ? 0 : 1);  // of stops_[0]
  // The curve starts and ends one cell off the stops, and the sideways pull makes it leave and
  // arrive level.
  const Vec2 clear{map->gridSize, 0}, pull{map->gridSize + map->ChallengeDistance() / 2, 0};
  std::size_t used = 0;
  for (int k = 0; k + 1 < std::ssize(stops_); ++k) {
    const Vec2 from = stops_[k], to = stops_[k + 1];
    const Bezier curve{from + clear, from + pull, to - pull, to - clear};
    // A length of 440 gives 440 / 55 = 8 dots, at t = 0, 1/8 and so on to 7/8. With 0 dots the
    // loop, and its division by dots, is skipped.
    const int dots = static_cast<int>(LengthOf(curve, map->B_SEGMENTS) / map->pathDist);
    // A stretch is walked when the challenge it leaves comes before the current one: with 9
    // current, 8 to 9 is walked and 9 to 10 isn't.
    const bool isWalked = firstId + k < map->currentChallengeId();
    for (int d = 0; d < dots; ++d) {
      const Vec2 place = CalculateCubicBezierPoint(curve, float(d) / dots);
      SetElement(BlockAt(place, 1, 1));
      if (k + 2 == std::ssize(stops_)) continue;
      if (used == pathObjs.size()) pathObjs.push_back(Template::Make("adventure/Dot", pathGroup));
      Object* dot = pathObjs[used++];
      dot->SetActive(true);
      dot->SetPosition(place);
      dot->Get<Sprite>()->SetAlpha(isWalked ? 1 : 0.5f);

      // Direction from half a step before the dot to half a step after. At the first dot t is
      // negative, which the formula allows.
      const Vec2 way = CalculateCubicBezierPoint(curve, (d + 0.5f) / dots) -
                       CalculateCubicBezierPoint(curve, (d - 0.5f) / dots);
      dot->SetTurn(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
      const bool isBridge = std::abs(place.x - kRiver) < kRiverWidth / 2;
      dot->Child("Trail")->SetActive(!isBridge);
      dot->Child("Planks")->SetActive(isBridge);
    }
  }
  for (; used < pathObjs.size(); ++used) pathObjs[used]->SetActive(false);
}

// --- decorations

void MapGrid::DrawElements(Random& random) {
  std::vector<MapItemPosition> items;
  // Big ones go first, while there is most room. A region without items of a size ends that size,
  // but an item that finds no room only loses its turn.
  for (auto [size, count] : {std::pair(MapItem::Size::Big, map->bigElementsCount),
                             std::pair(MapItem::Size::Medium, map->mediumElementsCount),
                             std::pair(MapItem::Size::Small, map->smallElementCount)}) {
    for (int i = 0; i < count; ++i) {
      MapItem* item = map->GetRandomMapItem(index_, size, random);
      if (!item) break;
      const std::vector<Point> free = GetFreeSpace(item->MapWidth, item->MapHeight);
      if (free.empty()) continue;
      const Point block = free[random.Next(static_cast<int>(free.size()))];
      SetElement(block);
      // Reverses BlockAt: the block's lower left cell (3, 12) becomes (150, 0).
      const Vec2 cell{float(block.x), float(block.y - map->gridRows / 2)};
      items.push_back({item, cell * map->gridSize, item->allowInvert && random.Next(2) == 1});
    }
  }
  std::ranges::stable_sort(items, {}, [](const MapItemPosition& item) { return item.pos.x; });
  Start(AddMapItems(std::move(items)));
}

// Takes the items by value, as it runs on after DrawElements has returned. Cloning starts in the
// next frame, three at a time, so 7 items take 3 frames.
Routine MapGrid::AddMapItems(std::vector<MapItemPosition> items) {
  constexpr std::size_t kInAFrame = 3;
  for (std::size_t i = 0; i < items.size(); ++i) {
    if (i % kInAFrame == 0) co_await NextFrame();
    Object* decoration = Template::Clone(items[i].mapItem->Owner(), mapGroup);
    if (items[i].invert) decoration->Get<MapItem>()->Invert();
    decoration->SetPosition(items[i].pos);
    // What stands lower is nearer.
    for (Widget* widget : decoration->GetAllBelow<Widget>()) widget->depth -= int(items[i].pos.y);
  }
}

// --- cells

MapGrid::Point MapGrid::BlockAt(Vec2 position, int width, int height) const {
  // Row gridRows / 2 begins at y 0: with 24 rows, y -130 gives int(-2.6 + 12) = 9.
  return {int(position.x / map->gridSize), int(position.y / map->gridSize + map->gridRows / 2),
          width, height};
}

void MapGrid::SetElement(Point block) {
  // Clipped to the grid, since blocks may hang over its edge: the path from the previous grid
  // starts at x -200.
  const int right = std::min(block.x + block.width, map->gridColumns());
  const int top = std::min(block.y + block.height, map->gridRows);
  for (int x = std::max(block.x, 0); x < right; ++x) {
    for (int y = std::max(block.y, 0); y < top; ++y) taken_[x][y] = true;
  }
}

bool MapGrid::isFree(Point block) const {
  // Nothing is clipped here, so the block must lie inside the grid; the loops of GetFreeSpace see
  // to that.
  for (int x = block.x; x < block.x + block.width; ++x) {
    for (int y = block.y; y < block.y + block.height; ++y) {
      if (taken_[x][y]) return false;
    }
  }
  return true;
}

// No block reaches the last column or row.
std::vector<MapGrid::Point> MapGrid::GetFreeSpace(int width, int height) const {
  std::vector<Point> free;
  const int columns = map->gridColumns(), rows = map->gridRows;
  for (int x = 0; x + width < columns; ++x) {
    for (int y = 0; y + height < rows; ++y) {
      if (isFree({x, y, width, height})) free.push_back({x, y, width, height});
    }
  }
  return free;
}
