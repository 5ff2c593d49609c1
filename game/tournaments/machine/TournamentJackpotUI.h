#pragma once
// The streak beside the reels, and the trophies that stand for its tournaments.
#include <vector>

#include "game/app/time/FrameSkipper.h"

class Label;
class Sprite;

class TournamentJackpotTrophyUI : public Component {
 public:
  static void Describe(ClassTable<TournamentJackpotTrophyUI>& t);
  void SetAchievedUI(int position, bool achieved);
  void SetBlankUI();

  Ref<Label> positionLabel;  // it and the close button may be missing
  Ref<Sprite> trophySprite;
  Ref<Object> tickGroup, crossGroup;

 private:
  void Show(const std::string& place, bool ticked, bool crossed);
};

// While it is seen, it stands in for the machine's progressive jackpot.
class TournamentJackpotUI : public FrameSkipper {
 public:
  static void Describe(ClassTable<TournamentJackpotUI>& t);

  Ref<Object> uiGroup;
  std::vector<Ref<TournamentJackpotTrophyUI>> jackpotTrophyUI;
  Ref<Label> tournamentJackpotLabel;

  void OnCreated() override;
  void UpdateLogic() override;

 private:
  void SetupUI();
  void Show(bool shown);
  void OpenTournJackpotPopup();
};
