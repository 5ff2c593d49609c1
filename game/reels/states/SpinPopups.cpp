// Badges that show when a spin has brought something: a multiplier, more free spins.
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/states/SpinListener.h"
#include "game/ui/switches/ToldToggles.h"
#include "runtime/scene/Describe.h"

// Show and Hide are also method names: Schedule hands the enum's name to CallLater, so these words
// must match the names given in Describe.
NAMED_ENUM(VisiblityConditions, DoNothing, Show, Hide)

class SpinResultPopup : public SpinListener {
 public:
  static void Describe(ClassTable<SpinResultPopup>& t) {
    using Self = SpinResultPopup;
    t.Field("root", &Self::root);
    t.Field("spinStart", &Self::spinStart).Field("spinEnd", &Self::spinEnd);
    t.Field("tweenOnSpinStart", &Self::tweenOnSpinStart);
    t.Field("tweenOnSpinEnd", &Self::tweenOnSpinEnd).Field("tweenDelay", &Self::tweenDelay);
    t.Field("hideDelay", &Self::hideDelay).Field("showDelay", &Self::showDelay);
    t.Call("Show", &Self::Show).Call("Hide", &Self::Hide).Call("ResetTweens", &Self::ResetTweens);
  }
  Ref<Object> root;  // the badge
  // By default the badge is judged as the reels start, and goes 2.5 after the show has ended.
  VisiblityConditions spinStart = VisiblityConditions::Show, spinEnd = VisiblityConditions::Hide;
  bool tweenOnSpinStart = true, tweenOnSpinEnd = true;
  float hideDelay = 2.5f, showDelay = 0, tweenDelay = 0;

  void Show() {  // if the spin has earned it
    // A Hide still pending from the last spin would otherwise take the badge away again soon after
    // it appeared.
    CancelCall("Hide");
    const SlotMachine* machine = SlotsEngine::Instance()->machine();
    // The machine is asked now, not when the call was scheduled. Without a machine, or when
    // nothing was earned, this switches the badge off.
    if (root) root->SetActive(machine && IsEarned(*machine));
    if (TweensOnShow()) ResetTweens();
  }
  void Hide() {
    CancelCall("Show");
    if (root) root->SetActive(false);
  }
  void ResetTweens() {
    // An inactive badge is left alone, so callers need not check whether Show found it earned.
    if (root && root->IsActive()) root->GetOrAdd<TweenRestarter>()->ResetAndPlay();
  }

  void OnCreated() override {
    SpinListener::OnCreated();
    // Hidden from the start, until the first Show has judged it.
    Hide();
  }
  void OnEnabled() override {
    // Drops the delayed tween restart as well as Show and Hide, then judges at once without
    // waiting for showDelay.
    CancelCalls();
    Show();
  }
  void OnSpinStarted() override { Schedule(spinStart); }
  void OnSpinEnded() override {
    // This must come before the restart below is scheduled, or it would cancel that too. With
    // DoNothing, a Show left waiting since the spin's start is still allowed to run.
    if (spinEnd != VisiblityConditions::DoNothing) CancelCalls();
    Schedule(spinEnd);
    // With the defaults the restart comes at 0 and Hide at 2.5, so the badge plays once more
    // before it goes. Were Hide first, the restart would do nothing.
    if (tweenOnSpinEnd) CallLater("ResetTweens", tweenDelay);
  }

 private:
  virtual bool IsEarned(const SlotMachine& machine) const = 0;
  virtual bool TweensOnShow() const = 0;
  // Leaves at most one of Show and Hide waiting, the latest. DoNothing returns before the
  // cancelling, so earlier calls stay.
  void Schedule(VisiblityConditions what) {
    if (what == VisiblityConditions::DoNothing) return;
    CancelCall("Show");
    CancelCall("Hide");
    CallLater(EnumName(what), what == VisiblityConditions::Show ? showDelay : hideDelay);
  }
};
REGISTER_COMPONENT(SpinResultPopup, SpinListener)

class ShowBasedOnCreditsMult : public SpinResultPopup {
 public:
  static void Describe(ClassTable<ShowBasedOnCreditsMult>& t) {
    using Self = ShowBasedOnCreditsMult;
    t.Field("minimumMutlipler", &Self::minimumMutlipler).Field("minimumWin", &Self::minimumWin);
    t.Field("tweenOnShow", &Self::tweenOnShow);
  }
  int minimumMutlipler = 1;  // must be passed
  Decimal minimumWin;        // must be reached
  bool tweenOnShow = false;

  void OnSpinStarted() override {
    SpinResultPopup::OnSpinStarted();
    // Acts on a badge that is active at this moment. The Show scheduled above restarts tweens only
    // if tweenOnShow is set.
    if (tweenOnSpinStart) ResetTweens();
  }

 private:
  bool IsEarned(const SlotMachine& machine) const override {
    // With the default minimum a multiplier of 1 fails and 2 passes, while a payout equal to
    // minimumWin is enough.
    return machine.creditWinningsMult > minimumMutlipler && machine.finalCreditPayout >= minimumWin;
  }
  bool TweensOnShow() const override { return tweenOnShow; }
};
REGISTER_COMPONENT(ShowBasedOnCreditsMult, SpinResultPopup)

class ShowOnGainedSpins : public SpinResultPopup {
 public:
  static void Describe(ClassTable<ShowOnGainedSpins>& t) {
    t.Field("minimumGained", &ShowOnGainedSpins::minimumGained);
    t.Field("maximumGained", &ShowOnGainedSpins::maximumGained);
  }
  int minimumGained = 1, maximumGained = 10000;

 private:
  bool IsEarned(const SlotMachine& machine) const override {
    // Both bounds count as earned, but only while the spin itself is a free spin.
    return machine.spinType == SpinType::FREESPIN && machine.freespinsGained >= minimumGained &&
           machine.freespinsGained <= maximumGained;
  }
  // The flag for the spin's start governs each Show here, also the one that comes from enabling.
  bool TweensOnShow() const override { return tweenOnSpinStart; }
};
REGISTER_COMPONENT(ShowOnGainedSpins, SpinResultPopup)
