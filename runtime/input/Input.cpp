#include <SDL.h>

#include <algorithm>
#include <any>
#include <set>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Object.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/TextInput.h"
#include "runtime/widgets/Widget.h"

namespace {

constexpr double kDoubleClick = 0.35;

struct PointerEvent {
  enum class Kind { Down, Move, Up, Scroll } kind;
  Vec2 pixel, steps;
};
Vec2 position, downAt;
float dragDistance = Pointer::kDragDistance;
bool down = false, slipped = false, dragging = false, passedOn = false, clicking = false;
int clicks = 0;
Ref<Widget> pressed, hovered, lastClicked;
Ref<Object> dragged;  // what took the drag under way
double lastClick = -1;

struct KeyEvent {
  enum class Kind { Press, Release, Text, Composing } kind;
  KeyStroke stroke;  // with a text, that is its key
};
std::set<std::string, std::less<>> held, justPressed, justReleased;

using Event = std::variant<PointerEvent, KeyEvent>;
std::vector<Event> events;  // to be heard, as the player's hands made them
bool isDropped = false;     // the press under way

void Tell(const Ref<Widget>& widget, std::string_view message, const std::any& argument = {}) {
  if (widget) widget->Owner()->Send(message, argument);
}

// Returns the object that took it.
Ref<Object> TellUpwards(Widget* widget, std::string_view message, Vec2 argument) {
  Ref<Object> object = widget ? widget->Owner() : nullptr;
  while (object) {
    passedOn = false;
    if (object->Send(message, argument) > 0 && !passedOn) break;
    object = object ? object->Parent() : nullptr;
  }
  return object;
}

void Hover(Widget* widget) {
  if (hovered.Get() == widget) return;
  Ref<Widget> next = widget;
  Tell(std::exchange(hovered, nullptr), "OnHover", false);
  hovered = next;
  Tell(hovered, "OnHover", true);
}

void Hear(const PointerEvent& event) {
  Vec2 before = std::exchange(position, event.pixel);
  switch (event.kind) {
    case PointerEvent::Kind::Down:
      down = true;
      slipped = dragging = false;
      dragged = nullptr;
      downAt = event.pixel;
      pressed = SceneView::WidgetAt(event.pixel);
      if (TextInput* field = TextInput::Focused(); field && field != pressed.Get()) field->Blur();
      Tell(pressed, "OnPress", true);
      break;
    case PointerEvent::Kind::Move: {
      if (!down || !pressed) break;
      if (!slipped && !dragging && (event.pixel - downAt).Length() < dragDistance) break;
      if (!std::exchange(slipped, true)) before = downAt;
      Vec2 by = SceneView::ToWorld(event.pixel, pressed) - SceneView::ToWorld(before, pressed);
      if (dragged) {
        dragged->Send("OnDrag", by);
      } else {
        dragged = TellUpwards(pressed, "OnDrag", by);
      }
      if (dragged) dragging = true;  // else the hand has merely slipped
      break;
    }
    case PointerEvent::Kind::Up: {
      if (!std::exchange(down, false)) break;
      bool click = !std::exchange(dragging, false) && pressed &&
                   SceneView::WidgetAt(event.pixel) == pressed.Get();
      Ref<Widget> target = std::exchange(pressed, nullptr);
      Tell(target, "OnPress", false);
      if (!click) break;
      bool twice = lastClicked.Get() == target.Get() && Time::RealNow() - lastClick < kDoubleClick;
      lastClicked = twice ? nullptr : target;
      lastClick = Time::RealNow();
      ++clicks;
      clicking = true;
      Tell(target, "OnClick");
      clicking = false;
      if (twice) Tell(target, "OnDoubleClick");
      break;
    }
    case PointerEvent::Kind::Scroll:
      TellUpwards(SceneView::WidgetAt(event.pixel), "OnScroll", event.steps);
      break;
  }
}

// These turn the wheel over the middle of the window, where lists lie.
void ScrollBy(std::string_view key) {
  constexpr struct {
    std::string_view key;
    Vec2 steps;
  } kKeys[] = {{"Left", {-1, 0}}, {"Right", {1, 0}},  {"Up", {0, 1}},
               {"Down", {0, -1}}, {"PageUp", {0, 4}}, {"PageDown", {0, -4}}};
  for (const auto& known : kKeys) {
    if (key != known.key) continue;
    TellUpwards(SceneView::WidgetAt(SceneView::Size() / 2), "OnScroll", known.steps);
  }
}

void Hear(const KeyEvent& event) {
  const KeyStroke& stroke = event.stroke;
  TextInput* field = TextInput::Focused();
  switch (event.kind) {
    case KeyEvent::Kind::Press:
      held.insert(stroke.key);
      if (field && field->TakeKey(stroke)) break;
      if (!stroke.repeated) justPressed.insert(stroke.key);
      ScrollBy(stroke.key);
      break;
    case KeyEvent::Kind::Release:
      held.erase(stroke.key);
      justReleased.insert(stroke.key);
      break;
    case KeyEvent::Kind::Text:
      if (field) field->Write(stroke.key);
      break;
    case KeyEvent::Kind::Composing:
      if (field) field->Compose(stroke.key);
      break;
  }
}

bool IsPressOrRelease(const Event& event) {
  const auto* pointer = std::get_if<PointerEvent>(&event);
  return pointer &&
         (pointer->kind == PointerEvent::Kind::Down || pointer->kind == PointerEvent::Kind::Up);
}

// However quick the taps, the finger is down for a frame and up for one, so that code which looks
// once a frame sees both. What was done after them waits, too.
std::vector<Event> EventsOfThisFrame() {
  auto end = std::ranges::find_if(events, IsPressOrRelease);
  if (end != events.end()) end = std::find_if(end + 1, events.end(), IsPressOrRelease);
  std::vector<Event> heard(events.begin(), end);
  events.erase(events.begin(), end);
  return heard;
}

void HearAll() {
  justPressed.clear();
  justReleased.clear();
  const std::vector<Event> heard = EventsOfThisFrame();
  for (const Event& event : heard) {
    std::visit([](const auto& one) { Hear(one); }, event);
  }
  // Things move under a pointer that rests, too; to look for them in each frame costs too much.
  constexpr int kLookEvery = 4;
  if (!heard.empty() || Time::Frame() % kLookEvery == 0) {
    Widget* under = SceneView::WidgetAt(position);
    // What is pressed keeps it, until the hand slips off.
    if (down && pressed && (!slipped || dragging)) under = pressed;
    Hover(down && pressed && under != pressed.Get() ? nullptr : under);
  }
}

const bool joined = (Frame::At(Frame::Phase::Input, HearAll), true);

}  // namespace

// An autoclicker is quicker than the frames: what waits would go on long after it has ended.
void Pointer::Down(Vec2 pixel) {
  constexpr int kMostClicks = 12;
  isDropped = std::ranges::count_if(events, IsPressOrRelease) >= 2 * kMostClicks;
  if (!isDropped) events.push_back(PointerEvent{PointerEvent::Kind::Down, pixel});
}
void Pointer::Move(Vec2 pixel) { events.push_back(PointerEvent{PointerEvent::Kind::Move, pixel}); }
void Pointer::Up(Vec2 pixel) {
  if (!std::exchange(isDropped, false)) {
    events.push_back(PointerEvent{PointerEvent::Kind::Up, pixel});
  }
}
void Pointer::Scroll(Vec2 pixel, Vec2 steps) {
  events.push_back(PointerEvent{PointerEvent::Kind::Scroll, pixel, steps});
}
Vec2 Pointer::Position() { return position; }
bool Pointer::IsDown() { return down; }
bool Pointer::IsDragging() { return dragging; }
bool Pointer::IsClicking() { return clicking; }
int Pointer::ClickUnderWay() { return clicking ? clicks : 0; }
Pointer::GoOnWith::GoOnWith(int click) : before_(clicking) {
  clicking |= click > 0 && click == clicks;
}
Pointer::GoOnWith::~GoOnWith() { clicking = before_; }
Widget* Pointer::Pressed() { return pressed; }
Widget* Pointer::Hovered() { return hovered; }
void Pointer::SetDragDistance(float pixels) { dragDistance = pixels; }
float Pointer::ScreenDpi() {
  float dpi = 0;
  return SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0 ? dpi : 0;
}
void Pointer::StartDrag() { dragging = down; }
void Pointer::PassOn() { passedOn = true; }

void Keys::Press(const KeyStroke& stroke) {
  events.push_back(KeyEvent{KeyEvent::Kind::Press, stroke});
}
void Keys::Release(std::string_view key) {
  events.push_back(KeyEvent{KeyEvent::Kind::Release, {std::string(key)}});
}
void Keys::Type(std::string_view text) {
  events.push_back(KeyEvent{KeyEvent::Kind::Text, {std::string(text)}});
}
void Keys::Compose(std::string_view text) {
  events.push_back(KeyEvent{KeyEvent::Kind::Composing, {std::string(text)}});
}
bool Keys::WasPressed(std::string_view key) { return justPressed.contains(key); }
bool Keys::AnyWasPressed() { return !justPressed.empty(); }
bool Keys::WasReleased(std::string_view key) { return justReleased.contains(key); }
bool Keys::IsHeld(std::string_view key) { return held.contains(key); }
