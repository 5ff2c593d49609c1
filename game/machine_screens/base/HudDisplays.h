#pragma once
// Small pieces of the machine screen that show a value or follow a mode.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

// How far the player's jackpots have grown: in each group of five levels one more marker, and a pot
// in the group's colour.
class JackPotLevelsUIController : public Component {
 public:
  static void Describe(ClassTable<JackPotLevelsUIController>& t);

  std::vector<Ref<Object>> starLevels, moneyLevels, jewelLevels;
  Ref<Sprite> pot;
  std::vector<Colour> levelColors;
  bool refreshOnEnable = false;

  void refreshUI(int setTolevel = -1);  // -1 is the player's own
  void OnEnabled() override;

 private:
  int previousLevel_ = -1;
};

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
