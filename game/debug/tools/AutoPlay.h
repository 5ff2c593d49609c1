#pragma once
// A soak test that plays the real game: spins some rounds, answers what comes up, leaves for
// another machine and goes on until it is stopped, across all scenes.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;

class AutoPlaySelf : public Component {
 public:
  static void Describe(ClassTable<AutoPlaySelf>& t);

  static inline bool playing = false;
  static inline int spinsPlayed = 0, stairwaysPlayed = 0, levelsPlayed = 0;

  int spinsLeft = 500;  // on this machine
  int spinsMin = 5, spinsMax = 15;

  void Play();
  void Stop();
  void OnStart() override;

 private:
  void Init();
  void SpinAgain();
  void AnswerWindow();
  void ChooseMachine();
  void OnSpinStarted();
  void OnSpinEnded() { updateInfoLabel(); }
  void OnMiniGameComplete();
  void updateInfoLabel();

  Ref<Object> panel;
  Ref<Label> infoLabel;
  bool isObserving_ = false;
  int answers_ = 0;    // to the windows that are open
  int idleSteps_ = 0;  // since something last began
};

// On a control, or on the parent of several: presses it, or any of them, each time it shows while
// auto play is on.
class AutoPressIfAutoPlay : public Component {
 public:
  static void Describe(ClassTable<AutoPressIfAutoPlay>& t);

  float delay = 0.5f;
  bool randomlyPressAChild = false;  // instead of itself
  bool countAsLevelLoad = false;

  void ClickSoon();
  void Click();
  void ClickAChild();
  void OnEnabled() override { ClickSoon(); }

 private:
  Routine WaitAndClick();
};
