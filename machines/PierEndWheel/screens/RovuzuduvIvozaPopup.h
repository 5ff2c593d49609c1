#pragma once
// Pier End Wheel's bonus: the wheel turns until the player stops it, always on the prize that the
// spin has won, among decoys. Then that is counted up, and coins rain.
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/machine_screens/base/WheelPopup.h"

class BaseLightEffects;
class Button;
class CountUpLabel;
class Particles;
class RovuzuduvIvozaSlotMachine;
class StoppableWheelManager;
class Tweener;

class RovuzuduvIvozaPopup : public WheelPopup {
 public:
  static void Describe(ClassTable<RovuzuduvIvozaPopup>& t);
  static constexpr int NO_OF_WEDGES = 20, STOP_AT_WEDGE = 0;

  Ref<Tweener> titleTweenPos, wheelTweenPos, winGroupTweenPos, darkenBGTweenAlpha;
  std::vector<Ref<Tweener>> shineTweenAlpha;
  Ref<StoppableWheelManager> rovuzuduvIvoza;
  Ref<Button> stopButton;
  std::vector<Ref<BaseLightEffects>> wheelLightEffects;
  Ref<Object> stopGroup, winGroup;  // the one gives way to the other
  Ref<CountUpLabel> winAmountLabel;
  float winAmountCountDuration = 5;
  Ref<BaseLightEffects> winLightEffects;
  Ref<Particles> fallingCoinsEffect;

  // The prize, then others of the machine's wheel; none of them twice, unless that has them so.
  static std::vector<Decimal> GetWheelValues(const RovuzuduvIvozaSlotMachine& machine);
  static void MarkWheelSymbol(const Decimal& prize);  // on the reels
  void onStopClicked();

  void OnCreated() override;
  void OnEnabled() override;

 private:
  Routine StartTheWheelSpin();
  Routine ShowWinAmount();
  Routine CloseWinGroup();
  void PlayEntrance(bool forward);
};
