#pragma once
// The back key always leads one step back: it closes the window that is shown, else it does what
// the screen's own back button does, down to the lobby's question whether to quit.
// A window with an operation "OnBackKey" takes the key itself: a reward is collected by it.
#include "core/ClassTableFwd.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class BackButtonController : public SelfGeneratingSingleton<BackButtonController> {
 public:
  static void Describe(ClassTable<BackButtonController>& t);
  void OnCreated() override;
  void OnFrame() override;
  bool backButtonPressed();  // when it is let go
  void triggerTask();
  void OnTransitionToggle() { locked = !locked; }

 private:
  bool locked = false;  // between two scenes
  bool pressed_ = false, lockedAtPress_ = false;
};
