// The clubs of the day, which are older than the leagues. Thirty made-up clubs share the simulated
// players, and each real player joins the one with the most room. A club's day is the server's: at
// midnight UTC its points are ranked and paid.
#include <algorithm>
#include <map>

#include "core/DateTime.h"
#include "core/Random.h"
#include "core/Text.h"
#include "server/Assets.h"
#include "server/Profiles.h"

namespace {

constexpr int kClubs = 30, kSeats = 30, kListed = 10, kMostPoints = 100'000;
constexpr int kLongestPost = 200, kLongestWall = 50;
constexpr int kMvpRewards[] = {500, 250, 100};  // credits
constexpr long long kSecondsADay = 86400;
constexpr const char* kPlaces[] = {"Harbour", "Meadow", "Summit", "Lantern", "Willow"};
constexpr const char* kBands[] = {"Regulars", "Dreamers", "Rovers",
                                  "Keepers",  "Larks",    "Wanderers"};

std::string PublicIdOf(int club) { return Str("club-", club); }
int ClubOf(const std::string& publicId) {
  const int club = publicId.starts_with("club-") ? ParseInt(publicId.substr(5)).value_or(0) : 0;
  if (club < 1 || club > kClubs) throw Refusal(404, "no such club");
  return club;
}

struct DayMember {
  int id;
  int today, yesterday;  // points
};

// One request by a player.
class DayClubs {
 public:
  DayClubs(GameServer& server, const std::string& user)
      : server_(server), me_(MemberOf(server, user)), day_(server.Now() / kSecondsADay) {
    if (Run("SELECT 1 FROM day_club_members WHERE member = ?", {Str(me_)}).empty()) {
      Run("INSERT INTO day_club_members(member, club, day) VALUES(?, ?, ?)",
          {Str(me_), Str(EmptiestClub()), Str(day_)});
    }
    BeginDay();
    club_ = std::stoi(Run("SELECT club FROM day_club_members WHERE member = ?", {Str(me_)})[0][0]);
  }

  Json Sync(const Json& asked) {
    if (asked.Has("join_club_id")) {
      const int club = ClubOf(asked["join_club_id"].AsText());
      if (club != club_) {
        if (MembersOf(club).size() >= kSeats) return Declined("Club is full");
        Run("UPDATE day_club_members SET club = ?, today = 0, yesterday = 0 WHERE member = ?",
            {Str(club), Str(me_)});
        club_ = club;
      }
    }
    Run("UPDATE day_club_members SET today = MIN(today + ?1, ?2 + 0) WHERE member = ?3",
        {Str(std::max(asked["contribution"].AsInt(), 0)), Str(kMostPoints), Str(me_)});
    Json answer = Describe(club_);
    const Database::Row totals =
        Run("SELECT rank_bonus, previous_rank_bonus FROM day_club_members WHERE member = ?",
            {Str(me_)})[0];
    answer.Merge(Json::MakeMap(
        {{"rank_bonus", totals[0]},
         {"previous_rank_bonus", totals[1]},
         {"reward_multiplier", "1"},
         {"previous_leaderboard_rank", RankOf(club_, &DayMember::yesterday)},
         {"ranked_on", DateTime::FromUnix(static_cast<double>(day_ * kSecondsADay)).ToText()},
         {"server_epoch", server_.Now()}}));
    return answer;
  }

  Json Describe(int club) {
    Json members = Json::MakeList();
    const auto all = MembersOf(club);
    for (const DayMember& member : all) members.Add(Describe(member));
    return Json::MakeMap({{"success", true},
                          {"name", NameOf(club)},
                          {"public_id", PublicIdOf(club)},
                          {"score", ScoreOf(club, &DayMember::today)},
                          {"previous_score", ScoreOf(club, &DayMember::yesterday)},
                          {"leaderboard_rank", RankOf(club, &DayMember::today)},
                          {"vacancies", kSeats - std::min<int>(kSeats, std::ssize(all))},
                          {"members_count", all.size()},
                          {"members", members},
                          {"club_posts", Wall(club)}});
  }

  Json Leaderboards() {
    Json today = Board(&DayMember::today, "score");
    Json yesterday = Board(&DayMember::yesterday, "previous_score");
    Json answer =
        Json::MakeMap({{"success", true},
                       {"leaderboard_rank", RankOf(club_, &DayMember::today)},
                       {"previous_leaderboard_rank", RankOf(club_, &DayMember::yesterday)},
                       {"leaderboard", today},
                       {"previous_leaderboard", yesterday}});
    today.EditItems().resize(kListed);
    yesterday.EditItems().resize(kListed);
    answer.Set("leaderboard_top", today);
    answer.Set("previous_leaderboard_top", yesterday);
    return answer;
  }

  Json Posts(int club) {
    if (club != club_) return Declined("Not your club");
    return Json::MakeMap({{"success", true}, {"club_posts", Wall(club)}});
  }
  Json Post(int club, const std::string& message) {
    if (club != club_) return Declined("Not your club");
    if (!IsFitText(message, kLongestPost)) return Declined("Not a fit message.");
    Run("INSERT INTO day_club_posts VALUES(?, ?, ?, ?)",
        {Str(club), Str(me_), message, Str(server_.Now())});
    server_.Data().KeepNewest(kLongestWall, "day_club_posts", "club = ?", {Str(club)});
    return Posts(club);
  }

 private:
  using Points = int DayMember::*;
  std::vector<Database::Row> Run(const char* sql, const std::vector<std::string>& values) {
    return server_.Data().Run(sql, values);
  }

  static std::string NameOf(int club) {
    return Str(kPlaces[club % std::size(kPlaces)], " ", kBands[(club - 1) / std::size(kPlaces)]);
  }

  int EmptiestClub() {
    int best = 1;
    for (int club = 2; club <= kClubs; ++club) {
      if (MembersOf(club).size() < MembersOf(best).size()) best = club;
    }
    return best;
  }

  // The simulated earn their points evenly over the day.
  std::vector<DayMember> MembersOf(int club) {
    std::vector<DayMember> members;
    const long long second = server_.Now() % kSecondsADay;
    for (int id = club; id <= kSimulatedPlayers; id += kClubs) {
      auto pointsOf = [id](long long day) { return Random(day * 1000 + id).Next(0, 300); };
      members.push_back(
          {id, static_cast<int>(pointsOf(day_) * second / kSecondsADay), pointsOf(day_ - 1)});
    }
    for (const auto& row :
         Run("SELECT member, CASE day WHEN ?2 + 0 THEN today ELSE 0 END, CASE day WHEN ?2 + 0 THEN "
             "yesterday WHEN ?2 - 1 THEN today ELSE 0 END FROM day_club_members WHERE club = ?1",
             {Str(club), Str(day_)})) {
      members.push_back({std::stoi(row[0]), std::stoi(row[1]), std::stoi(row[2])});
    }
    return members;
  }

  int ScoreOf(int club, Points points) {
    int score = 0;
    for (const DayMember& member : MembersOf(club)) score += member.*points;
    return score;
  }

  std::vector<std::pair<int, int>> Ranked(Points points) {  // scores and clubs, the best first
    std::vector<std::pair<int, int>> clubs;
    for (int club = 1; club <= kClubs; ++club) clubs.emplace_back(-ScoreOf(club, points), club);
    std::ranges::sort(clubs);
    return clubs;
  }
  int RankOf(int club, Points points) {
    const auto clubs = Ranked(points);
    auto found = std::ranges::find(clubs, club, &std::pair<int, int>::second);
    return static_cast<int>(found - clubs.begin()) + 1;
  }
  Json Board(Points points, const char* score) {
    Json board = Json::MakeList();
    for (auto [behind, club] : Ranked(points)) {
      board.Add(Json::MakeMap(
          {{"public_id", PublicIdOf(club)}, {"name", NameOf(club)}, {score, -behind}}));
    }
    return board;
  }

  // Adds what the day before has earned the player; one who stayed away for longer gets nothing.
  void BeginDay() {
    const Database::Row row =
        Run("SELECT day, today, club FROM day_club_members WHERE member = ?", {Str(me_)})[0];
    const long long day = std::stoll(row[0]);
    if (day >= day_) return;
    const bool played = day == day_ - 1 && row[1] != "0";
    int placeInClub = 1;
    for (const DayMember& member : MembersOf(std::stoi(row[2]))) {
      placeInClub += member.yesterday > std::stoi(row[1]);
    }
    const Json rewards = ReadAsset("social/club_rewards.json")["ranks"];
    const int rank = RankOf(std::stoi(row[2]), &DayMember::yesterday);
    const int rankPay = played ? rewards[rank - 1].AsInt() : 0;
    const int mvpPay =
        played && placeInClub <= std::ssize(kMvpRewards) ? kMvpRewards[placeInClub - 1] : 0;
    Run("UPDATE day_club_members SET yesterday = CASE day WHEN ?2 - 1 THEN today ELSE 0 END, "
        "today = 0, day = ?2, previous_rank = ?3, previous_rank_bonus = rank_bonus, "
        "previous_mvp_bonus = mvp_bonus, rank_bonus = rank_bonus + ?4, mvp_bonus = mvp_bonus + ?5 "
        "WHERE member = ?1",
        {Str(me_), Str(day_), Str(placeInClub), Str(rankPay), Str(mvpPay)});
  }

  Json Describe(const DayMember& member) {
    const Json profile = ProfileOf(server_, member.id);
    Json described = Json::MakeMap({{"m_id", Str(member.id)},
                                    {"me", member.id == me_},
                                    {"name", profile["name"]},
                                    {"avatar", profile["avatar"]},
                                    {"fbid", profile["use_fb"].AsBool() ? profile["fbid"] : ""},
                                    {"vip", profile["vip"]},
                                    {"achievement_level", profile["abl"]},
                                    {"contribution", Str(member.today)},
                                    {"previous_contribution", member.yesterday}});
    if (member.id != me_) return described;
    const Database::Row row =
        Run("SELECT mvp_bonus, previous_mvp_bonus, previous_rank FROM day_club_members "
            "WHERE member = ?",
            {Str(me_)})[0];
    described.Merge(Json::MakeMap({{"mvp_bonus", row[0]},
                                   {"previous_mvp_bonus", row[1]},
                                   {"previous_rank", std::stoi(row[2])}}));
    return described;
  }

  Json Wall(int club) {
    Json posts = Json::MakeList();
    for (const auto& row :
         Run("SELECT poster, message, at FROM day_club_posts WHERE club = ? ORDER BY rowid",
             {Str(club)})) {
      const int poster = std::stoi(row[0]);
      posts.Add(Json::MakeMap({{"poster", poster == me_ ? "me" : row[0]},
                               {"name", ProfileOf(server_, poster)["name"]},
                               {"message", row[1]},
                               {"timestamp", std::stoll(row[2])}}));
    }
    return posts;
  }

  GameServer& server_;
  int me_;
  long long day_;  // since 1970
  int club_ = 0;
};

const Feature dayClubs([](GameServer& server) {
  EnsureProfiles(server);
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS day_club_members(member INTEGER PRIMARY KEY, club INTEGER, "
      "day INTEGER, today INTEGER DEFAULT 0, yesterday INTEGER DEFAULT 0, "
      "previous_rank INTEGER DEFAULT 0, rank_bonus INTEGER DEFAULT 0, "
      "previous_rank_bonus INTEGER DEFAULT 0, mvp_bonus INTEGER DEFAULT 0, "
      "previous_mvp_bonus INTEGER DEFAULT 0)");
  server.LimitTimes({"day_club_members", "day", kSecondsADay});
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS day_club_posts(club INTEGER, poster INTEGER, message TEXT, "
      "at INTEGER)");
  server.LimitTimes({"day_club_posts", "at"});
  server.On("PUT", "/api/clubs/([0-9a-f]+)",
            [&server](const Question& q) { return DayClubs(server, q.parts[0]).Sync(q.body); });
  server.On("GET", "/api/clubs/([0-9a-f]+)", [&server](const Question& q) {
    DayClubs clubs(server, q.parts[0]);
    const auto visited = q.parameters.find("club_id");
    return visited == q.parameters.end() ? clubs.Leaderboards()
                                         : clubs.Describe(ClubOf(visited->second));
  });
  server.On("GET", "/api/clubs/(club-[0-9]+)/wall_posts", [&server](const Question& q) {
    return DayClubs(server, ParametersOf(q)["user_id"].AsText()).Posts(ClubOf(q.parts[0]));
  });
  server.On("POST", "/api/clubs/(club-[0-9]+)/wall_posts", [&server](const Question& q) {
    return DayClubs(server, q.body["user_id"].AsText())
        .Post(ClubOf(q.parts[0]), q.body["message"].AsText());
  });
});

}  // namespace
