#pragma once
// Shows the staff that their clock is shifted, and to when. On other devices it goes at once.
#include "game/app/time/FrameSkipper.h"

class Label;

class ClockIndicator : public FrameSkipper {
 public:
  static void Describe(ClassTable<ClockIndicator>& t);
  void OnCreated() override;
  void UpdateLogic() override;

  Ref<Object> sign;  // hidden while the clock is right
  Ref<Label> date, shift;
};
