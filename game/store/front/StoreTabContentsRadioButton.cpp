/*
 * Fills one row of a store tab with a package's credits, extra percentage, total, price and tags.
 * Setup stores the package and its owner and then draws, and since drawing, naming and clicking
 * all dereference these two, Setup has to come first. UpdateDisplay redraws everything except the
 * check mark, which changes only through ShowChecked. A click changes nothing here: it is passed
 * to the owner, which is told which row was chosen.
 */
#include "game/store/front/StoreTabContentsRadioButton.h"

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/purchases/CreditsToCome.h"
#include "game/store/ItemDisplay.h"
#include "game/store/StoreSlots.h"
#include "game/store/front/StoreTabContentsRadio.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/CheckBox.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(StoreTabContentsRadioButton, Component)
void StoreTabContentsRadioButton::Describe(ClassTable<StoreTabContentsRadioButton>& t) {
  using C = StoreTabContentsRadioButton;
  t.Field("initialValueLabel", &C::initialValueLabel).Field("finalValueLabel", &C::finalValueLabel);
  t.Field("purchasePercentLabel", &C::purchasePercentLabel).Field("priceLabel", &C::priceLabel);
  t.Field("itemDisplay", &C::itemDisplay);
  t.Field("specialTagDisplay", &C::specialTagDisplay).Field("specialTagLabel", &C::specialTagLabel);
  t.Field("specialMultiplierWheelTagDisplay", &C::specialMultiplierWheelTagDisplay);
  t.Field("scratcherTagDisplay", &C::scratcherTagDisplay);
  t.Field("cardCollectionTagDisplay", &C::cardCollectionTagDisplay);
  t.Field("promoGroup", &C::promoGroup).Field("originalPriceLabel", &C::originalPriceLabel);
  t.Field("promoPriceLabel", &C::promoPriceLabel);
  t.Field("buttonCheckbox", &C::buttonCheckbox).Field("checkGraphicTween", &C::checkGraphicTween);
  t.Call("ClickedItem", &C::ClickedItem);
}

void StoreTabContentsRadioButton::Setup(PurchaseRef shown, StoreTabContentsRadio* owner) {
  package = std::move(shown);
  radioOwner = owner;
  // Needs the package already stored, because the object's name is built from its id.
  SelectedAsDefault(false);
  UpdateDisplay();
}

// --- choosing

void StoreTabContentsRadioButton::ClickedItem() { radioOwner->Selected(this); }

// Changes the flag and the object's name only; the check mark is left to ShowChecked.
void StoreTabContentsRadioButton::SelectedAsDefault(bool isSelected) {
  isDefault = isSelected;
  UpdateName();
}

void StoreTabContentsRadioButton::ShowChecked(bool isChecked) {
  // Both parts are optional, so a template without them simply shows no check.
  if (buttonCheckbox) buttonCheckbox->SetChecked(isChecked);
  if (checkGraphicTween) checkGraphicTween->Play(isChecked);
}

void StoreTabContentsRadioButton::UpdateName() {
  Owner()->SetName(Str("STCRadioButton_", package->id, isDefault ? " (Default)" : ""));
}

// --- what it shows

bool StoreTabContentsRadioButton::IsMostPopular() const {
  return package->sale_price == AppConfigs::Get().storeConfig.MostPopularPackPrice;
}

bool StoreTabContentsRadioButton::ScratchCardApplies() const {
  const StoreConfig& config = AppConfigs::Get().storeConfig;
  // The threshold itself counts: with a threshold of 10, a package at 10 gets the tag and one at
  // 9.99 does not.
  return config.scratchCardEnabled && StoreSlots::ShowScratchCard.IsFilled() &&
         package->sale_price >= config.ScratchCardPriceThreshold;
}

bool StoreTabContentsRadioButton::CardCollectionApplies() {
  return AppConfigs::Get().storeConfig.cardCollectionEnabled &&
         StoreSlots::AreCardCollectionsAvailable();
}

void StoreTabContentsRadioButton::UpdateDisplay() {
  // Kept so that Total() returns the very amount on the label, even if the bonus changes before
  // the next redraw.
  total_ = CreditsToCome(*package);
  initialValueLabel->SetText(FormatNumber(package->Credits(), "#,##0"));
  // The extra is a fraction, so 0.25 is shown as 25 percent.
  purchasePercentLabel->SetText(Format("+ {0}%    =", {ExtraToCome(*package) * 100}));
  finalValueLabel->SetText(FormatNumber(total_, "#,##0"));
  itemDisplay->SetSprite(radioOwner->TabType, package->PurchaseScale());
  UpdateTags();
  UpdatePrice();
}

void StoreTabContentsRadioButton::UpdateTags() {
  const bool isPopular = IsMostPopular();
  specialMultiplierWheelTagDisplay->SetActive(IsMultiplierWheel);
  // The wheel tag takes the place of this one, so the two are never on together.
  specialTagDisplay->SetActive(!IsMultiplierWheel && (isPopular || IsBestValue));
  // Most popular wins over best value when a package is both; picture and text must test the same
  // flag to agree.
  specialTagDisplay->SetSprite(isPopular ? "rosette-blue" : "rosette");
  specialTagLabel->SetText(isPopular ? Localization::Localize("store_most_popular")
                                     : Localization::Localize("store_best_value"));
  scratcherTagDisplay->SetActive(ScratchCardApplies());
  cardCollectionTagDisplay->SetActive(CardCollectionApplies());
  if (CardCollectionApplies()) StoreSlots::SetUpCardBanner(cardCollectionTagDisplay, *package);
}

void StoreTabContentsRadioButton::UpdatePrice() {
  // The same local price goes to both labels, and the promo flag decides which one is seen.
  priceLabel->SetActive(!package->isPromoActivated);
  priceLabel->SetText(package->LocalPrice());
  promoGroup->SetActive(package->isPromoActivated);
  originalPriceLabel->SetText(package->originalPrice);
  promoPriceLabel->SetText(package->LocalPrice());
}
