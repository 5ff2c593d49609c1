#pragma once
// The wheel of comps, and the window that serves the drink on which it stops.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class CanvasGenericCoinsGainedAnim;
class CircleLightEffects;
class Label;
class SpinnableWheel;
class TickUpLabel;

// Writes the four jackpots, from Mini to Grand, into the labels called Prize below an object.
void ShowCompsJackpots(const Object& tiers);

class CompsWheelPopup : public Component {
 public:
  static void Describe(ClassTable<CompsWheelPopup>& t);

  void UpdateDisplay();
  void OnSpinBtnClick();
  void OnJackpotBtnClick();
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void SetupPopup();
  void OnBackKey();
  void ChooseWedge();
  Routine OnSpinStopped();

  Ref<SpinnableWheel> wheel;
  Ref<CircleLightEffects> lights;
  Ref<Object> spinBtn, jackpotBtn, closeBtn, moreSpins, Pointer, CoinPrize;
  Ref<Object> JackpotRewards, Drinks;  // a child for each
  Ref<TickUpLabel> CoinPrizeTxt;
  bool isSpinning = false;
  bool spinsOn_ = false;  // by itself, until it stops on a drink
  int rewardIndex = 0;
};

class CompsCollectPopup : public Component {
 public:
  static void Describe(ClassTable<CompsCollectPopup>& t);

  void UpdateCoinTxt(const std::string& coinsWon);
  void UpdateDrinkImage(int drinkIndex);
  void OnCollectBtnClick();

 private:
  Routine Collect();

  Ref<Label> coinTxt;
  Ref<Object> drinkHolder, creditPrize;
  Ref<CanvasGenericCoinsGainedAnim> coinsAnim;
  float collectAnimationTime = 2.5f;
  RoutineHandle collecting_;
};
