#pragma once
// Chart Room Voyage. The ship's track around the reels: the ship, the bonuses that wait for it,
// those that fly there from the reels, and the stretch over which a multiplier holds. The machine
// decides it all.
#include <string>
#include <vector>

#include "game/reels/effects/ReelFXType.h"
#include "machines/ChartRoomVoyage/VudovuvUzorSlotMachine.h"
#include "runtime/motion/Tween.h"

class Label;
class Sprite;
class VudovuvUzorBonus;

class VudovuvUzorUXDisplay : public Component {
 public:
  static void Describe(ClassTable<VudovuvUzorUXDisplay>& t);

  void CreateMarkers();
  Vec2 GetPosition(int cell) const;
  void SetProgressPosition(int cell);
  void MoveProgressPosition(int newPos);

  void AddBonus(int cell, const VudovuvUzorSlotMachine::Bonus& bonus);
  void ShowAddBonusesAnim(Vec3 startPos, int cell, TrackBonus bonusType);  // from the world
  void ActivateCurrBonus(TrackBonus bonusType, int multiplier);
  void DeactivateCurrBonus();

 private:
  static constexpr int HORIZONTAL_STEPS = 15, VERTICAL_STEPS = 9;

  void UpdateSpriteDirection(int cell);
  void OnShipReached();
  void ShowHighlightBonusEffect(int startPos);
  Object* MakePart(const std::string& name);

  Vec2 trackSize;  // between the middles of its corners
  std::string markerTemplate, addBonusTemplate;
  Ref<Object> vudovuvUzorProgress, vudovuvUzorProgressSprite, multiplierEffect;
  Ref<Label> multiplierEffectText;
  Ref<Sprite> multiplierHighlight;

  std::vector<Ref<VudovuvUzorBonus>> vudovuvUzorBonuses;  // by cell
  std::vector<int> vudovuvUzorBonusesToDisable;           // at the end of the side
  int shipCurrentPos = 0;
  Tween sailing_;
};

class ReelFXTypeVudovuvUzor : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeVudovuvUzor>& t);
  Ref<VudovuvUzorUXDisplay> vudovuvUzorUXDisplay;
};
