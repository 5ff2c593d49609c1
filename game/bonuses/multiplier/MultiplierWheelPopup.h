#pragma once
// The multiplier wheel's window, with its three panels: the rules, the sale of spins, and the prize
// to collect. However it closes, the manager hears of it.
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class LightEffects;
class MultiplierWheelManager;
class MultiplierWheelWedge;
class SpinnableWheel;
class TickUpLabel;

class MultiplierWheelPopup : public Component {
 public:
  static void Describe(ClassTable<MultiplierWheelPopup>& t);
  static std::string Headline();  // "UP TO 50X YOUR WIN"

  void UpdateUI();
  void DisablePurchasePopup() { purchasePopup->SetActive(false); }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void CreateMultiplierWedges();
  Routine SetMultiplierWheelWedgesGolden();
  void SetTotalPrizeLabels();
  void SetGoldenCounterWedges();
  void SetPointerLabel();
  void OnSpinStart();
  void OnSpinComplete();

  void OnSpinButtonClicked();
  void OnPointerClicked();
  void OnWheelClicked();
  void OnContinueButtonClicked();
  void OnCollectButtonClicked() { SetActive(false); }
  void OnCloseButtonClicked();
  void OnBackKey();
  void OnInfoButtonClicked() { infoPopup->SetActive(!infoPopupLocked); }
  void OnInfoCloseButtonClicked() { infoPopup->SetActive(false); }

  Ref<Label> maxMultiplierLabel, pointerLabel, totalPrizeLabel, spinLabel;
  Ref<Object> pointerGroup;
  Ref<SpinnableWheel> spinnableWheel;
  Ref<Button> spinButton;
  std::string wedgeTemplate;
  Ref<TickUpLabel> totalPrizeAmountLabel, collectPopupAmountLabel;
  Ref<Object> goldenMultiplierCounter, goldenMultiplierTick;
  Ref<Label> goldenMultiplierCounterLabel, collectPopupMultiplierLabel;
  std::vector<Ref<Object>> goldenMultiplierWedges;  // covers, of which each first hit lifts one
  Ref<Object> continueButton, closeButton, infoPopup, collectPopup, purchasePopup;
  Ref<LightEffects> lightEffects;
  float goldenAnimationDelay = 1, goldenAnimationInterval = 0.06f;

  bool infoPopupLocked = false;  // while the wheel turns
  bool golden = false;
  int lastHitIndex = 0;
  std::vector<Ref<MultiplierWheelWedge>> multiplierWheelWedges;
  Ref<MultiplierWheelManager> manager_;  // of this scene; the window outlives it
};
