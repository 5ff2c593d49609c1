#include "server/PlayerGifts.h"

#include <algorithm>

#include "core/Random.h"
#include "core/Text.h"
#include "server/Profiles.h"

namespace {

constexpr long long kSecondsADay = 86400, kSecondsBetweenLetters = 5 * 3600;
constexpr int kMostVipPoints = 53, kGiftsKept = 1000, kMostLettersMissed = 6;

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
});

}  // namespace

void DeliverLetters(GameServer& server, int member) {
  constexpr const char* kGreetings[] = {
      "Hi there! I saw you in the lobby. Which machine do you like best?",
      "My lucky streak won't end today. I hope that yours has begun!",
      "Have you tried a new machine this week? I can't stop spinning one of them.",
      "Hello! Write back when you have a minute between two spins.",
      "That wheel was kind to me today. Fingers crossed for yours!",
      "I'm looking for people to play with. Are you in a club already?"};
  constexpr const char* kWithGift[] = {"I had a big win and want to share it. Enjoy!",
                                       "A little something for your next spins.",
                                       "Good luck from me to you!"};
  if (!server.Settings()["letters"].AsBool(true)) return;
  Database& data = server.Data();
  const long long now = server.Now(), turn = now / kSecondsBetweenLetters;
  const auto newest = data.Run(
      "SELECT MAX(at) FROM messages WHERE receiver = ? AND name LIKE 'letter-%' AND at <= ?",
      {Str(member), Str(now)});
  const bool isFirst = newest[0][0].empty();
  const long long last = isFirst ? turn - 1 : std::stoll(newest[0][0]) / kSecondsBetweenLetters;
  std::vector<int> online = OnlineMembers(server, member);
  std::erase_if(online, [&](int other) { return !IsSimulated(server, other); });
  if (online.empty()) return;
  // Who was away finds some from all that time.
  const long long missed = turn - last, count = std::min<long long>(missed, kMostLettersMissed);
  for (long long i = 1; i <= count; ++i) {
    const long long due = last + missed * i / count;
    Random random(static_cast<std::uint64_t>(due * 7919 + member));
    const int sender = online[random.Next(static_cast<int>(online.size()))];
    const bool hasGift = isFirst || random.Next(3) == 0;
    data.Run(
        "INSERT OR IGNORE INTO messages(sender, receiver, text, at, gift, value, claimed, name) "
        "VALUES(?, ?, ?, ?, ?, ?, ?, ?)",
        {Str(sender), Str(member),
         hasGift ? kWithGift[random.Next(std::size(kWithGift))]
                 : kGreetings[random.Next(std::size(kGreetings))],
         Str(due == turn ? now : due * kSecondsBetweenLetters), hasGift ? "credits" : "",
         hasGift ? Str(random.Next(2, 11) * 50000) : std::string(), hasGift ? "0" : "1",
         Str("letter-", due)});
  }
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
