// Hold an object in its place or its direction while others move.
#include <algorithm>
#include <numbers>

#include "core/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

// Takes the turn in degrees about the world's axes and keeps the object where it is. The pose is
// built with the world scale, so the local scale is saved first and put back last; whatever the
// pose made of it doesn't pile up over the frames.
static void SetWorldTurn(Object* object, Vec3 turn) {
  Vec3 scale = object->Scale();
  object->SetWorldPose(Affine::Make(object->WorldPosition(), turn, object->WorldScale()));
  object->SetScale(scale);
}

// Trails behind the place where its parent would carry it.
class LagPosition : public Component {
 public:
  static void Describe(ClassTable<LagPosition>& t) { t.Field("speed", &LagPosition::speed); }
  Vec3 speed{10, 10, 10};  // how quickly it catches up, on each axis

  // Kept in the parent's space and read just once, before any late frame has written a lagging
  // place over it.
  void OnCreated() override { home_ = Owner()->Position(); }
  // Starts from home each time it is enabled, so it doesn't glide in from wherever it was switched
  // off.
  void OnEnabled() override { at_ = Home(); }
  void OnLateFrame() override {
    // The share of the remaining gap to close in this frame. At pace 10, a frame of 0.02 s closes
    // a fifth of it; one of 0.5 s would give 5 and overshoot, so the share stops at 1.
    auto part = [](float pace) { return std::min(1.f, pace * Time::Delta()); };
    at_ = at_ + (Home() - at_) * Vec3(part(speed.x), part(speed.y), part(speed.z));
    Owner()->SetWorldPosition(at_);
  }

 private:
  Vec3 Home() const { return Owner()->Parent() ? Owner()->Parent()->ToWorld(home_) : home_; }
  Vec3 home_, at_;
};
REGISTER_COMPONENT(LagPosition, Component)

// Lets several of them trail at different paces.
class RandomizeLagPosition : public Component {
 public:
  static void Describe(ClassTable<RandomizeLagPosition>& t) {
    t.Field("addRandomAmount", &RandomizeLagPosition::addRandomAmount);
  }
  Vec3 addRandomAmount{8, 8, 0};

  void OnStart() override {
    auto* follower = Get<LagPosition>();
    if (!follower) return;
    auto part = [] { return Random::Looks().Range(0, 1); };
    // Adds up to the given amount on each axis, with a draw for each. By default a speed of 10
    // becomes 10 to 18 on x and y and stays 10 on z.
    follower->speed = follower->speed + addRandomAmount * Vec3{part(), part(), part()};
  }
};
REGISTER_COMPONENT(RandomizeLagPosition, Component)

// Stays where it was made, on some axes.
class FreezeLocalPosition : public Component {
 public:
  static void Describe(ClassTable<FreezeLocalPosition>& t) {
    using Self = FreezeLocalPosition;
    t.Field("freezeX", &Self::freezeX)
        .Field("freezeY", &Self::freezeY)
        .Field("freezeZ", &Self::freezeZ);
  }
  bool freezeX = false, freezeY = false, freezeZ = false;

  // Relative to the parent, so a frozen object still travels with it.
  void OnCreated() override { kept_ = Owner()->Position(); }
  void OnLateFrame() override {
    Vec3 at = Owner()->Position();
    Vec3 wanted((freezeX ? kept_ : at).x, (freezeY ? kept_ : at).y, (freezeZ ? kept_ : at).z);
    if (wanted != at) Owner()->SetPosition(wanted);
  }

 private:
  Vec3 kept_;
};
REGISTER_COMPONENT(FreezeLocalPosition, Component)

// Keeps something upright, like the cabins of a big wheel.
class KeepWorldNormal : public Component {
 public:
  static void Describe(ClassTable<KeepWorldNormal>& t) {
    t.Field("target", &KeepWorldNormal::target);
  }
  Ref<Object> target;

  void OnLateFrame() override {
    if (target) SetWorldTurn(target, {});
  }
};
REGISTER_COMPONENT(KeepWorldNormal, Component)

// Turns about the vertical to face a camera.
class AlwaysAlignToCamera : public Component {
 public:
  static void Describe(ClassTable<AlwaysAlignToCamera>& t) {
    t.Field("camera", &AlwaysAlignToCamera::camera).Field("upwards", &AlwaysAlignToCamera::upwards);
    t.Field("alignToCameraPlane", &AlwaysAlignToCamera::alignToCameraPlane);
  }
  Ref<Object> camera;
  Vec3 upwards{0, 1, 0};
  bool alignToCameraPlane = false;

  // Needs a camera, which OnLateFrame checks first. The camera's own z axis turns all objects
  // alike; the line from the camera to the owner turns each by where it stands.
  Vec3 GetForward() const {
    return alignToCameraPlane ? camera->World().z
                              : Owner()->WorldPosition() - camera->WorldPosition();
  }
  void OnLateFrame() override {
    if (!camera) return;
    constexpr float kDegrees = 180 / std::numbers::pi_v<float>;
    Vec3 forward = GetForward();
    // The height in `forward` is left out, so a camera above or below doesn't tip the object. A
    // forward of (1, 0, 1) gives 45 degrees.
    float yaw = std::atan2(forward.x, forward.z);
    // Leans the object by the part of `upwards` that points sideways once the yaw is applied. The
    // default gives no roll; (1, 1, 0) at yaw 0 gives atan2(-1, 1), which is -45 degrees.
    float roll = std::atan2(upwards.z * std::sin(yaw) - upwards.x * std::cos(yaw), upwards.y);
    SetWorldTurn(Owner(), Vec3(0, yaw, roll) * kDegrees);
  }
};
REGISTER_COMPONENT(AlwaysAlignToCamera, Component)
