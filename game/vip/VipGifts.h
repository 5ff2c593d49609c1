#pragma once
// VIP points between friends: notices of what the player's purchases sent, and what friends sent
// that waits to be collected. Both are kept in the preferences alone; without the social feature
// nothing is sent or received.
#include <optional>
#include <string>
#include <vector>

#include "core/DateTime.h"
#include "game/app/bus/Notice.h"
#include "game/app/bus/Notification.h"
#include "game/sync/NewsTaken.h"
#include "game/ui/lists/DynamicGrid.h"

class PurchaseModel;

// Notices carry it by value, under "gift".
struct VipFriendGift : IProfileCellData {
  static std::optional<VipFriendGift> Decode(const std::string& text);
  std::string ToString() const;
  ProfileCellType cellType() const override { return ProfileCellType::INFO; }
  void LoadData(const JsonDictionary& data) override;
  void MarkRead();  // here and in the history
  bool operator==(const VipFriendGift& o) const {
    return amount == o.amount && createdAt == o.createdAt;
  }

  int amount = 0;  // for each friend
  DateTime createdAt;
  bool read = false;
};

class VipGifts : public Component {
 public:
  static void Describe(ClassTable<VipGifts>& t);
  static constexpr Notice<VipFriendGift> OnDeleteVipGiftNotification{"OnDeleteVipGift", "gift"};
  static constexpr Notice<VipFriendGift> OnReadVipGiftNotification{"OnReadVipGift", "gift"};
  // An id.
  static constexpr Notice<std::string> OnClaimVipPointsNotification{"OnClaimVipPoints", "member"};

  // --- sent
  static std::vector<VipFriendGift> VipGiftsHistory();
  static void SetVipGiftsHistory(const std::vector<VipFriendGift>& gifts);
  static int UnreadVipGiftHistoryCount();
  static void AddVipGift(int amount, PurchaseModel& purchase);
  static void ClearReadVipGifts();

  // --- received
  static constexpr NewsTaken kNews{"vip_gifts_heard"};
  static void SetVipPointsRewarded(const std::string& memberId, int points);  // adds them
  static int GetVipPointsRewarded(const std::string& memberId);
  static void ClaimVipPointGift(const std::string& memberId);  // forgets them, once they are paid

  void OnCreated() override;

 private:
  void OnDeleteVipGift(const Notification& notice);
  void OnReadVipGift(const Notification& notice);
  void OnClaimVipPoints(const Notification& notice);
};
