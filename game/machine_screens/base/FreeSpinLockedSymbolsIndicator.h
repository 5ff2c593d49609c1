#pragma once
// The counter of a machine whose respins may also run within free spins. It is one of the machine's
// freeSpinUITemplates, and posts kRespinStarted and kRespinEnded.
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "runtime/scene/Describe.h"

class FreeSpinLockedSymbolsIndicator : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<FreeSpinLockedSymbolsIndicator>& t) {
    t.Call("InitializeFreeGameDisplay", &FreeSpinLockedSymbolsIndicator::InitializeFreeGameDisplay);
  }
  virtual void InitializeFreeGameDisplay() = 0;  // the player starts free spins
};
