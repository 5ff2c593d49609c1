// Turn, swing or hold an object in every frame.

#include "core/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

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
