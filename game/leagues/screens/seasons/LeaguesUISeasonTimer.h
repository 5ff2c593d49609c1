#pragma once
// Counts the season down: <Object name="SeasonLeft" base="leagues/SeasonTimer"/>
#include "game/app/time/FrameSkipper.h"

class Label;

class LeaguesUISeasonTimer : public FrameSkipper {
 public:
  static void Describe(ClassTable<LeaguesUISeasonTimer>& t);
  Ref<Label> timerText;

  void UpdateLogic() override;

 private:
  bool hasRequestedUpdate = false;
};
