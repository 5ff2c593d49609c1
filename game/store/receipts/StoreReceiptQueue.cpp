#include "game/store/receipts/StoreReceiptQueue.h"

#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/player/PlayerNotices.h"
#include "game/store/StoreController.h"
#include "game/store/receipts/StoreReceiptDisplay.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(StoreReceiptQueue, Component)
void StoreReceiptQueue::Describe(ClassTable<StoreReceiptQueue>& t) {
  t.Field("storeReceiptDisplay", &StoreReceiptQueue::storeReceiptDisplay);
  t.Call("Collect", &StoreReceiptQueue::Collect).Call("Back", &StoreReceiptQueue::Collect);
  t.Call("OnDropped", &StoreReceiptQueue::OnDropped);
}

void StoreReceiptQueue::ShowStoreReceipts(const std::vector<ConsumableAmountPair>& receipts) {
  for (const ConsumableAmountPair& receipt : receipts) {
    if (receipt.Value > 0) queue.push_back(receipt);
  }
}

void StoreReceiptQueue::OnFrame() {
  if (storeReceiptDisplay->IsActive()) return;
  if (!queue.empty()) return ShowNextReceipt();
  const bool didShow = didShowReceipts;
  SetActive(false);
  if (didShow) onLastReceiptClosed();
}

void StoreReceiptQueue::ShowNextReceipt() {
  didShowReceipts = true;
  showsCredits_ = queue.front().Key == Consumable::credits;
  storeReceiptDisplay->Show(queue.front());
  queue.pop_front();
}

void StoreReceiptQueue::Collect() {
  if (!storeReceiptDisplay->IsActive()) return;
  if (showsCredits_) StoreController::PlayCoinEffects(Owner(), false);
  storeReceiptDisplay->SetActive(false);
}

void StoreReceiptQueue::OnDisabled() {
  storeReceiptDisplay->SetActive(false);
  if (std::exchange(didShowReceipts, false)) {
    NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  }
}

void StoreReceiptQueue::onLastReceiptClosed() {
  NotificationCenter::PostNotification(this, kLastReceiptClosed);
  NotificationCenter::PostNotification(this, kUpdatePlayerVIPBar);
}
