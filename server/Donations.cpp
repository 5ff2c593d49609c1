// Donations between players, counted in the cheapest credit pack. A month's total is kept for each
// pair. What a player has received is listed until the game has stored it, so that no lost answer
// loses one; the game names the "serial" of each when it next asks. Simulated players give now and
// then, mostly to those who gave to them.
#include <algorithm>
#include <map>
#include <set>

#include "core/Random.h"
#include "core/Text.h"
#include "server/Profiles.h"

namespace {

constexpr long long kDay = 86400, kFirstGiftAfter = 600, kGiftEvery = 3 * 3600;
constexpr Decimal kMostInAMonth = 100;  // what the highest VIP level may give to one player
constexpr std::size_t kMostSuggested = 12;
constexpr int kMostListed = 100, kOldOnesKept = 5000;

using Totals = std::map<int, Decimal>;  // by member

Totals GivenThisMonth(GameServer& server, int me) {
  Totals totals;
  for (const Database::Row& row :
       server.Data().Run("SELECT receiver, amount FROM donations WHERE donor = ? AND at >= ?",
                         {Str(me), Str(server.StartOfMonth())})) {
    totals[std::stoi(row[0])] += Decimal::ParseOr(row[1], 0);
  }
  return totals;
}

std::vector<int> Receivers(const Totals& totals) {
  std::vector<int> members;
  for (const auto& [member, total] : totals) members.push_back(member);
  return members;
}

std::vector<int> Members(GameServer& server, const char* sql,
                         const std::vector<std::string>& values) {
  std::vector<int> members;
  for (const Database::Row& row : server.Data().Run(sql, values)) {
    members.push_back(std::stoi(row[0]));
  }
  return members;
}

std::vector<int> ClubOf(GameServer& server, int me) {
  return Members(server,
                 "SELECT m_id FROM profiles WHERE guild_id >= 0 AND m_id != ?1 "
                 "AND guild_id = (SELECT guild_id FROM profiles WHERE m_id = ?1)",
                 {Str(me)});
}

std::vector<int> DonorsTo(GameServer& server, int me) {
  return Members(server,
                 "SELECT donor FROM donations WHERE receiver = ? GROUP BY donor "
                 "ORDER BY MAX(id) DESC LIMIT ?",
                 {Str(me), Str(kMostListed)});
}

void Give(GameServer& server, int donor, int receiver, const Decimal& amount,
          const std::string& key) {
  // Nobody collects what a simulated player is given.
  server.Data().Run(
      "INSERT OR IGNORE INTO donations(donor, receiver, amount, at, collected, key, listed) "
      "VALUES(?, ?, ?, ?, ?, NULLIF(?, ''), 0)",
      {Str(donor), Str(receiver), amount.ToText(), Str(server.Now()),
       IsSimulated(server, receiver) ? "1" : "0", key});
}

// A player gives with every win. Of what went to one other in this month, only the newest stay
// apart, as a game without an answer sends them again, and what the other's game has heard of but
// not yet confirmed.
void SumUp(GameServer& server, int donor, int receiver) {
  constexpr std::size_t kApart = 20;
  std::vector<std::string> pair = {Str(donor), Str(receiver), Str(server.StartOfMonth())};
  for (const char* state : {"collected", "NOT collected AND NOT listed"}) {
    const std::string those =
        Str(" FROM donations WHERE donor = ?1 AND receiver = ?2 AND at >= ?3 AND ", state);
    const auto rows = server.Data().Run(Str("SELECT id, amount", those, " ORDER BY id DESC"), pair);
    if (rows.size() <= 2 * kApart) continue;
    Decimal sum;
    for (std::size_t i = kApart; i < rows.size(); ++i) sum += Decimal::ParseOr(rows[i][1], 0);
    const std::string& last = rows[kApart][0];
    server.Data().Run(Str("DELETE", those, " AND id < ?4"), {pair[0], pair[1], pair[2], last});
    server.Data().Run("UPDATE donations SET amount = ?, key = NULL WHERE id = ?",
                      {sum.ToText(), last});
  }
}

void BringGift(GameServer& server, int me) {
  const long long now = server.Now();
  const auto due = server.Data().Run("SELECT at FROM donation_gifts WHERE member = ?", {Str(me)});
  const long long wait = due.empty() ? 0 : std::stoll(due[0][0]) - now;
  if (wait > 0 && wait <= kGiftEvery) return;  // a longer one is from when the clock was ahead
  server.Data().Run("INSERT OR REPLACE INTO donation_gifts VALUES(?, ?)",
                    {Str(me), Str(now + (due.empty() ? kFirstGiftAfter : kGiftEvery))});
  if (due.empty()) return;
  Random random(Random::SeedFromClock());
  for (std::vector<int> givers :
       {Receivers(GivenThisMonth(server, me)), ClubOf(server, me), OnlineMembers(server, me)}) {
    std::erase_if(givers, [&](int member) {
      return !IsSimulated(server, member) || IsBlockBetween(server, me, member);
    });
    if (givers.empty()) continue;
    const int giver = givers[random.Next(static_cast<int>(givers.size()))];
    return Give(server, giver, me, Decimal(random.Next(2, 12)) / 100, {});
  }
}

Json Uncollected(GameServer& server, int me, std::set<int>& mentioned) {
  Json list = Json::MakeList();
  for (const Database::Row& row :
       server.Data().Run("SELECT id, donor, amount FROM donations "
                         "WHERE receiver = ? AND NOT collected ORDER BY id LIMIT ?",
                         {Str(me), Str(kMostListed)})) {
    const int donor = std::stoi(row[1]);
    mentioned.insert(donor);
    list.Add(Json::MakeMap(
        {{"m_id", donor}, {"total", row[2]}, {"donation", row[2]}, {"serial", std::stoi(row[0])}}));
    server.Data().Run("UPDATE donations SET listed = 1 WHERE id = ? AND NOT listed", {row[0]});
  }
  return list;
}

Json Overview(GameServer& server, int me, const Json& asked) {
  const std::string seen = asked["seen"].AsText();
  for (std::string_view serial : Split(seen, ',')) {
    server.Data().Run("UPDATE donations SET collected = 1 WHERE receiver = ? AND id = ?",
                      {Str(me), std::string(serial)});
  }
  // A player gives with every win. Those of 60 days all stay, and some beyond, as the clock may be
  // ahead.
  server.Data().KeepNewest(kOldOnesKept, "donations", "collected AND at < ?",
                           {Str(server.Now() - 60 * kDay)});
  BringGift(server, me);

  Json answer = Json::MakeMap({{"success", true}});
  const Totals given = GivenThisMonth(server, me);
  const std::vector<int> lucky =
      Members(server, "SELECT DISTINCT receiver FROM donations WHERE at >= ?",
              {Str(server.StartOfMonth())});
  Json suggested = Json::MakeList();
  std::set<int> mentioned;
  auto list = [&](const char* key, const std::vector<int>& members) {
    Json records = Json::MakeList();
    for (int member : members) {
      if (member == me || IsBlockBetween(server, me, member)) continue;
      const auto total = given.find(member);
      records.Add(Json::MakeMap({{"m_id", member},
                                 {"total", total == given.end() ? "0" : total->second.ToText()},
                                 {"donation", "0"}}));
      if (mentioned.insert(member).second && suggested.Size() < kMostSuggested &&
          !std::ranges::count(lucky, member)) {
        suggested.Add(member);
      }
    }
    answer.Set(key, records);
  };
  list("club", ClubOf(server, me));
  list("donors", DonorsTo(server, me));
  list("online", OnlineMembers(server, me));
  list("given", Receivers(given));
  answer.Set("suggested", suggested);
  answer.Set("uncollected", Uncollected(server, me, mentioned));
  Json profiles = Json::MakeList();
  for (int member : mentioned) profiles.Add(ProfileOf(server, member));
  answer.Set("memberships", profiles);
  return answer;
}

// A refusal that names the member is final: the game gives the coins back.
Json Donate(GameServer& server, int me, const Json& body) {
  const int member = body["m_id"].AsInt();
  const Decimal amount = body["donation"].AsDecimal(body["amount"].AsDecimal());
  const std::string key = NameIn(body["key"]);
  auto refuse = [&](const char* why) {
    Json answer = Declined(why);
    answer.Set("m_id", Str(member));
    return answer;
  };
  // The same donation once more, as its answer was lost.
  const bool isKnown =
      !server.Data()
           .Run("SELECT 1 FROM donations WHERE donor = ? AND key = ?", {Str(me), key})
           .empty();
  if (!isKnown) {
    if (member == me || ProfileOf(server, member).IsNone()) return refuse("No such member.");
    if (IsBlockBetween(server, me, member)) return refuse("This member can't be reached.");
    if (amount <= 0) return refuse("Not an amount.");
    // Shares of a pack are rounded, so their sum may be a trace above.
    if ((GivenThisMonth(server, me)[member] + amount).Round() > kMostInAMonth) {
      return refuse("Beyond the monthly limit.");
    }
    Give(server, me, member, amount, key);
    SumUp(server, me, member);
  }
  const Json record = Json::MakeMap({{"m_id", member},
                                     {"total", GivenThisMonth(server, me)[member].ToText()},
                                     {"donation", amount.ToText()}});
  return Json::MakeMap({{"success", true}, {"donation", record}});
}

// To those who have donated to the player.
Json Thank(GameServer& server, int me, const Json& body) {
  const std::string named = body["m_ids"].AsText();
  std::set<int> asked;
  for (std::string_view id : Split(named, ',')) asked.insert(ParseInt(id).value_or(-1));
  for (int member : DonorsTo(server, me)) {
    if (!asked.contains(member) || IsBlockBetween(server, me, member)) continue;
    const Json answer = SendMessage(server, me, member, body["message"].AsText());
    if (!answer["success"].AsBool()) return answer;
  }
  return Json::MakeMap({{"success", true}});
}

const Feature donations([](GameServer& server) {
  EnsureProfiles(server);
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS donations(id INTEGER PRIMARY KEY AUTOINCREMENT, donor INTEGER, "
      "receiver INTEGER, amount TEXT, at INTEGER, collected INTEGER DEFAULT 0, key TEXT, "
      "UNIQUE(donor, key))");
  server.Data().AddColumn("donations", "listed", "INTEGER DEFAULT 1");
  server.LimitTimes({"donations", "at"});
  // A game may still name serials of a server that has lost its memory, so none comes twice; and
  // all are ints, whatever year the clock shows.
  server.Data().Run(
      "INSERT INTO sqlite_sequence SELECT 'donations', strftime('%s') % 2000000000 "
      "WHERE 'donations' NOT IN (SELECT name FROM sqlite_sequence)");
  server.Data().Run(
      "CREATE INDEX IF NOT EXISTS donations_received ON donations(receiver, collected)");
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS donation_gifts(member INTEGER PRIMARY KEY, at INTEGER)");

  server.On("GET", "/api/donations/([0-9a-f]+)", [&server](const Question& q) {
    return Overview(server, MemberOf(server, q.parts[0]), ParametersOf(q));
  });
  server.On("PUT", "/api/donations/([0-9a-f]+)", [&server](const Question& q) {
    return Donate(server, MemberOf(server, q.parts[0]), q.body);
  });
  server.On("POST", "/api/profiles/([0-9a-f]+)/mass_message", [&server](const Question& q) {
    return Thank(server, MemberOf(server, q.parts[0]), q.body);
  });
});

}  // namespace
