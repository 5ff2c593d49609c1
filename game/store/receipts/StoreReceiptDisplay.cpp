#include "game/store/receipts/StoreReceiptDisplay.h"

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/store/ItemDisplay.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(StoreReceiptDisplay, Component)
void StoreReceiptDisplay::Describe(ClassTable<StoreReceiptDisplay>& t) {
  using C = StoreReceiptDisplay;
  t.Field("itemDisplay", &C::itemDisplay).Field("receiptTitle", &C::receiptTitle);
  t.Field("collectButtonRoot", &C::collectButtonRoot);
  t.Field("collectButtonShowDelay", &C::collectButtonShowDelay);
  t.Call("ShowCollectButton", &C::ShowCollectButton);
}

std::string StoreReceiptDisplay::TranslateReceiptTypeToTitle(ReceiptType type) {
  if (type == ReceiptType::PURCHASE) {
    return Localization::Localize("Great Purchase!");
  }
  return Str(ToUpper(AppConfigs::Get().appConfig.gameName), " ",
             Localization::Localize("has_given_you_lower"));
}

void StoreReceiptDisplay::Show(const ConsumableAmountPair& goods) {
  Fill(goods.Value, goods.ReceiptType);
  itemDisplay->SetSprite(goods.Key, goods.Scale);
  if (!collectButtonRoot) return;
  CancelCalls();
  collectButtonRoot->SetActive(!IsActive());
  if (IsActive()) CallLater("ShowCollectButton", collectButtonShowDelay);
}

void StoreReceiptDisplay::Show(const std::string& textureName, const Decimal& amount,
                               ReceiptType type) {
  Fill(amount, type);
  itemDisplay->ForceTexture(textureName);
}

void StoreReceiptDisplay::Fill(const Decimal& amount, ReceiptType type) {
  SetActive(true);
  itemDisplay->ShowTextures(true);
  itemDisplay->SetValue(amount);
  receiptTitle->SetText(TranslateReceiptTypeToTitle(type));
}

void StoreReceiptDisplay::Hide() { itemDisplay->ShowTextures(false); }
