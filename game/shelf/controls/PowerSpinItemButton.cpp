/*
 * Decides whether a tap on the button uses an owned item or calls for a purchase, and shows the
 * price to match. Setup makes that decision from the quantity and OnClick relies on it, so Setup
 * has to run again whenever the quantity changes.
 */
#include "game/shelf/controls/PowerSpinItemButton.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(PowerSpinItemButton, Component)
void PowerSpinItemButton::Describe(ClassTable<PowerSpinItemButton>& t) {
  using B = PowerSpinItemButton;
  t.Field("powerUpString", &B::powerUpString).Field("packageID", &B::packageID);
  t.Field("titleLabel", &B::titleLabel).Field("priceLabel", &B::priceLabel).Field("icon", &B::icon);
  t.Field("particleEffect", &B::particleEffect).Field("priceRoot", &B::priceRoot);
  t.Call("SetButtonTitle", &B::SetButtonTitle).Call("OnClick", &B::OnClick);
}

void PowerSpinItemButton::SetButtonTitle(const std::string& title) { titleLabel->SetText(title); }

void PowerSpinItemButton::Setup(int quantity, const Decimal& price) {
  if (priceRoot) priceRoot->SetActive(true);
  purchaseNeeded = quantity < 1;
  // A price of 4.5 reads "$4.50". With an item in hand, only a price of zero changes the text.
  if (purchaseNeeded)
    priceLabel->SetText("$" + FormatNumber(price, "0.00"));
  else if (price.IsZero())
    priceLabel->SetText(Localization::Localize("free!"));
}

void PowerSpinItemButton::OnClick() {
  if (particleEffect && !purchaseNeeded) particleEffect->Play();
}
