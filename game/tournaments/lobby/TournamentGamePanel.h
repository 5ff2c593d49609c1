#pragma once
// One tournament in the list. Its machines lie on each other like cards until they are spread out.
#include <string>
#include <vector>

#include "game/app/bus/Notice.h"
#include "game/app/time/FrameSkipper.h"
#include "game/tournaments/rules/BYOCTournament.h"

class GridLayout;
class Label;
class Sprite;

// A machine's face and logo, which launch it.
class LaunchTournamentButton : public Component {
 public:
  static void Describe(ClassTable<LaunchTournamentButton>& t);
  static constexpr float accidentalDragMagnitude = 16;

  void setLevel(const std::string& machine);
  void SetWidth(float width);
  void ToggleVipLocks(bool state);

  Ref<Sprite> gameTexture, face;
  Ref<Object> shadowTexture, vipLabel;
  float logoHeight = 0;

 private:
  bool isUnlockedVipMachine() const;
  void OnPress(bool isPressed);
  void OnDrag(Vec2 delta);
  void OnClick();

  std::string machineName;
  Vec2 draggedAmountSincePressed;
};

class TournamentGamePanel : public FrameSkipper {
 public:
  static void Describe(ClassTable<TournamentGamePanel>& t);

  void SetUpPanel(const BYOCTournament& tourney);
  void LaunchMachine(const std::string& machineName);

  Ref<Label> tournamentLabel, prizePoolLabel, playersLabel, timeLeftLabel;
  Ref<GridLayout> gameGrid;  // of the logos
  Ref<Sprite> goldPanel, cup;
  Ref<Object> arrowGroup, plusButton, minusButton;
  Vec2 gridWidthLimits, bgWidthLimits;  // collapsed, expanded

  void OnCreated() override { ScaleGoldPanelUI(0); }
  void UpdateLogic() override;

 private:
  void SetActiveGameList(std::vector<std::string> machineList);
  bool CalculateTime();  // false when it is up
  void PlusButton() { TweenFloat(true); }
  void MinusButton();
  void TweenFloat(bool forward);
  void ScaleGoldPanelUI(float progress);  // 0 to 1
  void SetExpanded(bool expanded);

  DateTime timeStamp;  // of its end
  bool hasInitialized = false, isExpanded = false;
  float tweenProgress = 0;
};

inline constexpr Notice<> kTournamentExpired{"TournamentExpired"};
