#pragma once
// Small pieces of the machine screen that show a value or follow a mode.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;

// Some of what was lost in a row comes back.
class ZovevezIziruraCashBack : public Component {
 public:
  static void Describe(ClassTable<ZovevezIziruraCashBack>& t);
  Ref<Label> textLabel;
  Ref<Object> flyingUI;  // its animation ends with AnimationEnd

  void AnimationEnd();
  void OnStart() override;

 private:
  void OnSlotsEngine_SpinEnded();
};

// There, or not, while the machine is played in adventure mode.
class ToggleBasedOnGameEvent : public Component {
 public:
  static void Describe(ClassTable<ToggleBasedOnGameEvent>& t);
  bool defaultState = true, stateWhenAdventureModeActive = false;
  void OnEnabled() override;
};
