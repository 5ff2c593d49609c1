// Hints that go at any touch, and popups that grow out of the last one.
#include <algorithm>

#include "runtime/draw/View.h"
#include "runtime/input/Pointer.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/SceneView.h"

// Gone at the first touch.
class DisableOnAnyInput : public Component {
 public:
  void OnFrame() override {
    if (Pointer::IsDown()) ProcessInput();
  }
  virtual void ProcessInput() { SetActive(false); }
};
REGISTER_COMPONENT(DisableOnAnyInput, Component)

// Comes by its tweeners, and goes by playing them backwards.
class TweenOnAnyInput : public DisableOnAnyInput {
 public:
  void OnEnabled() override {
    for (Tweener* tween : Tweens()) tween->PlayForward();
  }
  void OnDisabled() override { StopAll(); }
  void ProcessInput() override {
    if (!leaving_.IsRunning()) leaving_ = Start(Leave());
  }

 private:
  std::vector<Tweener*> Tweens() const { return Owner()->GetAllBelow<Tweener>(Inactive::Include); }
  Routine Leave() {
    float duration = 0;
    for (Tweener* tween : Tweens()) {
      duration = std::max(duration, tween->duration);
      tween->PlayBackward();
    }
    co_await Seconds(duration);
    SetActive(false);
  }
  RoutineHandle leaving_;
};
REGISTER_COMPONENT(TweenOnAnyInput, DisableOnAnyInput)

// Grows out of the place that was touched last.
class TweenScaleInFromLastTouch : public Component {
 public:
  static void Describe(ClassTable<TweenScaleInFromLastTouch>& t) {
    t.Field("assumeMonolithCamera", &TweenScaleInFromLastTouch::assumeMonolithCamera);
  }
  bool assumeMonolithCamera = true;  // the one that shows the windows; else the nearest above

  void OnEnabled() override {
    if (auto* tweenPosition = Get<TweenPosition>()) {
      Camera* camera = assumeMonolithCamera ? Camera::For(Owner()) : Owner()->GetAbove<Camera>();
      Vec3 touch = camera ? camera->ToWorld(Pointer::Position())
                          : Vec3(View{.window = SceneView::Size()}.ToWorld(Pointer::Position()));
      if (Object* parent = Owner()->Parent()) touch = parent->ToLocal(touch);
      tweenPosition->from = Vec3(touch.XY(), tweenPosition->from.z);
      tweenPosition->Restart(true);
    }
    if (auto* tweenScale = Get<TweenScale>()) tweenScale->Restart(true);
  }
};
REGISTER_COMPONENT(TweenScaleInFromLastTouch, Component)
