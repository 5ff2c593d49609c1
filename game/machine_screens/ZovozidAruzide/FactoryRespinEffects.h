#pragma once
// What the games of the factory show while their respins run. Each lists its own among the panels
// of the free spins; it comes with the spin that wins them and goes with the last.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class ZovozidAruzideFreeSpinEffect : public Component {
 public:
  static void Describe(ClassTable<ZovozidAruzideFreeSpinEffect>& t);

  Ref<Object> effectRoot;
  Ref<Object> animGroup;             // of it, the announcement
  bool replayableAnimation = false;  // that comes with every ShowEffect
  float respinDelay = 0;             // seconds that the first respin waits for it

  void ShowEffect();
  void HideEffect();
  void DisableAnimGroup();  // called by the announcement's clip

  void OnCreated() override;

 protected:
  virtual void OnRespinsWon() { ShowEffect(); }

 private:
  void OnSpinEnded();
  Routine EndAnnouncement();

  RoutineHandle ending_;
};

// The reel handler shows it earlier: before the multiplier turns over.
class RivOrerereFreeSpinEffect : public ZovozidAruzideFreeSpinEffect {
  void OnRespinsWon() override {}
};
