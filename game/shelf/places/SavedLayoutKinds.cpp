// What can differ between a wide window and an upright one.
#include <utility>

#include "game/shelf/places/UICenterOnTarget.h"
#include "game/ui/layout/TwoLayouts.h"
#include "game/ui/transforms/Pose.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/TapArea.h"

namespace {

// Place, turn and scale.
class UISavedLayoutTransform : public TwoLayouts<LocalPose> {
 public:
  static void Describe(ClassTable<UISavedLayoutTransform>& t) { DescribeBoth(t); }
  void Apply(const LocalPose& pose) override { pose.ApplyTo(Owner()); }
};

// The point of a widget that stands at its place.
class UISavedLayoutTransformPivot : public TwoLayouts<Vec2> {
 public:
  static void Describe(ClassTable<UISavedLayoutTransformPivot>& t) {
    DescribeBoth(t).Field("zeroX", &UISavedLayoutTransformPivot::zeroX);
  }
  UISavedLayoutTransformPivot() : TwoLayouts({0.5f, 0.5f}) {}
  bool zeroX = false;

  // Without a widget the pivot is skipped, but the move to x = 0 is still noted for the late
  // frame.
  void Apply(const Vec2& pivot) override {
    if (auto* widget = Get<Widget>()) widget->pivot = pivot;
    zeroXLate = zeroX;
  }
  void OnLateFrame() override {
    // Clears the request as it reads it, so each Apply moves the object at most once and later
    // changes of x are left alone.
    if (std::exchange(zeroXLate, false)) Owner()->SetPosition(Vec2{0, Owner()->Position().y});
  }

 private:
  bool zeroXLate = false;
};

struct GridShape {  // "Vertical | 2 | 160 | 150"
  Direction arrangement = Direction::Vertical;
  int maxPerLine = 0;
  float cellWidth = 160, cellHeight = 150;
  // Follows the order of the text above, so moving an entry here changes what saved layouts mean.
  auto Parts() { return std::tie(arrangement, maxPerLine, cellWidth, cellHeight); }

  void ApplyTo(GridLayout& grid) const {
    grid.direction = arrangement, grid.perLine = maxPerLine, grid.cell = {cellWidth, cellHeight};
  }
};

// Rows or columns, and the size of their cells.
class UISavedLayoutUIGrid : public TwoLayouts<GridShape> {
 public:
  static void Describe(ClassTable<UISavedLayoutUIGrid>& t) {
    DescribeBoth(t).Field("repositionOnLayoutChange",
                          &UISavedLayoutUIGrid::repositionOnLayoutChange);
  }
  bool repositionOnLayoutChange = false;

  void Apply(const GridShape& shape) override {
    auto* grid = Get<GridLayout>();
    if (!grid) return;
    shape.ApplyTo(*grid);
    // Without the switch the grid has its new shape, but its cells aren't arranged from here.
    if (repositionOnLayoutChange) grid->Arrange();
  }
};

struct TapBox {  // "0 -20 | 300 120"
  Vec2 center, size{1, 1};
  auto Parts() { return std::tie(center, size); }

  // Moves the pivot so that the box's middle lands on `center`. For "0 -20 | 300 120" the pivot is
  // 0.5 across and 0.5 + 20 / 120, about 0.67, up. A box without width or height still sets the
  // size but leaves the pivot, which would need a division by zero.
  void ApplyTo(Widget& widget) const {
    widget.size = size;
    if (size.x == 0 || size.y == 0) return;
    widget.pivot = {0.5f - center.x / size.x, 0.5f - center.y / size.y};
  }
};

// Where it can be tapped.
class UISavedLayoutBoxCollider : public TwoLayouts<TapBox> {
 public:
  static void Describe(ClassTable<UISavedLayoutBoxCollider>& t) { DescribeBoth(t); }
  void Apply(const TapBox& box) override {
    if (auto* area = Get<TapArea>()) box.ApplyTo(*area);
  }
};

// What a list brings to its middle.
class UISavedLayoutSetCenterOnTarget : public TwoLayouts<Ref<Object>> {
 public:
  static void Describe(ClassTable<UISavedLayoutSetCenterOnTarget>& t) {
    using Self = UISavedLayoutSetCenterOnTarget;
    DescribeBoth(t).Field("centerOnTarget", &Self::centerOnTarget);
    t.Call("RepositionDelayed", &Self::RepositionDelayed);
  }
  Ref<UICenterOnTarget> centerOnTarget;  // none: the one beside it

  void OnCreated() override {
    if (!centerOnTarget) centerOnTarget = Get<UICenterOnTarget>();
  }
  void Apply(const Ref<Object>& target) override {
    // Kept in a field because the delayed call goes by name and carries no argument.
    target_ = target;
    // Drops a call still waiting from an earlier change, so quick switches end in one recentering,
    // on the latest target.
    CancelCalls();
    CallLater("RepositionDelayed", 0.25f);  // when the rest has found its place
  }
  void RepositionDelayed() { centerOnTarget->Recenter(target_); }

 private:
  Ref<Object> target_;
};

// A grid and the view that scrolls it.
class UIGridOrientation : public TwoLayouts<GridShape> {
 public:
  static void Describe(ClassTable<UIGridOrientation>& t) {
    using Self = UIGridOrientation;
    DescribeBoth(t).Field("grid", &Self::grid).Field("dragPanel", &Self::dragPanel);
    t.Field("dragScaleLandscape", &Self::dragScaleLandscape);
    t.Field("dragScalePortrait", &Self::dragScalePortrait);
    t.Field("panelClipPosLandscape", &Self::panelClipPosLandscape);
    t.Field("panelClipPosPortait", &Self::panelClipPosPortait);
    t.Call("OnLayoutChange", &Self::OnLayoutChanged);
  }
  // The starting shape has three per line and the default vertical arrangement; landscape is then
  // set to run horizontally.
  UIGridOrientation() : TwoLayouts({.maxPerLine = 3}) {
    landscape.arrangement = Direction::Horizontal;
  }
  Ref<GridLayout> grid;
  Ref<ScrollView> dragPanel;
  Vec2 dragScaleLandscape{1, 0}, dragScalePortrait{0, 1};
  // The empty size replaces the 1 by 1 that a TapBox starts with, since Turn takes a size of zero
  // to mean that no clip was given.
  TapBox panelClipPosLandscape{.size = {}}, panelClipPosPortait{.size = {}};  // none: as it is

  void OnStart() override { OnLayoutChanged(); }
  // The order matters: the grid takes its shape and the view its direction before the cells are
  // arranged, and the jump to the start comes last, when the new cells are in place.
  void Apply(const GridShape& shape) override {
    shape.ApplyTo(*grid);
    // Compares addresses, not values, so two layouts with equal settings are still told apart.
    // Apply must therefore be handed the `portrait` member itself; a copy would count as
    // landscape.
    if (dragPanel) Turn(&shape == &portrait);
    grid->Arrange();
    grid->ArrangeSoon();
    if (dragPanel) dragPanel->Jump(0);
  }

 private:
  void Turn(bool upright) {
    // Only x decides: (1, 0) and (1, 1) both scroll sideways, while (0, 1) scrolls up and down.
    bool across = (upright ? dragScalePortrait : dragScaleLandscape).x != 0;
    dragPanel->direction = across ? Direction::Horizontal : Direction::Vertical;
    // Takes back what was scrolled along the old direction, which would otherwise leave the
    // content shifted to the side of the new one.
    if (dragPanel->content) dragPanel->content->SetPosition(Vec2());
    const TapBox& clip = upright ? panelClipPosPortait : panelClipPosLandscape;
    if (clip.size != Vec2()) clip.ApplyTo(*dragPanel);
  }
};

}  // namespace

// These name UISavedLayout as their base, not the TwoLayouts template that the classes are written
// against.
REGISTER_COMPONENT(UISavedLayoutTransform, UISavedLayout)
REGISTER_COMPONENT(UISavedLayoutTransformPivot, UISavedLayout)
REGISTER_COMPONENT(UISavedLayoutUIGrid, UISavedLayout)
REGISTER_COMPONENT(UISavedLayoutBoxCollider, UISavedLayout)
REGISTER_COMPONENT(UISavedLayoutSetCenterOnTarget, UISavedLayout)
REGISTER_COMPONENT(UIGridOrientation, UISavedLayout)
