// Turn, swing or hold an object in every frame.
#include <algorithm>
#include <numbers>

#include "core/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

static void SetWorldTurn(Object* object, Vec3 turn) {
  Vec3 scale = object->Scale();
  object->SetWorldPose(Affine::Make(object->WorldPosition(), turn, object->WorldScale()));
  object->SetScale(scale);
}

NAMED_ENUM(RotateAlong, X, Y, Z)

class rotate : public Component {
 public:
  static void Describe(ClassTable<rotate>& t) {
    t.Field("rs", &rotate::rs).Field("rotateSpeed", &rotate::rotateSpeed);
  }
  RotateAlong rs = RotateAlong::Z;
  float rotateSpeed = 1;  // degrees a second

  void OnFrame() override {
    Vec3 turn = Owner()->Turn();
    float& angle = rs == RotateAlong::X ? turn.x : rs == RotateAlong::Y ? turn.y : turn.z;
    angle = std::fmod(angle + rotateSpeed * Time::Delta(), 360.f);
    Owner()->SetTurn(turn);
  }
};
REGISTER_COMPONENT(rotate, Component)

// To and fro between two turns, at an even pace and by the shorter way.
class sway : public Component {
 public:
  static void Describe(ClassTable<sway>& t) {
    t.Field("speed", &sway::speed).Field("left", &sway::left).Field("right", &sway::right);
    t.Field("randomizeSeedAndDirection", &sway::randomizeSeedAndDirection);
    t.Field("randomSpeed", &sway::randomSpeed).Field("playReverse", &sway::playReverse);
  }
  float speed = 1;  // degrees a second
  Vec3 left, right;
  bool randomizeSeedAndDirection = false;  // either of the two goes to the other side
  Vec2 randomSpeed{0.5f, 2};
  bool playReverse = false;  // on its way to `left`

  void OnStart() override {
    if (!randomizeSeedAndDirection) return;
    Vec3& mirrored = Random::Looks().Next(2) == 0 ? left : right;
    mirrored = mirrored * -1;
    speed = Random::Looks().Range(randomSpeed.x, randomSpeed.y);
  }
  void OnFrame() override {
    Vec3 target = playReverse ? left : right, way = target - Owner()->Turn();
    for (float* angle : {&way.x, &way.y, &way.z}) *angle = std::remainder(*angle, 360.f);
    float step = speed * Time::Delta();
    bool arrives = way.Length() <= step + 1e-3f;
    Owner()->SetTurn(arrives ? target : Owner()->Turn() + way * (step / way.Length()));
    playReverse ^= arrives;
  }
};
REGISTER_COMPONENT(sway, Component)

// Trails behind the place where its parent would carry it.
class LagPosition : public Component {
 public:
  static void Describe(ClassTable<LagPosition>& t) { t.Field("speed", &LagPosition::speed); }
  Vec3 speed{10, 10, 10};  // how quickly it catches up, on each axis

  void OnCreated() override { home_ = Owner()->Position(); }
  void OnEnabled() override { at_ = Home(); }
  void OnLateFrame() override {
    auto part = [](float pace) { return std::min(1.f, pace * Time::Delta()); };
    at_ = at_ + (Home() - at_) * Vec3(part(speed.x), part(speed.y), part(speed.z));
    Owner()->SetWorldPosition(at_);
  }

 private:
  Vec3 Home() const { return Owner()->Parent() ? Owner()->Parent()->ToWorld(home_) : home_; }
  Vec3 home_, at_;
};
REGISTER_COMPONENT(LagPosition, Component)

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
    follower->speed = follower->speed + addRandomAmount * Vec3{part(), part(), part()};
  }
};
REGISTER_COMPONENT(RandomizeLagPosition, Component)

class FreezeLocalPosition : public Component {
 public:
  static void Describe(ClassTable<FreezeLocalPosition>& t) {
    using Self = FreezeLocalPosition;
    t.Field("freezeX", &Self::freezeX)
        .Field("freezeY", &Self::freezeY)
        .Field("freezeZ", &Self::freezeZ);
  }
  bool freezeX = false, freezeY = false, freezeZ = false;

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

// Keeps something upright, as the cabins of a big wheel.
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

  Vec3 GetForward() const {
    return alignToCameraPlane ? camera->World().z
                              : Owner()->WorldPosition() - camera->WorldPosition();
  }
  void OnLateFrame() override {
    if (!camera) return;
    constexpr float kDegrees = 180 / std::numbers::pi_v<float>;
    Vec3 forward = GetForward();
    float yaw = std::atan2(forward.x, forward.z);
    float roll = std::atan2(upwards.z * std::sin(yaw) - upwards.x * std::cos(yaw), upwards.y);
    SetWorldTurn(Owner(), Vec3(0, yaw, roll) * kDegrees);
  }
};
REGISTER_COMPONENT(AlwaysAlignToCamera, Component)
