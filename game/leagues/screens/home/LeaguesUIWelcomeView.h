#pragma once
// The home of a club: how the player stands in it, their pro membership, the club's events. Beside
// it stands the race of its tier (LeaguesUIClubRace).
#include "core/Decimal.h"
#include "game/app/time/FrameSkipper.h"

class Button;
class Label;
class ProgressBar;

class LeaguesUIWelcomeView : public FrameSkipper {
 public:
  static void Describe(ClassTable<LeaguesUIWelcomeView>& t);
  static Decimal EventCompletion();  // of all current events together, 0 to 1

  Ref<Label> myRankText, leaguePointsText;
  Ref<Object> leagueProInactiveGroup, leagueProActiveGroup;
  Ref<Label> leagueProTimerText, leagueproInfoText, leagueProActiveInfoText;
  Ref<Button> leagueProActiveButton;
  Ref<ProgressBar> eventProgressSlider;
  Ref<Label> eventProgressPercentText;

  void OnLeaguePointsClicked();
  void OnLeagueProClicked();
  void OnLeagueProActiveClicked();

  void OnCreated() override;
  void OnEnabled() override { UpdateUI(); }
  void UpdateLogic() override;  // the countdown to the daily coins

 private:
  void UpdateUI();
  void ShowPro();
};

// The player's league points, with what pro membership adds.
class LeaguesUILPScoreCard : public Component {
 public:
  static void Describe(ClassTable<LeaguesUILPScoreCard>& t);
  Ref<Label> earnedPointsAmountText, proBonusPercentText, proBonusAmountText, totalAmountText;
  Ref<Object> GetProButtonObject, alreadyPro;  // one of the two

  void OnClick_GetProButton();
  void OnEnabled() override;
};
