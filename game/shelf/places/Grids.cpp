/*
 * Arranges children in grids and tables, and adds two helpers that act on the layout beside them.
 * The layouts override Place, which receives the objects to arrange and either sets their spots
 * through Put or passes a new order on to GridLayout. UIGridMaxLimit listens to onArranged, hides
 * what is too many and arranges once more. RepositionOnChildAdded compares child counts and asks
 * for an arrangement when there are more.
 */
#include "game/shelf/places/Grids.h"

#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "game/app/time/FrameSkipper.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/ScrollView.h"

// --- UIGridPlus

REGISTER_COMPONENT(UIGridPlus, GridLayout)
void UIGridPlus::Describe(ClassTable<UIGridPlus>& t) {
  using Self = UIGridPlus;
  t.Field("arrangement", &Self::direction).Field("center", &Self::centre);
  t.Field("maxPerLine", &Self::perLine).Field("sortByVisibility", &Self::sortByVisibility);
  t.Field("tweenToSpot", &Self::tweenToSpot).Field("tweenDuration", &Self::tweenDuration);
  t.Field("resetOnEnable", &Self::resetOnEnable).Call("Reposition", &Self::Arrange);
}

void UIGridPlus::OnEnabled() {
  if (resetOnEnable) appeared_.clear();
  GridLayout::OnEnabled();
}

void UIGridPlus::Place(const std::vector<Object*>& objects) {
  seconds = tweenToSpot ? tweenDuration : 0;
  if (!sortByVisibility) return GridLayout::Place(objects);
  // Entries whose objects are gone have become null and are dropped before the list is used.
  std::erase_if(appeared_, [](const Object* object) { return !object; });
  for (Object* object : objects) {
    // Newcomers go to the end, so those already known keep their order.
    if (!std::ranges::count(appeared_, object, &Ref<Object>::Get)) appeared_.push_back(object);
  }
  std::vector<Object*> inOrder;
  for (Object* object : appeared_) {
    // An absent object keeps its entry: after A, B, C, losing B gives A, C, and its return gives
    // A, B, C again, until enabling clears the list.
    if (!std::ranges::count(objects, object)) continue;
    // Sending each object to the last index in turn leaves them in order of appearance, behind the
    // other children.
    object->SetIndex(static_cast<int>(Owner()->Children().size()) - 1);
    inOrder.push_back(object);
  }
  GridLayout::Place(sorted ? objects : inOrder);
}

// --- UICenterableGrid

REGISTER_COMPONENT(UICenterableGrid, GridLayout)
void UICenterableGrid::Describe(ClassTable<UICenterableGrid>& t) {
  t.Field("maxPerLine", &UICenterableGrid::perLine).Call("Reposition", &UICenterableGrid::Arrange);
}

void UICenterableGrid::Place(const std::vector<Object*>& objects) {
  int count = static_cast<int>(objects.size());
  int inRow = perLine > 0 ? perLine : count;
  // With perLine set, the first object of each row stands in the middle. Otherwise an even count
  // has no middle object and shifts by half a cell: 3 objects stand at 0, -1, 1 and 4 at 0.5,
  // -0.5, 1.5, -1.5 cells.
  bool hasMiddle = perLine > 0 || count % 2 == 1;
  for (int i = 0; i < count; ++i) {
    int turn = i % inRow;
    float out =
        hasMiddle ? static_cast<float>((turn + 1) / 2) : static_cast<float>(turn / 2) + 0.5f;
    Put(objects[i], Vec2{turn % 2 == 1 ? -out : out, -static_cast<float>(i / inRow)} * cell);
  }
}

// --- UICenterableTable

REGISTER_COMPONENT(UICenterableTable, Layout)
void UICenterableTable::Describe(ClassTable<UICenterableTable>& t) {
  using Self = UICenterableTable;
  t.Field("columns", &Self::columns).Field("direction", &Self::direction);
  t.Field("padding", &Self::padding).Field("centerOption", &Self::centerOption);
  t.Field("keepWithinPanel", &Self::keepWithinPanel).Field("onReposition", &Self::onArranged);
  t.Call("Reposition", &Self::Arrange);
}

namespace {

// What a column or a row has to hold, measured from the places of its objects.
struct Reach {
  // Starting at 0 keeps the object's own origin within the reach: an extent from 2 to 5 has length
  // 5, not 3.
  float low = 0, high = 0;
  void Add(float from, float to) { low = std::min(low, from), high = std::max(high, to); }
  float Length() const { return high - low; }
};

// Adds up the first `count` lines with padding on both sides, which is also where the next line
// begins. For lengths 10 and 20 with padding 2, a count of 1 gives 14 and 2 gives 38.
float LengthOf(const std::vector<Reach>& lines, std::size_t count, float padding) {
  float length = 0;
  for (std::size_t i = 0; i < count; ++i) length += lines[i].Length() + 2 * padding;
  return length;
}

}  // namespace

void UICenterableTable::Place(const std::vector<Object*>& objects) {
  // Also keeps inRow from being 0, which is divided by below.
  if (objects.empty()) return;
  std::size_t inRow = columns > 0 ? std::min<std::size_t>(columns, objects.size()) : objects.size();
  // The row count is rounded up: 7 objects in rows of 3 need 3 rows.
  std::vector<Reach> across(inRow), down((objects.size() + inRow - 1) / inRow);
  std::vector<Rect> bounds;
  for (std::size_t i = 0; i < objects.size(); ++i) {
    Rect own = Widget::Bounds(objects[i], Owner());
    // Taking off the position measures each object from its own origin, so the result doesn't
    // depend on where the last arrangement put it.
    own.x -= objects[i]->Position().x, own.y -= objects[i]->Position().y;
    across[i % inRow].Add(own.x, own.Right());
    down[i / inRow].Add(own.y, own.Top());
    bounds.push_back(own);
  }
  Vec2 start;
  if (centerOption != CenterOptions::Vertical) start.x = -LengthOf(across, inRow, padding.x) / 2;
  if (centerOption != CenterOptions::Horizontal)
    start.y = -LengthOf(down, down.size(), padding.y) / 2;
  for (std::size_t i = 0; i < objects.size(); ++i) {
    std::size_t column = i % inRow, row = i / inRow;
    float left = start.x + LengthOf(across, column, padding.x) + padding.x;
    // Objects are centred in their row by height, while columns line up by their left reach.
    // Without centring or padding, rows 10 and 20 high have middles at 5 and 20, negated when the
    // table grows downwards.
    float middle = start.y + LengthOf(down, row, padding.y) + padding.y + down[row].Length() / 2;
    Put(objects[i], {left - across[column].low,
                     (direction == TableDirection::Up ? middle : -middle) - bounds[i].Centre().y});
  }
  if (keepWithinPanel && !Owner()->GetAbove<ScrollView>()) StayWithinPanel();  // a view sees to it
}

void UICenterableTable::StayWithinPanel() {
  auto* panel = Owner()->GetAbove<Panel>();
  // A panel on this very object would move along with it, so shifting could never bring the
  // content inside.
  if (!panel || !panel->clips || panel->Owner() == Owner()) return;
  Rect all = Widget::Bounds(Owner(), panel->Owner()), room = panel->clip;
  // The first part pushes up from the low edge, the second back from the high one: in a room from
  // 0 to 100, content from -10 to 50 moves by 10, and content from 20 to 130 by -30.
  Vec2 back{std::max(0.f, room.x - all.x) - std::max(0.f, all.Right() - room.Right()),
            std::max(0.f, room.y - all.y) - std::max(0.f, all.Top() - room.Top())};
  Owner()->SetWorldPosition(Owner()->WorldPosition() + panel->Owner()->World().Vector(back));
}

// Hides the items that are too many for the grid beside it.
class UIGridMaxLimit : public Component {
 public:
  static void Describe(ClassTable<UIGridMaxLimit>& t) {
    t.Field("maxChildren", &UIGridMaxLimit::maxChildren);
    t.Field("useGrandchildren", &UIGridMaxLimit::useGrandchildren);
  }
  int maxChildren = 8;
  bool useGrandchildren = false;  // counts and hides the first child of each

  void OnReposition() {
    // The Arrange() below reports back here; the flag swallows that one call, which would
    // otherwise start another round without end.
    if (std::exchange(ignoreNextReposition, false)) return;
    int shown = 0;
    for (Object* item : std::vector(Owner()->Children())) {
      if (useGrandchildren) item = item->Children().empty() ? nullptr : item->Children()[0];
      // Only items that are on are counted, so with a limit of 8 the ninth of them is switched
      // off. Nothing here switches it on again.
      if (item && item->IsOn() && ++shown > maxChildren) item->SetActive(false);
    }
    grid->leavesGaps = false;
    grid->useGrandchildren = useGrandchildren;
    ignoreNextReposition = true;
    grid->Arrange();
  }
  void OnCreated() override {
    grid = Get<Layout>();
    grid->onArranged.Add(this, [this] { OnReposition(); });
    // Asked for after subscribing, so that the first arrangement is limited too.
    grid->ArrangeSoon();
  }

 private:
  Ref<Layout> grid;
  bool ignoreNextReposition = false;
};
REGISTER_COMPONENT(UIGridMaxLimit, Component)

// For a grid that doesn't watch its children itself.
class RepositionOnChildAdded : public FrameSkipper {
 public:
  void OnStart() override {
    framesToSkip = 7;
    // Children present at start count as known; only later additions arrange the grid.
    numChildren_ = Owner()->Children().size();
    disableSkip = !Get<Layout>();
    if (disableSkip) Log::Error("No grid present");
  }
  void UpdateLogic() override {
    if (Owner()->Children().size() <= numChildren_) return;
    // Keeping the new count stops one addition from arranging the grid again at each update.
    numChildren_ = Owner()->Children().size();
    Get<Layout>()->Arrange();
  }

 private:
  std::size_t numChildren_ = 0;
};
REGISTER_COMPONENT(RepositionOnChildAdded, FrameSkipper)
