#pragma once
// The leagues as the server keeps them, for the length of one request. LeagueWorld.cpp has the
// records, LeagueSeasons.cpp the economy, events and seasons, LeagueSimulation.cpp the made-up
// players, LeagueChat.cpp what they say, LeaguePaths.cpp what the game may ask. All coins are
// counted in the cheapest credit pack.
#include <optional>

#include "core/Random.h"
#include "core/Text.h"
#include "server/GameServer.h"

// Answered as {"success": false, "errors": [why]}; what the request had changed is taken back.
struct LeagueRefusal {
  std::string why;
  int club = -1;  // that the game should look at again
};

class LeagueWorld {
 public:
  static constexpr int kNoClub = -1, kTiers = 15, kClubsInATier = 15, kStages = 3;
  static constexpr int kPromoted = 2, kFirstDemoted = 12;  // ranks
  static constexpr long long kDay = 86400, kSeason = 7 * kDay;
  enum Role { kMember, kCoLeader, kLeader };

  struct Member {
    int id;
    std::string user;  // empty: made up
    std::string name;
    int avatar;
    std::string fbid;
    int vip, club, role;
    Decimal points, coins, eventCoins;
    long long contributedAt, firstJoinedAt;
    bool hasFirstReward;
    int proLevel;
    long long proUntil, proDay;
    int subscriptions;
  };
  struct Club {
    int id;
    std::string name;
    int avatar;
    std::string motto;
    int tier;
    bool isPrivate;
    int vipRequired;
    Decimal points, coins, totalCoins, totalPoints;
    int eventPoints, seasons, members, active, rank;

    int Level() const;
    int Seats() const;
  };

  explicit LeagueWorld(GameServer& server) : server_(server), now_(server.Now()) {}
  GameServer& Server() { return server_; }
  static void CreateTables(Database& data);
  long long Now() const { return now_; }

  // Statements are literals, and each value is bound to a "?".
  template <class... Values>
  std::vector<Database::Row> Run(const char* sql, const Values&... values) {
    return server_.Data().Run(sql, {Str(values)...});
  }
  template <class... Values>
  std::vector<int> Ids(const char* sql, const Values&... values) {
    std::vector<int> ids;
    for (const Database::Row& row : Run(sql, values...)) ids.push_back(std::stoi(row[0]));
    return ids;
  }
  template <class... Values>
  bool Any(const char* sql, const Values&... values) {
    return !Run(sql, values...).empty();
  }
  int LastId() { return Ids("SELECT last_insert_rowid()")[0]; }

  // --- records; one that isn't there is refused
  Member MemberById(int id);
  Member MemberOfUser(const std::string& user);  // made at the first visit
  Club ClubById(int id);
  std::vector<int> Ranking(int tier);
  std::vector<int> MembersOf(int club);  // the best first

  Json Describe(const Member& member);
  Json Describe(const Club& club);
  Json DescribeClubs(const std::vector<int>& ids);
  Json DescribeRequests(int club);

  void Join(const Member& member, int club, Role role = kMember);  // leaves the old one
  void Leave(const Member& member, const char* how);
  void Dissolve(int club);
  void Contribute(const Member& member, const Decimal& coins);
  void CarryFirstClub(const std::string& fromUser, const std::string& toUser);

  void Write(int club, const char* book, const std::string& line);  // "chat" or "log"
  Json Read(int club, const char* book);
  void AnswerInChat(const Member& member, const std::string& message);
  void SayWhatIsDue(int club);

  // --- economy, events and seasons
  static Json Economy();
  static const Json& Levels();
  static int PassDays();
  Decimal PointsFactor(const Member& member) const;
  long long Remaining(long long period) const;  // of kSeason or kDay
  bool IsCounting() const;                      // the last season, whose results are told only then

  static int EventMachines();           // how many there are for a club to choose from
  std::vector<int> EventsOf(int club);  // begins those that are due
  bool AddEvent(int club, bool paid);   // false: every machine has one
  void FeedEvent(int event, const Member& member, const Decimal& coins);
  Json DescribeEvent(int event);
  // Rewards and results, again and again until the game says up to where it has taken them.
  void HandOutNews(int member, const std::string& taken, Json& answer);

  void CatchUp();  // with the clock: the made-up players play, and seasons end

 private:
  void BeginDay();
  void EndSeason();
  void PaySeason(const Club& club, int newTier, const Json& ranking);
  void Tell(int member, const char* key, const Json& news);

  // --- the made-up players
  void Populate();
  void FoundMadeUpClub(int tier);
  Member MakeUpPlayer();
  Member Enrol(int profile, int pace);
  void Simulate(long long ticks);
  void Enliven(int club, long long ticks);
  std::vector<std::string> Topics(const Club& club);
  std::string Remark(int club, std::vector<std::string> choice);  // by a made-up member
  void SaySoon(int club, const std::string& line);
  void Welcome(const Member& member, int club);
  void Recruit(const Club& club, long long ticks);
  void AnswerRequests();
  void InviteTheClubless();
  int HowOften(long long ticks, int onceIn, int most);

  GameServer& server_;
  long long now_;
  Random random_{Random::SeedFromClock()};
};
