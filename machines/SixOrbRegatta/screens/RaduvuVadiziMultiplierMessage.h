#pragma once
// Six Orb Regatta. What a pair of prize symbols has won: it slides in, rolls through multiples of
// the bet, and settles on the true one.
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Label;
class Tweener;

class RaduvuVadiziMultiplierMessage : public Component {
 public:
  static void Describe(ClassTable<RaduvuVadiziMultiplierMessage>& t);
  static constexpr float TIME_EFFECT = 1.25f;  // until it has settled

  void ShowEffect(const Decimal& finalMultiplier);

 private:
  Routine Roll(Decimal finalMultiplier);
  void Write(const Decimal& multiplier);

  Ref<Object> effectRoot_, multiplierGroup_, particleGroup_;
  std::vector<Ref<Label>> multiplierText_;
  Ref<Tweener> tweenPos_;
  RoutineHandle rolling_;
};
