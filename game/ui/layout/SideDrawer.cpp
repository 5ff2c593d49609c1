/*
 * Folds the places of a side bar away while a side panel is drawn where they would rest. Side
 * panels enter a shared list on creation, and the drawer tests the home box of each place against
 * that list in every late frame. The result decides which way each place slides and whether the
 * tab, the open mark and the badge are on. Places are gathered once, in OnStart, so one added
 * later isn't followed.
 */
#include "game/ui/layout/SideDrawer.h"

#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/ui/frames/Afterimage.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Widget.h"

static std::vector<Ref<SidePanel>> sidePanels;

REGISTER_COMPONENT(SidePanel, Component)
void SidePanel::Describe(ClassTable<SidePanel>& t) { t.Field("size", &SidePanel::size); }

void SidePanel::OnCreated() {
  // Panels that are gone are dropped here, when the next one arrives; until then AnyWithin skips
  // them.
  std::erase_if(sidePanels, [](const Ref<SidePanel>& panel) { return !panel; });
  sidePanels.emplace_back(this);
}

void SidePanel::OnDisabled() {
  const Object* around = Owner()->Parent();
  // Not when it merely goes with what it stands on.
  if (Owner()->IsOn() || Frame::IsQuitting() || (around && !around->IsActive())) return;
  LeaveAfterimage(Owner(), 0.7f, 0.2f);
}

bool SidePanel::AnyWithin(const Rect& box, const Object* space) {
  return std::ranges::any_of(sidePanels, [&](const Ref<SidePanel>& panel) {
    if (!panel || !DrawsAnything(panel->Owner())) return false;
    const Object* object = panel->Owner();
    const Rect shared =
        box.Intersect(panel->size == Vec2()
                          ? Widget::Bounds(object, space)
                          : Rect::Around(space->ToLocal(object->ToWorld({})).XY(), panel->size));
    // Boxes that merely touch share no area and don't count.
    return shared.width > 0 && shared.height > 0;
  });
}

REGISTER_COMPONENT(SideDrawer, Component)
void SideDrawer::Describe(ClassTable<SideDrawer>& t) {
  t.Field("tab", &SideDrawer::tab);
  t.Field("homeX", &SideDrawer::homeX).Field("open", &SideDrawer::open);
  t.Field("news", &SideDrawer::news);
  t.Call("OnTabClicked", &SideDrawer::OnTabClicked).Call(kSpinStarted, &SideDrawer::OnSpinStarted);
}

void SideDrawer::OnStart() {
  constexpr Vec2 kRims{24, 24};  // shadows and glows may touch
  for (Object* child : Owner()->Children()) {
    ScreenPlace* place = child->Get<ScreenPlace>();
    if (!place) continue;
    // Measured from the side, since the bar itself slides out of the window at times.
    const Vec2 at{homeX, child->Position().y};
    // The rims come off the whole size: a place of 200 by 100 is tested as 176 by 76.
    leaves_.push_back({place, child->GetOrAdd<Panel>(), Rect::Around(at, place->size - kRims)});
  }
  NotificationCenter::AddObserver(this, kSpinStarted);
}

// Looks at activity and not at alpha, so a place that is folded away can still raise the badge.
static bool Waits(const Object* object) {
  return object->IsActive() &&
         (object->Tag() == "Waits" || std::ranges::any_of(object->Children(), Waits));
}

void SideDrawer::OnLateFrame() {
  bool holdsAnything = false, hasNews = false;
  for (const Leaf& leaf : leaves_) {
    const bool inTheWay = SidePanel::AnyWithin(leaf.home, Owner()->Parent());
    holdsAnything = holdsAnything || (inTheWay && leaf.place->IsTaken());
    hasNews = hasNews || (inTheWay && Waits(leaf.place->Owner()));
    Slide(leaf, !inTheWay || isOpen_);
  }
  // Once nothing is folded the drawer counts as closed, so the next panel to appear folds the
  // places again instead of finding them brought out.
  isOpen_ = isOpen_ && holdsAnything;
  tab->SetActive(holdsAnything);
  open->SetActive(isOpen_);
  news->SetActive(hasNews && !isOpen_);
}

// Alpha is also the progress of the slide, so a turn halfway goes on from where it is. With homeX
// at 100 the offset is -200 when folded, -50 at half alpha and 0 when out. At rest it returns
// early and leaves the position alone.
void SideDrawer::Slide(const Leaf& leaf, bool out) const {
  constexpr float kSeconds = 0.2f;
  const float step = Time::Delta() / kSeconds;
  const float shown = std::clamp(leaf.veil->Alpha() + (out ? step : -step), 0.f, 1.f);
  if (shown == leaf.veil->Alpha()) return;
  leaf.veil->SetAlpha(shown);
  leaf.place->Owner()->SetPosition(
      Vec2{-2 * homeX * (1 - shown) * (1 - shown), leaf.home.Centre().y});
}
