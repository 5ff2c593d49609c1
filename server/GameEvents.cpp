// Game events, on a calendar that rolls with the server's clock (UTC):
//
//   every week           a machine's release event; its standings can be collected a week longer
//   Monday to Thursday   in odd weeks the spinners' event
//   Friday to Sunday     one of the four weekend benefits
//   always               a machine for club members, another every four weeks
//
// The spinners' event and the benefits open a window at any level: so they run one at a time, and
// neither is sent on the first day that somebody plays.
#include <algorithm>
#include <cmath>

#include "core/DateTime.h"
#include "core/Text.h"
#include "server/GameServer.h"
#include "server/Profiles.h"

namespace {

constexpr long long kDay = 86400, kWeek = 7 * kDay;
constexpr long long kFirstMonday = 4 * kDay;  // of 1970
constexpr int kWeekdays = 4, kLeagueWeeks = 4, kRivals = 120, kMostNewMachines = 200,
              kStandingsKept = 200;

constexpr const char* kBenefits[] = {"VaultPurchases", "StatusBoost", "LevelReward", "OpenJackpot"};
// For weeks without a real release. A player's winnings start anew only with another machine.
constexpr const char* kReleaseMachines[] = {"Knight", "WaysOne", "Stacked", "LockingWins"};
constexpr const char* kLeagueMachines[] = {"Age1", "Age2"};

template <std::size_t n>
const char* InTurn(const char* const (&names)[n], long long turn) {
  return names[static_cast<std::size_t>(turn) % n];
}

class Calendar {
 public:
  // The reporter has just told his progress, and hears how many share his rank.
  explicit Calendar(GameServer& server, const std::string& reporter = "")
      : server_(server),
        reporter_(reporter),
        now_(server.Now()),
        week_((now_ - kFirstMonday) / kWeek) {}

  Json Descriptions() {
    Json settings = server_.Settings();
    if (settings["game_events"].IsList()) return settings["game_events"];
    Json events = Json::MakeList({LeagueMachines()});
    if (settings["release_events"].AsBool(true)) {
      if (HadRelease(week_ - 1)) events.Add(Release(week_ - 1));
      events.Add(Release(week_));
    }
    if (IsEverybodysFirstDay()) return events;
    bool isWeekend = now_ >= Day(kWeekdays);
    if (week_ % 2 == 1 && !isWeekend) events.Add(Spinners());
    if (isWeekend) events.Add(Weekend());
    return events;
  }

  // As the answer to a report: the latest event that fits.
  Json Answer(const char* key, const Json& value) {
    Prune();
    Json events = Descriptions(), answer;
    for (const Json& event : events.Items()) {
      if (event[key] == value) answer = event;
    }
    answer.Set("success", true);
    return answer;
  }

 private:
  static long long Monday(long long week) { return kFirstMonday + week * kWeek; }
  long long Day(int ofThisWeek) const { return Monday(week_) + ofThisWeek * kDay; }

  // An id tells the day on which the event starts, and whether it is the club members'.
  static long long IdOf(long long start, bool isLeague = false) {
    return start / kDay * 2 + isLeague;
  }
  // Wednesday's, as the spinners' event has Monday's.
  static long long ReleaseId(long long week) { return IdOf(Monday(week) + 2 * kDay); }

  // Of what is reported only this is read again: how the players stand this week and last, and
  // which machines are the next to get an event.
  void Prune() {
    Database& data = server_.Data();
    data.KeepNewest(kStandingsKept, "event_progress", "TRUE", {});
    data.Run(
        "DELETE FROM new_machines WHERE rowid NOT IN (SELECT rowid FROM new_machines WHERE "
        "machine NOT IN (SELECT machine FROM release_weeks) ORDER BY rowid LIMIT ?)",
        {Str(kMostNewMachines)});
  }

  Json Describe(const char* type, long long start, long long end, const Json& data) const {
    bool isLeague = std::string_view(type) == "LeagueExclusiveMachines";
    return Json::MakeMap({{"id", IdOf(start, isLeague)},
                          {"type", type},
                          {"timestamp", start / kDay},
                          {"start", start - now_},
                          {"end", end - now_},
                          {"data", data.Write()}});
  }

  // A request doesn't say who asks, and a friend who begins takes nothing from the others.
  bool IsEverybodysFirstDay() {
    Database& data = server_.Data();
    data.Run("INSERT OR IGNORE INTO event_players SELECT id, ? FROM users", {Str(now_)});
    return data.Run("SELECT 1 FROM event_players WHERE since <= ?", {Str(now_ - kDay)}).empty();
  }

  Json Weekend() const {
    return Describe("WeekendBenefit", Day(kWeekdays), Day(7),
                    Json::MakeMap({{"benefit_perk", InTurn(kBenefits, week_)}}));
  }

  Json Spinners() const {
    Json goal = Json::MakeMap({{"rew", "1.5"}, {"req_spins", "300"}});
    Json buckets = Json::MakeMap({{"A", goal}, {"B", goal}});
    return Describe("SpinnersParadise", Day(0), Day(kWeekdays),
                    Json::MakeMap({{"economy", Json::MakeMap({{"android", buckets}})}}));
  }

  Json LeagueMachines() const {
    long long start = Day(0) - week_ % kLeagueWeeks * kWeek;
    const char* machine = InTurn(kLeagueMachines, week_ / kLeagueWeeks);
    std::string from = DateTime::FromUnix(static_cast<double>(start)).ToText();
    return Describe("LeagueExclusiveMachines", start, start + kLeagueWeeks * kWeek,
                    Json::MakeMap({{"icon-enabled", true},
                                   {"days", 14},
                                   {"machines", Json::MakeList({machine})},
                                   {"machines_highlight", Json::MakeMap({{machine, from}})}}));
  }

  bool HadRelease(long long week) {
    return !server_.Data().Run("SELECT 1 FROM release_weeks WHERE week = ?", {Str(week)}).empty();
  }

  Json Release(long long week) {
    Json event = Describe("ReleaseEvent", Monday(week), Monday(week + 1), Standings(week));
    event.Set("id", ReleaseId(week));
    event.Set("expire", Monday(week + 2) - now_);
    event.Set("machine", ReleaseMachine(week));
    return event;
  }

  // One that a game has reported as new and that has had no event, else the next in turn. Once
  // named, it stays for the week.
  std::string ReleaseMachine(long long week) {
    Database& data = server_.Data();
    data.Run(
        "INSERT OR IGNORE INTO release_weeks VALUES(?, COALESCE((SELECT machine FROM new_machines "
        "WHERE machine NOT IN (SELECT machine FROM release_weeks) ORDER BY rowid), ?))",
        {Str(week), InTurn(kReleaseMachines, week)});
    return data.Run("SELECT machine FROM release_weeks WHERE week = ?", {Str(week)})[0][0];
  }

  // The players, among simulated ones who climb for as long as the event runs. More of these than
  // the board shows, as a place on it pays.
  Json Standings(long long week) {
    Json::List board;
    auto enter = [&](const std::string& id, const std::string& name, int avatar, int level) {
      board.push_back(Json::MakeMap(
          {{"fbid", ""}, {"m_id", id}, {"avatar", avatar}, {"name", name}, {"f_level", level}}));
    };
    int reported = 0;
    for (const auto& row :
         server_.Data().Run("SELECT m_id, name, avatar, event_progress.level, user "
                            "FROM event_progress JOIN profiles USING(user) "
                            "WHERE event = ? ORDER BY event_progress.rowid",
                            {Str(ReleaseId(week))})) {
      const int level = std::stoi(row[3]);
      if (level == 0) continue;  // a place pays, and has to be played for
      enter(row[0], row[1], std::stoi(row[2]), level);
      if (row[4] == reporter_) reported = level;
    }
    // The first ranks come quickly, to them as to a player.
    double passed = std::sqrt(std::min(1.0, static_cast<double>(now_ - Monday(week)) / kWeek));
    for (int i = 0; i < kRivals; ++i) {
      // In steps that meet nobody twice.
      const int member = static_cast<int>((week * 41 + i * 13) % kSimulatedPlayers) + 1;
      const Json rival = ProfileOf(server_, member);
      enter(Str(member), rival["name"].AsText(), rival["avatar"].AsInt(),
            static_cast<int>(passed * 400 / (i + 4)));
    }

    auto levelOf = [](const Json& entry) { return entry["f_level"].AsInt(); };
    std::ranges::stable_sort(board, std::greater(), levelOf);
    Json standings;
    if (reported > 0) standings.Set("rank_count", std::ranges::count(board, reported, levelOf) - 1);
    board.resize(std::min<std::size_t>(board.size(), 100));
    standings.Set("leaderBoard", std::move(board));
    return standings;
  }

  GameServer& server_;
  const std::string reporter_;
  long long now_, week_;
};

Json ReportRelease(GameServer& server, const Json& body) {
  std::string machine = body["machineName"].AsText();
  if (body["event_name"] != "ReleaseEvent" || machine.empty() || machine.size() > 100)
    throw Refusal(400, "no release of a machine");
  server.Data().Run("INSERT OR IGNORE INTO new_machines VALUES(?)", {machine});
  return Calendar(server).Answer("type", "ReleaseEvent");
}

Json ReportProgress(GameServer& server, int eventId, const Json& body) {
  std::string event = Str(eventId), user = body["user_id"].AsText();
  const bool isKnown = !server.Data().Run("SELECT 1 FROM users WHERE id = ?", {user}).empty();
  if (body["reset"].AsBool()) {
    server.Data().Run("DELETE FROM event_progress WHERE event = ? AND user = ?", {event, user});
  } else if (isKnown && body.Has("myFortuneLevel")) {
    server.Data().Run("INSERT OR REPLACE INTO event_progress VALUES(?, ?, ?)",
                      {event, user, Str(std::clamp(body["myFortuneLevel"].AsInt(), 0, 250))});
  }
  // The leaderboard names members: a player's own id is a secret.
  const std::string member = isKnown ? Str(MemberOf(server, user)) : "";
  Json answer = Calendar(server, user).Answer("id", eventId);
  if (isKnown) answer.Set("m_id", member);
  return answer;
}

const Feature gameEvents([](GameServer& server) {
  EnsureProfiles(server);
  for (const char* table : {"event_players(user TEXT PRIMARY KEY, since INTEGER)",
                            "event_progress(event TEXT, user TEXT, level INTEGER, "
                            "PRIMARY KEY(event, user))",
                            "new_machines(machine TEXT PRIMARY KEY)",
                            "release_weeks(week TEXT PRIMARY KEY, machine TEXT)"}) {
    server.Data().Run(Str("CREATE TABLE IF NOT EXISTS ", table));
  }
  server.LimitTimes({"event_players", "since"});
  server.On("GET", "/api/game_events", [&](const Question&) {
    return Json::MakeMap({{"success", true},
                          {"game_events", Calendar(server).Descriptions()},
                          {"srv_time", server.Now()}});
  });
  server.On("POST", "/api/game_events",
            [&](const Question& q) { return ReportRelease(server, q.body); });
  server.On("PUT", "/api/game_events/([0-9]{1,9})", [&](const Question& q) {
    return ReportProgress(server, std::stoi(q.parts[0]), q.body);
  });
});

}  // namespace
