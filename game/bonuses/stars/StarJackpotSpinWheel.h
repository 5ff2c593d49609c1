#pragma once
// The star jackpot's wheel, with the wedges that the controller holds. Wedge i stands i + 1 steps
// anticlockwise from the pointer.
#include <string>
#include <vector>

#include "game/bonuses/levels/PlayerLevelUpEconomy.h"
#include "game/ui/wheels/TurningWheel.h"

class Label;
class LightEffects;
class Sprite;
class UIRadialGrid;

class StarJackpotWheelWedge : public Component {
 public:
  static void Describe(ClassTable<StarJackpotWheelWedge>& t);
  void Setup(const PlayerLevelUpEconomy::WheelWedgeReward& wedge);
  void SetStarWedge(StarRewardType star);
  void SetCoinWedge(const Decimal& amount);

  Ref<Sprite> starSlice, coinSlice;
  Ref<Label> coinLabel;
};

class StarJackpotSpinWheel : public TurningWheel {
 public:
  static void Describe(ClassTable<StarJackpotSpinWheel>& t);
  static float GetAngle(int index) { return 30.f * index + 30; }

  void Reset();  // fills the wedges, and stands at its start
  void Spin(int targetIndex);
  void RestOn(int index);
  StarJackpotWheelWedge* Wedge(int index) const { return wheelWedges.at(index); }

  Ref<UIRadialGrid> grid;
  std::string wedgeTemplate;
  Ref<LightEffects> lightEffects;
  int extraRotations = 10, punchVibrato = 7;
  float punchElasticity = 0.5f, endDelay = 1;
  bool clockwiseRotation = true;

 private:
  Object* Disc() const override;
  Tween Settle(float degrees) override;
  void OnWindupComplete() override;
  void OnSpinStop() override {}
  void OnSpinComplete() override { Start(Announce()); }
  Routine Announce();

  std::vector<Ref<StarJackpotWheelWedge>> wheelWedges;
};
