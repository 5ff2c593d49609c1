#pragma once
// Beside the house: what is left to win and what the prize holds; for a master, the crowns and the
// offer to begin anew.
#include "game/app/bus/Notice.h"
#include "game/purchases/PurchaseModel.h"
#include "runtime/scene/Component.h"

class Label;
class TweenScale;

class HousePrizePopup : public Component {
 public:
  static void Describe(ClassTable<HousePrizePopup>& t);
  void OnCreated() override;

  void ShowPopup(bool show, bool immediate);
  void TogglePopup() { ShowPopup(!IsPopupActive(), false); }
  bool IsPopupActive() const { return mainGroupTween->IsOn(); }

 private:
  void SetupUI();
  void SetUpActiveGroup();
  void SetPurchase();
  void OnPurchaseClicked();
  void OnCloseClicked();
  void SetInactive();

  Ref<Object> mainGroupTween, activeGroup, masteredGroup, MasterCrownGroup;
  Ref<TweenScale> tween;
  Ref<Label> masterCrownCount, earnWinningsAddToPrizeLabel, rewardAmountLabel,
      collectPrizeAfterLabel, purchaseCreditsAmtLabel, purchasePriceAmtLabel, lvl100ExplainLabel;
  PurchaseRef currentOffer;
};

inline constexpr Notice<> kToggleProgressBarGroup{"ToggleProgressBarGroup"};
