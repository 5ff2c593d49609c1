/*
 * Fills one row of a members list and carries out what its buttons ask for. UpdateUIFromMember
 * keeps the entry in shown_, and both the Show methods and the button handlers read it from there,
 * so a press concerns whoever was put into the row last. Changes by a leader go to the data
 * controller, after which ShowChange has the list above fill its rows again. Rows are reused, so a
 * part that one entry switches on has to be switched off for the next.
 */
#include "game/leagues/screens/home/LeaguesUIMemberGridItem.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/leagues/screens/home/LeaguesUIMembersView.h"
#include "game/player/VipTiers.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/text/MetricSystem.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LeaguesUIMemberGridItem, Component)

void LeaguesUIMemberGridItem::Describe(ClassTable<LeaguesUIMemberGridItem>& t) {
  using I = LeaguesUIMemberGridItem;
  t.Field("rankText", &I::rankText).Field("memberAvatarSlot", &I::memberAvatarSlot);
  t.Field("memberNameText", &I::memberNameText).Field("memberVIPText", &I::memberVIPText);
  t.Field("memberVIPTier", &I::memberVIPTier);
  t.Field("memberContributionText", &I::memberContributionText);
  t.Field("memberPointsText", &I::memberPointsText).Field("mvpFlagObject", &I::mvpFlagObject);
  t.Field("youGroup", &I::youGroup);
  t.Field("memberBonusDaysText", &I::memberBonusDaysText);
  t.Field("leaderImage", &I::leaderImage).Field("coLeaderImage", &I::coLeaderImage);
  t.Field("memberPointsElement", &I::memberPointsElement);
  t.Field("memberContributionElement", &I::memberContributionElement);
  t.Field("memberBonusElement", &I::memberBonusElement);
  t.Field("numbersSections", &I::numbersSections).Field("optionsRoom", &I::optionsRoom);
  t.Field("inviteRequestTextObject", &I::inviteRequestTextObject);
  t.Field("optionsButton", &I::optionsButton);
  t.Field("requestOptionsButton", &I::requestOptionsButton);
  t.Field("coLeaderButton", &I::coLeaderButton);
  t.Field("coLeaderButtonText", &I::coLeaderButtonText);
  t.Field("acceptInviteButton", &I::acceptInviteButton);
  t.Field("acceptInviteButtonText", &I::acceptInviteButtonText);
  t.Field("proMembershipItem", &I::proMembershipItem);
  t.Call("AcceptRequest_button", &I::AcceptRequest_button);
  t.Call("RejectRequest_button", &I::RejectRequest_button);
  t.Call("ToggleCoLeader_button", &I::ToggleCoLeader_button);
  t.Call("RemovePlayer_button", &I::RemovePlayer_button).Call("ShowProfile", &I::OnClick);
  t.Call("OnClick_ProMembership", &I::OnClick_ProMembership);
}

static void Switch(const Ref<Object>& part, bool on) {
  if (part) part->SetActive(on);
}

void LeaguesUIMemberGridItem::UpdateUIFromMember(const Entry& entry) {
  shown_ = entry;
  const GuildMemberRef& member = shown_.member;
  SetActive(member && (!shown_.isMvpList || member->mvp));
  // A row without a member was switched off just above and stops here. That is why the Show
  // methods can use the member without a test.
  if (!Owner()->IsOn()) return;
  // Requests come with ranks 0, -1, -2 and so on, members with 1 and up.
  const bool asks = shown_.rank < 1;
  rankText->SetText(asks ? "<color=#FF0000>!</color>" : Str(shown_.rank));
  rankText->SetOutlineAlpha(asks ? 1 : 0);
  Get<Button>()->SetEnabled(!asks);  // only members have a profile here
  memberAvatarSlot->Setup({member->avatarId, member->FacebookId, member->UseFacebook});
  memberNameText->SetText(member->name);
  const TierName tier = VipTiers::GetTierNameFromVipLevel(member->vipLevel);
  memberVIPText->SetText(Str(ToUpper(EnumName(tier)), " VIP ", member->vipLevel));
  memberVIPTier->UpdateSprite(tier);
  ShowRole();
  ShowNumbers();
  ShowPro();
  // Must follow ShowNumbers, which switches the contribution on for any list but the MVPs'; for a
  // request this step takes it away again.
  ShowOptions();
}

void LeaguesUIMemberGridItem::ShowRole() {
  const GuildMember& member = *shown_.member;
  Switch(leaderImage, shown_.showsLeadersOptions && member.GuildMaster);
  // Somebody with both flags gets the leader's badge alone.
  Switch(coLeaderImage, shown_.showsLeadersOptions && member.Officer && !member.GuildMaster);
  Switch(mvpFlagObject, member.mvp);
  Switch(youGroup, member.Id() == LeaguesManager::DAO()->MyId);
}

void LeaguesUIMemberGridItem::ShowNumbers() {
  const GuildMember& member = *shown_.member;
  auto shorten = [](const Decimal& amount) {
    return MetricSystem::Abbreviate(amount, 3, true, true, 1000, true);
  };
  memberPointsText->SetText(shorten(LeaguesEconomy::GetLeaguePointsForMember(member, false)));
  memberContributionText->SetText(
      shorten(LeaguesEconomy::GetCreditsForCoinsMultiplier(member.GetLeagueCoins())));
  // A reward of 1 reads "1 Day", one of 2.5 reads "2.5 Days".
  memberBonusDaysText->SetText(
      Format(member.mvpReward == 1 ? "{0} Day" : "{0:0.##} Days", {member.mvpReward}));
  Switch(memberContributionElement, !shown_.isMvpList);
  Switch(memberBonusElement, shown_.isMvpList);
}

void LeaguesUIMemberGridItem::ShowPro() {
  const GuildMember& member = *shown_.member;
  if (!member.isProMembershipActive) return proMembershipItem->SetPicture("clubhouse/pro-none");
  if (member.proMembershipLevel < 0) return;
  // With the subscription in use each active member gets picture 0. Otherwise the level picks it,
  // and levels above 2 share the last: level 5 gives "clubhouse/pro-2".
  const int pass = LeaguesManager::isUsingLeaguesproSubscription() ? 0 : member.proMembershipLevel;
  proMembershipItem->SetPicture(Str("clubhouse/pro-", std::min(pass, 2)));
}

// Concerns the player and the list, not the member in the row; ShowOptions adds the limits that
// depend on the member.
bool LeaguesUIMemberGridItem::MayAct() const {
  const GuildMember& me = *LeaguesManager::DAO()->MyProfile();
  return shown_.showsLeadersOptions && (me.GuildMaster || me.Officer);
}

// The leader rules all others, co-leaders the plain members.
void LeaguesUIMemberGridItem::ShowOptions() {
  const LeaguesDataController& data = *LeaguesManager::DAO();
  const GuildMember& member = *shown_.member;
  const bool leads = data.MyProfile()->GuildMaster;
  const bool asks = shown_.request && shown_.rank < 1;
  // The leader's row and the player's own never offer options, whoever looks.
  const bool isSubject = MayAct() && !member.GuildMaster && member.Id() != data.MyId;
  const GuildRef club = data.MyGuild();
  // Accepting and rejecting are offered only while the club requires invitations; the request
  // itself is marked as such either way.
  const bool decides = isSubject && asks && club && club->InviteRequired;

  Switch(inviteRequestTextObject, isSubject && asks);
  Switch(memberPointsElement, !(isSubject && asks));
  if (isSubject && asks) Switch(memberContributionElement, false);
  Switch(requestOptionsButton, decides);
  // A co-leader gets this button on plain members, the leader on co-leaders as well. Promoting and
  // demoting, below, is the leader's alone.
  Switch(optionsButton, isSubject && !asks && (leads || !member.Officer));
  Switch(coLeaderButton, isSubject && !asks && leads);
  if (coLeaderButtonText) {
    coLeaderButtonText->SetText(member.Officer ? Localization::Localize("demote_co_leader_upper")
                                               : Localization::Localize("promote_co_leader_upper"));
  }
  if (acceptInviteButton && club) {
    // At 50 members of 50 the button can't be used and says so; a request can be accepted once
    // there is room again.
    const bool isFull = club->MemberCount >= club->maximumMembers;
    acceptInviteButton->SetUsable(!isFull);
    acceptInviteButtonText->SetText(isFull ? Localization::Localize("full_upper")
                                           : Localization::Localize("accept_upper"));
  }
  if (!numbersSections) return;
  // The scene's own position and width are noted once, before the lines below change them. With
  // columns at 300 and a room of 80 each refill gives 220; measured afresh, the second would give
  // 140 and the columns would creep away.
  if (!numbersAt_) numbersAt_ = numbersSections->Position().x, nameRoom_ = memberNameText->size.x;
  // Depends on MayAct and not on isSubject, so that the columns line up in all rows of a leader's
  // list, also in those without buttons.
  const float taken = MayAct() ? optionsRoom : 0;
  numbersSections->SetPosition(Vec2{*numbersAt_ - taken, numbersSections->Position().y});
  memberNameText->size.x = nameRoom_ - taken;
}

// It is changed ahead of the answer; what the server refuses goes back with the next notice.
void LeaguesUIMemberGridItem::ShowChange() {
  // The redraw also refills this row, so shown_ may hold another entry afterwards. Handlers call
  // this last.
  if (auto* view = Owner()->GetAbove<LeaguesUIMembersView>()) view->Redraw();
}

void LeaguesUIMemberGridItem::AcceptRequest_button() {
  if (!shown_.request) return;
  // The request is taken out of shown_ before it is sent, so a second press before the row is
  // refilled finds none and returns.
  LeaguesManager::DAO()->AcceptGuildRequest(*std::exchange(shown_.request, {}));
  ShowChange();
}

void LeaguesUIMemberGridItem::RejectRequest_button() {
  if (!shown_.request) return;
  LeaguesManager::DAO()->RejectGuildRequest(*std::exchange(shown_.request, {}));
  ShowChange();
}

void LeaguesUIMemberGridItem::ToggleCoLeader_button() {
  // The role is read at the press, so it decides by the member's present state and not by the
  // label drawn earlier.
  if (shown_.member->Officer) {
    LeaguesManager::DAO()->DemoteMember(shown_.member);
  } else {
    LeaguesManager::DAO()->PromoteMember(shown_.member);
  }
  ShowChange();
}

void LeaguesUIMemberGridItem::RemovePlayer_button() {
  if (auto* screen = LeaguesUIMainManager::Instance()) {
    // Nothing is changed yet, as the dialog asks first; hence no ShowChange here.
    screen->ShowRemovePlayerConfirmDialog(shown_.member);
  }
}

void LeaguesUIMemberGridItem::OnClick() {
  if (!shown_.member) return;
  // A list that brings its own action takes precedence over the main screen's profile.
  if (shown_.onClickAction) return shown_.onClickAction(shown_.member->Id());
  if (auto* screen = LeaguesUIMainManager::Instance()) {
    screen->ShowPlayerProfile(shown_.member->Id());
  }
}

void LeaguesUIMemberGridItem::OnClick_ProMembership() {
  if (!shown_.member) return;
  const GuildMember& me = *LeaguesManager::DAO()->MyProfile();
  const bool isClubmate = shown_.member->GuildServerId == me.GuildServerId;
  // No member has the id -1: LeaguesUIMembersView takes it as a wish to close its window without
  // opening a profile, which clears the way for what comes next.
  if (shown_.onClickAction) shown_.onClickAction(-1);
  if (me.isProMembershipActive) return LeaguesScreenSlots::ShowProBonus();
  // Tells an offer reached through a clubmate's row from one reached through another club's, and
  // has to be set before the offer opens.
  PurchaseProxy::CurrentPurchasePoint =
      isClubmate ? TrackerPurchasePoints::Leagues_ProMembership_My_Member
                 : TrackerPurchasePoints::Leagues_ProMembership_Other_Member;
  LeaguesManager::OfferProMembership();
}
