// A window that comes by itself during autospin counts down and closes again, so that autospin goes
// on without the player; a touch or a key stops the count. All frames bring it (templates/frames),
// and prizes are collected so. A window that has something to choose or to play switches it off.
#include <algorithm>
#include <cmath>

#include "game/reels/controls/ButtonAutoSpin.h"
#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/motion/Ease.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

class AutoClose : public Component {
 public:
  static void Describe(ClassTable<AutoClose>& t) {
    t.Field("closeButton", &AutoClose::closeButton);
    t.Field("group", &AutoClose::group).Field("groupCancelAuto", &AutoClose::groupCancelAuto);
    t.Field("progressSprite", &AutoClose::progressSprite);
    t.Field("countDownLabel", &AutoClose::countDownLabel);
    t.Field("countdownTime", &AutoClose::countdownTime).Field("useTween", &AutoClose::useTween);
    t.Call("CancelTimer", &AutoClose::CancelTimer);
  }
  Ref<Object> closeButton;
  Ref<Object> group, groupCancelAuto;  // shown while it counts, and while it doesn't
  Ref<Sprite> progressSprite;
  Ref<Label> countDownLabel;
  float countdownTime = 5;
  bool useTween = false;  // quick at first, slow at the end

  void CancelTimer() { SetCounting(false); }

  void OnEnabled() override {
    auto* spin = Scenes::Find<ButtonAutoSpin>(Inactive::Include);
    passed_ = 0;
    SetCounting(spin && spin->IsUnattended());
    UpdateProgressSprite(countdownTime);
  }
  void OnFrame() override {
    if (!countingDown) return;
    Pointer::IsDown() || Keys::AnyWasPressed() ? CancelTimer() : DoUpdateTimer();
  }

 private:
  void SetCounting(bool counts) {
    countingDown = counts;
    if (group) group->SetActive(counts);
    if (groupCancelAuto) groupCancelAuto->SetActive(!counts);
  }
  void DoUpdateTimer() {
    passed_ += Time::Delta();
    float part = passed_ < countdownTime ? passed_ / countdownTime : 1;
    UpdateProgressSprite(countdownTime *
                         (1 - Evaluate(useTween ? Ease::QuadOut : Ease::Linear, part)));
    if (part == 1 && StepOut()) countingDown = false;
  }
  void UpdateProgressSprite(float timeLeft) {
    if (progressSprite) progressSprite->amount = countdownTime > 0 ? timeLeft / countdownTime : 0;
    if (countDownLabel) countDownLabel->SetText(std::to_string(std::lround(std::ceil(timeLeft))));
  }
  bool StepOut() {  // false while the way out is still to come
    if (Press(closeButton) || Owner()->Call("OnBackKey")) return true;
    return Press(Owner()->FindBelow("Close"));
  }
  static bool Press(Object* button) {
    if (!button || !button->IsActive()) return false;
    button->Send("OnClick");
    return true;
  }

  float passed_ = 0;
  bool countingDown = false;
};
REGISTER_COMPONENT(AutoClose, Component)
