/*
 * Turns the pointer's messages into clicks, holds and a springy look. OnPress and OnHover note
 * flags, which IsPressed, Spring and ShowState read. In each frame OnFrame takes the button's own
 * stretch off the moved object, others may then scale it, and OnLateFrame puts the stretch back
 * on, places icon and label, shows the state and fires onHold. A hold sets held_, which swallows
 * the click that follows. Holds and rests are measured in real time.
 */
#include "runtime/widgets/Button.h"

#include <cmath>

#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(Button, TapArea)

void Button::Describe(ClassTable<Button>& t) {
  t.Field("onClick", &Button::onClick).Field("onPress", &Button::onPress);
  t.Field("onRelease", &Button::onRelease).Field("onHold", &Button::onHold);
  t.Field("text", &Button::Text, &Button::SetText).Field("icon", &Button::Icon, &Button::SetIcon);
  t.Field("sound", &Button::sound, "sound").Field("usable", &Button::IsUsable, &Button::SetUsable);
  t.Field("holdAfter", &Button::holdAfter).Field("holdEvery", &Button::holdEvery);
  t.Field("restAfter", &Button::restAfter).Field("moves", &Button::moves);
  t.Field("hoverScale", &Button::hoverScale).Field("pressScale", &Button::pressScale);
  t.Field("pressTint", &Button::pressTint).Field("offTint", &Button::offTint);
  t.Field("hoverSprite", &Button::hoverSprite).Field("pressSprite", &Button::pressSprite);
  t.Field("offSprite", &Button::offSprite);
  t.Call("OnClick", &Button::OnClick).Call("OnPress", &Button::OnPress);
  t.Call("OnHover", &Button::OnHover).Call("SetUsable", &Button::SetUsable);
  t.Call("Click", &Button::Click).Call("SetText", &Button::SetText);
}

namespace {

// Normal is 0, the value that state_ starts with, so ShowState changes nothing on a button that
// begins normal.
enum State { Normal, Hovered, Pressed, Off };

template <class T>
T* Part(const Object* button, const char* name) {
  Object* child = button->Child(name);
  return child ? child->Get<T>() : nullptr;
}

}  // namespace

static Label* TextOf(const Object* button) {
  Label* inside = Part<Label>(button, "Label");
  return inside ? inside : Part<Label>(button, "Text");
}
std::string Button::Text() const {
  Label* label = TextOf(Owner());
  return label ? label->Text() : "";
}
void Button::SetText(const std::string& text) {
  if (Label* label = TextOf(Owner())) label->SetText(text);
}

std::string Button::Icon() const {
  Sprite* icon = Part<Sprite>(Owner(), "Icon");
  return icon ? icon->Picture() : "";
}
void Button::SetIcon(const std::string& picture) {
  if (Sprite* icon = Part<Sprite>(Owner(), "Icon")) icon->SetPicture(picture);
}

// Lays icon and text side by side, as one group around the middle. A label without an icon is
// sized but not moved.
void Button::PlaceFace() {
  if (!label_ && !icon_) return;
  Rect area = Area();
  Vec2 room{area.width, area.height};
  bool hasIcon = icon_ && icon_->Shown();
  float textWidth = label_ ? label_->NaturalSize().x : 0;
  // Beside an icon the text's width counts too, since both have to move when it changes.
  if (room == facePlacedFor_ && (!hasIcon || textWidth == faceWidth_)) return;
  facePlacedFor_ = room;

  float iconWidth = 0, gap = 0;
  if (hasIcon) {
    Vec2 natural = icon_->Shown().Size();
    icon_->size = natural * (room.y * 0.52f / std::max(1.f, natural.y));
    iconWidth = icon_->size.x;
  }
  if (label_) {
    if (iconWidth > 0 && textWidth > 0) gap = room.y * 0.1f;
    // In a room of 300 by 100 with a square icon, the icon is 52 wide and the gap 10, which leaves
    // 300 - 44 - 52 - 10 = 194.
    label_->size = {std::max(1.f, room.x - room.y * 0.44f - iconWidth - gap), room.y * 0.44f};
    // Measured again, as the new size may have changed how the label sets its text.
    textWidth = faceWidth_ = label_->NaturalSize().x;
  }
  if (!hasIcon) return;
  // With a text 100 wide that group measures 162: around 0 it starts at -81, the icon stands at
  // -55 and the text at 31.
  float left = area.Centre().x - (iconWidth + gap + textWidth) / 2;
  icon_->Owner()->SetPosition(Vec2{left + iconWidth / 2, area.Centre().y});
  if (label_)
    label_->Owner()->SetPosition(
        Vec2{left + iconWidth + gap + textWidth / 2, label_->Owner()->Position().y});
}

bool Button::IsPressed() const { return pressed_ && hovered_ && !Pointer::IsDragging(); }

void Button::SetUsable(bool usable) {
  usable_ = usable;
  // The release of this press is ignored later, so onRelease doesn't fire for it.
  if (!usable) pressed_ = false;
  if (IsEnabled()) ShowState();
}

void Button::Click() {
  if (IsEnabled()) OnClick();
}

void Button::OnClick() {
  // The exchange also clears the mark, so that a hold costs one click and no more.
  if (!usable_ || !IsEnabled() || std::exchange(held_, false)) return;
  if (Time::RealNow() < restUntil_) return;
  restUntil_ = Time::RealNow() + restAfter;
  if (!sound.empty()) Sound::Play(sound);
  Ref<Button> self = this;  // a handler may end it
  Act();
  if (self) onClick.Fire();
}

void Button::OnPress(bool pressed) {
  if (!usable_ || !IsEnabled() || pressed == pressed_) return;
  pressed_ = pressed;
  // Forgets an earlier hold whose click never came, as when the finger slid off.
  if (pressed) held_ = false, holdAt_ = Time::RealNow() + holdAfter;
  (pressed ? onPress : onRelease).Fire();
}

void Button::OnEnabled() {
  TapArea::OnEnabled();
  stretch_ = 1, speed_ = 0;
  rest_ = shown_ = Moved()->Scale();
  label_ = Part<Label>(Owner(), "Label");
  icon_ = Part<Sprite>(Owner(), "Icon");
  PlaceFace();
  ShowState();
}

void Button::OnDisabled() {
  pressed_ = hovered_ = false;
  // If someone else has scaled it since, their scale stands.
  if (Moved()->Scale() == shown_) Moved()->SetScale(rest_);
  ShowState();
}

void Button::OnLateFrame() {
  Spring();
  PlaceFace();
  ShowState();
  // Without a handler held_ stays false, and a long press still clicks. With holdAfter 0.5 and
  // holdEvery 0.1 it fires after half a second, then about every tenth.
  if (!IsPressed() || onHold.Empty() || Time::RealNow() < holdAt_) return;
  if (held_ && holdEvery <= 0) return;
  held_ = true;
  holdAt_ = Time::RealNow() + holdEvery;
  onHold.Fire();
}

// Others may size it too: a window that pops up, a tween that pulses. Its own stretch is taken off
// before they move and comes on top again after them.
void Button::OnFrame() {
  // A scale other than shown_ was set by someone else: it stays, and Spring takes it as the new
  // rest.
  if (stretch_ != 1 && Moved()->Scale() == shown_) Moved()->SetScale(rest_);
}

// A damped spring. Its friction is below 53, twice the root of the stiffness, from where on it
// would no longer swing, so it overshoots a little before it settles.
void Button::Spring() {
  constexpr float kStiffness = 700, kFriction = 24;
  float target = !usable_ ? 1 : IsPressed() ? pressScale : hovered_ ? hoverScale : 1;
  if (stretch_ == 1 && speed_ == 0 && target == 1) return;
  speed_ += ((target - stretch_) * kStiffness - speed_ * kFriction) * Time::kStep;
  stretch_ += speed_ * Time::kStep;
  // Ends exactly on the target; otherwise the test for rest above would hardly ever hold.
  if (std::abs(stretch_ - target) < 0.001f && std::abs(speed_) < 0.02f) {
    stretch_ = target, speed_ = 0;
  }
  // What others made of it since OnFrame: 1.1 with a stretch of 0.92 shows as 1.012, and the next
  // OnFrame brings back 1.1.
  rest_ = Moved()->Scale();
  shown_ = {rest_.x * stretch_, rest_.y * stretch_, rest_.z};
  Moved()->SetScale(shown_);
}

void Button::ShowState() {
  int state = !usable_ ? Off : IsPressed() ? Pressed : hovered_ ? Hovered : Normal;
  if (state == state_) return;
  state_ = state;
  const Colour& tint = state == Off ? offTint : state == Pressed ? pressTint : Colour();
  Panel* panel = Moved()->Get<Panel>();
  // A panel is added only once a tint is needed. Its alpha is kept, for whoever fades it.
  if (!panel && tint != Colour()) panel = Moved()->Add<Panel>();
  if (panel) panel->tint = tint.WithAlpha(panel->tint.a);
  if (Object* gleam = Owner()->Child("Gleam"); gleam && (state == Off || gleam->Get<Panel>())) {
    gleam->GetOrAdd<Panel>()->SetAlpha(state == Off ? 0 : 1);
  }

  const std::string& other = state == Off       ? offSprite
                             : state == Pressed ? pressSprite
                             : state == Hovered ? hoverSprite
                                                : normalSprite_;
  Sprite* sprite = Moved()->Get<Sprite>();
  if (!sprite || (other.empty() && normalSprite_.empty())) return;
  // Noted just before another sprite first replaces it; states without a sprite of their own fall
  // back to it.
  if (normalSprite_.empty()) normalSprite_ = sprite->SpriteName();
  sprite->SetSprite(other.empty() ? normalSprite_ : other);
}
