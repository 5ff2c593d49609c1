/*
 * Fills a table of season rewards for the tier of the player's club: four amounts, the pictures of
 * the first and last rows, and the marks for promotion and demotion. All of it is worked out in
 * OnMyGuildUpdate, which runs on enabling and again when kMyGuildUpdate is posted, so a club that
 * arrives late still fills the table.
 */
#include "game/leagues/screens/seasons/LeaguesUISeasonRankRewardsStats.h"

#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LeaguesUISeasonRankRewardsStats, Component)

void LeaguesUISeasonRankRewardsStats::Describe(ClassTable<LeaguesUISeasonRankRewardsStats>& t) {
  using S = LeaguesUISeasonRankRewardsStats;
  t.Field("text1to2", &S::text1to2).Field("text3to5", &S::text3to5);
  t.Field("text6to11", &S::text6to11).Field("text12plus", &S::text12plus);
  t.Field("firstRow", &S::firstRow).Field("lastRow", &S::lastRow);
  t.Field("promotion", &S::promotion).Field("demotion", &S::demotion);
  t.Call(kMyGuildUpdate, &S::OnMyGuildUpdate);
}

void LeaguesUISeasonRankRewardsStats::OnCreated() {
  NotificationCenter::AddObserver(this, kMyGuildUpdate);
}

void LeaguesUISeasonRankRewardsStats::OnMyGuildUpdate() {
  const GuildRef club = LeaguesManager::DAO() ? LeaguesManager::DAO()->MyGuild() : nullptr;
  // Without a club there is no tier to look up, and the table keeps what it showed before.
  if (!club) return;
  const SeasonReward reward =
      LeaguesEconomy::GetSeasonRewardForTier(static_cast<GuildTier>(club->tier));
  // The reward is converted to credits before it is shortened, so all four labels have to go
  // through here to show the same unit.
  auto show = [](Label* label, const Decimal& coins) {
    label->SetText(MetricSystem::Abbreviate(LeaguesEconomy::GetCreditsForCoinsMultiplier(coins)));
  };
  show(text1to2, reward.GetCategory1Reward());
  show(text3to5, reward.GetCategory2Reward());
  show(text6to11, reward.GetCategory3Reward());
  show(text12plus, reward.GetCategory4Reward());
  // Places 1 and 15 stand for the two ends of the table. Their zones are asked for with the club's
  // tier, so a mark is hidden where that end lies in no such zone.
  constexpr int kFirst = 1, kLast = 15;
  firstRow->SetPicture(ZonePicture("row", kFirst, club->tier));
  lastRow->SetPicture(ZonePicture("row", kLast, club->tier));
  promotion->SetActive(ZoneOf(kFirst, club->tier) == LeagueZone::promotion);
  demotion->SetActive(ZoneOf(kLast, club->tier) == LeagueZone::demotion);
}
