#pragma once
// Giving credits to one's club, once a day: the button, and the popup that it opens.
#include <string>
#include <vector>

#include "core/DateTime.h"
#include "core/Decimal.h"
#include "game/app/time/FrameSkipper.h"

class Button;
class Label;
class Panel;
class ParticleAttraction;
class ProgressBar;
class TickUpLabel;

namespace Contributing {
TimeSpan TimeLeft();                   // until the player may give again; not below 0: blocked
std::string ClockText(TimeSpan left);  // "00:00:30"; a whole day is "24:00:00"
std::string ButtonText();              // that, or "CONTRIBUTE"
}  // namespace Contributing

class LeaguesUIContributeButton : public FrameSkipper {
 public:
  static void Describe(ClassTable<LeaguesUIContributeButton>& t);
  bool restsWhileBlocked = true;  // else it still opens the popup, which shows the club's level

  void OnContributeButtonPressed();
  void UpdateLogic() override;
  void OnEnabled() override { UpdateLogic(); }
};

class LeaguesUIContributePopup : public FrameSkipper {
 public:
  static void Describe(ClassTable<LeaguesUIContributePopup>& t);
  static constexpr int kChoices = 4;

  Ref<Label> clubNameText, clubLevelText, progressRemainingText;
  Ref<ProgressBar> clubLevelSlider;
  std::vector<Ref<Button>> selectionButtons;  // with the objects Sum and Chosen
  Ref<Button> contributeButton;
  Ref<Object> contributeLowCreditsError, contributeCooldownError, contributeMaxLevelError;
  Ref<ParticleAttraction> contributeAnim;
  Ref<Object> coinEndPos;
  Ref<TickUpLabel> coinsText;
  Ref<Panel> choicesCanvasGroup;

  void SelectIndex(int index);
  void OnContributeButtonClick();

  void OnStart() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void UpdateLogic() override;

 private:
  void RefreshUI(bool instant);
  void OnMyGuildUpdate();
  void ShowClubLevel(bool instant);
  void ShowError(const Object* error);
  bool CheckAllowedAndShowError(const Decimal& credits);
  void SetChoicesUsable(bool usable);
  Decimal Amount(int index) const;
  Routine OnAnswered(bool accepted, Decimal credits);

  int selectedIndex = kChoices - 1;
  int vipTier = 0;           // as the sums were shown
  bool isAnimating = false;  // from the press until the coins have arrived
};
