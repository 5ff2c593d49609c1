// Mole Cart Mine
#include <cmath>

#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Sprite.h"

// The drills beside the reels. In free spins they race, and the plaque between them beats.
class DivuDuzoReelBorderAnimationControl : public BaseMachineReelsBorderAnimationEffects {
 public:
  static void Describe(ClassTable<DivuDuzoReelBorderAnimationControl>& t) {
    using Self = DivuDuzoReelBorderAnimationControl;
    t.Field("drills", &Self::drills).Field("drillAnimation", &Self::drillAnimation);
    t.Field("titleGo", &Self::titleGo).Field("topScaleTween", &Self::topScaleTween);
    t.Field("drillAnimationTimeScale", &Self::drillAnimationTimeScale);
    t.Field("drillAnimationTimeScaleFreeSpin", &Self::drillAnimationTimeScaleFreeSpin);
    t.Call("ShowTitle", &Self::ShowTitle);
  }
  std::vector<Ref<Sprite>> drills;
  std::vector<std::string> drillAnimation;  // the pictures of one turn, which takes a second
  Ref<Object> titleGo;
  Ref<TweenScale> topScaleTween;
  float drillAnimationTimeScale = 1.5f, drillAnimationTimeScaleFreeSpin = 6;

  void Init() override { CallLater("ShowTitle", 3); }
  void StartFreeSpin(const Notification&) override { Race(true); }
  void FreeSpinContinueClick(const Notification&) override { Race(false); }

  void OnFrame() override {
    const float speed = races_ ? drillAnimationTimeScaleFreeSpin : drillAnimationTimeScale;
    turn_ = std::fmod(turn_ + speed * Time::Delta(), 1.0f);
    const auto frame = static_cast<std::size_t>(turn_ * static_cast<float>(drillAnimation.size()));
    for (Sprite* drill : drills) drill->SetPicture(drillAnimation.at(frame));
  }

 private:
  void ShowTitle() { titleGo->SetActive(true); }
  void Race(bool races) {
    races_ = races;
    topScaleTween->SetEnabled(races);
    titleGo->SetScale(1);
  }

  bool races_ = false;
  float turn_ = 0;
};
REGISTER_COMPONENT(DivuDuzoReelBorderAnimationControl, BaseMachineReelsBorderAnimationEffects)
