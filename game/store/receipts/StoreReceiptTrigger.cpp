#include "game/store/receipts/StoreReceiptTrigger.h"

#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/store/StoreController.h"
#include "game/store/StoreViewUI.h"
#include "game/store/StoreWindowManager.h"
#include "game/store/receipts/AwardController.h"
#include "game/store/receipts/StoreReceiptQueue.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(StoreReceiptTrigger, Component)
void StoreReceiptTrigger::Describe(ClassTable<StoreReceiptTrigger>& t) {
  t.Call(kLastReceiptClosed, &StoreReceiptTrigger::ShowAward);
}

void StoreReceiptTrigger::QueueStoreAwardReceipts(const std::vector<Award>& rewardList,
                                                  int receiptPriority, bool showStoreAfter,
                                                  int windowPriority) {
  if (rewardList.empty()) return;
  auto* trigger = ConnectionlessPopupManager::GetWindow<StoreReceiptTrigger>();
  if (!trigger) return;
  auto& waiting = trigger->OrderedRewards;
  for (const Award& award : rewardList) {
    if (!trigger->existingIds.insert(award.id).second) continue;
    auto later =
        std::ranges::upper_bound(waiting, receiptPriority, {}, &RewardWrapper::RewardPriority);
    waiting.insert(later, {award, receiptPriority, showStoreAfter});
  }
  // Also for earlier ones, whose place in the queue a change of scene has taken.
  if (!waiting.empty()) {
    ConnectionlessPopupManager::EnableWindow<StoreReceiptTrigger>(windowPriority, true);
  }
}

void StoreReceiptTrigger::OnCreated() { NotificationCenter::AddObserver(this, kLastReceiptClosed); }

// The store may have been closed under a card.
void StoreReceiptTrigger::OnFrame() {
  if (StoreWindowManager::Instance()->GetQueuedWindowCount() == 0) ShowAward();
}

void StoreReceiptTrigger::ShowAward() {
  while (!OrderedRewards.empty()) {
    const RewardWrapper next = std::move(OrderedRewards.front());
    OrderedRewards.pop_front();
    const auto pair = AwardController::GeneratePairFromAward(next.award);
    const bool hasCard = pair && pair->Value > 0;
    if (hasCard) {
      StoreViewUI* view = StoreViewUI::GetInstance();
      if (pair->Key == Consumable::credits) StoreController::ShowCoinEffectsBank(view->bankPos);
      view->ShowReceipts({*pair}, next.ShowStoreAfter || view->IsPlayerShopping());
    }
    ServerAwards::CashOutAward(next.award.id);
    if (hasCard) return;
  }
  SetActive(false);
}
