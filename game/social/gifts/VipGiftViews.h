#pragma once
// VIP points between friends, as they are seen: the notice of what a purchase sent, and the button
// that collects what a friend sent. game/vip/VipGifts.h keeps both.
#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "game/social/graph/PlayerMember.h"
#include "game/vip/VipGifts.h"

class Button;
class Label;

// "12 VIP PTS".
class VipGiftIcon : public Component {
 public:
  static void Describe(ClassTable<VipGiftIcon>& t);
  static std::string PointsCaption(int points);
  Ref<Label> pointsLabel, vipPointsLabel;

  void setPoints(int points);
};

class VipGiftMode : public Component {
 public:
  static void Describe(ClassTable<VipGiftMode>& t);
  Ref<Label> Description;
  Ref<VipGiftIcon> VipIcon;

  const VipFriendGift& Gift() const { return gift; }
  void SetGift(const VipFriendGift& shown);  // which is read then
  void ClickOk();                            // forgets the notice
  void ClickInfo();

 private:
  VipFriendGift gift;
};

class VipGiftInfoPopup : public Component {
 public:
  static void Describe(ClassTable<VipGiftInfoPopup>& t);
  Ref<VipGiftIcon> icon;

  void SetGift(const VipFriendGift& gift) { icon->setPoints(gift.amount); }
};

class CollectVipGiftButtonWrapper : public Component {
 public:
  static void Describe(ClassTable<CollectVipGiftButtonWrapper>& t);
  Ref<Button> CollectVipGiftButton;
  Ref<Label> CollectVipGiftMemberName, CollectVipGiftPointsLabel, VipPtsLabel;
  Ref<Object> VipPointsLabelsWrapper;
  std::function<void()> VipPointsClaimedCallback;

  void SetPlayer(std::shared_ptr<PlayerMember> member);  // hides where nothing waits
  void CollectGift();
  void OnCollectAnimationFinished();

 private:
  void ShowLabels(bool on);
  std::shared_ptr<PlayerMember> player;
};

inline constexpr Notice<VipFriendGift> kShowVipNotificationPopup{"OnShowVipNotificationPopup",
                                                                 "gift"};
