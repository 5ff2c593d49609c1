#pragma once
// A window of the store that shows a card for each amount, one after the other. All is granted
// already. After the last it posts kUpdatePlayerStats, kLastReceiptClosed and
// kUpdatePlayerVIPBar.
#include <deque>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "game/purchases/PurchaseModel.h"
#include "runtime/scene/Component.h"

class StoreReceiptDisplay;

class StoreReceiptQueue : public Component {
 public:
  static void Describe(ClassTable<StoreReceiptQueue>& t);
  Ref<StoreReceiptDisplay> storeReceiptDisplay;

  void ShowStoreReceipts(const std::vector<ConsumableAmountPair>& receipts);  // those above 0

  void OnFrame() override;
  void OnDisabled() override;

 private:
  void ShowNextReceipt();
  void Collect();
  void onLastReceiptClosed();
  void OnDropped() { queue.clear(); }

  std::deque<ConsumableAmountPair> queue;
  bool didShowReceipts = false, showsCredits_ = false;
};

inline constexpr Notice<> kLastReceiptClosed{"OnLastReceiptClosed"};
