#include "runtime/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(ScrollView, Widget)

void ScrollView::Describe(ClassTable<ScrollView>& t) {
  t.Field("direction", &ScrollView::direction).Field("content", &ScrollView::content);
  t.Field("before", &ScrollView::before).Field("after", &ScrollView::after);
  t.Field("snaps", &ScrollView::snaps).Field("bounces", &ScrollView::bounces);
  t.Field("fromEnd", &ScrollView::fromEnd);
  t.Field("wheelStep", &ScrollView::wheelStep);
  t.Field("onMove", &ScrollView::onMove).Field("onRest", &ScrollView::onRest);
  t.Call("OnDrag", &ScrollView::OnDrag).Call("OnScroll", &ScrollView::OnScroll);
  t.Call("ScrollTo", &ScrollView::ScrollTo).Call("Jump", &ScrollView::Jump);
  t.Call("Measure", &ScrollView::Measure);
}

void ScrollView::OnCreated() {
  if (!content && !Owner()->Children().empty()) content = Owner()->Children().front();
  Owner()->GetOrAdd<Panel>()->clips = true;
}

void ScrollView::OnEnabled() {
  Owner()->GetOrAdd<Panel>()->clip = Area();
  dragged_ = gliding_ = false;
  speed_ = 0;
  swipe_ = {};
  Measure();
}

void ScrollView::SetLength(float length) {
  if (std::exchange(isSet_, true) && length == length_) return;
  length_ = length;
  start_ = 0;
  StayInside();
}

void ScrollView::StayInside() {
  if (!dragged_) offset_ = std::clamp(offset_, 0.f, Range()), target_ = std::min(target_, Range());
  Show();
}

void ScrollView::Measure() {
  if (!content) return;
  if (!isSet_) {
    Rect all;
    bool any = false;
    for (const Object* child : content->Children()) {
      Rect area = Bounds(child, content);
      if (area.width <= 0 && area.height <= 0) continue;
      float low = IsAcross() ? area.x : -area.Top();
      float high = IsAcross() ? area.Right() : -area.y;
      if (!std::exchange(any, true)) all = {low, 0, high - low, 0};
      float end = std::max(all.Right(), high);
      all.x = std::min(all.x, low);
      all.width = end - all.x;
    }
    start_ = all.x, length_ = all.width;
  }
  children_ = static_cast<int>(content->Children().size());
  StayInside();
}

float ScrollView::Range() const {
  return std::max(0.f, Length() - const_cast<ScrollView*>(this)->ViewLength());
}

void ScrollView::Show() {
  if (!content) return;
  Rect area = Area();
  Vec3 at = content->Position();
  float shift = before - start_ - offset_;
  if (fromEnd) shift += std::max(0.f, ViewLength() - Length());
  if (IsAcross())
    at.x = area.x + shift * content->Scale().x;
  else
    at.y = area.Top() - shift * content->Scale().y;
  if (at == content->Position()) return;
  content->SetPosition(at);
  onMove.Fire();
}

void ScrollView::Jump(float offset) {
  gliding_ = false;
  speed_ = 0;
  offset_ = std::clamp(offset, 0.f, Range());
  Show();
}

void ScrollView::ScrollTo(float offset) { SpringTo(offset, 10.5f); }

void ScrollView::SpringTo(float offset, float strength) {
  glide_ = 1 - std::exp(-strength * Time::kStep);
  if (!Pointer::IsDown()) dragged_ = false;
  speed_ = moved_ = 0;
  target_ = std::clamp(offset, 0.f, Range());
  gliding_ = target_ != offset_;
}

float ScrollView::OffsetFor(const Object* child) const {
  return Along(Bounds(child, content).Centre()) - start_ + before -
         const_cast<ScrollView*>(this)->ViewLength() / 2;
}

void ScrollView::ScrollToChild(Object* child) {
  if (content && child) ScrollTo(OffsetFor(child));
}

Object* ScrollView::Nearest() const {
  Object* nearest = nullptr;
  float least = 0;
  for (Object* child : content ? content->Children() : std::vector<Object*>()) {
    if (!child->IsActive()) continue;
    float distance = std::abs(OffsetFor(child) - offset_);
    if (!nearest || distance < least) nearest = child, least = distance;
  }
  return nearest;
}

void ScrollView::OnDrag(Vec2 by) {
  if (!dragged_) {
    // A drag across its direction is for whoever scrolls that way around it.
    swipe_ = by = swipe_ + by;
    if (Range() == 0 || (std::abs(by.x) > std::abs(by.y)) != IsAcross()) return Pointer::PassOn();
  }
  dragged_ = true;
  gliding_ = false;
  Vec3 scale = Owner()->WorldScale();
  float step = -Along({by.x / std::max(1e-3f, scale.x), by.y / std::max(1e-3f, scale.y)});
  bool isOut = offset_ < 0 || offset_ > Range();
  if (isOut) step *= 0.4f;
  offset_ += step;
  if (!bounces) offset_ = std::clamp(offset_, 0.f, Range());
  moved_ += step;
}

void ScrollView::OnScroll(Vec2 steps) {
  // A plain wheel moves what lies across, too.
  bool sideways = std::abs(steps.x) > std::abs(steps.y);
  if (Range() == 0 || (sideways && !IsAcross())) return Pointer::PassOn();
  ScrollTo(Target() + (sideways ? steps.x : -steps.y) * wheelStep);
  if (snaps) Release();
}

// Where it goes when the finger leaves.
void ScrollView::Release() {
  if (!snaps || !content) return;
  // What will be in the middle when it has run out.
  float end = gliding_ ? target_ : offset_ + speed_ * 0.18f;
  float kept = std::exchange(offset_, end);
  Object* nearest = Nearest();
  offset_ = kept;
  if (nearest) ScrollTo(OffsetFor(nearest));
}

void ScrollView::OnLateFrame() {
  constexpr float kStep = Time::kStep;
  Owner()->Get<Panel>()->clip = Area();
  if (content && children_ != static_cast<int>(content->Children().size())) Measure();

  if (Pointer::IsDown()) {
    Widget* pressed = Pointer::Pressed();
    if (pressed && !dragged_ && pressed->Owner()->IsBelow(Owner())) {
      // A finger that stops it means nothing below it.
      if (gliding_ || std::abs(speed_) > 60) Pointer::StartDrag();
      speed_ = 0, gliding_ = false;
    }
  } else {
    swipe_ = {};
  }
  bool wasMoving = IsMoving();
  float range = Range();
  if (dragged_) {
    speed_ = Lerp(speed_, std::exchange(moved_, 0) / kStep, 0.4f);
    if (!Pointer::IsDown()) {
      dragged_ = false;
      if (std::abs(speed_) < 40) speed_ = 0;
      Release();
    }
  } else if (gliding_) {
    offset_ = Lerp(offset_, target_, glide_);
    if (std::abs(offset_ - target_) < 0.3f) offset_ = target_, gliding_ = false;
  } else if (offset_ < 0 || offset_ > range) {
    float edge = offset_ < 0 ? 0 : range;
    speed_ *= 0.7f;
    offset_ = Lerp(offset_ + speed_ * kStep, edge, 0.18f);
    if (std::abs(offset_ - edge) < 0.3f) offset_ = edge, speed_ = 0;
  } else if (speed_ != 0) {
    offset_ += speed_ * kStep;
    speed_ *= 0.95f;
    if (!bounces) offset_ = std::clamp(offset_, 0.f, range);
    if (std::abs(speed_) < 8) speed_ = 0;
  }
  Show();
  if (wasMoving && !IsMoving() && offset_ >= 0 && offset_ <= range) onRest.Fire();
}
