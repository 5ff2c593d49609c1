/*
 * Adds up what the player contributes to the leagues, and sends it to analytics together with
 * facts about the club. Contributions go into named totals as they happen. When CheckDailyRollover
 * finds that the stored day is over, it reports the sums of the day, and FlushDailyData then
 * clears them and stamps the new day. Joining a club clears them too, so that they belong to the
 * present club. The contribution, daily and join events are dropped when TrackedClub knows no
 * club, while the season's event can do without one.
 */
#include "game/leagues/LeaguesTracker.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tracking/EventCalculators.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char* kPointsToday = "my_lp_ctrb_wins";
constexpr const char* kEventCreditsToday = "my_event_credit_ctrb";
constexpr const char* kCreditsToday = "my_credit_ctrb";
constexpr const char* kCreditsEver = "my_credit_ctrb_lifetime";
constexpr const char* kChatsEver = "Total Club Wall Posts Made";
constexpr const char* kCompletedEventsKey = "gml_complete_events";
// The day to which the daily sums belong. It is stamped whenever they are cleared.
constexpr StoredDay kDayOfSums("gml_daily_event_rollover");
constexpr std::size_t kTraceLength = 50;

Decimal TotalOf(const char* name) { return AggregateEventCalculator(name).Aggregate(); }

// Null both before there is a controller and for a player without a club; the callers treat the
// two alike.
GuildRef TrackedClub() {
  return LeaguesManager::DAO() ? LeaguesManager::DAO()->MyGuild() : nullptr;
}

std::string TierName(int tier) { return EnumName(static_cast<GuildTier>(tier)); }

Json NameOfClub(const Guild& club) {
  return Json::MakeMap(
      {{"Club Name", club.Name}, {"Club ID", club.ServerId}, {"League Tier", TierName(club.tier)}});
}

// Starts from NameOfClub, so the daily and join events carry the same name, id and tier keys as
// the shorter events.
Json FactsOfClub(const Guild& club) {
  Json facts = NameOfClub(club);
  facts.Set("Club Level", club.guildLevel);
  facts.Set("Club Requirement", club.requiredVIPLevel);
  facts.Set("Num Members", club.MemberCount);
  return facts;
}

// Converts the club's coins into credits, the unit in which a player's own contribution is
// reported beside it.
Decimal CreditsGivenTo(const Guild& club) {
  return LeaguesEconomy::GetCreditsForCoinsMultiplier(club.GetLeagueContributedCoins());
}

// Adds a coloured line for the staff's trace HUD. Other devices return at once, so their trace
// stays empty.
void AddDebugLogicLog(const char* colour, const Decimal& amount, const char* unit,
                      const char* sourceColour, const char* source) {
  if (!CompanyDevices::CompanyDevice()) return;
  auto& trace = LeaguesTracker::DebugLogicLogs;
  trace.push_back(Format("<color=#{0}>+{1:#,##0} {2}</color> : <color=#{3}>{4}</color>",
                         {colour, amount, unit, sourceColour, source}));
  // A call adds a single line, so dropping a single one holds the limit: the 51st pushes out the
  // oldest.
  if (trace.size() > kTraceLength) trace.pop_front();
}

}  // namespace

// --- totals

void LeaguesTracker::AddLeaguePointsContributionFromSlots(int points) {
  AggregateEventCalculator(kPointsToday).Calculate(points);
  AddDebugLogicLog("24DDEA", points, "POINTS", "C7325F", "From Slots Winnings");
}

void LeaguesTracker::AddDirectCreditContribution(const Decimal& credits) {
  // The amount goes into two totals: one for the day, which FlushDailyData clears, and one for
  // life, which it leaves alone.
  AggregateEventCalculator(kCreditsToday).Calculate(credits);
  AggregateEventCalculator(kCreditsEver).Calculate(credits);
  AddDebugLogicLog("D3FB57", credits, "COINS", "5F7AB9", "Leagues Contribution");
  const GuildRef club = TrackedClub();
  // The totals above have already grown; without a club only the event is left out.
  if (!club) return;
  Json data = NameOfClub(*club);
  data.Set("Amount Contributed", credits);
  data.Set("Club Level", club->guildLevel);
  data.Set("Total Credit Contribution of Club", CreditsGivenTo(*club));
  TrackerManager::track(Events::LEAGUES_CONTRIBUTION, data);
}

void LeaguesTracker::AddToChatMessageCount() { AggregateEventCalculator(kChatsEver).Calculate(1); }

int LeaguesTracker::NumCompletedEvents() { return Preferences::GetInt(kCompletedEventsKey); }

void LeaguesTracker::SetNumCompletedEvents(int count) {
  // Keeps the highest count of the day: with 3 stored, a 2 or a 3 changes nothing and a 5 replaces
  // it.
  if (count <= NumCompletedEvents()) return;
  Preferences::Set(kCompletedEventsKey, count);
  Preferences::Save();
}

// --- the day

void LeaguesTracker::CheckDailyRollover() {
  const GuildRef club = TrackedClub();
  // An unset day becomes today, so that the very first check starts the count instead of reporting
  // a day that was not counted.
  if (kDayOfSums.Get() == Day()) kDayOfSums.SetToday();  // the first of all
  // Without a club neither the sums nor a day already stored change, so a check that comes before
  // the club is known can be repeated later.
  if (!club || kDayOfSums.IsToday()) return;
  Json data = FactsOfClub(*club);
  data.Set("My Daily Event Contribution", TotalOf(kEventCreditsToday));
  data.Set("My League Point Contribution from Slots", TotalOf(kPointsToday));
  data.Set("My Credit Contribution", TotalOf(kCreditsToday));
  data.Set("Total Credit Contribution of Club", CreditsGivenTo(*club));
  data.Set("Number of Completed League Events", NumCompletedEvents());
  data.Set("Free Power Play Start", LeaguesPowerPlay::DoPurchasePreviousday());
  data.Set("Power Play Extension",
           LeaguesPowerPlay::ExtensionPowerPlayPurchaseTotalTimesPreviousday());
  TrackerManager::track(Events::LEAGUES_DAILY_ROLLOVER, data);
  // Must follow the event, as it clears the sums that were just read. It also stamps today, so
  // another check on the same day returns early.
  FlushDailyData();
}

void LeaguesTracker::FlushDailyData() {
  // The lifetime totals of credits and chats are left out on purpose; InjectLeaguesPlayerGlobals
  // goes on reporting them.
  for (const char* total : {kEventCreditsToday, kPointsToday, kCreditsToday}) {
    AggregateEventCalculator(total).Flush();
  }
  // Written directly, because SetNumCompletedEvents ignores a count that isn't higher than the
  // stored one.
  Preferences::Set(kCompletedEventsKey, 0);
  kDayOfSums.SetToday();
}

// --- events

void LeaguesTracker::TrackGuildJoined(bool created, bool invited) {
  // Comes before the check for a club, so that what was given before joining isn't reported for
  // the new club, even if the join itself can't be tracked.
  FlushDailyData();
  const GuildRef club = TrackedClub();
  if (!club) {
    return Log::Warning("LeaguesTracker: not ready, null profile or guild, won't track join");
  }
  Json data = FactsOfClub(*club);
  data.Set("Num Coins Per Day", LeaguesEconomy::GetRewardedCoinsPerDay(
                                    club->GetTotalRewardedCoins(), club->TotalLeagues));
  // Both keys come from one flag and are opposites: a club is either joined as it stands or
  // created by the player.
  data.Set("Existing Club", !created);
  data.Set("Club Purchased", created);
  data.Set("Leader", LeaguesManager::DAO()->MyProfile()->GuildMaster);
  data.Set("Was Invited", invited);
  data.Set("Entry Point", EnumName(LeaguesManager::EntryPoint));
  TrackerManager::track(Events::LEAGUES_GUILD_JOIN, data);
}

void LeaguesTracker::TrackGuildKicked(int clubId) {
  // Looked up by its id rather than through TrackedClub, so it doesn't depend on the player still
  // being a member.
  const GuildRef club = LeaguesManager::DAO()->GetGuild(clubId);
  if (!club || club->MemberCount < 1) {
    return Log::Warning(
        "TrackGuildKicked not tracking - no old guild to track, or member count was < 1.");
  }
  Json data = NameOfClub(*club);
  data.Set("Num Members", club->MemberCount);
  TrackerManager::track(Events::LEAGUES_GUILD_KICKED, data);
}

// Needs the controller, which it uses without asking whether there is one. The club may be
// missing.
void LeaguesTracker::TrackSeasonRollover() {
  const LeaguesDataController& season = *LeaguesManager::DAO();
  const GuildRef club = season.MyGuild();
  const auto& best = season.SeasonMvpMembers.All();
  const auto me = std::ranges::find(best, season.MyId, &GuildMember::Id);
  // Being listed isn't enough: the record must also carry the mvp flag.
  const bool isMvp = me != best.end() && (*me)->mvp;
  Json data = Json::MakeMap(
      {{"Previous Tier", TierName(season.LastSeasonTier)},
       {"Current Tier", TierName(club ? club->tier : season.LastSeasonTier)},
       {"Guild Promoted", season.SeasonPromotion},
       {"Guild Demoted", season.SeasonDemotion},
       {"Amount Earned", LeaguesEconomy::GetCreditsForCoinsMultiplier(season.SeasonRewardAmount)},
       {"Rank", season.LastSeasonRank},
       {"MVP", isMvp}});
  // The rank is the place in the list, counted from 1: the third entry is at index 2 and gets 3.
  // Other players' events lack the key.
  if (isMvp) data.Set("MVP Rank", me - best.begin() + 1);
  TrackerManager::track(Events::LEAGUES_SEASON_ROLLOVER, data);
}

// Adds the player's state in the leagues to the caller's properties. Before there is a controller
// it adds nothing.
void LeaguesTracker::InjectLeaguesPlayerGlobals(Json& properties) {
  if (!LeaguesManager::DAO()) return;
  const GuildRef club = TrackedClub();
  const GuildMember& me = *LeaguesManager::DAO()->MyProfile();
  properties.Set("No Leagues", !club);
  // The role flags count only together with a club, so one left on the profile isn't reported for
  // a player who has none.
  properties.Set("Leagues Leader", club && me.GuildMaster);
  properties.Set("Leagues Co-Leader", club && me.Officer);
  properties.Set("Club Name", club ? club->Name.Raw() : "uninitialized");
  properties.Set("Club ID", club ? club->ServerId : -1);
  properties.Set("League Points", LeaguesSocialSlots::LifetimeLeaguePoints());
  properties.Set("League Contributions", TotalOf(kCreditsEver));
  properties.Set("Club Chats Sent", TotalOf(kChatsEver));
  if (LeaguesManager::isUsingLeaguesproSubscription()) {
    properties.Set("League Pro Sub Active (T/F)", club && me.isProMembershipActive ? "T" : "F");
    // A negative count is reported as 0.
    properties.Set("Lifetime League Pro Sub Renewal", std::max(me.proSubscriptionCount, 0));
  } else {
    // Levels count from 0, so one is added to keep 0 free for players without a membership: an
    // active level 0 is reported as 1.
    properties.Set("Pro Membership Tier", me.isProMembershipActive ? me.proMembershipLevel + 1 : 0);
  }
}
