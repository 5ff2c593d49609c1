/*
 * Draws crackling lines between the jars on the grid. The first play frames the grid and chains
 * its jars from corner to corner; later plays join only new jars to the nearest one already
 * linked. lockedSymbol remembers the linked cells and connectorCounter the lines in use, both
 * until Stop, which keeps the line objects for the next round.
 */
#include "machines/SparkCoilAttic/screens/ScatterLinkElectricity.h"

#include <algorithm>

#include "core/Random.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/CellPlace.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/LineView.h"

namespace {

// Both the pause between two strikes and the time between redraws of an arc, so about 20 a second.
constexpr float CONNECTTIME = 0.05f;

// From the middle of a jar towards something else, just far enough to leave its value readable.
Vec2 OffJar(Vec2 jar, Vec2 towards) {
  constexpr float kClearance = 72;
  // Divides by the distance, so the two points must differ. For a jar at 0, 0 and a target at 144,
  // 0 the result is 72, 0.
  return jar + (towards - jar) * (kClearance / (towards - jar).Length());
}

}  // namespace

// The lines below it strike from one point to another, and crackle on.
class ElectricArc : public Component {
 public:
  void Strike(Vec2 from, Vec2 to) { Start(Crackle(from, to)); }

 private:
  Routine Crackle(Vec2 from, Vec2 to) {
    constexpr float kBend = 34, kJitter = 11;
    const std::vector<LineView*> lines = Owner()->GetAllBelow<LineView>();
    // A length of 100 gives 2 + 2 = 4 bends, so five points with the start.
    const int bends = 2 + static_cast<int>((to - from).Length() / kBend);
    const auto jitter = [] { return Random::Looks().Range(-kJitter, kJitter); };
    std::vector<Vec2> points;
    // The first pass reaches half way, each later one the whole way; the loop has no end of its
    // own.
    for (float reach = 0.5f;; reach = 1) {
      points.assign(1, from);
      for (int i = 1; i <= bends; ++i) {
        const float along = reach * static_cast<float>(i) / static_cast<float>(bends);
        // At full reach the last point has along equal to 1 and no jitter, which pins the arc to
        // its target.
        points.push_back(from + (to - from) * along +
                         (along < 1 ? Vec2{jitter(), jitter()} : Vec2()));
      }
      for (LineView* line : lines) line->points = points;
      co_await Seconds(CONNECTTIME);
    }
  }
};
REGISTER_COMPONENT(ElectricArc, Component)

REGISTER_COMPONENT(ReelFXTypeScatterLinkElectricityConnection, ReelFXType)

void ReelFXTypeScatterLinkElectricityConnection::Describe(
    ClassTable<ReelFXTypeScatterLinkElectricityConnection>& t) {
  t.Field("lineRenderTemplate", &ReelFXTypeScatterLinkElectricityConnection::lineRenderTemplate);
}

void ReelFXTypeScatterLinkElectricityConnection::Play() {
  ReelFXType::Play();
  Start(ActualPlay());
}

void ReelFXTypeScatterLinkElectricityConnection::Stop() {
  for (Object* connector : connectors) connector->SetActive(false);
  // Draw then starts again with the first connector instead of making new ones.
  connectorCounter = 0;
  lockedSymbol.Clear();
  ReelFXType::Stop();
}

Routine ReelFXTypeScatterLinkElectricityConnection::ActualPlay() {
  co_await Seconds(0.3f);
  // By symbol, for the last respin has let go of its locks already.
  const MachineFront& machine = PlayedMachine();
  std::vector<SymbolCoordinates> fresh;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.numberOfRows; ++row) {
      const bool isJar = machine.GetSymbol(reel, row) == MachineFront::SYMBOL_MINIGAME;
      if (isJar && !lockedSymbol.Has(reel, row)) fresh.push_back({reel, row});
    }
  }
  if (fresh.empty()) co_return;
  SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("arc"));
  if (!lockedSymbol.Any()) {
    co_await Chain(fresh);
    co_return;
  }
  for (const SymbolCoordinates cell : fresh) {
    if (const auto end = FindAEnd(cell)) {
      cell.column < end->column ? Connect(cell, *end) : Connect(*end, cell);
    }
    // Only after the search: FindAEnd can step back onto its start from a neighbour and would
    // return it as its own end, with no distance for OffJar to divide by.
    lockedSymbol.Add(cell.column, cell.row);
    co_await Seconds(CONNECTTIME);
  }
}

Routine ReelFXTypeScatterLinkElectricityConnection::Chain(std::vector<SymbolCoordinates> cells) {
  const MachineLook& look = MachineLook::Current();
  // Half a cell outwards, so the corners lie on the rim of the grid and not on a jar.
  const Vec2 half{-look.gridColumnWidth / 2, look.symbolSpacing / 2};
  const Vec2 topLeft = PlaceOf({0, 0}) + half;
  const Vec2 bottomRight =
      PlaceOf({PlayedMachine().numberOfReels - 1, PlayedMachine().numberOfRows - 1}) - half;
  for (const Vec2 corner : {Vec2{bottomRight.x, topLeft.y}, Vec2{topLeft.x, bottomRight.y}}) {
    Draw(topLeft, corner);
    Draw(corner, bottomRight);
  }

  // All are marked before the first wait, so a play that starts during the chain doesn't take them
  // for new.
  for (const SymbolCoordinates cell : cells) lockedSymbol.Add(cell.column, cell.row);
  Draw(topLeft, OffJar(PlaceOf(cells.front()), topLeft));
  for (std::size_t i = 1; i < cells.size(); ++i) {
    co_await Seconds(CONNECTTIME);
    Connect(cells[i - 1], cells[i]);
  }
  co_await Seconds(CONNECTTIME);
  Draw(OffJar(PlaceOf(cells.back()), bottomRight), bottomRight);
}

// Ring by ring outwards; among equals the order of the steps decides.
std::optional<SymbolCoordinates> ReelFXTypeScatterLinkElectricityConnection::FindAEnd(
    SymbolCoordinates from) const {
  constexpr SymbolCoordinates kSteps[] = {{-1, 0}, {-1, -1}, {1, 0}, {1, -1},
                                          {0, -1}, {1, 1},   {0, 1}, {-1, 1}};
  const MachineFront& machine = PlayedMachine();
  std::vector<SymbolCoordinates> seen{from};
  // seen is the queue as well and grows in the loop, hence an index and no iterator. From column
  // 2, row 0, with jars linked at 0, 0 and 2, 2, both two rings away, the left one is returned.
  for (std::size_t next = 0; next < seen.size(); ++next) {
    for (const SymbolCoordinates step : kSteps) {
      const SymbolCoordinates cell{seen[next].column + step.column, seen[next].row + step.row};
      if (cell.column < 0 || cell.column >= machine.numberOfReels) continue;
      if (cell.row < 0 || cell.row >= machine.numberOfRows) continue;
      if (lockedSymbol.Has(cell.column, cell.row)) return cell;
      if (std::ranges::find(seen, cell) == seen.end()) seen.push_back(cell);
    }
  }
  return std::nullopt;
}

Vec2 ReelFXTypeScatterLinkElectricityConnection::PlaceOf(SymbolCoordinates cell) const {
  return Owner()->ToLocal(CellPlace(cell.column, cell.row)).XY();
}

void ReelFXTypeScatterLinkElectricityConnection::Connect(SymbolCoordinates from,
                                                         SymbolCoordinates to) {
  Draw(OffJar(PlaceOf(from), PlaceOf(to)), OffJar(PlaceOf(to), PlaceOf(from)));
}

void ReelFXTypeScatterLinkElectricityConnection::Draw(Vec2 from, Vec2 to) {
  // A first chain of six jars takes 11 connectors: four for the frame, two to the corners and five
  // between jars.
  if (connectorCounter == connectors.size()) {
    connectors.emplace_back(Template::Make(lineRenderTemplate, Owner()));
  }
  Object& connector = *connectors[connectorCounter++];
  connector.SetActive(true);
  connector.Get<ElectricArc>()->Strike(from, to);
}
