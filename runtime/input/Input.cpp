#include <SDL.h>

#include <any>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Object.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Widget.h"

namespace {

constexpr double kDoubleClick = 0.35;

struct PointerEvent {
  enum class Kind { Down, Move, Up, Scroll } kind;
  Vec2 pixel;
  float steps = 0;
};
std::vector<PointerEvent> pointerEvents;
Vec2 position, downAt;
float dragDistance = Pointer::kDragDistance;
bool down = false, dragging = false;
Ref<Widget> pressed, hovered, lastClicked;
double lastClick = -1;

struct KeyEvent {
  std::string key;
  bool press;
};
std::vector<KeyEvent> keyEvents;
std::string typing, typed;
std::set<std::string, std::less<>> held, justPressed, justReleased;

void Tell(const Ref<Widget>& widget, std::string_view message, const std::any& argument = {}) {
  if (widget) widget->Owner()->Send(message, argument);
}

void TellUpwards(Widget* widget, std::string_view message, const std::any& argument) {
  Ref<Object> object = widget ? widget->Owner() : nullptr;
  while (object && object->Send(message, argument) == 0) object = object ? object->Parent() : nullptr;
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
      dragging = false;
      downAt = event.pixel;
      pressed = SceneView::WidgetAt(event.pixel);
      Tell(pressed, "OnPress", true);
      break;
    case PointerEvent::Kind::Move:
      if (!down) break;
      if (!dragging && (event.pixel - downAt).Length() < dragDistance) break;
      if (!std::exchange(dragging, true)) before = downAt;
      if (pressed) {
        Vec2 delta = SceneView::ToWorld(event.pixel, pressed) - SceneView::ToWorld(before, pressed);
        TellUpwards(pressed, "OnDrag", delta);
      }
      break;
    case PointerEvent::Kind::Up: {
      if (!std::exchange(down, false)) break;
      Ref<Widget> target = std::exchange(pressed, nullptr);
      bool click = target && !std::exchange(dragging, false) &&
                   SceneView::WidgetAt(event.pixel) == target.Get();
      Tell(target, "OnPress", false);
      if (!click) break;
      bool twice = lastClicked.Get() == target.Get() && Time::RealNow() - lastClick < kDoubleClick;
      lastClicked = twice ? nullptr : target;
      lastClick = Time::RealNow();
      Tell(target, "OnClick");
      if (twice) Tell(target, "OnDoubleClick");
      break;
    }
    case PointerEvent::Kind::Scroll:
      TellUpwards(SceneView::WidgetAt(event.pixel), "OnScroll", event.steps);
      break;
  }
}

void HearAll() {
  for (const PointerEvent& event : std::exchange(pointerEvents, {})) Hear(event);
  // Things move under a pointer that rests.
  Hover(down && pressed ? pressed.Get() : SceneView::WidgetAt(position));

  justPressed.clear();
  justReleased.clear();
  typed = std::exchange(typing, {});
  for (const KeyEvent& event : std::exchange(keyEvents, {})) {
    (event.press ? justPressed : justReleased).insert(event.key);
    if (event.press) held.insert(event.key);
    else held.erase(event.key);
  }
}

const bool joined = (Frame::At(Frame::Phase::Input, HearAll), true);

}  // namespace

void Pointer::Down(Vec2 pixel) { pointerEvents.push_back({PointerEvent::Kind::Down, pixel}); }
void Pointer::Move(Vec2 pixel) { pointerEvents.push_back({PointerEvent::Kind::Move, pixel}); }
void Pointer::Up(Vec2 pixel) { pointerEvents.push_back({PointerEvent::Kind::Up, pixel}); }
void Pointer::Scroll(Vec2 pixel, float steps) {
  pointerEvents.push_back({PointerEvent::Kind::Scroll, pixel, steps});
}
Vec2 Pointer::Position() { return position; }
bool Pointer::IsDown() { return down; }
bool Pointer::IsDragging() { return dragging; }
Widget* Pointer::Pressed() { return pressed; }
Widget* Pointer::Hovered() { return hovered; }
void Pointer::SetDragDistance(float pixels) { dragDistance = pixels; }
float Pointer::ScreenDpi() {
  float dpi = 0;
  return SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0 ? dpi : 0;
}
void Pointer::StartDrag() { dragging = down; }
void Pointer::Cancel() {
  Tell(std::exchange(pressed, nullptr), "OnPress", false);
  dragging = false;
}

void Keys::Press(std::string_view key) { keyEvents.push_back({std::string(key), true}); }
void Keys::Release(std::string_view key) { keyEvents.push_back({std::string(key), false}); }
void Keys::Type(std::string_view text) { typing += text; }
bool Keys::WasPressed(std::string_view key) { return justPressed.contains(key); }
bool Keys::WasReleased(std::string_view key) { return justReleased.contains(key); }
bool Keys::IsHeld(std::string_view key) { return held.contains(key); }
const std::string& Keys::Typed() { return typed; }
