/*
 * Turns one club record into one row of a list and carries out the taps on it. UpdateUIFromGuild
 * is the way in: it keeps the record in guild_, fills the parts common to all rows, then takes
 * either the ranked look or the plain one, and sets up the invitation where both buttons exist.
 * The click handlers act on the record kept there. joining_ survives a refill, so a row drawn
 * again before the answer to an invitation comes still knows which club it is waiting for.
 */
#include "game/leagues/screens/clubs/LeaguesUIGuildGridItem.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "game/leagues/screens/badges/LeaguesAvatarManager.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/player/VipHandler.h"
#include "game/player/VipTiers.h"
#include "game/ui/text/MetricSystem.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LeaguesUIGuildGridItem, Component)

void LeaguesUIGuildGridItem::Describe(ClassTable<LeaguesUIGuildGridItem>& t) {
  using I = LeaguesUIGuildGridItem;
  t.Field("GuildImage", &I::GuildImage).Field("bgImage", &I::bgImage);
  t.Field("GuildNameText", &I::GuildNameText).Field("RankText", &I::RankText);
  t.Field("GuildRestrictionText", &I::GuildRestrictionText);
  t.Field("GuildMemberCountText", &I::GuildMemberCountText);
  t.Field("FreeCointAmount", &I::FreeCointAmount);
  t.Field("LeaguePointsAmount", &I::LeaguePointsAmount);
  t.Field("SeasonRewardAmount", &I::SeasonRewardAmount);
  t.Field("GuildVipReqText", &I::GuildVipReqText).Field("tierImage", &I::tierImage);
  t.Field("tiertext", &I::tiertext).Field("free_coins_section", &I::free_coins_section);
  t.Field("league_points_section", &I::league_points_section);
  t.Field("league_season_reward_section", &I::league_season_reward_section);
  t.Field("member_count_section", &I::member_count_section);
  t.Field("vip_tier_section", &I::vip_tier_section).Field("tierSection", &I::tierSection);
  t.Field("RankGroup", &I::RankGroup).Field("YourClubObject", &I::YourClubObject);
  t.Field("joinButton", &I::joinButton).Field("ignoreButton", &I::ignoreButton);
  t.Call("OnClickGuildItem", &I::OnClickGuildItem);
  t.Call("OnClick_JoinButton", &I::OnClick_JoinButton);
  t.Call("OnClick_IgnoreButton", &I::OnClick_IgnoreButton);
}

static void Show(Object* group, bool on) {
  if (group) group->SetActive(on);
}

// The text's type is left open, so that strings, names and mottos all reach SetText as they are.
static void Write(Label* label, const auto& text) {
  if (label) label->SetText(text);
}

void LeaguesUIGuildGridItem::UpdateUIFromGuild(const GuildRef& club, View view) {
  // Kept even when it is null: a hidden row then reports -1 as its club and its click handlers do
  // nothing.
  guild_ = club;
  SetActive(club != nullptr);
  if (!club) return;
  // GuildImage and bgImage are used without a check, unlike the groups, so each row template must
  // supply both.
  GuildImage->SetPicture(LeaguesUIGuildAvatarHandler::GetGuildSpriteByID(club->AvatarId));
  Write(GuildNameText, club->Name);
  Write(GuildRestrictionText, club->InviteRequired
                                  ? Localization::Localize("invite_only_upper")
                                  : Localization::Localize("anyone_can_join_upper"));
  Write(GuildMemberCountText, Str(club->MemberCount, "/", club->maximumMembers));
  if (GuildVipReqText) {
    GuildVipReqText->UpdateText(VipTiers::GetTierNameFromVipLevel(club->requiredVIPLevel));
  }
  Show(YourClubObject, club->Id() == LeaguesManager::DAO()->MyProfile()->GuildServerId);

  Show(RankGroup, view.ranking);
  Show(league_points_section, view.ranking);
  // Place 0 is a real place, so only a negative rank means that there is no finished season. The
  // reward and the member count exclude each other.
  Show(league_season_reward_section, view.finalSeasonRank >= 0);
  Show(member_count_section, view.finalSeasonRank < 0);
  Show(free_coins_section, !view.ranking);
  // A required level of 0 asks nothing of the player, so the section is hidden though its text was
  // filled above.
  Show(vip_tier_section, !view.ranking && club->requiredVIPLevel > 0);
  Show(tierSection, !view.ranking);
  if (view.ranking) {
    ShowAsRanked(view);
  } else {
    // The ground is derived from the picture that GuildImage holds, so the crest has to be set
    // before this.
    bgImage->SetPicture(LeaguesUIGuildAvatarHandler::GroundOf(GuildImage->Picture()));
    Write(FreeCointAmount, MetricSystem::Abbreviate(LeaguesEconomy::GetRewardedCoinsPerDay(
                               club->GetTotalRewardedCoins(), club->TotalLeagues)));
    if (tierImage) {
      // The simple type completes the picture's name: 2 gives "leagues/tier-2".
      const int kind = LeaguesUIGuildTierDisplay::GuildTierToSimpleType(club->tier);
      tierImage->SetPicture(Str("leagues/tier-", kind));
    }
    if (tiertext) tiertext->UpdateUI(club->tier);
  }
  if (joinButton && ignoreButton) ShowInvitation();
}

// Runs after the common parts are filled, because it replaces some of what they wrote.
void LeaguesUIGuildGridItem::ShowAsRanked(View view) {
  int tier = guild_->tier;
  Write(RankText, Str(guild_->rank));
  Write(LeaguePointsAmount, MetricSystem::Abbreviate(guild_->LeaguePoints));
  if (view.finalSeasonRank >= 0) {
    // In a finished season all rows take this one tier, for both the reward and the ground, in
    // place of the tier their club has now.
    tier = LeaguesManager::DAO()->LastSeasonTier;
    const SeasonReward reward =
        LeaguesEconomy::GetSeasonRewardForTier(static_cast<GuildTier>(tier));
    Write(SeasonRewardAmount, MetricSystem::Abbreviate(LeaguesEconomy::GetCreditsForCoinsMultiplier(
                                  reward.GetRewardFromRank(view.finalSeasonRank))));
    // Takes the place of the line on who may join, which UpdateUIFromGuild has already written.
    Write(GuildRestrictionText, guild_->Motto);
  }
  bgImage->SetPicture(ZonePicture("row", guild_->rank, tier));
}

void LeaguesUIGuildGridItem::ShowInvitation() {
  // With 50 places, 49 members leave room, while 50 or more count as full.
  const bool isFull = guild_->MemberCount >= guild_->maximumMembers;
  joinButton->SetText(isFull ? Localization::Localize("club_full_upper")
                             : Localization::Localize("join_club_upper"));
  // The last condition keeps the button dead when the list refills this row before the answer has
  // come.
  joinButton->SetUsable(!isFull && VipHandler::GetVIPLevel() >= guild_->requiredVIPLevel &&
                        joining_ != guild_->Id());
}

void LeaguesUIGuildGridItem::OnClickGuildItem() {
  auto* screen = LeaguesUIMainManager::Instance();
  if (screen && guild_) screen->ShowGuildInfoPopup(guild_->Id());
}

// By the time of the answer the row may show another club.
void LeaguesUIGuildGridItem::OnClick_JoinButton() {
  if (!guild_) return;
  // Set before the request goes out, so that the reset in the answer cannot be overwritten by it.
  joining_ = guild_->Id();
  joinButton->SetUsable(false);
  LeaguesManager::DAO()->RespondToClubInvite(joining_, true,
                                             [row = Ref<LeaguesUIGuildGridItem>(this)](bool) {
                                               // The row itself may be gone by now. Otherwise the
                                               // button is worked out again from the club shown at
                                               // present, whether the request succeeded or not.
                                               if (!row) return;
                                               row->joining_ = -1;
                                               if (row->guild_) row->ShowInvitation();
                                             });
}

void LeaguesUIGuildGridItem::OnClick_IgnoreButton() {
  if (!guild_) return;
  LeaguesManager::DAO()->RespondToClubInvite(guild_->Id(), false);
  LeaguesManager::DAO()->RemoveGuildInviteById(guild_->Id());
  // Hides the row without waiting for an answer. It comes last, since it clears the guild_ that
  // both calls above read.
  UpdateUIFromGuild(nullptr, {});
}
