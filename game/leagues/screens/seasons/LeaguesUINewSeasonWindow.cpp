/*
 * Plays a timed sequence. On enabling it shows last season's rank and tier, after 1.25 seconds the
 * promotion or demotion group if there was one, and half a second later the club's present place.
 * The two flags are copied from the shared data on enabling, so the later steps work from the
 * copies, and disabling clears them in the data. The steps are scheduled by name, so the names
 * registered in Describe must match those given to CallLater.
 */
#include "game/leagues/screens/seasons/LeaguesUINewSeasonWindow.h"

#include "game/leagues/LeaguesManager.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"

REGISTER_COMPONENT(LeaguesUINewSeasonWindow, Component)

void LeaguesUINewSeasonWindow::Describe(ClassTable<LeaguesUINewSeasonWindow>& t) {
  using W = LeaguesUINewSeasonWindow;
  t.Field("tierDisplay", &W::tierDisplay).Field("promotionGroup", &W::promotionGroup);
  t.Field("demotionGroup", &W::demotionGroup).Field("newRankGroup", &W::newRankGroup);
  t.Call("NextPhase", &W::NextPhase).Call("ShowNewRank", &W::ShowNewRank);
}

void LeaguesUINewSeasonWindow::ShowLastSeason(LeaguesUIGuildTierDisplay& display) {
  const LeaguesDataController& data = *LeaguesManager::DAO();
  const GuildRef club = data.MyGuild();
  // A negative stored value means that last season left none, and the club's present one takes its
  // place: with LastSeasonRank -1 and a club at rank 4, rank is 4. Without a club the negative
  // value is passed on.
  const int rank = data.LastSeasonRank >= 0 || !club ? data.LastSeasonRank : club->rank;
  const int tier = data.LastSeasonTier >= 0 || !club ? data.LastSeasonTier : club->tier;
  display.UpdateRankUI(rank, tier, true);
  display.UpdateTierUI(tier);
}

void LeaguesUINewSeasonWindow::OnEnabled() {
  wasPromoted = LeaguesManager::DAO()->SeasonPromotion;
  wasDemoted = LeaguesManager::DAO()->SeasonDemotion;
  ShowLastSeason(*tierDisplay);
  for (const Ref<Object>& group : {promotionGroup, demotionGroup, newRankGroup}) {
    group->SetActive(false);
  }
  // Drops a step still pending, so that only one sequence runs at a time.
  CancelCalls();
  CallLater("NextPhase", 1.25f);
}

void LeaguesUINewSeasonWindow::NextPhase() {
  // With neither flag set there is nothing to announce, so the half second's pause is left out
  // too.
  if (!wasPromoted && !wasDemoted) return ShowNewRank();
  promotionGroup->SetActive(wasPromoted);
  demotionGroup->SetActive(wasDemoted);
  if (wasPromoted) Sound::Play("goals/promotion", {.group = "UI"});
  CallLater("ShowNewRank", 0.5f);
}

void LeaguesUINewSeasonWindow::ShowNewRank() {
  const GuildRef club = LeaguesManager::DAO()->MyGuild();
  // The club may be gone once the delays have passed; last season's place then stays, and
  // newRankGroup remains hidden.
  if (!club) return;
  tierDisplay->UpdateTierUI(club->tier);
  tierDisplay->UpdateRankUI(club->rank, club->tier, true);
  newRankGroup->SetActive(true);
  Tween::PunchScale(tierDisplay->Owner(), {0.25f, 0.25f, 0}, 0.6f, 4);
}

void LeaguesUINewSeasonWindow::OnDisabled() {
  CancelCalls();
  if (!LeaguesManager::DAO()) return;
  // Cleared in the shared data, so that the next opening doesn't announce the same result again.
  LeaguesManager::DAO()->SeasonPromotion = LeaguesManager::DAO()->SeasonDemotion = false;
}
