#pragma once
// A player whom one can support: face, name, and a bar that shows how much of the month's limit
// they have got. A template says which of the marks it shows.
#include "game/social/people/PlayerGridItem.h"

class ProgressBar;
class Sprite;

class UIDonorPlayerGridItem : public PlayerGridItem {
 public:
  static void Describe(ClassTable<UIDonorPlayerGridItem>& t);

  Ref<Object> isDonatingBar;  // marks the one whom the player supports
  Ref<ProgressBar> percentSlider;
  Ref<Sprite> sliderBarToSwap;  // its fill
  Ref<Label> percentText;
  std::string redBar, blueBar;  // pictures of that: on the way, and full
  bool showPercent = true, showMax = true, showDonating = true;

 protected:
  void UpdateMoreFromProfile() override;
};
