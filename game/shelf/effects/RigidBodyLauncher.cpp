// Throws a stream of whole objects, where particles would be too plain. Forces are speeds, in
// units a second; torques are degrees a second.
#include <algorithm>
#include <string>

#include "core/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"

// Flies, falls and tumbles.
class ThrownBody : public Component {
 public:
  static void Describe(ClassTable<ThrownBody>& t) { t.Field("gravity", &ThrownBody::gravity); }
  // Templates can set gravity only; velocity and spin come from the launcher in code.
  Vec3 gravity{0, -1800, 0}, velocity, spin;

  void OnFrame() override {
    // Speed changes before the position does. From rest, a frame of 0.1 seconds gives a speed of
    // -180 and a move of -18 at once.
    velocity = velocity + gravity * Time::Delta();
    Owner()->SetPosition(Owner()->Position() + velocity * Time::Delta());
    Owner()->SetTurn(Owner()->Turn() + spin * Time::Delta());
  }
};
REGISTER_COMPONENT(ThrownBody, Component)

class RigidBodyLauncher : public Component {
 public:
  static void Describe(ClassTable<RigidBodyLauncher>& t) {
    using L = RigidBodyLauncher;
    t.Field("body", &L::body, "template")
        .Field("playOnAwake", &L::playOnAwake)
        .Field("loop", &L::loop);
    t.Field("duration", &L::duration).Field("delay", &L::delay);
    t.Field("emission", &L::emission).Field("lifeTime", &L::lifeTime);
    t.Field("initialForce", &L::initialForce).Field("launchAreaExtends", &L::launchAreaExtends);
    t.Field("startRotation1", &L::startRotation1).Field("startRotation2", &L::startRotation2);
    t.Field("torqueRange1", &L::torqueRange1).Field("torqueRange2", &L::torqueRange2);
    t.Field("randomDirection", &L::randomDirection).Field("randomForce", &L::randomForce);
    t.Call("Play", &L::Play)
        .Call("Stop", &L::Stop)
        .Call("Reset", &L::Reset)
        .Call("Launch", &L::Launch);
  }

  std::string body;
  bool playOnAwake = false, loop = false;
  float duration = 5, delay = 0;
  float emission = 75, lifeTime = 2;  // so many in that time
  Vec3 initialForce{0, 1, 0}, launchAreaExtends;
  Vec3 startRotation1, startRotation2, torqueRange1, torqueRange2;
  bool randomDirection = false;
  Vec3 randomForce;

  // Only sets the flag. The counters are ready because creating, disabling and stopping all reset
  // them.
  void Play() { isPlaying_ = true; }
  void Stop() {
    isPlaying_ = false;
    Reset();
  }
  void Reset() {
    // With nothing left to wait, the first body comes as soon as the delay is over.
    rate_ = 0;
    mDuration_ = duration;
    mDelay_ = delay;
  }

  void Launch() {
    Object* made = Template::Make(body, Owner());
    if (!made) return;
    made->SetTurn(Between(startRotation1, startRotation2));
    // The extents reach both ways from the middle: 100 gives places from -100 to 100 on that axis.
    made->SetPosition(Between(launchAreaExtends, launchAreaExtends * -1));
    // Each body's end is settled at its launch, so Stop doesn't remove those in flight.
    made->Destroy(lifeTime);
    // A template may bring its own ThrownBody with another gravity; otherwise the default one is
    // added.
    ThrownBody* thrown = made->GetOrAdd<ThrownBody>();
    thrown->velocity =
        initialForce + (randomDirection ? Between(randomForce * -1, randomForce) : Vec3());
    thrown->spin = Between(torqueRange1, torqueRange2);
  }

  // Shares the reset with disabling, so a launcher that is enabled again starts afresh, and
  // playOnAwake counts each time.
  void OnCreated() override { OnDisabled(); }
  void OnDisabled() override {
    Reset();
    isPlaying_ = playOnAwake;
  }
  void OnFrame() override {
    if (!isPlaying_ || (mDelay_ -= Time::Delta()) > 0) return;
    // Stop resets rate_ to 0, so the next line lets one more body through. With loop the duration
    // isn't counted at all.
    if (!loop && (mDuration_ -= Time::Delta()) <= 0) Stop();  // with a last one
    if ((rate_ -= Time::Delta()) > 0) return;
    // The defaults give 2 / 75, about 0.027 seconds. At most one body leaves per frame and the
    // overshoot is dropped, so at 60 frames a second one leaves every second frame, 30 a second.
    // An emission of 0 gives a single body, then none until a reset.
    rate_ = emission > 0 ? std::max(0.f, lifeTime / emission) : INFINITY;
    Launch();
  }

 private:
  // Each axis is drawn by itself, so results fill the box between the two corners, not just the
  // line from one to the other.
  static Vec3 Between(Vec3 a, Vec3 b) {
    Random& random = Random::Looks();
    return {random.Range(a.x, b.x), random.Range(a.y, b.y), random.Range(a.z, b.z)};
  }

  bool isPlaying_ = false;
  float mDuration_ = 0, mDelay_ = 0, rate_ = 0;  // seconds left
};
REGISTER_COMPONENT(RigidBodyLauncher, Component)
