#pragma once
// The waiter in the control bar. Unseen, he counts spins; then he asks "NEED A DRINK?" for a while.
// A tap starts a countdown that runs only while the player keeps spinning, and at its end the drink
// opens the wheel.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class CountdownTimerLabel;

class CompsGameBtn : public Component {
 public:
  static void Describe(ClassTable<CompsGameBtn>& t);

  bool showingCompsBtn() const;
  void UpdateGameBtnDisplay();
  void StartHiddenTimer();
  void ShowBoughtSpin();  // as a ready drink, if one waits
  void OnStart() override;

 private:
  static bool isBlockedByFeatures();
  void ShowFace(const Object* face);  // or none
  void ShowButton();
  void StartIdleTimer();
  void CountDownListener();
  Routine IdleTimer();
  Routine RehideTimer();
  Routine ShowBubble();

  void OnNeedADrinkClick();
  void OnNotReadyClick() { Start(ShowBubble()); }
  void OnReadyClick();
  void OnSpinStarted();
  void OnSpinEnded();
  void OnFreeSpinsStart();
  void OnFreeSpinsEnd();

  Ref<Object> Holder, CompsNeedADrink, CompsNotReady, CompsReady, TextBubble, TimerPaused;
  Ref<CountdownTimerLabel> timer;
  bool IsHidden = true;
  bool StartedDrinkTimer = false;  // the player has said yes
  bool inTheMiddleOfFreeSpins = false;
  RoutineHandle idleTimerRoutine;
};
