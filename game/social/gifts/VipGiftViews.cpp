#include "game/social/gifts/VipGiftViews.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(VipGiftIcon, Component)
REGISTER_COMPONENT(VipGiftMode, Component)
REGISTER_COMPONENT(VipGiftInfoPopup, Component)
REGISTER_COMPONENT(CollectVipGiftButtonWrapper, Component)

// --- the points

void VipGiftIcon::Describe(ClassTable<VipGiftIcon>& t) {
  t.Field("pointsLabel", &VipGiftIcon::pointsLabel);
  t.Field("vipPointsLabel", &VipGiftIcon::vipPointsLabel);
}

std::string VipGiftIcon::PointsCaption(int points) {
  return Localization::Localize("vip_pts", {}, points < 2);
}

void VipGiftIcon::setPoints(int points) {
  pointsLabel->SetText(FormatNumber(points, "#,##0"));
  vipPointsLabel->SetText(PointsCaption(points));
}

// --- what was sent

void VipGiftMode::Describe(ClassTable<VipGiftMode>& t) {
  t.Field("Description", &VipGiftMode::Description).Field("VipIcon", &VipGiftMode::VipIcon);
  t.Call("ClickOk", &VipGiftMode::ClickOk).Call("ClickInfo", &VipGiftMode::ClickInfo);
}

void VipGiftMode::SetGift(const VipFriendGift& shown) {
  gift = shown;
  VipIcon->setPoints(gift.amount);
  Description->SetText(Format(Localization::Localize("vip_gift_info", {}, gift.amount < 2),
                              {FormatNumber(gift.amount, "#,##0")}));
  if (!gift.read) gift.MarkRead();
}

void VipGiftMode::ClickOk() {
  NotificationCenter::PostNotification(this, VipGifts::OnDeleteVipGiftNotification, gift);
}

void VipGiftMode::ClickInfo() {
  NotificationCenter::PostNotification(this, kShowVipNotificationPopup, gift);
}

void VipGiftInfoPopup::Describe(ClassTable<VipGiftInfoPopup>& t) {
  t.Field("VipGiftIcon", &VipGiftInfoPopup::icon);
}

// --- what a friend sent

void CollectVipGiftButtonWrapper::Describe(ClassTable<CollectVipGiftButtonWrapper>& t) {
  using Self = CollectVipGiftButtonWrapper;
  t.Field("CollectVipGiftButton", &Self::CollectVipGiftButton);
  t.Field("CollectVipGiftMemberName", &Self::CollectVipGiftMemberName);
  t.Field("CollectVipGiftPointsLabel", &Self::CollectVipGiftPointsLabel);
  t.Field("VipPtsLabel", &Self::VipPtsLabel);
  t.Field("VipPointsLabelsWrapper", &Self::VipPointsLabelsWrapper);
  t.Call("CollectGift", &Self::CollectGift);
  t.Call("OnCollectAnimationFinished", &Self::OnCollectAnimationFinished);
}

void CollectVipGiftButtonWrapper::SetPlayer(std::shared_ptr<PlayerMember> member) {
  player = std::move(member);
  const int points = player ? VipGifts::GetVipPointsRewarded(player->MemberId()) : 0;
  SetActive(points > 0);
  if (points <= 0) return;
  if (CollectVipGiftMemberName) CollectVipGiftMemberName->SetText(player->name);
  CollectVipGiftPointsLabel->SetText(Str("+", points));
  VipPtsLabel->SetText(VipGiftIcon::PointsCaption(points));
  ShowLabels(false);
}

void CollectVipGiftButtonWrapper::ShowLabels(bool on) {
  VipPointsLabelsWrapper->SetActive(on);
  CollectVipGiftButton->SetActive(!on);
}

// Paid at once; the labels only tell of it.
void CollectVipGiftButtonWrapper::CollectGift() {
  if (!player) return;
  NotificationCenter::PostNotification(this, VipGifts::OnClaimVipPointsNotification,
                                       player->MemberId());
  player->vipPointsRewarded = 0;
  Sound::Play("gifts/unwrap");
  ShowLabels(true);
}

void CollectVipGiftButtonWrapper::OnCollectAnimationFinished() {
  ShowLabels(false);
  SetActive(false);
  if (VipPointsClaimedCallback) VipPointsClaimedCallback();
}
