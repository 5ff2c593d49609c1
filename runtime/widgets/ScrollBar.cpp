#include "runtime/widgets/ScrollBar.h"

#include <algorithm>

#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ScrollBar, TapArea)

void ScrollBar::Describe(ClassTable<ScrollBar>& t) {
  t.Field("view", &ScrollBar::view).Field("thumb", &ScrollBar::thumb);
  t.Call("OnPress", &ScrollBar::OnPress).Call("OnDrag", &ScrollBar::OnDrag);
}

void ScrollBar::OnEnabled() {
  TapArea::OnEnabled();
  Object* below = Owner()->Child("Thumb");
  if (!thumb && below) thumb = below->Get<Sprite>();
}

float ScrollBar::ThumbLength() {
  Rect area = Area();
  float whole = std::max(area.width, area.height);
  float part = view->ViewLength() / std::max(1.f, view->Length());
  return std::clamp(whole * part, std::min(whole, 40.f), whole);
}

void ScrollBar::OnLateFrame() {
  if (!view || !thumb) return;
  float range = view->Range();
  for (Sprite* part : {Get<Sprite>(), thumb.Get()}) {
    if (part) part->SetAlpha(range > 0 ? 1.f : 0.f);
  }
  if (range <= 0) return;
  Rect area = Area();
  float part = std::clamp(view->Offset() / range, 0.f, 1.f), length = ThumbLength();
  Vec2 at = area.Centre();
  if (area.width > area.height) {
    thumb->size = {length, area.height};
    at.x = area.x + length / 2 + (area.width - length) * part;
  } else {
    thumb->size = {area.width, length};
    at.y = area.Top() - length / 2 - (area.height - length) * part;
  }
  thumb->Owner()->SetPosition(at);
}

void ScrollBar::Follow() {
  if (!view) return;
  Rect area = Area();
  Vec2 at = Owner()->ToLocal(SceneView::ToWorld(Pointer::Position(), this)).XY();
  bool lies = area.width > area.height;
  float along = lies ? at.x - area.x : area.Top() - at.y;
  float way = std::max(1.f, std::max(area.width, area.height) - ThumbLength());
  view->Jump((along - ThumbLength() / 2) / way * view->Range());
}
