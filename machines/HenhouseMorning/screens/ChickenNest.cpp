// Henhouse Morning. Beside the reels in free spins: the hen lays an egg for each step of the
// multiplier.
#include <vector>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "machines/HenhouseMorning/ChickenSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

// The root doubles as the flag for free spins: it goes on at their start and off at their end, and
// spin starts are ignored while it is off.
class ChickenNest : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<ChickenNest>& t) {
    t.Field("root", &ChickenNest::root_).Field("eggs", &ChickenNest::eggs_);
    t.Field("multiplierLabel", &ChickenNest::multiplierLabel_);
  }

  void StartFreeSpin(const Notification&) override {
    root_->SetActive(true);
    LayEggs();
  }
  void OnSpinStarted(const Notification&) override {
    if (root_->IsOn()) LayEggs();
  }
  void OnFreeSpinsEnd(const Notification&) override { root_->SetActive(false); }

 private:
  void LayEggs() {
    const int times = dynamic_cast<ChickenSlotMachine&>(PlayedMachine()).freegameMult;
    // With a multiplier of 3 the first three eggs show; one above the number of eggs shows them
    // all.
    for (int i = 0; i < std::ssize(eggs_); ++i) eggs_[i]->SetActive(i < times);
    // An unchanged multiplier stops here, so the bounce and the sound mark only a new step.
    if (multiplierLabel_->Text() == Str("x", times)) return;
    multiplierLabel_->SetText(Str("x", times));
    // Ends a bounce that still runs, so that the new one starts from the resting scale.
    Tween::Complete(multiplierLabel_->Owner());
    Tween::PunchScale(multiplierLabel_->Owner(), {0.5f, 0.5f, 0}, 0.5f, 4);
    Sound::Play("machines/HenhouseMorning/egg");
  }

  Ref<Object> root_;
  std::vector<Ref<Object>> eggs_;
  Ref<Label> multiplierLabel_;
};
REGISTER_COMPONENT(ChickenNest, BaseMachineAnimationEffects)
