#pragma once
// One club in a list, in templates/leagues as ClubRow, RankedClubRow and InviteRow; a tap shows
// more of it. Groups that a row leaves out are passed over.
#include "game/leagues/model/Guild.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class LeaguesUITierText;
class Sprite;
class VipTiersTextLabel;

class LeaguesUIGuildGridItem : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIGuildGridItem>& t);

  Ref<Sprite> GuildImage, bgImage, tierImage;
  Ref<Label> GuildNameText, GuildRestrictionText, GuildMemberCountText, FreeCointAmount,
      LeaguePointsAmount, SeasonRewardAmount, RankText;
  Ref<VipTiersTextLabel> GuildVipReqText;
  Ref<LeaguesUITierText> tiertext;
  Ref<Object> free_coins_section, league_points_section, league_season_reward_section,
      member_count_section, vip_tier_section, tierSection, RankGroup, YourClubObject;
  Ref<Button> joinButton, ignoreButton;  // of an invitation

  // What a list wants to see of its clubs.
  struct View {
    bool ranking = false;
    int finalSeasonRank = -1;  // from 0: what last season's reward for that place was
  };
  void UpdateUIFromGuild(const GuildRef& club, View view);  // none hides the row
  int GuildDisplaying() const { return guild_ ? guild_->Id() : -1; }

  void OnClickGuildItem();
  void OnClick_JoinButton();
  void OnClick_IgnoreButton();

 private:
  void ShowAsRanked(View view);
  void ShowInvitation();
  GuildRef guild_;
  int joining_ = -1;  // the club whose invitation is being accepted
};
