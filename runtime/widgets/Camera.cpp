/*
 * Decides which camera is responsible for an object, and takes points from one camera to another
 * by way of the window's pixels. Views are built anew at each call, so a moved or zoomed camera
 * counts at once.
 */
#include "runtime/widgets/Camera.h"

#include <algorithm>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(Camera, Component)

void Camera::Describe(ClassTable<Camera>& t) {
  t.Field("layers", &Camera::layers).Field("depth", &Camera::depth);
  t.Field("fromHereUp", &Camera::fromHereUp);
  t.Field("viewport", &Camera::viewport).Field("zoom", &Camera::zoom);
  t.Field("background", &Camera::background);
}

bool Camera::Sees(Layer layer) const {
  return layers.empty() || std::find(layers.begin(), layers.end(), layer) != layers.end();
}

View Camera::CurrentView() const {
  return {SceneView::Size(), viewport, Owner()->WorldPosition().XY(), zoom};
}

// A null camera stands for the plain view, on either side. Only x and y are converted; z passes
// through.
Vec3 Camera::Convert(Vec3 world, const Camera* from, const Camera* to) {
  View plain{SceneView::Size()};
  Vec2 pixel = (from ? from->CurrentView() : plain).ToWindow(world.XY());
  return {(to ? to->CurrentView() : plain).ToWorld(pixel), world.z};
}

Camera* Camera::For(const Object* object) {
  Camera* best = nullptr;
  for (Camera* camera : Scenes::FindAll<Camera>()) {
    // At equal depth the one found later wins.
    if (camera->IsEnabled() && camera->Sees(object->Layer()) &&
        (!best || camera->depth >= best->depth)) {
      best = camera;
    }
  }
  return best;
}
