/*
 * Fills one tab of the store with a button for each package, and turns a choice into a purchase.
 * Setup fetches and sorts the packages, fits the number of buttons to them and ends in Preview,
 * which renews the amounts and feeds the VIP previewer. A tap arrives at Selected, which changes
 * the view and, in the new store, goes straight on to BuyClicked. The buttons stand with the
 * dearest package first, and both the best-value mark and the default choice build on that order.
 */
#include "game/store/front/StoreTabContentsRadio.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/player/Player.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/store/ItemDisplay.h"
#include "game/store/StoreController.h"
#include "game/store/StoreRootOnDemand.h"
#include "game/store/StoreViewUI.h"
#include "game/store/front/StoreTabContentsRadioButton.h"
#include "game/vip/VipPreviewer.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(StoreTabContentsRadio, Component)
void StoreTabContentsRadio::Describe(ClassTable<StoreTabContentsRadio>& t) {
  using C = StoreTabContentsRadio;
  t.Field("buttonTemplate", &C::buttonTemplate, "template");
  t.Field("RadioButtonGrid", &C::RadioButtonGrid).Field("numButtonsToMake", &C::numButtonsToMake);
  t.Field("showcase", &C::showcase).Field("buyLabel", &C::buyLabel);
  t.Call("BuyClicked", &C::BuyClicked).Call("OnPromoActivated", &C::Refresh);
  t.Call("Preview", &C::Preview);
}

void StoreTabContentsRadio::OnCreated() {
  KeepOfferTrue(this, [this] { Preview(); });
}

// It may have been filled behind a receipt, while the VIP bar slept.
void StoreTabContentsRadio::OnEnabled() { CallLater("Preview", 0); }

// --- filling

void StoreTabContentsRadio::Setup(Consumable consumable) {
  TabType = consumable;
  // A new filling forgets the last click on buy, so DidUserPurchaseFromHere is false until
  // BuyClicked gets through again.
  buyClickedHereLast = false;
  auto packages = StoreController::GetDisplayPurchases(consumable, numButtonsToMake);
  // Packages of equal price may come out in either order, as this sort isn't stable.
  std::ranges::sort(packages, std::greater(), &PurchaseModel::sale_price);

  while (radioButtons.size() < packages.size()) {
    Object* made = Template::Make(buttonTemplate, RadioButtonGrid);
    // Asked before the button joins the list, this is true only for the one at index 0, which gets
    // the dearest package. It keeps the mark when later fillings reuse it.
    made->Get<PackageButton>()->IsBestValue = radioButtons.empty();
    radioButtons.emplace_back(made->Get<PackageButton>());
  }
  // Surplus buttons go from the end, so the marked first one stays as long as there is a package.
  // Each object is destroyed before the reference that leads to it is dropped.
  for (; radioButtons.size() > packages.size(); radioButtons.pop_back()) {
    radioButtons.back()->Owner()->Destroy();
  }
  // Both lists are of equal length by now, so one index serves them both.
  for (std::size_t i = 0; i < packages.size(); ++i) radioButtons[i]->Setup(packages[i], this);

  if (StoreRootOnDemand::UseOldStore()) EstablishDefaultSelection();
  Preview();
}

// The cheapest that is no step down from what the player has paid, or else the most popular.
void StoreTabContentsRadio::EstablishDefaultSelection() {
  const Player& player = Player::Instance();
  const bool hasPaidMuch =
      player.total_purchased > 0 &&
      player.lastPurchasePrice >= AppConfigs::Get().storeConfig.MostPopularPackPrice;
  PackageButton *popular = nullptr, *usual = nullptr;
  for (PackageButton* button : radioButtons) {
    if (!popular && button->IsMostPopular()) popular = button;
    // Later matches replace earlier ones, and the dearest come first, so the cheapest that fits
    // remains. With a last price of 10 that counts as much, and packages at 50, 20, 10 and 5, the
    // choice ends on 10.
    if (hasPaidMuch && button->Package()->sale_price >= player.lastPurchasePrice) usual = button;
  }
  // Both may be null. Then no button is the default and the showcase is hidden.
  MakeDefault(usual ? usual : popular);
}

void StoreTabContentsRadio::MakeDefault(PackageButton* chosen) {
  for (PackageButton* button : radioButtons) button->SelectedAsDefault(button == chosen);
  ChangeSelectedView(chosen);
}

void StoreTabContentsRadio::TagAsMultiplierUnlock(int index) {
  // The index counts from the dearest package at 0; one out of range changes nothing.
  if (index < 0 || index >= std::ssize(radioButtons)) return;
  PackageButton* button = radioButtons[index];
  button->IsMultiplierWheel = true;
  // MakeDefault and not Selected, because Selected would start a purchase in the new store.
  MakeDefault(button);
  Preview();
}

// Only the wheel's mark is taken off; the chosen and the default button stay as they were.
void StoreTabContentsRadio::ClearSpecialMode() {
  for (PackageButton* button : radioButtons) {
    button->IsMultiplierWheel = false;
    button->UpdateDisplay();
  }
}

// --- choosing and buying

void StoreTabContentsRadio::Selected(PackageButton* button) {
  ChangeSelectedView(button);
  Preview();
  // This comes after the change of view, since BuyClicked buys whatever selected_ holds.
  if (!StoreRootOnDemand::UseOldStore()) BuyClicked();
}

void StoreTabContentsRadio::ChangeSelectedView(PackageButton* chosen) {
  // Compared before selected_ is overwritten, or the two would never differ. Choosing the same
  // button again doesn't replay the showcase's arrival.
  const bool isOther = chosen != selected_.Get();
  selected_ = chosen;
  for (PackageButton* button : radioButtons) button->ShowChecked(button == chosen);
  FillShowcase();
  if (!showcase || !isOther) return;
  for (Tweener* arrival : showcase->Owner()->GetAllBelow<Tweener>()) {
    if (arrival->restart) arrival->Restart(true);
  }
}

void StoreTabContentsRadio::FillShowcase() {
  if (!showcase) return;
  // With nothing chosen the showcase is hidden, and the lines that need a package are skipped.
  showcase->SetActive(selected_);
  if (!selected_) return;
  showcase->SetSprite(TabType, selected_->Package()->PurchaseScale());
  showcase->SetValue(selected_->Total());
  buyLabel->SetText(
      Format(Localization::Localize("store_buy_for"), {selected_->Package()->LocalPrice()}));
}

void StoreTabContentsRadio::BuyClicked() {
  if (!selected_ || !StoreViewUI::CheckConnection()) return;
  // This records the click and not a finished purchase; a click without a choice or a connection
  // doesn't reach it.
  buyClickedHereLast = true;
  PurchaseRef purchase = PurchaseModel::WithId(selected_->Package()->id);
  purchase->allowScratchers = true;
  purchase->defaultPackage = selected_->IsDefault() ? 1 : 0;
  PurchaseProxy::Purchase(purchase);
}

bool StoreTabContentsRadio::DidUserPurchaseDefault(const std::string& sku) const {
  // The last click on buy must have come from this tab, the sku must be of its kind, and the
  // default button must still hold that very package.
  return buyClickedHereLast && PurchaseModel::GetConsumableFromId(sku) == TabType &&
         std::ranges::any_of(radioButtons, [&](const Ref<PackageButton>& button) {
           return button->IsDefault() && button->Package()->id == sku;
         });
}

// --- each amount is that of its own purchase; the VIP bar shows where the chosen one leads

void StoreTabContentsRadio::Preview() {
  // A tab that isn't active does nothing here; OnEnabled asks again when it is shown.
  if (!IsActive() || radioButtons.empty()) return;
  for (PackageButton* button : radioButtons) button->UpdateDisplay();
  FillShowcase();
  if (StoreRootOnDemand::UseOldStore()) {
    // The old store previews the one chosen package, while the new one, where a tap buys at once,
    // hands over all of them.
    if (selected_) VipPreviewer::NewPackSelected(selected_->Package());
    return;
  }
  StoreController::Packages packages;
  for (const PackageButton* button : radioButtons) packages.push_back(button->Package());
  VipPreviewer::SetAllPacks(std::move(packages));
}
