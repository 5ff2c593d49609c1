/*
 * Drives the button through its faces with two flags. While IsHidden is set, ended spins count
 * down to the question; with both flags down the question shows; StartedDrinkTimer leads on to the
 * countdown or the ready drink. UpdateGameBtnDisplay picks the face from these flags and the
 * manager's state, so the handlers change flags or state first and call it afterwards. Holder
 * decides whether the chosen face is seen at all, which is how free spins cover it without losing
 * the state.
 */
#include "game/bonuses/comps/CompsGameBtn.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/logs/TMRLogger.h"
#include "game/bonuses/comps/CompsManager.h"
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/text/CountdownTimerLabel.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"

REGISTER_COMPONENT(CompsGameBtn, Component)
void CompsGameBtn::Describe(ClassTable<CompsGameBtn>& t) {
  using Self = CompsGameBtn;
  t.Field("Holder", &Self::Holder).Field("CompsNeedADrink", &Self::CompsNeedADrink);
  t.Field("CompsNotReady", &Self::CompsNotReady).Field("CompsReady", &Self::CompsReady);
  t.Field("timer", &Self::timer).Field("TimerPaused", &Self::TimerPaused);
  t.Field("TextBubble", &Self::TextBubble);
  t.Call("OnNeedADrinkClick", &Self::OnNeedADrinkClick).Call("OnReadyClick", &Self::OnReadyClick);
  t.Call("OnNotReadyClick", &Self::OnNotReadyClick);
  t.Call("CountDownListener", &Self::CountDownListener);
  t.Call(kSlotsEngineSpinStarted, &Self::OnSpinStarted);
  t.Call(kSlotsEngineSpinEnded, &Self::OnSpinEnded);
  t.Call(kFreeSpinsStart, &Self::OnFreeSpinsStart).Call(kFreeSpinsEnd, &Self::OnFreeSpinsEnd);
}

void CompsGameBtn::OnStart() {
  if (!CompsManager::Instance() || AdsSlots::IsAdventureMachineRunning()) return;
  // Must come first: it pays what the last visit left and sets the spins that are waiting, on
  // which the face depends.
  Comps().BeginVisit(this);
  ShowBoughtSpin();
  NotificationCenter::AddObserver(
      this, {kSlotsEngineSpinStarted, kSlotsEngineSpinEnded, kFreeSpinsStart, kFreeSpinsEnd});
}

// --- faces

bool CompsGameBtn::showingCompsBtn() const {
  return std::ranges::any_of(Holder->Children(), &Object::IsActive);
}

bool CompsGameBtn::isBlockedByFeatures() {
  FreeTimeBonusManager* freeTime = FreeTimeBonusManager::Instance();
  return freeTime && freeTime->IsOn();
}

void CompsGameBtn::ShowFace(const Object* face) {
  // With a null face no child matches, so all go dark and showingCompsBtn turns false.
  for (Object* each : Holder->Children()) each->SetActive(each == face);
}

void CompsGameBtn::ShowButton() {
  Holder->SetActive(Comps().IsAvailable() && !inTheMiddleOfFreeSpins);
  if (GameControlUI* controls = GameControlUI::Instance()) controls->ToggleTwinvaleButton(false);
}

void CompsGameBtn::UpdateGameBtnDisplay() {
  if (IsHidden) return ShowFace(nullptr);
  if (!Comps().IsAvailable() || !IsActive() || isBlockedByFeatures()) return;
  if (!StartedDrinkTimer) {
    if (!CompsNeedADrink->IsOn()) Sound::Play("comps/bell");
    ShowFace(CompsNeedADrink);
    Start(RehideTimer());
  } else if (Comps().IsWheelAvailable()) {
    if (!CompsReady->IsOn()) Sound::Play("comps/clink");
    ShowFace(CompsReady);
  } else {
    ShowFace(CompsNotReady);
    timer->SetActive(true);
    TimerPaused->SetActive(false);
    // The timer runs up towards zero: a wait of 10 seconds is set as -10, and CountDownListener
    // holds off while the value is below 0. Each pass through here asks for a wait anew, so it
    // starts the countdown over.
    timer->SetTime(-Comps().GetTimeUntilNextSpin());
    // Drops a poll that may still run from an earlier pass, so that one countdown doesn't end
    // twice.
    CancelCall("CountDownListener");
    CallEvery("CountDownListener", 0, 0.1f);
  }
}

void CompsGameBtn::StartHiddenTimer() {
  if (!Holder->IsOn()) return;
  StartedDrinkTimer = false;
  IsHidden = true;
}

void CompsGameBtn::ShowBoughtSpin() {
  if (Comps().IsWheelAvailable()) {
    // Counts as the player's yes, or the update below would ask the question instead of showing
    // the ready drink.
    StartedDrinkTimer = true;
    IsHidden = false;
  }
  UpdateGameBtnDisplay();
}

// --- taps

void CompsGameBtn::OnNeedADrinkClick() {
  if (isBlockedByFeatures()) return;
  StartedDrinkTimer = true;
  StartIdleTimer();
  UpdateGameBtnDisplay();
}

void CompsGameBtn::OnReadyClick() {
  SceneSlots::CancelAutoSpin();
  Comps().ShowPopup(CompsManager::CompsWindows::Wheel);
}

Routine CompsGameBtn::ShowBubble() {
  // A second tap must not start another wait, whose end could close a later bubble too early.
  if (TextBubble->IsOn()) co_return;
  TextBubble->SetActive(true);
  co_await Seconds(4.5f);
  TextBubble->SetActive(false);
}

// --- spins

void CompsGameBtn::OnSpinStarted() {
  timer->SetActive(true);
  timer->ResumeTimer();
  TimerPaused->SetActive(false);
  Stop(idleTimerRoutine);
}

void CompsGameBtn::OnSpinEnded() {
  CompsManager& comps = Comps();
  if (!comps.IsAvailable()) return;
  if (!IsHidden && StartedDrinkTimer) {
    if (comps.IsWheelAvailable()) UpdateGameBtnDisplay();  // free time may have held it back
    return StartIdleTimer();
  }
  if (!Holder->IsOn()) return;
  StartHiddenTimer();
  // The count falls with each spin that ends while the holder is on. From 3 it goes to 2 and the
  // waiter stays away; from 1 it goes to 0 and he asks. showNeedADrinkNow stands in for a count of
  // 0 and is used up by it.
  comps.DecrementHiddenSpinCounter();
  const int left = std::exchange(comps.showNeedADrinkNow, false) ? 0 : comps.GetHiddenSpinCounter();
  TMRLogger::Log(Str("Showing need a drink in ", left, " spins."));
  if (left > 0) return;
  IsHidden = false;
  UpdateGameBtnDisplay();
  ShowButton();
}

void CompsGameBtn::OnFreeSpinsStart() {
  // A holder that was already off leaves the flag down, so the end of the free spins doesn't turn
  // it on.
  if (!Holder->IsOn()) return;
  inTheMiddleOfFreeSpins = true;
  Holder->SetActive(false);
}

void CompsGameBtn::OnFreeSpinsEnd() {
  if (std::exchange(inTheMiddleOfFreeSpins, false)) Holder->SetActive(true);
}

// --- clocks

void CompsGameBtn::StartIdleTimer() {
  // Each ended spin begins the idle wait afresh; an older wait left running would pause the
  // countdown too soon.
  Stop(idleTimerRoutine);
  idleTimerRoutine = Start(IdleTimer());
}

Routine CompsGameBtn::IdleTimer() {
  co_await Seconds(static_cast<float>(Comps().currentState().drinkCountdownIdleTimer));
  timer->SetActive(false);
  timer->PauseTimer();
  TimerPaused->SetActive(true);
}

void CompsGameBtn::CountDownListener() {
  if (timer->GetTimeLeft() < 0) return;
  CancelCall("CountDownListener");
  // Grants the spin before the update, which otherwise would find no wheel available and start
  // another countdown.
  Comps().SpinReady();
  UpdateGameBtnDisplay();
  ShowButton();
}

Routine CompsGameBtn::RehideTimer() {
  // The twelve seconds begin only once the holder is on, so a question covered by free spins isn't
  // lost unseen. A tap meanwhile sets StartedDrinkTimer and ends this without hiding anything.
  co_await Until([this] { return Holder->IsOn(); });
  co_await Seconds(12);
  if (StartedDrinkTimer) co_return;
  Comps().currentState().ResetHiddenSpinCounter();
  IsHidden = true;
  UpdateGameBtnDisplay();
}
