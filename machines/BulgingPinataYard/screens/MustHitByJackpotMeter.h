#pragma once
// Bulging Pinata Yard. The jackpot of the chosen bet above the reels: its value, the ceiling that
// it never passes, and a piñata that swells and trembles on the way there. The value at which it
// will pay stays secret.
#include "core/Decimal.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"

class CountUpLabel;
class Label;
class Particles;
class Sprite;
class Tweener;

class MustHitByJackpotMeter : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<MustHitByJackpotMeter>& t);
  static inline Ref<MustHitByJackpotMeter> Instance;

  Ref<CountUpLabel> valueLabel;
  Ref<Label> ceilingLabel, prizeLabel;
  Ref<Sprite> fill;
  Ref<Object> pinata;
  Ref<Tweener> swing;
  Ref<Particles> confetti;
  // Over the reels, one after the other.
  Ref<Object> wildsCall, swelling, bursting;

  Routine AnnounceWilds();
  void ThrowConfetti(const Object& at);
  Routine Burst(Decimal prize);

  void Init() override;
  void OnSpinStarted(const Notification&) override;
  void OnSpinEnded(const Notification&) override { ShowSelectedBet(); }
  void OnBetSelectionChange(const Notification&) override { ShowSelectedBet(); }

 private:
  void ShowSelectedBet();
  void ShowProgress(const Decimal& value, const Decimal& totalBet);
};
