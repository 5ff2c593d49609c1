#pragma once
// The clubs of the day: every player belongs to one, which earns points by its members' deeds and
// ranks on a daily leaderboard. No screen shows them yet; they are synced when the lobby opens, and
// when a player is blocked, so that lists of members lose that player. The leagues' clubs are
// others.
//
//   ClubManager::Instance()->sync(false);      kClubSyncResponse follows, at once
//   ClubManager::userClubInfo->members ...                        while the last one is fresh
//
// kClubLeaderboardResponse and kClubWallPostResponse answer the other requests. All three
// have "success".
#include <deque>
#include <map>

#include "game/app/bus/Notice.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/player/ClubPoints.h"
#include "game/social/clubs/ClubModels.h"
#include "game/social/clubs/ClubRewards.h"

NAMED_ENUM(ContributionCondition, LEVEL_UP, PURCHASE_PACKAGE, BONUS_COLLECT, FLUSH_OR_BETTER,
           BIG_WIN)

class ClubManager : public SelfGeneratingSingleton<ClubManager>,
                    public ClubPoints,
                    public ClubRewards {
 public:
  using ClubRef = std::shared_ptr<ClubInfo>;
  static constexpr const char* ClubsUrl = "/api/clubs/";
  static constexpr TimeSpan TimeBetweenUpdateClubs = TimeSpan::Minutes(5);
  static int ClubPointsMultiplier() { return 1; }

  // --- the player's club, and the last one that was looked at; none before an answer
  static inline ClubRef userClubInfo, visitedClubInfo;
  static inline std::string ServerUserFbid;
  static Decimal OwnContribution();  // as the server counts it; 0 without a club

  // --- requests
  static void contribute(int points, ContributionCondition condition);
  void contributeClubs(int points, ContributionCondition condition);
  void sync(bool force, int contribution = 0);
  void JoinClub(const std::string& publicId);
  void GetClubInformation(const std::string& publicId);
  void GetLeaderboards();
  void ClubWallPost(const std::string& clubPublicId, const std::string& message);
  void GetClubWallPosts(const std::string& clubPublicId);

  // --- the wall
  static int NewClubPosts(const ClubInfo& club);  // unread, by others
  void ClearNewClubPosts(const ClubInfo& club);
  int newClubChatMessages = 0;

  // --- ranks
  Decimal LocalClubContribution;  // today's points, as far as this device knows
  int clubUserRank = 0, clubUserPrevRank = 0, clubPrevLeaderboardRank = 0;
  std::vector<ClubStat> leaderboard, leaderboardPrev;
  ClubStat LeaderboardUserClubStat, LeaderboardPrevUserClubStat;
  std::vector<ClubStat> getLeaderboardPrev(int limit) const;

  int numRewards() const;             // for a badge
  TimeSpan clubDayCountdown() const;  // to the server's next midnight
  void calculateServerOffsetTime(const Decimal& serverSeconds);
  DateTime syncTime;                        // UTC
  std::deque<std::string> traceClubPoints;  // on the staff's devices; with markup

  void OnCreated() override;

 private:
  using Answered = void (ClubManager::*)(const Json& answer);
  void Ask(const char* verb, const std::string& path, const Json& body, Answered answered,
           std::vector<Json::Entry> query = {});
  void OnClub(const Json& answer);
  void OnJoined(const Json& answer);
  void OnVisited(const Json& answer);
  void OnLeaderboards(const Json& answer);
  void OnWall(const Json& answer);

  void TakeOwnMember(ClubMember& me);
  void ReportRollover(double days) const;
  std::vector<ClubStat> ReadStats(const Json& rows, const char* score, int ownRank) const;
  ClubStat OwnStat(const Json& rows, const char* score, int ownRank) const;

  bool synching = false, responseSuccessSync = false;
};

inline constexpr Notice<NotificationData> kClubSyncResponse{"OnClubSyncResponse"};
inline constexpr Notice<NotificationData> kClubLeaderboardResponse{"OnClubLeaderboardResponse"};
inline constexpr Notice<NotificationData> kClubWallPostResponse{"OnClubWallPostResponse"};
