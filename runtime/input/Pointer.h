#pragma once
// The mouse or a finger. What lies topmost under it hears messages by name:
//   OnPress(bool)   pressed, and released wherever that happens
//   OnClick()       released over the same widget without a drag between
//   OnDoubleClick() the second click within a third of a second
//   OnHover(bool)   the pointer came or left
//   OnDrag(Vec2)    moved while pressed, in world units
//   OnScroll(Vec2)  the wheel, in steps to the right and up
// Drags and scrolls that an object has no operation for go to the next one above it. Where nobody
// takes the drag, a hand may slip, and the click still counts.
#include "runtime/math/Geometry.h"

class Widget;

namespace Pointer {
// From the window or a test; heard at the start of the next frame.
void Down(Vec2 pixel);
void Move(Vec2 pixel);
void Up(Vec2 pixel);
void Scroll(Vec2 pixel, Vec2 steps);

Vec2 Position();    // in pixels of the window
bool IsDown();      // a press lasts for a frame at least, and so does the time until the next
bool IsDragging();  // no click will follow
bool IsClicking();  // what happens now is what a click does
// What a click does only later, as a server must be asked first, is still the click's, unless the
// player has clicked again since:
//
//   [click = Pointer::ClickUnderWay()] {
//     Pointer::GoOnWith going(click);
int ClickUnderWay();  // 0 when there is none
class GoOnWith {
 public:
  explicit GoOnWith(int click);
  ~GoOnWith();
  GoOnWith(const GoOnWith&) = delete;

 private:
  const bool before_;
};
Widget* Pressed();
Widget* Hovered();
inline constexpr float kDragDistance = 12;  // pixels, unless set
void SetDragDistance(float pixels);
float ScreenDpi();  // 0 when it isn't known
// The press under way is a drag from here on: no click will follow.
void StartDrag();
// To be called in OnDrag or OnScroll by a component that doesn't want it: the next above is asked.
void PassOn();
}  // namespace Pointer
