#pragma once
// A strip of a few packages for other windows to show: <Object base="store/Upsell"/>. One tap buys,
// and no second counts until the strip is shown again; the store opens after the receipt.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "game/purchases/PurchaseModel.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class ItemDisplay;
class Label;

class StoreItemButton : public Component {
 public:
  static void Describe(ClassTable<StoreItemButton>& t);
  Ref<ItemDisplay> itemDisplay;
  Ref<Label> salePriceLabel;
  bool AllowClick = true;

  void Setup(const PurchaseRef& purchase);
  bool ClickedItem();  // false when it isn't allowed

 private:
  std::string packageId;
};

NAMED_ENUM(PackageOrder, DEFAULT, PRICE)

class ScaledUpsell : public Component {
 public:
  static void Describe(ClassTable<ScaledUpsell>& t);
  std::string buttonTemplate;
  int numberOfButtonsToDisplay = 3;
  Ref<Object> displayNode;
  Consumable consumableType = Consumable::credits;
  PackageOrder OrderButtonsBy = PackageOrder::PRICE;
  bool isIndependentWindow = false;  // it goes after the tap
  Event PurchaseClicked;

  void ActivateButtons(bool activated);
  void Disable(bool waitForTime);
  void OnEnabled() override;

 private:
  void CreateButtons();
  void PopulateButtons();
  void StoreItemButtonClicked(StoreItemButton* button);
  void DelayedDisable() { SetActive(false); }

  std::vector<Ref<StoreItemButton>> actualButtons;
};
