/*
 * Fills a strip with package buttons and turns one tap into one purchase. The buttons are made
 * when the strip is first enabled and reused later; each enabling gives them the current packages
 * and allows clicks again. A tap goes through StoreItemButton to PurchaseProxy, and then the strip
 * blocks its buttons, may switch itself off, and tells its listeners.
 */
#include "game/store/entries/ScaledUpsell.h"

#include <algorithm>

#include "core/Text.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/store/ItemDisplay.h"
#include "game/store/StoreController.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(StoreItemButton, Component)
void StoreItemButton::Describe(ClassTable<StoreItemButton>& t) {
  t.Field("itemDisplay", &StoreItemButton::itemDisplay);
  t.Field("salePriceLabel", &StoreItemButton::salePriceLabel);
}

void StoreItemButton::Setup(const PurchaseRef& purchase) {
  // Only the id is kept; ClickedItem looks the package up by it when the tap comes.
  packageId = purchase->id;
  Owner()->SetName(
      Str("store_item_", EnumName(purchase->purchaseType), "_", purchase->PurchaseScale()));
  salePriceLabel->SetText(purchase->LocalPrice());
  itemDisplay->SetSprite(purchase->purchaseType, purchase->PurchaseScale());
  itemDisplay->SetValue(CreditsToCome(*purchase));
}

bool StoreItemButton::ClickedItem() {
  if (!AllowClick) return false;
  PurchaseRef purchase = PurchaseModel::WithId(packageId);
  // The instruction goes on before the purchase is handed over, so that it is there when the
  // purchase starts.
  purchase->AddInstruction(PurchaseCommands::Show_Store_After_Receipts);
  PurchaseProxy::Purchase(purchase);
  return true;
}

REGISTER_COMPONENT(ScaledUpsell, Component)
void ScaledUpsell::Describe(ClassTable<ScaledUpsell>& t) {
  using C = ScaledUpsell;
  t.Field("buttonTemplate", &C::buttonTemplate, "template").Field("displayNode", &C::displayNode);
  t.Field("numberOfButtonsToDisplay", &C::numberOfButtonsToDisplay);
  t.Field("consumableType", &C::consumableType).Field("OrderButtonsBy", &C::OrderButtonsBy);
  t.Field("isIndependentWindow", &C::isIndependentWindow);
  t.Field("PurchaseClicked", &C::PurchaseClicked);
  t.Call("Disable", &C::Disable).Call("DelayedDisable", &C::DelayedDisable);
}

void ScaledUpsell::OnEnabled() {
  if (actualButtons.empty()) CreateButtons();
  PopulateButtons();
  ActivateButtons(true);
}

void ScaledUpsell::CreateButtons() {
  for (int i = 0; i < numberOfButtonsToDisplay; ++i) {
    Object* made = Template::Make(buttonTemplate, displayNode);
    StoreItemButton* button = actualButtons.emplace_back(made->Get<StoreItemButton>());
    made->Get<Button>()->onClick.Add(this, [this, button] { StoreItemButtonClicked(button); });
  }
}

void ScaledUpsell::PopulateButtons() {
  auto packages = StoreController::GetDisplayPurchases(consumableType, numberOfButtonsToDisplay);
  if (OrderButtonsBy == PackageOrder::PRICE) {
    // The cheapest comes first, and equal prices keep the order in which the store gave them.
    std::ranges::stable_sort(packages, {}, &PurchaseModel::sale_price);
  }
  for (std::size_t i = 0; i < actualButtons.size(); ++i) {
    // Fewer packages than buttons leave the rest hidden: with three buttons and two packages, the
    // third goes. Setup is called only where a package exists.
    actualButtons[i]->SetActive(i < packages.size());
    if (i < packages.size()) actualButtons[i]->Setup(packages[i]);
  }
}

void ScaledUpsell::ActivateButtons(bool activated) {
  for (StoreItemButton* button : actualButtons) button->AllowClick = activated;
}

void ScaledUpsell::StoreItemButtonClicked(StoreItemButton* button) {
  if (!button->ClickedItem()) return;
  // This blocks the whole strip and not just the tapped button, until OnEnabled allows clicks
  // again.
  ActivateButtons(false);
  // The delay of a tenth of a second lets PurchaseClicked fire below while the strip is still on.
  if (isIndependentWindow) Disable(true);
  PurchaseClicked.Fire();
}

void ScaledUpsell::Disable(bool waitForTime) {
  waitForTime ? CallLater("DelayedDisable", 0.1f) : DelayedDisable();
}
