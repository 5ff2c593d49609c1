#pragma once
// Keeps its object at a side or corner of what the window shows, whatever the window's shape, or of
// another widget:
//   <Pin side="TopRight" offset="-80 -70"/>
//   <Pin to="#Icon" side="TopRight"/>          a badge
//   <Pin fit="Cover"/>                         a background
#include "core/Enum.h"
#include "runtime/scene/Component.h"

class Camera;

NAMED_ENUM(Side, Centre, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, BottomLeft)

Vec2 PointAt(const Rect& box, Side side);

// How the object's widget is sized: Cover keeps its proportions and leaves nothing free, Inside
// keeps them and shows it all.
NAMED_ENUM(Fit, None, Cover, Inside, Width, Height, Stretch)

class Pin : public Component {
 public:
  static void Describe(ClassTable<Pin>& t);

  Side side = Side::Centre;
  Vec2 offset;
  Ref<Object> to;  // a widget; none: the window
  Fit fit = Fit::None;
  Vec2 margin;        // left free on both sides when fitted
  float above = 0.5;  // the share of what is too high for the window that lies above it
  bool safe = false;  // keeps clear of the screen's notches and round corners
  bool once = false;  // only when shown and when the window changes

  void Place();

  void OnEnabled() override;
  void OnStart() override { OnEnabled(); }  // all cameras are there
  void OnLateFrame() override;

 private:
  Rect Container() const;        // in the parent's space
  Vec2 FitTo(const Rect& room);  // its size then
  Ref<Camera> camera_;
  Vec2 window_;
};
