#include "server/LeagueWorld.h"

#include <algorithm>

#include "server/Profiles.h"

namespace {

constexpr int kLinesKept = 50;
constexpr long long kSubscription = 7 * LeagueWorld::kDay;

Decimal Amount(const std::string& text) { return Decimal::ParseOr(text, 0); }

}  // namespace

void LeagueWorld::CreateTables(Database& data) {
  for (const char* sql : {
           "CREATE TABLE IF NOT EXISTS league_members(id INTEGER PRIMARY KEY, "
           "user TEXT UNIQUE, name TEXT, avatar INTEGER, fbid TEXT DEFAULT '', "
           "vip INTEGER DEFAULT 0, club INTEGER DEFAULT -1, role INTEGER DEFAULT 0, "
           "points INTEGER DEFAULT 0, coins TEXT DEFAULT '0', event_coins TEXT DEFAULT '0', "
           "contributed_at INTEGER DEFAULT 0, first_joined_at INTEGER DEFAULT 0, "
           "first_reward INTEGER DEFAULT 0, pro_level INTEGER DEFAULT -1, "
           "pro_until INTEGER DEFAULT 0, pro_day INTEGER DEFAULT 0, pace INTEGER DEFAULT 0, "
           "gain INTEGER DEFAULT 0)",
           "CREATE INDEX IF NOT EXISTS league_members_by_club ON league_members(club)",
           // A member's id is that of their profile, which shows the club and all points ever won.
           "CREATE TRIGGER IF NOT EXISTS league_member_changes AFTER UPDATE OF club, points "
           "ON league_members BEGIN UPDATE profiles SET guild_id = NEW.club, "
           "llp = llp + MAX(NEW.points - OLD.points, 0) WHERE m_id = NEW.id; END",
           "CREATE TRIGGER IF NOT EXISTS league_member_goes AFTER DELETE ON league_members "
           "BEGIN UPDATE profiles SET guild_id = -1 WHERE m_id = OLD.id; END",
           "CREATE TABLE IF NOT EXISTS league_clubs(id INTEGER PRIMARY KEY AUTOINCREMENT, "
           "name TEXT, avatar INTEGER, motto TEXT, tier INTEGER, private INTEGER, "
           "vip_required INTEGER, points INTEGER DEFAULT 0, coins TEXT DEFAULT '0', "
           "total_coins TEXT DEFAULT '0', past_points INTEGER DEFAULT 0, "
           "event_points INTEGER DEFAULT 0, seasons INTEGER DEFAULT 0)",
           // The best of the last season, with the days of status boost that it brought them.
           "CREATE TABLE IF NOT EXISTS league_mvps(member INTEGER PRIMARY KEY, days INTEGER)",
           "CREATE TABLE IF NOT EXISTS league_requests(id INTEGER PRIMARY KEY AUTOINCREMENT, "
           "club INTEGER, member INTEGER UNIQUE)",
           "CREATE TABLE IF NOT EXISTS league_invites(club INTEGER, member INTEGER, "
           "declined INTEGER DEFAULT 0, PRIMARY KEY(club, member))",
           "CREATE TABLE IF NOT EXISTS league_lines(club INTEGER, book TEXT, line TEXT)",
           "CREATE INDEX IF NOT EXISTS league_lines_by_club ON league_lines(club)",
           "CREATE TABLE IF NOT EXISTS league_events(id INTEGER PRIMARY KEY AUTOINCREMENT, "
           "club INTEGER, machine TEXT, level INTEGER, paid INTEGER, coins TEXT DEFAULT '0', "
           "stage INTEGER DEFAULT 0, shares TEXT DEFAULT '{}')",
           "CREATE TABLE IF NOT EXISTS league_results(id INTEGER PRIMARY KEY AUTOINCREMENT, "
           "member INTEGER, key TEXT, news TEXT)",
           "CREATE TABLE IF NOT EXISTS league_payments(id TEXT PRIMARY KEY, user TEXT, "
           "done INTEGER)",
           "CREATE TABLE IF NOT EXISTS league_receipts(token TEXT PRIMARY KEY, member INTEGER)",
           "CREATE TABLE IF NOT EXISTS league_clock(at INTEGER)",
           // Real players who have changed their club in this season.
           "CREATE TABLE IF NOT EXISTS league_newcomers(member INTEGER PRIMARY KEY, at INTEGER)",
           "CREATE TABLE IF NOT EXISTS league_replies(club INTEGER, at INTEGER, line TEXT)",
       }) {
    data.Run(sql);
  }
  // How well things go today for the made-up.
  data.AddColumn("league_clubs", "form", "INTEGER DEFAULT 3");
  data.AddColumn("league_members", "form", "INTEGER DEFAULT 2");
}

// --- records

LeagueWorld::Member LeagueWorld::MemberById(int id) {
  const auto rows =
      Run("SELECT user, name, avatar, fbid, vip, club, role, points, coins, event_coins, "
          "contributed_at, first_joined_at, first_reward, pro_level, pro_until, pro_day "
          "FROM league_members WHERE id = ?",
          id);
  if (rows.empty()) throw LeagueRefusal{"No such member"};
  const Database::Row& r = rows[0];
  Member member{id,
                r[0],
                r[1],
                std::stoi(r[2]),
                r[3],
                std::stoi(r[4]),
                std::stoi(r[5]),
                std::stoi(r[6]),
                Amount(r[7]),
                Amount(r[8]),
                Amount(r[9]),
                std::stoll(r[10]),
                std::stoll(r[11]),
                r[12] == "1",
                std::stoi(r[13]),
                std::stoll(r[14]),
                std::stoll(r[15]),
                0};
  if (member.user.empty()) return member;
  for (const auto& row : Run("SELECT start FROM subscriptions WHERE user = ?", member.user)) {
    ++member.subscriptions;
    member.proLevel = std::max(member.proLevel, 0);
    member.proUntil = std::max(member.proUntil, std::stoll(row[0]) + kSubscription);
  }
  return member;
}

LeagueWorld::Member LeagueWorld::MemberOfUser(const std::string& user) {
  if (auto ids = Ids("SELECT id FROM league_members WHERE user = ?", user); !ids.empty()) {
    return MemberById(ids[0]);
  }
  if (!Any("SELECT 1 FROM users WHERE id = ?", user)) throw LeagueRefusal{"No such player"};
  return Enrol(MemberOf(server_, user), 0);
}

LeagueWorld::Member LeagueWorld::Enrol(int profile, int pace) {
  Run("INSERT INTO league_members(id, user, name, avatar, vip, pace) "
      "SELECT m_id, user, name, avatar, vip, ? FROM profiles WHERE m_id = ?",
      pace, profile);
  return MemberById(profile);
}

LeagueWorld::Club LeagueWorld::ClubById(int id) {
  const auto rows =
      Run("SELECT name, avatar, motto, tier, private, vip_required, points, coins, total_coins, "
          "past_points + points, event_points, seasons, "
          "(SELECT COUNT(*) FROM league_members WHERE club = c.id), "
          "(SELECT COUNT(*) FROM league_members WHERE club = c.id AND points > 0), "
          "(SELECT COUNT(*) FROM league_clubs o WHERE o.tier = c.tier AND "
          " (o.points > c.points OR (o.points = c.points AND o.id <= c.id))) "
          "FROM league_clubs c WHERE id = ?",
          id);
  if (rows.empty()) throw LeagueRefusal{"No such club"};
  const Database::Row& r = rows[0];
  return {id,
          r[0],
          std::stoi(r[1]),
          r[2],
          std::stoi(r[3]),
          r[4] == "1",
          std::stoi(r[5]),
          Amount(r[6]),
          Amount(r[7]),
          Amount(r[8]),
          Amount(r[9]),
          std::stoi(r[10]),
          std::stoi(r[11]),
          std::stoi(r[12]),
          std::stoi(r[13]),
          std::stoi(r[14])};
}

int LeagueWorld::Club::Level() const {
  int level = 0;
  Decimal needed;
  for (const Json& row : Levels().Items()) {
    needed += row["coin_support"].AsInt();
    if (coins >= needed) ++level;
  }
  return std::max(level, 1);
}

int LeagueWorld::Club::Seats() const { return Levels()[Level() - 1]["max_members"].AsInt(); }

std::vector<int> LeagueWorld::Ranking(int tier) {
  return Ids("SELECT id FROM league_clubs WHERE tier = ? ORDER BY points DESC, id", tier);
}

std::vector<int> LeagueWorld::MembersOf(int club) {
  return Ids("SELECT id FROM league_members WHERE club = ? ORDER BY points DESC, id", club);
}

// --- as the game reads them: always whole, since it clears what is left out

Json LeagueWorld::Describe(const Member& m) {
  const auto asked = Ids("SELECT club FROM league_requests WHERE member = ?", m.id);
  const auto boost = Ids("SELECT days FROM league_mvps WHERE member = ?", m.id);
  return Json::MakeMap({{"name", m.name},
                        {"avatar", m.avatar},
                        {"vip", m.vip},
                        {"points", m.points},
                        {"leader", m.role == kLeader},
                        {"co_leader", m.role == kCoLeader},
                        {"id", m.id},
                        {"fbid", m.fbid},
                        {"contributed_at", m.contributedAt},
                        {"coins", m.coins.ToText()},
                        {"event_coins", m.eventCoins.ToText()},
                        {"guild_id", m.club},
                        {"pending", asked.empty() ? -1 : asked[0]},
                        {"donations_enabled", true},
                        {"mvp", !boost.empty()},
                        {"mvp_rew", boost.empty() ? 0 : boost[0]},
                        {"first_club_joined_at", m.firstJoinedAt},
                        {"pro_subscription_count", m.subscriptions > 0 ? m.subscriptions : -1},
                        {"use_fb", !m.fbid.empty()},
                        {"pro_active", m.proUntil > now_},
                        {"pro_coll_day", m.proDay == now_ / kDay},
                        {"pro_expire_at", m.proUntil},
                        {"pro_level", m.proLevel}});
}

Json LeagueWorld::Describe(const Club& c) {
  return Json::MakeMap({{"name", c.name},
                        {"avatar", c.avatar},
                        {"motto", c.motto},
                        {"tier", c.tier},
                        {"group", 1},
                        {"rank", c.rank},
                        {"max_members", c.Seats()},
                        {"private", c.isPrivate},
                        {"vip_req", c.vipRequired},
                        {"id", c.id},
                        {"member_count", c.members},
                        {"points", c.points},
                        {"coins", c.coins.ToText()},
                        {"total_coins", c.totalCoins.ToText()},
                        {"total_points", c.totalPoints},
                        {"event_points", c.eventPoints},
                        {"total_leagues", c.seasons},
                        {"level", c.Level()},
                        {"active_members", c.active}});
}

Json LeagueWorld::DescribeClubs(const std::vector<int>& ids) {
  Json clubs = Json::MakeList();
  for (int id : ids) clubs.Add(Describe(ClubById(id)));
  return clubs;
}

Json LeagueWorld::DescribeRequests(int club) {
  Json requests = Json::MakeList();
  for (const auto& row : Run("SELECT id, member FROM league_requests WHERE club = ?", club)) {
    requests.Add(Json::MakeMap(
        {{"id", std::stoi(row[0])}, {"membership", Describe(MemberById(std::stoi(row[1])))}}));
  }
  return requests;
}

// --- coming and going

void LeagueWorld::Join(const Member& member, int club, Role role) {
  if (member.club == club) return;  // the first answer was lost
  if (const Club joined = ClubById(club); joined.members >= joined.Seats()) {
    throw LeagueRefusal{"Club is full", club};
  }
  Leave(member, "left the Club.");
  Run("UPDATE league_members SET club = ?, role = ?, first_joined_at = ? WHERE id = ?", club,
      int{role}, member.firstJoinedAt ? member.firstJoinedAt : now_, member.id);
  Run("DELETE FROM league_requests WHERE member = ?", member.id);
  Run("DELETE FROM league_invites WHERE member = ?", member.id);
  Write(club, "log",
        member.name + (role == kLeader ? "| created the Club." : "| joined the Club."));
  if (member.user.empty()) return;
  Run("INSERT OR REPLACE INTO league_newcomers VALUES(?, ?)", member.id, now_);
  Welcome(member, club);
}

// The first club, and what it paid, are past on the player's next device too.
void LeagueWorld::CarryFirstClub(const std::string& fromUser, const std::string& toUser) {
  const Member from = MemberOfUser(fromUser), to = MemberOfUser(toUser);
  if (from.firstJoinedAt == 0) return;
  Run("UPDATE league_members SET first_joined_at = ?, first_reward = ? WHERE id = ?",
      from.firstJoinedAt, int{from.hasFirstReward || to.hasFirstReward}, to.id);
}

// What a member has scored and given stays with the club.
void LeagueWorld::Leave(const Member& member, const char* how) {
  if (member.club == kNoClub) return;
  Run("UPDATE league_members SET club = -1, role = 0, points = 0, coins = '0', event_coins = '0' "
      "WHERE id = ?",
      member.id);
  const auto heirs = Ids(
      "SELECT id FROM league_members WHERE club = ? ORDER BY role DESC, user IS NULL, points DESC",
      member.club);
  if (heirs.empty()) return Dissolve(member.club);
  Write(member.club, "log", Str(member.name, "| ", how));
  if (member.role != kLeader) return;
  Run("UPDATE league_members SET role = ? WHERE id = ?", int{kLeader}, heirs[0]);
  Write(member.club, "log", MemberById(heirs[0]).name + "| now leads the Club.");
}

void LeagueWorld::Dissolve(int club) {
  for (const char* sql :
       {"DELETE FROM league_members WHERE club = ? AND user IS NULL",
        "DELETE FROM league_requests WHERE club = ?", "DELETE FROM league_invites WHERE club = ?",
        "DELETE FROM league_lines WHERE club = ?", "DELETE FROM league_replies WHERE club = ?",
        "DELETE FROM league_events WHERE club = ?", "DELETE FROM league_clubs WHERE id = ?"}) {
    Run(sql, club);
  }
}

void LeagueWorld::Contribute(const Member& member, const Decimal& coins) {
  Club club = ClubById(member.club);
  const int levelBefore = club.Level();
  club.coins += coins;
  Run("UPDATE league_clubs SET coins = ? WHERE id = ?", club.coins, club.id);
  Run("UPDATE league_members SET coins = ?, contributed_at = ? WHERE id = ?", member.coins + coins,
      now_, member.id);
  Write(club.id, "log", member.name + "| contributed Coins.");
  if (club.Level() > levelBefore) {
    Write(club.id, "log", Str("The Club reached level ", club.Level(), "!"));
  }
}

// --- chat and log. A line that begins with somebody's name has a "|" behind it.

void LeagueWorld::Write(int club, const char* book, const std::string& line) {
  if (line.empty()) return;
  Run("INSERT INTO league_lines VALUES(?, ?, ?)", club, book, line);
  server_.Data().KeepNewest(kLinesKept, "league_lines", "club = ? AND book = ?", {Str(club), book});
}

Json LeagueWorld::Read(int club, const char* book) {
  Json lines = Json::MakeList();
  for (const auto& row :
       Run("SELECT line FROM league_lines WHERE club = ? AND book = ? ORDER BY rowid", club,
           book)) {
    lines.Add(row[0]);
  }
  return lines;
}
