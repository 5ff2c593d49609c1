/*
 * Turns the start and end of a spin into delayed calls of Show and Hide, while a derived class
 * judges whether the badge was earned. Schedule keeps at most one of the two waiting, and each
 * drops the other when it runs. Creation subscribes to the spins and hides the badge; enabling
 * judges it afresh. The last class asks for a multiplied win, a least payout and, if one is set, a
 * type of spin.
 */
#include "game/reels/states/SpinResultPopup.h"

#include "game/engine/controller/SlotsEngine.h"
#include "game/ui/behaviours/ToldToggles.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SpinResultPopup, SpinListener)
void SpinResultPopup::Describe(ClassTable<SpinResultPopup>& t) {
  using Self = SpinResultPopup;
  t.Field("root", &Self::root);
  t.Field("spinStart", &Self::spinStart).Field("spinEnd", &Self::spinEnd);
  t.Field("tweenOnSpinStart", &Self::tweenOnSpinStart);
  t.Field("tweenOnSpinEnd", &Self::tweenOnSpinEnd).Field("tweenDelay", &Self::tweenDelay);
  t.Field("hideDelay", &Self::hideDelay).Field("showDelay", &Self::showDelay);
  // CallLater and CancelCall go by these names, so a rename must reach their strings and the enum
  // too.
  t.Call("Show", &Self::Show).Call("Hide", &Self::Hide).Call("ResetTweens", &Self::ResetTweens);
}

void SpinResultPopup::Show() {
  CancelCall("Hide");
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  if (root) root->SetActive(machine && IsEarned(*machine));
  // Comes after the switch above, since ResetTweens passes over a badge that is not active.
  if (TweensOnShow()) ResetTweens();
}

void SpinResultPopup::Hide() {
  CancelCall("Show");
  if (root) root->SetActive(false);
}

void SpinResultPopup::ResetTweens() {
  if (root && root->IsActive()) root->GetOrAdd<TweenRestarter>()->ResetAndPlay();
}

void SpinResultPopup::OnCreated() {
  SpinListener::OnCreated();
  Hide();
}

void SpinResultPopup::OnEnabled() {
  // A tween restart may also be waiting, and would otherwise break into the showing that begins
  // here.
  CancelCalls();
  Show();
}

void SpinResultPopup::OnSpinEnded() {
  // Clears everything from the spin's start, so the order is cancel, schedule, then the tween
  // restart.
  if (spinEnd != VisiblityConditions::DoNothing) CancelCalls();
  Schedule(spinEnd);
  if (tweenOnSpinEnd) CallLater("ResetTweens", tweenDelay);
}

void SpinResultPopup::Schedule(VisiblityConditions what) {
  if (what == VisiblityConditions::DoNothing) return;
  CancelCall("Show");
  CancelCall("Hide");
  CallLater(EnumName(what), what == VisiblityConditions::Show ? showDelay : hideDelay);
}

// For a win that was multiplied.
class ShowBasedOnCreditsMult : public SpinResultPopup {
 public:
  static void Describe(ClassTable<ShowBasedOnCreditsMult>& t) {
    using Self = ShowBasedOnCreditsMult;
    t.Field("minimumMutlipler", &Self::minimumMutlipler).Field("minimumWin", &Self::minimumWin);
    t.Field("spinType", &Self::spinType).Field("tweenOnShow", &Self::tweenOnShow);
  }
  int minimumMutlipler = 1;            // must be passed
  Decimal minimumWin;                  // must be reached
  SpinType spinType = SpinType::NONE;  // none: any
  bool tweenOnShow = false;

  void OnSpinStarted() override {
    SpinResultPopup::OnSpinStarted();
    if (tweenOnSpinStart) ResetTweens();
  }

 private:
  bool IsEarned(const MachineFront& machine) const override {
    // All three must hold: with minimumMutlipler 2, a multiplier of 2 fails and 3 goes on to the
    // other two tests.
    return machine.creditWinningsMult > minimumMutlipler &&
           machine.finalCreditPayout >= minimumWin &&
           (spinType == SpinType::NONE || spinType == machine.spinType);
  }
  bool TweensOnShow() const override { return tweenOnShow; }
};
REGISTER_COMPONENT(ShowBasedOnCreditsMult, SpinResultPopup)
