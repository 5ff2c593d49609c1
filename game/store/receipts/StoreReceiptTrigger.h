#pragma once
// An unseen popup that holds the scene's queue while awards are shown as receipts in the store, one
// at a time. Each is paid as its card comes up, so that no way of leaving the card can lose it.
#include <deque>
#include <set>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/sync/ServerAwards.h"
#include "runtime/scene/Component.h"

class StoreReceiptTrigger : public Component {
 public:
  static void Describe(ClassTable<StoreReceiptTrigger>& t);
  // Those that it has had before are passed over. A lower `receiptPriority` is shown earlier.
  static void QueueStoreAwardReceipts(const std::vector<Award>& rewardList, int receiptPriority,
                                      bool showStoreAfter, int windowPriority);

  void OnCreated() override;
  void OnEnabled() override { ShowAward(); }
  void OnFrame() override;

 private:
  struct RewardWrapper {
    Award award;
    int RewardPriority;
    bool ShowStoreAfter;
  };

  void ShowAward();  // the next; with none left it closes

  std::deque<RewardWrapper> OrderedRewards;
  std::set<std::string> existingIds;
};
