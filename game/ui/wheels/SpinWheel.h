#pragma once
// The bonus wheel: it makes its wedges, turns to one, lights that up and reports the stop.
//
//   <Object name="Wheel" base="wheels/BonusWheel"/>
//   wheel->PrepareWheel();  wheel->onSpinComplete.Add(this, [this] { Pay(); }); wheel->Spin(drawn);
#include <string>
#include <vector>

#include "game/ui/wheels/BonusWheelSlots.h"
#include "game/ui/wheels/TurningWheel.h"
#include "runtime/scene/Event.h"

class LightEffects;
class TweenColour;
class UIRadialGrid;
class WheelWedgeData;

class SpinWheel : public TurningWheel {
 public:
  static void Describe(ClassTable<SpinWheel>& t);
  SpinWheel();

  int count = 20;
  Ref<UIRadialGrid> grid;      // holds the wedges, and is what turns
  std::string wedge, wedgeV2;  // templates: of version 1; of 2, 3 and 5
  int rotations = 3;
  bool reverseSpinDirection = false;
  Curve spinStage3Type;  // a wobble that ends where it began
  Ref<Object> winGroup;  // its first child lies on the wedge that has won
  Ref<TweenColour> highlightTween;
  Ref<LightEffects> lightEffects;
  Event onSpinComplete;  // it has stopped, and still wobbles
  std::vector<Ref<WheelWedgeData>> wedgeObjs;

  void PrepareWheel() { Fill(BonusWheelSlots::Version(), BonusWheelSlots::Wedges()); }
  void Fill(int version, const std::vector<BonusWedge>& wedges);
  void PopulateList();
  bool Spin(int indexResult);  // refused until the last one has settled
  void ResetWheelRotation() { RestOn(0); }

  void OnEnabled() override;
  void OnLateFrame() override;
  void OnDisabled() override;

 private:
  void RestOn(int index);
  Object* Disc() const override;
  Tween Settle(float degrees) override;
  void OnWindupComplete() override;
  void OnSpinStop() override { DetermineWin(); }
  void DetermineWin();
  void OnSpinComplete() override;

  int version_ = 0;
  std::string usingWedge_;
};
