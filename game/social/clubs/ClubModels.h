#pragma once
// The clubs of the day as the game server describes them. They are older than the leagues and their
// clubs, and have nothing to do with them.
#include <memory>

#include "game/social/graph/PlayerMember.h"

class ClubMember : public PlayerMember {
 public:
  void LoadData(const JsonDictionary& data) override;

  Decimal contribution;  // club points today
  int prevContribution = 0;
  int rank = 0;  // from 1
  // --- of the player alone
  Decimal mvpBonus, prevMvpBonus;  // totals, up to now and up to yesterday
  int prevRank = 0;
};
using ClubMembers = std::vector<std::shared_ptr<ClubMember>>;

class ClubWallPost : public WallPost {
 public:
  void LoadData(const JsonDictionary& data) override;
};

struct ClubInfo {
  ClubInfo(const Json& answer, bool isUserClub);
  int MembersCount() const { return static_cast<int>(members.size()); }
  static bool SortByHighestContribution(const std::shared_ptr<ClubMember>& a,
                                        const std::shared_ptr<ClubMember>& b);
  static bool SortByPrevContribution(const std::shared_ptr<ClubMember>& a,
                                     const std::shared_ptr<ClubMember>& b);

  PlainText name;
  std::string publicId;
  Decimal score, prevScore;  // club points of today and yesterday
  int rank = 0;              // among all clubs, today
  int vacancies = 0;
  int membersCountIncludingHackers = 0;
  bool isUserClub;
  std::shared_ptr<ClubMember> userMemberInfo;  // none in another's club
  ClubMembers members;                         // without the blocked, the best first
  ClubMembers topPrevoiusDay;                  // up to ten
  std::vector<std::shared_ptr<ClubWallPost>> wallPosts;
};

struct ClubStat {  // a row of the leaderboard
  int rank = 0;
  PlainText name;
  Decimal points;
  bool myClub = false;
  Decimal prizePoints;  // credits
  std::string publicId;
};

NAMED_ENUM(ClubChallengeType, CLUB_POINTS, WINNINGS_FROM_BIG_WINS, BONUS_WHEEL_WINNINGS,
           TOURNAMENT_WINNINGS)

struct Challenge {  // one club against another
  explicit Challenge(const Json& object);

  ClubChallengeType challengeType = ClubChallengeType::CLUB_POINTS;
  Decimal clubScore, oppoClubScore;
  std::string oppoClubPublicId;
  PlainText oppoClubName;
  ClubMembers challengeContributors, oppoChallengeContributors;
};

struct ChallengerResult {
  explicit ChallengerResult(const Json& object);

  bool win;
  PlainText oppoClubName;
  Decimal reward;
};
