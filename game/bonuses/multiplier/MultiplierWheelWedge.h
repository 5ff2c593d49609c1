#pragma once
// One of the multiplier wheel's wedges: plain, ticked off once it has been hit, or golden.
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

class MultiplierWheelWedge : public Component {
 public:
  static void Describe(ClassTable<MultiplierWheelWedge>& t);

  void SetWedge(const Decimal& multiplier, bool golden);  // to gold it shrinks and grows back
  void SetComplete();

 private:
  void SetMultiplier(const Decimal& multiplier, bool golden);
  Routine PlayGoldenWedgeAnimation(Decimal multiplier);

  Ref<Label> multiplierLabel, xLabel;
  Ref<Sprite> wedgeSprite;
  Ref<Object> goldenWedgeSprite, tickSprite;  // of one that was hit
  // By the multiplier, from the lowest.
  std::vector<std::string> normalWedgeSprites, goldenWedgeSprites;
  std::string normalStyle, goldenStyle;
};
