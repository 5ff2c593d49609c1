#pragma once
// Cipher Wheel Bureau. The cipher disc: its outer ring turns to the number of free spins, its inner
// to their multiplier.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/machine_screens/base/WheelPopup.h"
#include "runtime/math/Geometry.h"

class Button;
class Label;
class LightEffects;
class SpinnableWheel;
class Sprite;

class VuzuriZevazuWheelWedge : public Component {
 public:
  static void Describe(ClassTable<VuzuriZevazuWheelWedge>& t);

  Ref<Label> amountLabel;
  Ref<Sprite> wedgeSprite;

  void Setup(const std::string& text, Colour colour);
};

class VuzuriZevazuBonusWheelPopup : public WheelPopup {
 public:
  static void Describe(ClassTable<VuzuriZevazuBonusWheelPopup>& t);

  Ref<Button> spinButton;
  Ref<Label> spinButtonText1, spinButtonText2;
  Ref<SpinnableWheel> innerWheel, outerWheel;  // the inner must be the last to stop
  std::string innerWedge, outerWedge;          // templates
  Ref<Object> innerWedgeWinGroup, outerWedgeWinGroup;
  Ref<Label> spinsWon, multiplierWon;  // in those
  Ref<LightEffects> lightEffects;
  std::vector<Colour> wedgeColors;

  void OnSpinClicked();

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void MakeWedges(const SpinnableWheel& wheel, const std::string& wedge,
                  const std::vector<int>& amounts, const char* suffix, std::size_t firstColour);
  void EnableButton(bool enabled);
  Routine WaitForTap();
  Routine ShowResult();

  bool hasWedges_ = false, isTurned_ = false;
};
