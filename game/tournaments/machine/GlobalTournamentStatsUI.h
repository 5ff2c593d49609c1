#pragma once
// The tournament beside the reels: place, prize pool and time. A tap shows the nearest rival, the
// prizes and the way out.
#include <vector>

#include "game/app/time/FrameSkipper.h"
#include "game/tournaments/rules/BYOCTournament.h"

class AvatarSlotCanvas;
class Label;
class Particles;
class ProgressBar;
class Tweener;

// A row of the standings.
class GlobalTournamentUIPlayer : public Component {
 public:
  static void Describe(ClassTable<GlobalTournamentUIPlayer>& t);
  void UpdateStats(const BYOCTournament& tourney, int playerPlace, bool userPlayer);

  Ref<Label> placeLabel, nameLabel, pointLabel;
  Ref<AvatarSlotCanvas> avatar;
  Ref<Object> objectsShowPlayer, objectsShowOther;
};

// Lets two labels take turns.
class TournamentLabelToggle : public Component {
 public:
  static void Describe(ClassTable<TournamentLabelToggle>& t);
  void AlternateRepeated();
  void ToggleDescription(bool showMoneyLabel);
  void StopAndReset();
  bool IsPlaying() const { return alternating_.IsRunning(); }
  void OnDisabled() override { ToggleDescription(false); }

  float alternateInterval = 2;
  std::vector<Ref<Tweener>> tweenScales;

 private:
  Routine Alternate();
  RoutineHandle alternating_;
};

class GlobalTournamentStatsUI : public FrameSkipper {
 public:
  static void Describe(ClassTable<GlobalTournamentStatsUI>& t);
  static constexpr int placePrizePoints[] = {1, 2, 3, 5, 10, 25, 50};

  void RefreshUITournament();  // takes up the handler's

  Ref<Tweener> hudTweenPos;
  Ref<Label> nameLabel, placeLabel, timeLabel, prizePoolLabel, payoutLabel;
  Ref<TournamentLabelToggle> poolOrPayout;
  Ref<ProgressBar> timeSlider;
  Ref<Object> dropDownMenu, prizesList, moneyTooltip, movingUpTooltip, colliderTournament;
  Ref<Particles> newTournamentPopper;
  std::vector<Ref<GlobalTournamentUIPlayer>> players;
  std::vector<Ref<Label>> prizeLabels;

  void OnCreated() override;
  void UpdateLogic() override;

 private:
  void UpdateStatsAndPlayers();
  void UpdateUIOnPlace();
  void ResetUI();

  void ToggleDropdownMenu();
  void TogglePrizesListMenu() { prizesList->SetActive(!prizesList->IsOn()); }
  void ClosePrizesListMenu() { prizesList->SetActive(false); }
  void CloseDropdownMenu();
  void OnLeaveTournament();
  void OnTournamentDisable();
  void OnTournamentEnable();

  TournamentRef currentTournament;
  bool updateUITournament = false, hasShownMoneyTip = false;
  double updateStatsTime = 0;  // the seconds that were left at the last standings
  double tournamentTotalTime = 0;
  int currPlayerPos = 0;
};
