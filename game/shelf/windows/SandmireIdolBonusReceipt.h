#pragma once
// In Sandmire the idols add a share to every purchase, which this receipt pays:
//
//   SandmireIdolBonusReceipt::ProcessPurchase(purchase);
//   if (SandmireIdolBonusReceipt::ReceiptNeedsDisplaying()) ... open the window
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Label;
class PurchaseModel;
class Sprite;

class SandmireIdolBonusReceipt : public Component {
 public:
  static void Describe(ClassTable<SandmireIdolBonusReceipt>& t);

  static bool IsApplicable();
  static bool IsDisplayable();
  static bool ReceiptNeedsDisplaying() { return IsDisplayable() && idolAmountToAward > 0; }
  static void ProcessPurchase(const PurchaseModel& purchase);

  void Display();
  void CollectClicked();
  void OnEnabled() override { Display(); }

 private:
  static inline Decimal idolPercentToAward, lastPurchaseAmount, idolAmountToAward;

  // Each may be left out.
  Ref<Label> purchaseAmountLabel, purchaseIdolBonusAmountLabel, idolPercentBonusLabel;
  Ref<Sprite> idolSprite;
};
