/*
 * Finds out whether anything is drawn below an object and arranges the seats of a place by the
 * answer. On creation a place settles its id, then finds or makes its seats. In every late frame
 * it asks them afresh whether they are taken, and fades or moves them by its rule.
 */
#include "game/ui/layout/ScreenPlace.h"

#include <algorithm>
#include <cmath>

#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Widget.h"

REGISTER_COMPONENT(ScreenPlace, UIMountPoint)
void ScreenPlace::Describe(ClassTable<ScreenPlace>& t) {
  t.Field("size", &ScreenPlace::size).Field("rule", &ScreenPlace::rule);
  t.Field("seats", &ScreenPlace::seats).Field("seatSize", &ScreenPlace::seatSize);
  t.Field("gap", &ScreenPlace::gap);
}

// An object that is off, shrunk to almost nothing in x, or holding an enabled panel at alpha 0
// counts as empty together with all that lies below it.
bool DrawsAnything(const Object* object) {
  constexpr float kShrunkAway = 0.011f;
  if (!object->IsActive() || std::abs(object->Scale().x) < kShrunkAway) return false;
  bool draws = false;
  for (const auto& component : object->Components()) {
    if (!component->IsEnabled()) continue;
    if (const Panel* panel = component->AsPanel(); panel && panel->Alpha() <= 0) return false;
    if (const Widget* widget = component->AsWidget()) draws |= widget->Alpha() > 0;
  }
  return draws || std::ranges::any_of(object->Children(), DrawsAnything);
}

// Asks the children alone, so a panel on the place itself that is faded to 0, as SideDrawer does,
// doesn't make it look empty.
bool ScreenPlace::IsTaken() const {
  return std::ranges::any_of(Owner()->Children(), DrawsAnything);
}

void ScreenPlace::OnCreated() {
  if (id.empty()) {
    const ScreenPlace* around = Owner()->Parent() ? Owner()->Parent()->Get<ScreenPlace>() : nullptr;
    id = around ? around->id + "/" + Name() : Name();
  }
  UIMountPoint::OnCreated();
  for (const std::string& name : seats) {
    Object* object = Owner()->Child(name);
    if (!object) object = Object::Make(name, Owner());
    ScreenPlace* seat = object->GetOrAdd<ScreenPlace>();
    if (seat->size == Vec2()) seat->size = seatSize == Vec2() ? size : seatSize;
    // ShowFirst uses the veil unchecked, so each seat under this rule needs one.
    if (rule == SeatRule::FirstThatShows) seat->veil_ = object->Add<Panel>();
    seats_.emplace_back(seat);
  }
}

void ScreenPlace::OnLateFrame() {
  if (rule == SeatRule::FirstThatShows) ShowFirst();
  if (rule == SeatRule::FromLeft) LineUp(1);
  if (rule == SeatRule::FromRight) LineUp(-1);
}

void ScreenPlace::ShowFirst() {
  bool taken = false;
  for (ScreenPlace* seat : seats_) {
    if (!seat) continue;
    if (seat->veil_->Alpha() != (taken ? 0 : 1)) seat->veil_->SetAlpha(taken ? 0 : 1);
    taken = taken || seat->IsTaken();
  }
}

// An empty seat waits at the next free spot but uses up no width. With a size of 600, seats of 100
// and a gap of 12, taken seats stand at -250 and -138, or at 250 and 138 when direction is -1.
void ScreenPlace::LineUp(float direction) {
  float edge = -size.x / 2;
  for (ScreenPlace* seat : seats_) {
    if (!seat) continue;
    Vec2 at{(edge + seat->size.x / 2) * direction, 0};
    if (seat->Owner()->Position().XY() != at) seat->Owner()->SetPosition(at);
    if (seat->IsTaken()) edge += seat->size.x + gap;
  }
}
