#pragma once
// The card of a receipt: a title, the goods in the light, and a button to collect them.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/purchases/PurchaseModel.h"
#include "runtime/scene/Component.h"

class ItemDisplay;
class Label;

class StoreReceiptDisplay : public Component {
 public:
  static void Describe(ClassTable<StoreReceiptDisplay>& t);
  static std::string TranslateReceiptTypeToTitle(ReceiptType type);

  Ref<ItemDisplay> itemDisplay;
  Ref<Label> receiptTitle;
  Ref<Object> collectButtonRoot;
  float collectButtonShowDelay = 1.7f;

  void Show(const ConsumableAmountPair& goods);
  void Show(const std::string& textureName, const Decimal& amount, ReceiptType type);
  void Hide();  // the picture

 private:
  void Fill(const Decimal& amount, ReceiptType type);
  void ShowCollectButton() { collectButtonRoot->SetActive(true); }
};
