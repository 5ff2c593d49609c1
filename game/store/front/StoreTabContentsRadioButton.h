/*
 * Declares a store row that is bound to one package and one owning radio by Setup. The public
 * flags and the stored package feed UpdateDisplay, and Total() gives back the sum from its last
 * run.
 */
#pragma once
// One package on show: its credits, what the VIP level adds, its price and its tags.
#include "core/ClassTableFwd.h"
#include "game/purchases/PurchaseModel.h"
#include "runtime/scene/Component.h"

class CheckBox;
class ItemDisplay;
class Label;
class Sprite;
class StoreTabContentsRadio;
class Tweener;

class StoreTabContentsRadioButton : public Component {
 public:
  static void Describe(ClassTable<StoreTabContentsRadioButton>& t);
  // Setting these does not redraw the row; the tags follow at the next UpdateDisplay.
  bool IsBestValue = false, IsMultiplierWheel = false;

  void Setup(PurchaseRef shown, StoreTabContentsRadio* owner);
  void UpdateDisplay();
  void SelectedAsDefault(bool isSelected);
  void ShowChecked(bool isChecked);
  void ClickedItem();

  const PurchaseRef& Package() const { return package; }
  const Decimal& Total() const { return total_; }  // as shown
  bool IsDefault() const { return isDefault; }
  bool IsMostPopular() const;
  bool ScratchCardApplies() const;
  // Static because it depends on the configuration and the store's slots, not on the package.
  static bool CardCollectionApplies();

 private:
  void UpdateTags();
  void UpdatePrice();
  void UpdateName();

  Ref<Label> initialValueLabel, purchasePercentLabel, finalValueLabel, priceLabel;
  Ref<ItemDisplay> itemDisplay;
  Ref<Sprite> specialTagDisplay;
  Ref<Label> specialTagLabel;
  Ref<Object> specialMultiplierWheelTagDisplay, scratcherTagDisplay, cardCollectionTagDisplay;
  Ref<Object> promoGroup;
  Ref<Label> originalPriceLabel, promoPriceLabel;
  Ref<CheckBox> buttonCheckbox;  // these two in the old store
  Ref<Tweener> checkGraphicTween;

  // Both are set by Setup and used without a null check afterwards.
  PurchaseRef package;
  Ref<StoreTabContentsRadio> radioOwner;
  Decimal total_;
  bool isDefault = false;
};
