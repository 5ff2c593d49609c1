#pragma once
// A large balance and a high VIP level make a player's jackpots larger (Game::jackpotLevels).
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

// Two neighbouring levels side by side, at first the player's and the next. Each list has the left
// side's, then the right side's.
class JackpotLevelingPopUp : public Component {
 public:
  static void Describe(ClassTable<JackpotLevelingPopUp>& t);
  static void Open();

  std::vector<Ref<JackPotLevelsUIController>> personalPot, otherPot;
  std::vector<Ref<Label>> percentages, vipLabels, coinLabels;
  std::vector<Ref<Object>> tokens, badges, checkMarks;
  std::vector<Ref<Sprite>> frames;

  void StepUp() { ShowStep(stepIndex_ + 1); }
  void StepDown() { ShowStep(stepIndex_ - 1); }
  void OnClickInfoButton();

  void OnEnabled() override;

 private:
  void ShowStep(int index);
  void RefreshSelection(int side, int index);

  int stepIndex_ = 1;  // the level on the right
};
