#pragma once
// The button of a power spin: it uses one that the player has, else it shows the price.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Label;
class Particles;
class Sprite;

class PowerSpinItemButton : public Component {
 public:
  static void Describe(ClassTable<PowerSpinItemButton>& t);

  std::string powerUpString, packageID;
  Ref<Label> titleLabel, priceLabel;
  Ref<Sprite> icon;
  Ref<Particles> particleEffect;
  Ref<Object> priceRoot;
  bool purchaseNeeded = false;

  void SetButtonTitle(const std::string& title);
  void Setup(int quantity, const Decimal& price);
  void OnClick();
};
