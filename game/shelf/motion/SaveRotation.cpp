/*
 * Turns an object by a damped spring and stores the index of the current level. RotateHinge only
 * sets up the joint, whose OnFrame then does the turning frame by frame. Save runs when called by
 * name, and its second name is the notice that OnCreated observes.
 */
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"

// Lets its object swing about its place, drawn to an angle by a spring.
class HingeJoint : public Component {
 public:
  static void Describe(ClassTable<HingeJoint>& t) {
    t.Field("useSpring", &HingeJoint::useSpring).Field("spring", &HingeJoint::spring);
    t.Field("damper", &HingeJoint::damper).Field("targetPosition", &HingeJoint::targetPosition);
  }
  bool useSpring = false;
  float spring = 0, damper = 2, targetPosition = 0;

  void OnFrame() override {
    // With spring 10, target 30 and angle 20 the pull is 10 * (30 - 20) = 100. Without the spring
    // it is 0, and the object coasts until the damper has slowed it.
    float angle = Owner()->Turn().z, pull = useSpring ? spring * (targetPosition - angle) : 0;
    // Dividing by the damping keeps a long frame from turning the speed round: without a pull, a
    // speed of 30 and damper 2 over half a second give 30 / (1 + 1) = 15.
    speed_ = (speed_ + pull * Time::Delta()) / (1 + damper * Time::Delta());
    Owner()->SetTurn(angle + speed_ * Time::Delta());
  }

 private:
  float speed_ = 0;
};
REGISTER_COMPONENT(HingeJoint, Component)

// For a lobby that turns: remembers which machine the player left it for.
class SaveRotation : public Component {
 public:
  static void Describe(ClassTable<SaveRotation>& t) {
    t.Field("hinge", &SaveRotation::hinge).Field("springForce", &SaveRotation::springForce);
    t.Field("uniqueKey", &SaveRotation::uniqueKey).Call("RotateHinge", &SaveRotation::RotateHinge);
    t.Call("Save", &SaveRotation::Save).Call(kLevelLoadingSoon, &SaveRotation::Save);
  }
  Ref<HingeJoint> hinge;
  float springForce = 10;
  std::string uniqueKey = "levelIndex";

  // The answer is -1 while nothing is stored under the key.
  int SavedIndex() const { return Preferences::GetInt(uniqueKey, -1); }
  void Save() {
    Preferences::Set(uniqueKey,
                     LevelManager::Instance()->GetLevelIndex(LevelManager::currentLevelName()));
  }
  void RotateHinge(float desiredAngle) {
    hinge->useSpring = true, hinge->spring = springForce, hinge->targetPosition = desiredAngle;
  }
  void OnCreated() override { NotificationCenter::AddObserver(this, kLevelLoadingSoon); }
};
REGISTER_COMPONENT(SaveRotation, Component)
