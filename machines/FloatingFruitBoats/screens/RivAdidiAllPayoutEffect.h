#pragma once
// Floating Fruit Boats. The banner for nine of a kind: what they are, and how many bets they pay.
// Its clip calls PayoutEffectEnd when it stands and PayoutEnd when it has gone.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class Tweener;

class RivAdidiAllPayoutEffect : public Component {
 public:
  static void Describe(ClassTable<RivAdidiAllPayoutEffect>& t);
  static constexpr float PAYOUT_EFFECT_END = 2;

  Ref<Label> payoutTypeLabel, payoutMuliplierLabel;
  Ref<Object> payoutFallingCoins;
  Ref<Tweener> payoutTweenAwayPos, payoutShine;

  void OnEnabled() override;

 private:
  void PayoutEffectEnd();
  void PayoutTweenAway();
  void PayoutEnd();
};
