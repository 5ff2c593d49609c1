#include "server/PlayerGifts.h"

#include <algorithm>

#include "core/Random.h"
#include "core/Text.h"
#include "server/Profiles.h"

namespace {

constexpr long long kSecondsADay = 86400;
constexpr int kMostVipPoints = 53, kGiftsKept = 1000;

void AddVipGift(GameServer& server, int from, int to, int points, const std::string& name) {
  server.Data().Run(
      "INSERT OR IGNORE INTO vip_gifts(sender, receiver, points, name) VALUES(?, ?, ?, ?)",
      {Str(from), Str(to), Str(points), name});
}

// A simulated friend buys something about once a week.
void LetFriendsBuy(GameServer& server, int member) {
  const long long day = server.Now() / kSecondsADay;
  for (int other : FriendsOf(server, member)) {
    Random random(static_cast<std::uint64_t>(day * 1000003 + other));
    if (!IsSimulated(server, other) || random.Next(7) != 0) continue;
    AddVipGift(server, other, member, random.Next(1, 12), Str("day-", day));
  }
}

const Feature playerGifts([](GameServer& server) {
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS vip_gifts(id INTEGER PRIMARY KEY AUTOINCREMENT, sender INTEGER, "
      "receiver INTEGER, points INTEGER, name TEXT, told INTEGER DEFAULT 0, "
      "UNIQUE(sender, receiver, name))");
  // A game remembers up to which it has them, also of a server that has lost its memory: so they
  // are numbered on from the minute of its birth, which will be an int for long.
  server.Data().Run(
      "INSERT INTO sqlite_sequence SELECT 'vip_gifts', strftime('%s') / 60 "
      "WHERE 'vip_gifts' NOT IN (SELECT name FROM sqlite_sequence)");
});

}  // namespace

void WelcomeWithCredits(GameServer& server, int from, int to, const Decimal& credits) {
  if (IsSimulated(server, to)) return;
  server.Data().Run(
      "INSERT OR IGNORE INTO messages(sender, receiver, text, at, gift, value, claimed, name) "
      "VALUES(?, ?, 'Welcome, and good luck!', ?, 'credits', ?, 0, ?)",
      {Str(from), Str(to), Str(server.Now()), credits.ToText(), Str("welcome-", from)});
}

void GiveVipPoints(GameServer& server, const std::string& user, int points) {
  const auto buyer = server.Data().Run("SELECT m_id FROM profiles WHERE user = ?", {user});
  if (buyer.empty() || points <= 0) return;
  const int from = std::stoi(buyer[0][0]);
  const auto count = server.Data().Run("SELECT COUNT(*) FROM purchases");
  for (int other : FriendsOf(server, from)) {
    AddVipGift(server, from, other, std::min(points, kMostVipPoints), Str("buy-", count[0][0]));
  }
}

VipGiftList VipGiftsFor(GameServer& server, int member, long long heard) {
  LetFriendsBuy(server, member);
  server.Data().Run("UPDATE vip_gifts SET told = 1 WHERE receiver = ? AND id <= ?",
                    {Str(member), Str(heard)});
  server.Data().KeepNewest(kGiftsKept, "vip_gifts", "receiver = ? AND told", {Str(member)});
  VipGiftList gifts{{}, heard};
  for (const Database::Row& row : server.Data().Run(
           "SELECT sender, points, id FROM vip_gifts WHERE receiver = ? AND NOT told ORDER BY id",
           {Str(member)})) {
    gifts.points[std::stoi(row[0])] += std::stoi(row[1]);
    gifts.newest = std::stoll(row[2]);
  }
  return gifts;
}
