#pragma once
// The back key always leads one step back: it closes the window that is shown, else it does what
// the screen's own back button does, down to the lobby's question whether to quit.
// A window needs nothing for it: its close button is pressed, a part named Close, or else the only
// button that can be. One with several buttons and no such part has an operation "OnBackKey".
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
