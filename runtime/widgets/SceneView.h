#pragma once
// Puts the loaded scenes onto a screen, and finds what lies under the pointer: both walk the
// widgets in the same order.
#include <optional>

#include "runtime/draw/View.h"
#include "runtime/scene/Ref.h"

class Camera;
class Object;
class Screen;
class Widget;

namespace SceneView {
// The window's size in pixels; components that watch it hear of a change.
Vec2 Size();
void SetSize(Vec2 pixels);
Rect Visible();  // the part of the world that the main view shows, at least 1920x1080
// The part of the window, from its lower left, that no notch or round corner hides.
Rect SafePart();

int DepthOf(const Object* object);  // of its panel and those above, together
void Draw(Screen& screen);
// What the pointer would meet, topmost first.
Widget* WidgetAt(Vec2 pixel);
// The pixel where a finger would tap it; none when something else lies on top.
std::optional<Vec2> PlaceToTap(Object* object);
// Where a widget's camera shows a place of the world, and back.
Vec2 ToWindow(Vec3 world, const Widget* widget);
Vec2 ToWorld(Vec2 pixel, const Widget* widget);
}  // namespace SceneView
