/*
 * Holds two components for the screen of standings and tiers. The first switches between the two
 * views, starting with the standings if the player has a club and with the tiers if not. The
 * second fills the tiers view with club counts, a hint about league points and a marker at the
 * player's own tier. Both ask ThePlayersClub, for which missing data and having no club are the
 * same.
 */
#include "game/leagues/screens/seasons/StandingsAndTiers.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/player/Game.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LeaguesUIStandingAndTiers, Component)
REGISTER_COMPONENT(LeaguesUITiersView, Component)

static GuildRef ThePlayersClub() {
  // Null before the data object exists as well as for a player without a club, so callers need one
  // check only.
  return LeaguesManager::DAO() ? LeaguesManager::DAO()->MyGuild() : nullptr;
}

// --- which of them is seen

void LeaguesUIStandingAndTiers::Describe(ClassTable<LeaguesUIStandingAndTiers>& t) {
  using S = LeaguesUIStandingAndTiers;
  t.Field("standings", &S::standings).Field("tiers", &S::tiers);
  t.Call("OnTiersClicked", &S::OnTiersClicked);
  t.Call("OnBackButtonPressed", &S::OnBackButtonPressed);
  t.Call("OnClick", &S::OnBackButtonPressed);  // the back key's
}

void LeaguesUIStandingAndTiers::OnEnabled() { ShowStandings(ThePlayersClub() != nullptr); }

void LeaguesUIStandingAndTiers::ShowStandings(bool standingsShow) {
  standings->SetActive(standingsShow);
  tiers->SetActive(!standingsShow);
}

void LeaguesUIStandingAndTiers::OnBackButtonPressed() {
  // With a club, leaving from the tiers takes two presses: the first goes to the standings, the
  // second out. Without a club there are no standings to return to, and the first press leaves.
  if (tiers->IsOn() && ThePlayersClub()) return ShowStandings(true);
  LeaguesUIMainManager::Instance()->ToggleGuildStandingsTearsConainer();
}

// --- the tiers

void LeaguesUITiersView::Describe(ClassTable<LeaguesUITiersView>& t) {
  using V = LeaguesUITiersView;
  t.Field("clubsInTierCountText", &V::clubsInTierCountText);
  t.Field("leaguePointsHintText", &V::leaguePointsHintText);
  t.Field("YouAreHereGroup", &V::YouAreHereGroup);
  t.Field("TierIconsForParent", &V::TierIconsForParent);
  t.Call("OnClick_MasterView", &V::OnClick_MasterView);
}

void LeaguesUITiersView::OnStart() {
  // Works out what a single league point is worth in winnings, which is the sum that the hint
  // quotes.
  const Decimal winnings = LeaguesEconomy::GetWinningsFromLeaguePoints(1);
  leaguePointsHintText->SetText(Format(Localization::Localize("league_points_hint"),
                                       {MetricSystem::Abbreviate(winnings, 3, true, false)}));
}

void LeaguesUITiersView::OnEnabled() {
  const std::string clubs = Localization::Localize("clubs_upper");
  for (int i = 0; i < std::ssize(clubsInTierCountText); ++i) {
    // The index serves as label position and as tier number at once, so the order of the labels in
    // the template must match what GetClubCountByTier expects. Without a manager the count is 0.
    const int count =
        LeaguesManager::Instance() ? LeaguesManager::Instance()->GetClubCountByTier(i) : 0;
    clubsInTierCountText[i]->SetText(Str(clubs, ": ", FormatNumber(count, Game::numberFormatInt)));
  }
  UpdateYouHere();
}

void LeaguesUITiersView::UpdateYouHere() {
  const GuildRef club = ThePlayersClub();
  // Hidden without a club, since there is no tier to stand at.
  YouAreHereGroup->SetActive(club != nullptr);
  if (!club) return;
  // The marker moves under the icon of the club's tier. The list is indexed by the simple type, so
  // it needs an entry for each value that GuildTierToSimpleType returns, and in that order; unlike
  // the labels it begins with master.
  YouAreHereGroup->SetParent(
      TierIconsForParent[LeaguesUIGuildTierDisplay::GuildTierToSimpleType(club->tier)]);
  // Set after the change of parent, so that the marker sits at the new icon's origin and keeps no
  // offset from the old one.
  YouAreHereGroup->SetPosition(Vec2());
}

void LeaguesUITiersView::OnClick_MasterView() {
  // Starts at the top end of the range, where LeaguesUITierViewStandalone makes its next button
  // unusable.
  LeaguesUIMainManager::Instance()->ShowTiersViewStandalone(static_cast<int>(GuildTier::Master_I));
}
