// Ninth Inning Diamond
#include <vector>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/HeldSymbols.h"
#include "game/machine_screens/base/WildStreakMessage.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/places/TransformPositionManager.h"
#include "machines/NinthInningDiamond/BrellwakeSlotMachine.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

// In free spins it takes the place of their counter instead, which would count the respins in.
class StackStreakMessage : public WildStreakMessage {
 public:
  static void Describe(ClassTable<StackStreakMessage>& t) {
    using Self = StackStreakMessage;
    t.Field("tweenposition", &Self::tweenposition).Field("tweenscale", &Self::tweenscale);
    t.Field("tweenpositionFreeSpins", &Self::tweenpositionFreeSpins);
    t.Field("regularGroup", &Self::regularGroup).Field("FreeSpinsGroup", &Self::FreeSpinsGroup);
  }
  Ref<TweenPosition> tweenposition, tweenpositionFreeSpins;
  Ref<TweenScale> tweenscale;
  Ref<Object> regularGroup, FreeSpinsGroup;

  void ShowRegular() {
    Open(false);
    tweenposition->PlayForward();
  }

  // The medal is looked up anew at each show and kept, as Close has to switch the same object on
  // again. If none is found, there is nothing to hide or to bring back.
  void ShowFreeSpins() {
    Open(true);
    tweenscale->PlayForward();
    tweenpositionFreeSpins->PlayForward();
    spinsRemainBrellwake = TransformPositionManager::Instance()->GetPosition("SpinsMedal");
    if (spinsRemainBrellwake) spinsRemainBrellwake->SetActive(false);
  }

  // BrellwakeStreak calls this at the end of each spin that leaves no respins, so the message is
  // often down already. The second test keeps a repeated call from starting another close on top
  // of a running one.
  void Hide() override {
    if (IsActive() && !closing_.IsRunning()) closing_ = Start(Close());
  }

 private:
  void Open(bool inFreeSpins) {
    // Has to come first: a close still under way would otherwise run to its end and hide the
    // message that was just opened again.
    Stop(closing_);
    isFreeSpins = inFreeSpins;
    regularGroup->SetActive(!inFreeSpins);
    FreeSpinsGroup->SetActive(inFreeSpins);
    Show();
  }

  Routine Close() {
    (isFreeSpins ? tweenpositionFreeSpins : tweenposition)->PlayBackward();
    if (isFreeSpins) tweenscale->PlayBackward();
    if (spinsRemainBrellwake) spinsRemainBrellwake->SetActive(true);
    // Waits a hundredth of a second longer than the regular tween with its delay, and only then
    // lets the base class take the message down.
    co_await Seconds(tweenposition->delay + tweenposition->duration + 0.01f);
    WildStreakMessage::Hide();
  }

  // Set by Open and read by Close, so the closing plays back the tweens of the mode it was opened
  // in, whatever the spin type is by then.
  bool isFreeSpins = false;
  Ref<Object> spinsRemainBrellwake;
  RoutineHandle closing_;
};

// Calls a streak, and keeps the message up and its count right until the last respin.
class BrellwakeStreak : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<BrellwakeStreak>& t) {
    t.Field("message", &BrellwakeStreak::message).Field("banner", &BrellwakeStreak::banner);
    t.Field("respinsRemainingLabels", &BrellwakeStreak::respinsRemainingLabels);
  }
  Ref<StackStreakMessage> message;
  Ref<Object> banner;
  std::vector<Ref<Label>> respinsRemainingLabels;

 private:
  void OnSpinStarted(const Notification&) override {
    // Takes one off as the spin starts, so the labels already leave out the respin being played.
    // OnSpinEnded puts the machine's own count in its place.
    if (respins_ > 0) Count(respins_ - 1);
  }

  void OnSpinEnded(const Notification&) override {
    // A cast to a reference throws if another machine is being played, so this component belongs
    // on this machine's screen alone.
    const auto& machine = dynamic_cast<BrellwakeSlotMachine&>(PlayedMachine());
    const bool isFree = machine.spinType == SpinType::FREESPIN;
    const int respins = isFree ? machine.freeGameRespins : machine.GetTokenCount(SpinType::RESPIN);
    // Measured against the count that OnSpinStarted has lowered. With 3 left the start shows 2; an
    // end at 2 changes nothing, while an end at 3 means more were won, and the streak is called
    // again.
    if (respins > respins_) {
      isFree ? message->ShowFreeSpins() : message->ShowRegular();
      CallRespins(*banner);
    } else if (respins == 0) {
      message->Hide();
    }
    // Comes after the comparison, which would never find more respins if the new count were stored
    // before it.
    Count(respins);
  }

  void Count(int respins) {
    respins_ = respins;
    for (Label* label : respinsRemainingLabels) label->SetText(Str(respins));
  }

  int respins_ = 0;
};

}  // namespace

REGISTER_COMPONENT(StackStreakMessage, WildStreakMessage)
REGISTER_COMPONENT(BrellwakeStreak, BaseMachineAnimationEffects)
