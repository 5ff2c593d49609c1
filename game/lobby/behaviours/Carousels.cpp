// Ways through the machines of the lobby.
#include "game/app/bus/NotificationCenter.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"

NAMED_ENUM(ScrollDirection, Left, Right)

// While it is held, the row slides on in ever longer steps.
//   <Button onHold="OnPointerDown" onRelease="OnPointerUp"/><UIButtonCarousalScroll/>
class UIButtonCarousalScroll : public Component {
 public:
  static void Describe(ClassTable<UIButtonCarousalScroll>& t) {
    using Self = UIButtonCarousalScroll;
    t.Field("scrollDirection", &Self::scrollDirection);
    t.Call("OnPointerDown", &Self::OnPointerDown).Call("OnPointerUp", &Self::OnPointerUp);
  }
  static constexpr int DEFAULT_NUM_OF_MACHINES_EACH_SCROLL = 3;
  static constexpr float DEFAULT_WAIT_TIME = 0.2f;
  ScrollDirection scrollDirection = ScrollDirection::Left;

  void OnPointerDown() {
    StopAll();
    Start(Scroll(DEFAULT_NUM_OF_MACHINES_EACH_SCROLL));
  }
  void OnPointerUp() { StopAll(); }
  void OnDisabled() override { StopAll(); }  // an arrow goes at the end of the row

 private:
  Routine Scroll(int numOfMachines) {
    for (; MachineButtonSliderController::Instance(); ++numOfMachines) {
      auto* row = MachineButtonSliderController::Instance();
      Sound::Play("ui/click");
      scrollDirection == ScrollDirection::Right ? row->SlideRight(numOfMachines)
                                                : row->SlideLeft(numOfMachines);
      co_await Seconds(DEFAULT_WAIT_TIME);
    }
  }
};
REGISTER_COMPONENT(UIButtonCarousalScroll, Component)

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
    float angle = Owner()->Turn().z, pull = useSpring ? spring * (targetPosition - angle) : 0;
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
    t.Call("Save", &SaveRotation::Save).Call("OnLevelLoadingSoon", &SaveRotation::Save);
  }
  Ref<HingeJoint> hinge;
  float springForce = 10;
  std::string uniqueKey = "levelIndex";

  int SavedIndex() const { return Preferences::GetInt(uniqueKey, -1); }
  void Save() {
    Preferences::Set(uniqueKey,
                     LevelManager::Instance()->GetLevelIndex(LevelManager::currentLevelName()));
  }
  void RotateHinge(float desiredAngle) {
    hinge->useSpring = true, hinge->spring = springForce, hinge->targetPosition = desiredAngle;
  }
  void OnCreated() override { NotificationCenter::AddObserver(this, "OnLevelLoadingSoon"); }
};
REGISTER_COMPONENT(SaveRotation, Component)
