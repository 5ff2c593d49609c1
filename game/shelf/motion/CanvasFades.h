#pragma once
// Fades the panel beside it evenly from one alpha to another.
#include "core/ClassTableFwd.h"
#include "runtime/motion/Tween.h"

// When it is shown, or told to.
class CanvasFadeCanvasGroup : public Component {
 public:
  static void Describe(ClassTable<CanvasFadeCanvasGroup>& t);
  float fadeFrom = 0, fadeTo = 1, duration = 1, delay = 0;
  bool runOnce = false, runOnEnable = true;

  void Execute();  // within the delay, the wait begins anew
  void TweenIt();

  void OnCreated() override;
  void OnEnabled() override;

 protected:
  virtual void SceneLoaded() {}
  virtual void OnCompletedTween() {}

 private:
  bool ranAlready = false;
  Tween fade_;
};

// After every load of a scene, and then it is gone.
class CanvasFadeOutAndDisableOnLevelWasLoaded : public CanvasFadeCanvasGroup {
 protected:
  void SceneLoaded() override { Execute(); }
  void OnCompletedTween() override { SetActive(false); }
};
