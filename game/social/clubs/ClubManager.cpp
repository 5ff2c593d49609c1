/*
 * Keeps the player's club in step with the game server and tells the rest of the game through
 * notices. Requests go through Ask, which hands the answer to a handler such as OnClub or
 * OnLeaderboards; the handler stores what it got and posts the result. OnClub takes the club's
 * totals first and only then calls UpdateDay of ClubRewards, which works out from them what can be
 * collected. The clubs are static, while ranks, leaderboards and the state of the sync belong to
 * the instance.
 */
#include "game/social/clubs/ClubManager.h"

#include <algorithm>

#include "core/EnumTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/time/GameClock.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/social/graph/SocialManager.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tracking/EventCalculators.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ClubManager, Component)

namespace {

constexpr int kClubsLevel = 12;
constexpr std::size_t kMostTraceLines = 999;
constexpr StoredMoment kWallRead("PlayerProfile_clubPost_timestamp",
                                 StoredMoment::Before::UnixSeconds);

const std::string& OwnId() { return Player::Instance().id; }
std::string PathOf(const std::string& id) { return ClubManager::ClubsUrl + id; }

// "error" is set only when the server sent a list of errors, and holds the first of them.
void Tell(Notice<NotificationData> notice, bool success, const Json& errors = {}) {
  NotificationData data{{"success", success}};
  if (errors.IsList()) data.Set("error", errors[0].AsText());
  NotificationCenter::PostNotification(nullptr, notice, data);
}

const char* ColourOf(ContributionCondition condition) {
  using enum ContributionCondition;
  static constexpr EnumTable<ContributionCondition, const char*> kColours{
      {LEVEL_UP, "<color=#9191FF>"},
      {PURCHASE_PACKAGE, "<color=#00ff00>"},
      {BONUS_COLLECT, "<color=#ffffaa>"},
      {FLUSH_OR_BETTER, "<color=#0050cc>"},
      {BIG_WIN, "<color=#cc00ff>"}};
  return kColours[condition];
}

}  // namespace

void ClubManager::OnCreated() {
  Owner()->MoveToRoot();
  Owner()->KeepAcrossLoads();
}

Decimal ClubManager::OwnContribution() {
  return userClubInfo && userClubInfo->userMemberInfo ? userClubInfo->userMemberInfo->contribution
                                                      : Decimal();
}

// --- requests

void ClubManager::contribute(int points, ContributionCondition condition) {
  if (Instance()) Instance()->contributeClubs(points, condition);
}

void ClubManager::contributeClubs(int points, ContributionCondition condition) {
  if (!FeatureLocker::IsFeatureUnlocked(FeatureNames::CLUBS, kClubsLevel)) return;
  const bool isStaff = CompanyDevices::CompanyDevice();
  if (isStaff) {
    traceClubPoints.push_back(Str(ColourOf(condition), "+ ", points, " ", EnumName(condition),
                                  "</color> onto ", OwnContribution()));
    if (traceClubPoints.size() > kMostTraceLines) traceClubPoints.pop_front();
  }
  LocalClubContribution += points;
  // Points from the staff's devices count only locally: the sync gets 0, sends no contribution and
  // may be met by the data at hand.
  sync(false, isStaff ? 0 : points);
}

// Asks for the player's club, or posts success at once when there is nothing to send and the last
// good answer is under five minutes old. After 3 minutes sync(false) makes no request, after 6 it
// does, and sync(false, 50) asks in both cases. When clubs are locked or the server can't be
// reached, it ends without a notice.
void ClubManager::sync(bool force, int contribution) {
  if (!FeatureLocker::IsFeatureUnlocked(FeatureNames::CLUBS)) return;
  // Only logs; the second sync goes ahead although the first is still unanswered.
  if (synching && Moment::IsRecent(syncTime, TimeSpan::Seconds(20))) {
    Log::Warning("club data sync within 20 seconds of prev sync");
  }
  if (force) {
    responseSuccessSync = false;
  } else if (contribution == 0 && responseSuccessSync &&
             Moment::IsRecent(syncTime, TimeBetweenUpdateClubs)) {
    return Tell(kClubSyncResponse, true);
  }
  if (!JsonApiRequester::Instance().Reachable()) return;
  syncTime = GameClock::UtcNow();
  synching = true;
  Json body = Json::MakeMap();
  if (contribution > 0) body.Set("contribution", contribution);
  // Stays false until OnClub accepts an answer, so after a failure the next sync asks again
  // instead of reporting old data as good.
  responseSuccessSync = false;
  Ask("PUT", PathOf(OwnId()), body, &ClubManager::OnClub);
}

void ClubManager::JoinClub(const std::string& publicId) {
  // Joining the club that the player is already in would make OnJoined forget the day and mark its
  // rewards as collected.
  if (publicId.empty() || (userClubInfo && userClubInfo->publicId == publicId)) return;
  Ask("PUT", PathOf(OwnId()), Json::MakeMap({{"join_club_id", publicId}}), &ClubManager::OnJoined);
}

void ClubManager::GetClubInformation(const std::string& publicId) {
  if (publicId.empty()) return;
  Ask("GET", PathOf(OwnId()), {}, &ClubManager::OnVisited, {{"club_id", publicId}});
}

void ClubManager::GetLeaderboards() {
  Ask("GET", PathOf(OwnId()), {}, &ClubManager::OnLeaderboards);
}

void ClubManager::ClubWallPost(const std::string& clubPublicId, const std::string& message) {
  // Ask drops a request without a player id, but the event below would be counted by then, so the
  // id is checked here too.
  if (clubPublicId.empty() || Trim(OwnId()).empty()) return;
  AggregateEventCalculator(Events::CLUB_WALL_POSTS_MADE_TOTAL).Calculate(1);
  Ask("POST", PathOf(clubPublicId) + "/wall_posts",
      Json::MakeMap({{"user_id", OwnId()}, {"message", message}}), &ClubManager::OnWall);
}

void ClubManager::GetClubWallPosts(const std::string& clubPublicId) {
  if (clubPublicId.empty()) return;
  Ask("GET", PathOf(clubPublicId) + "/wall_posts", {}, &ClubManager::OnWall,
      {{"user_id", OwnId()}});
}

// Passes the data of the answer to the given member function. Without a player id nothing is sent,
// and no notice follows.
void ClubManager::Ask(const char* verb, const std::string& path, const Json& body,
                      Answered answered, std::vector<Json::Entry> query) {
  if (Trim(OwnId()).empty()) return;
  JsonApiRequester::Instance().DoRequest(
      verb, path, body,
      [this, answered](const std::string&, const JsonDictionary& answer) {
        (this->*answered)(answer.getData());
      },
      {.owner = this, .parameters = std::move(query)});
}

// --- the player's club

void ClubManager::OnJoined(const Json& answer) {
  // Has to come before OnClub: with the day forgotten, UpdateDay starts the player as a new member
  // and marks what the new club had already reached as collected. Otherwise the old club's marks
  // would be set against the new club's totals.
  if (answer["success"].AsBool()) ForgetDay();
  OnClub(answer);
}

void ClubManager::OnClub(const Json& answer) {
  synching = false;
  const bool isWhole = std::ranges::all_of(
      std::initializer_list<const char*>{"rank_bonus", "previous_rank_bonus", "reward_multiplier",
                                         "previous_leaderboard_rank", "ranked_on"},
      [&](const char* key) { return answer.Has(key); });
  // A partial answer counts as a failure and is turned away before it is stored, so the former
  // club and totals stay.
  if (!answer["success"].AsBool() || !isWhole) {
    return Tell(kClubSyncResponse, false, answer["errors"]);
  }
  responseSuccessSync = true;
  userClubInfo = std::make_shared<ClubInfo>(answer, true);
  // The totals have to be in place before UpdateDay, which reads them to start a new member and to
  // compute what is available.
  prev_total_milestone = userClubInfo->prevScore;
  curr_total_milestone = userClubInfo->score;
  rankBonus.total = answer["rank_bonus"].AsDecimal();
  rankBonus.upToYesterday = answer["previous_rank_bonus"].AsDecimal();
  rewardMultiplier = answer["reward_multiplier"].AsDecimal(1);
  clubPrevLeaderboardRank = answer["previous_leaderboard_rank"].AsInt();
  if (userClubInfo->userMemberInfo) TakeOwnMember(*userClubInfo->userMemberInfo);
  newClubChatMessages = NewClubPosts(*userClubInfo);

  const auto rankedOn = DateTime::Parse(answer["ranked_on"].AsText()).value_or(DateTime());
  const std::optional<double> daysPassed = UpdateDay(rankedOn);
  if (answer.Has("server_epoch")) calculateServerOffsetTime(answer["server_epoch"].AsDecimal());
  if (daysPassed) {
    // TakeOwnMember keeps the larger count, as the device may be ahead of the server. With 900
    // left from yesterday and 20 from the server it holds 900, so a new day sets it to 20 here.
    LocalClubContribution = OwnContribution();
    ReportRollover(*daysPassed);
  }
  Tell(kClubSyncResponse, true);
}

void ClubManager::TakeOwnMember(ClubMember& me) {
  ServerUserFbid = me.fbid;
  SocialManager::SetPlayerProperties(me);
  clubUserRank = me.rank;
  mvpBonus.total = me.mvpBonus;
  mvpBonus.upToYesterday = me.prevMvpBonus;
  clubUserPrevRank = me.prevRank;
  LocalClubContribution = std::max(LocalClubContribution, me.contribution);
  const ClubMembers& top = userClubInfo->topPrevoiusDay;
  const auto place = std::ranges::find(top, userClubInfo->userMemberInfo);
  // The server's rank wins; when it is 0, the place among yesterday's best is used, index 2 giving
  // rank 3. A player outside that list stays at 0.
  if (clubUserPrevRank == 0 && place != top.end()) {
    clubUserPrevRank = static_cast<int>(place - top.begin()) + 1;
  }
}

void ClubManager::ReportRollover(double days) const {
  const ClubInfo& club = *userClubInfo;
  const ClubMember* me = club.userMemberInfo.get();
  const int mine = me ? me->prevContribution : 0;
  const int highest = std::max(Preferences::GetInt("highest_contribution"), mine);
  const float counted = Preferences::GetFloat("clubs_TotalDays");
  const float total = counted + static_cast<float>(days);
  // Missed days weigh in with no points: an average of 100 over 4 days, then 50 after 2 days,
  // gives (400 + 50) / 6 = 75.
  const float average =
      (Preferences::GetFloat("clubs_average_contribution") * counted + static_cast<float>(mine)) /
      total;
  TrackerManager::track(
      Events::CLUB_ROLLOVER,
      Json::MakeMap(
          {{"Club Name", club.name},
           {"Participated Members",
            std::ranges::count_if(club.members,
                                  [](const auto& member) { return member->prevContribution > 0; })},
           {"User Contributed", mine > 0},
           {"Total Club Points by User", club.prevScore},
           {"Highest Points Contributed", highest},
           {"Average User Contribution", average},
           {"Club Rank", clubPrevLeaderboardRank},
           {"User Rank", me ? me->prevRank : 0},
           {"User Name", Player::Instance().properties.profile_name},
           {"Active in the past 7 days", days <= 7},
           {"Active in the past 3 days", days <= 3},
           {"Active in the past 1 days", days <= 1},
           {"date", GameClock::UtcNow().ToText()}}));
  Preferences::Set("clubs_TotalDays", total);
  Preferences::Set("clubs_average_contribution", average);
  Preferences::Set("highest_contribution", highest);
  Preferences::Save();
}

void ClubManager::OnVisited(const Json& answer) {
  const bool success = answer["success"].AsBool();
  // Leaves userClubInfo and the totals alone. The notice is the same as for a sync, so it doesn't
  // tell a listener which club has arrived.
  if (success) visitedClubInfo = std::make_shared<ClubInfo>(answer, false);
  Tell(kClubSyncResponse, success);
}

// --- the leaderboard

std::vector<ClubStat> ClubManager::ReadStats(const Json& rows, const char* score,
                                             int ownRank) const {
  std::vector<ClubStat> stats;
  for (const Json& row : rows.Items()) {
    // The rows are taken to come in order of rank, so the place is the rank. An ownRank of 0 marks
    // no row, since these start at 1.
    const int rank = static_cast<int>(stats.size()) + 1;
    stats.push_back({rank, PlainText(row["name"].AsText()), row[score].AsDecimal(), rank == ownRank,
                     getClubRankReward(rank), row["public_id"].AsText()});
  }
  return stats;
}

ClubStat ClubManager::OwnStat(const Json& rows, const char* score, int ownRank) const {
  // The rank comes from the caller, not from the place in the list. The callers check that there
  // is a userClubInfo; without a matching row the stat is empty.
  for (const Json& row : rows.Items()) {
    if (row["public_id"].AsText() != userClubInfo->publicId) continue;
    return {ownRank, PlainText(row["name"].AsText()), row[score].AsDecimal(),
            true,    getClubRankReward(ownRank),      userClubInfo->publicId};
  }
  return {};
}

void ClubManager::OnLeaderboards(const Json& answer) {
  if (!answer["success"].AsBool()) return Tell(kClubLeaderboardResponse, false);
  if (userClubInfo) {
    userClubInfo->rank = answer["leaderboard_rank"].AsInt();
    clubPrevLeaderboardRank = answer["previous_leaderboard_rank"].AsInt();
  }
  const int rank = userClubInfo ? userClubInfo->rank : 0;
  leaderboard = ReadStats(answer["leaderboard_top"], "score", rank);
  leaderboardPrev = ReadStats(answer["previous_leaderboard_top"], "previous_score",
                              userClubInfo ? clubPrevLeaderboardRank : 0);
  if (userClubInfo && answer.Has("leaderboard")) {
    LeaderboardUserClubStat = OwnStat(answer["leaderboard"], "score", rank);
  }
  if (userClubInfo && answer.Has("previous_leaderboard")) {
    LeaderboardPrevUserClubStat =
        OwnStat(answer["previous_leaderboard"], "previous_score", clubPrevLeaderboardRank);
  }
  Tell(kClubLeaderboardResponse, true);
}

std::vector<ClubStat> ClubManager::getLeaderboardPrev(int limit) const {
  const auto count = std::clamp<std::ptrdiff_t>(limit, 0, std::ssize(leaderboardPrev));
  return {leaderboardPrev.begin(), leaderboardPrev.begin() + count};
}

// --- the wall

void ClubManager::OnWall(const Json& answer) {
  const bool success = answer["success"].AsBool();
  if (success && userClubInfo && answer.Has("club_posts")) {
    // The leading :: is needed, because inside the class ClubWallPost names the method that posts.
    userClubInfo->wallPosts =
        SocialManager::Instance()->ProcessMemberList<::ClubWallPost>(answer["club_posts"]);
  }
  Tell(kClubWallPostResponse, success);
}

int ClubManager::NewClubPosts(const ClubInfo& club) {
  const DateTime read = kWallRead.Get();
  return static_cast<int>(std::ranges::count_if(club.wallPosts, [read](const auto& post) {
    return post->Posted() > read && post->MemberId() != PlayerMember::kMe;
  }));
}

void ClubManager::ClearNewClubPosts(const ClubInfo& club) {
  if (!club.wallPosts.empty()) kWallRead.SetNow();
  newClubChatMessages = 0;
}

// --- a club's day

int ClubManager::numRewards() const {
  if (!KnowsADay()) return 0;
  // The welcome and each bonus count as 1 whatever their size: the welcome, 2 milestones, a rank
  // bonus of 300 and 3 messages make 7. A milestone count falls below 0 when more is marked as
  // collected than the total reaches, and must not cancel out the rest.
  return UserIsClubsNoob() + std::max(availablePrevClubMilestoneBonus, 0) +
         std::max(availableClubMilestoneBonus, 0) + (availableClubRankBonus > 0) +
         (availableClubMvpBonus > 0) + newClubChatMessages;
}

void ClubManager::calculateServerOffsetTime(const Decimal& serverSeconds) {
  GameClock::HearServer(JsonDictionary::ConvertToUTC(serverSeconds));
}

TimeSpan ClubManager::clubDayCountdown() const {
  // Read once, so that date and time belong to the same moment; at 22:30 the result is 1:30.
  const DateTime now = GameClock::ServerNow();
  return now.Date() + TimeSpan::Days(1) - now;
}
