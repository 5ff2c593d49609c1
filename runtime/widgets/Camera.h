#pragma once
// Shows the layers that it sees in its part of the window. Cameras draw in the order of their
// depth. Without one, everything shows as through a camera in the middle of the world.
#include <string>
#include <vector>

#include "runtime/draw/View.h"
#include "runtime/scene/Component.h"

class Camera : public Component {
 public:
  static void Describe(ClassTable<Camera>& t);

  std::vector<Layer> layers;  // none: all
  float depth = 0;
  Rect viewport{0, 0, 1, 1};  // of the window, from its lower left
  float zoom = 1;
  Colour background{0, 0, 0, 0};  // fills its part of the window first
  // Shows only what lies at its own object's panel depth or above, and takes that over from the
  // cameras below: a window that fills the screen, with all that may come up before it.
  bool fromHereUp = false;

  bool Sees(Layer layer) const;
  View CurrentView() const;
  // Through the window: where this camera's point lies for another one.
  Vec2 ToWindow(Vec3 world) const { return CurrentView().ToWindow(world.XY()); }
  Vec3 ToWorld(Vec2 pixel) const { return CurrentView().ToWorld(pixel); }
  static Vec3 Convert(Vec3 world, const Camera* from, const Camera* to);
  static Camera* For(const Object* object);  // the topmost that sees the object's layer
};
