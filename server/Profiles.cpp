// Public profiles, the simulated players among them, and who is online.
#include "server/Profiles.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/DateTime.h"
#include "core/Random.h"
#include "core/Text.h"
#include "core/Utf8.h"

namespace {

constexpr long long kOnlineSeconds = 300, kTurnMinutes = 607;
constexpr std::size_t kLongestName = 40, kLongestOnlineList = 60, kMostFriendsAsked = 500;
constexpr int kHighVip = 4, kAvatarCount = 25;

// No two share a name: 40 first names by 15 second ones, and then with an initial between.
void AddSimulatedPlayer(GameServer& server, int member, bool isBeginner) {
  constexpr const char* kFirst[] = {
      "Ada",   "Bruno", "Carmen", "Dario",  "Elsa",  "Farid",  "Greta", "Hugo",  "Imani", "Jonas",
      "Keiko", "Lars",  "Mabel",  "Nico",   "Olive", "Pablo",  "Quinn", "Rosa",  "Sven",  "Tilda",
      "Umar",  "Vera",  "Walt",   "Ximena", "Yara",  "Zeke",   "Anouk", "Basil", "Cleo",  "Dmitri",
      "Edith", "Felix", "Gwen",   "Hank",   "Iris",  "Jasper", "Kofi",  "Lotte", "Milo",  "Nora"};
  constexpr const char* kSecond[] = {"Sevens",  "Goldleaf", "Cherry", "Bell",  "Clover",
                                     "Diamond", "Wilds",    "Ace",    "Penny", "Star",
                                     "Spinner", "Fortune",  "Dice",   "Crown", "Horseshoe"};
  constexpr const char* kTowns[] = {"Lisbon, Portugal", "Tulsa, USA",     "Bergen, Norway",
                                    "Halifax, Canada",  "Cork, Ireland",  "Perth, Australia",
                                    "Reno, USA",        "Graz, Austria",  "Osaka, Japan",
                                    "Recife, Brazil",   "Leeds, England", "Accra, Ghana"};
  static_assert(std::size(kFirst) * std::size(kSecond) == kSimulatedPlayers);
  Random random(member);
  const int pair = member % kSimulatedPlayers * 247 % kSimulatedPlayers;
  const int round = (member - 1) / kSimulatedPlayers;
  const std::string between =
      round ? Str(" ", static_cast<char>('A' + (round + pair) % 26), ". ") : " ";
  // Most play a little.
  const double devotion = isBeginner ? 0 : random.NextDouble() * random.NextDouble();
  const long long level = 3 + static_cast<int>(devotion * 400);
  server.Data().Run(
      "INSERT INTO profiles(m_id, name, hometown, level, vip, abl, big_win, balance, llp, avatar) "
      "VALUES(?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
      {Str(member), Str(kFirst[pair % 40], between, kSecond[pair / 40]),
       kTowns[random.Next(std::size(kTowns))], Str(level),
       Str(1 + static_cast<int>(devotion * devotion * 70)), Str(1 + level / 40),
       Str(level * level * random.Next(20, 90) * 250),
       Str(level * level * random.Next(100, 400) * 250), Str(level * random.Next(200, 2000)),
       Str(random.Next(kAvatarCount))});
}

Json ProfileAnswer(GameServer& server, int member) {
  return Json::MakeMap({{"success", true}, {"profile", ProfileOf(server, member)}});
}

// Until its device has described a profile, its defaults must not replace what the player has.
bool IsIntroduced(GameServer& server, int member) {
  return !server.Data()
              .Run("SELECT 1 FROM profiles WHERE m_id = ? AND introduced", {Str(member)})
              .empty();
}

void Introduce(GameServer& server, int member, const Json& said) {
  UpdateProfile(server, member, said);
  server.Data().Run("UPDATE profiles SET introduced = 1 WHERE m_id = ?", {Str(member)});
}

Json ReadProfile(GameServer& server, const Json& asked) {
  const int me = MemberOf(server, asked["id"].AsText());
  const int member = asked.Has("m_id") ? asked["m_id"].AsInt() : me;
  if (member == me && !IsIntroduced(server, me)) return Declined("No profile yet.");
  if (ProfileOf(server, member).IsNone()) return Declined("No such member.");
  return ProfileAnswer(server, member);
}

Json OnlineLists(GameServer& server, int me, const Json& asked) {
  Json all = Json::MakeList(), vip = all, friends = all;
  const std::vector<int> ownFriends = FriendsOf(server, me);
  const std::string named = asked["frnds"].AsText();
  std::vector<std::string_view> ids = Split(named, ',');
  ids.resize(std::min(ids.size(), kMostFriendsAsked));
  for (int member : OnlineMembers(server, me)) {
    const Json profile = ProfileOf(server, member);
    const std::string socialId = profile["fbid"].AsText();
    all.Add(profile);
    if (profile["vip"].AsInt() >= kHighVip) vip.Add(profile);
    if (std::ranges::count(ownFriends, member) ||
        (!socialId.empty() && std::ranges::count(ids, socialId))) {
      friends.Add(profile);
    }
  }
  return Json::MakeMap({{"success", true}, {"all", all}, {"vip", vip}, {"frnds", friends}});
}

const Feature profiles([](GameServer& server) {
  EnsureProfiles(server);
  server.On("POST", "/api/profiles/", [&server](const Question& q) {
    const int me = MemberOf(server, q.body["id"].AsText());
    if (!IsIntroduced(server, me)) Introduce(server, me, q.body["profile"]);
    return ProfileAnswer(server, me);
  });
  server.On("PUT", "/api/profiles/([0-9a-f]+)", [&server](const Question& q) {
    const int me = MemberOf(server, q.parts[0]);
    Introduce(server, me, q.body);
    return ProfileAnswer(server, me);
  });
  server.On("GET", "/api/profiles/",
            [&server](const Question& q) { return ReadProfile(server, ParametersOf(q)); });
  server.On("GET", "/api/profiles/([0-9a-f]+)/online/", [&server](const Question& q) {
    return OnlineLists(server, MemberOf(server, q.parts[0]), ParametersOf(q));
  });
});

}  // namespace

void EnsureProfiles(GameServer& server) {
  Database& data = server.Data();
  data.Run(
      "CREATE TABLE IF NOT EXISTS profiles(m_id INTEGER PRIMARY KEY, user TEXT UNIQUE, "
      "name TEXT DEFAULT 'Player', hometown TEXT DEFAULT 'Maplebrook, USA', "
      "level INTEGER DEFAULT 1, vip INTEGER DEFAULT 0, abl INTEGER DEFAULT 0, "
      "big_win TEXT DEFAULT '0', llp INTEGER DEFAULT 0, avatar INTEGER DEFAULT 0, "
      "fbid TEXT DEFAULT '', use_fb INTEGER DEFAULT 0, guild_id INTEGER DEFAULT -1, "
      "seen INTEGER DEFAULT 0, balance TEXT DEFAULT '0', introduced INTEGER DEFAULT 0)");
  data.AddColumn("profiles", "record_at", "INTEGER DEFAULT 0");
  data.Run("CREATE INDEX IF NOT EXISTS profiles_by_club ON profiles(guild_id)");
  data.Run(
      "CREATE TABLE IF NOT EXISTS blocks(member INTEGER, other INTEGER, "
      "PRIMARY KEY(member, other))");
  if (!data.Run("SELECT 1 FROM profiles LIMIT 1").empty()) return;
  data.Transact([&] {
    for (int member = 1; member <= kSimulatedPlayers; ++member) {
      AddSimulatedPlayer(server, member, false);
    }
    data.Run("INSERT INTO profiles(m_id, name) VALUES(?, 'Skarnholt Team')", {Str(kStaffMember)});
  });
}

int MemberOf(GameServer& server, const std::string& userId) {
  if (server.Data().Run("SELECT 1 FROM users WHERE id = ?", {userId}).empty()) {
    throw Refusal(404, "no such user");
  }
  return std::stoi(
      server.Data().Run("INSERT INTO profiles(user, seen) VALUES(?, ?) "
                        "ON CONFLICT(user) DO UPDATE SET seen = excluded.seen RETURNING m_id",
                        {userId, Str(server.Now())})[0][0]);
}

Json ProfileOf(GameServer& server, int member) {
  // Older databases still hold the town's former name.
  auto rows = server.Data().Run(
      "SELECT name, REPLACE(hometown, 'Ziduvivozo', 'Maplebrook'), level, vip, abl, big_win, "
      "MIN(llp, 2147483647), avatar, fbid, use_fb, guild_id FROM profiles WHERE m_id = ?",
      {Str(member)});
  if (rows.empty()) return {};
  const Database::Row& row = rows[0];
  auto number = [&row](int column) { return ParseInt(row[column]).value_or(0); };
  return Json::MakeMap({{"m_id", member},
                        {"name", row[0]},
                        {"hometown", row[1]},
                        {"level", number(2)},
                        {"vip", number(3)},
                        {"abl", number(4)},
                        {"big_win", row[5]},
                        {"llp", number(6)},
                        {"avatar", number(7)},
                        {"fbid", row[8]},
                        {"use_fb", number(9) != 0},
                        {"tmr_cs", member == kStaffMember},
                        {"guild_id", number(10)},
                        {"u_id", member}});
}

void UpdateProfile(GameServer& server, int member, const Json& said) {
  // Ignore a device that still sends the previous member's id, unless this member is new: then it
  // comes from a server that has lost its memory.
  const int speaker = said["m_id"].AsInt(member);
  if (speaker > 0 && speaker != member && IsIntroduced(server, member)) return;
  auto set = [&](const char* column, const std::string& value) {  // the column is one of ours
    server.Data().Run(Str("UPDATE profiles SET ", column, " = ? WHERE m_id = ?"),
                      {value, Str(member)});
  };
  for (const char* key : {"name", "hometown"}) {
    if (IsFitText(said[key].AsText(), kLongestName)) set(key, said[key].AsText());
  }
  for (const char* key : {"level", "vip", "abl", "avatar"}) {
    if (said[key].AsInt(-1) >= 0) set(key, Str(said[key].AsInt()));
  }
  const auto before =
      server.Data().Run("SELECT big_win FROM profiles WHERE m_id = ?", {Str(member)});
  if (said["big_win"].AsDecimal() > Decimal::ParseOr(before[0][0], 0)) {
    set("record_at", Str(server.Now()));
  }
  for (const char* key : {"big_win", "balance"}) {
    if (said[key].AsDecimal(-1) >= 0) set(key, said[key].AsDecimal().ToText());
  }
  if (said["fbid"].IsText() && said["fbid"].AsText().size() <= 64) {
    set("fbid", said["fbid"].AsText());
  }
  if (said.Has("use_fb")) set("use_fb", said["use_fb"].AsBool() ? "1" : "0");
}

int NewSimulatedPlayer(GameServer& server, bool isBeginner) {
  const int member = std::stoi(server.Data().Run("SELECT MAX(m_id) + 1 FROM profiles")[0][0]);
  AddSimulatedPlayer(server, member, isBeginner);
  return member;
}

void LetSimulatedPlayersLiveADay(GameServer& server) {
  server.Data().Run(
      "UPDATE profiles SET level = level + 1, abl = 1 + (level + 1) / 40, "
      "vip = vip + (level % 8 = 0), "
      "big_win = big_win * (100 + MAX(abs(random() % 40) - 20, 0)) / 100 "
      "WHERE user IS NULL AND m_id != ? AND random() % 7 = 0",
      {Str(kStaffMember)});
  NewSimulatedPlayer(server, true);
}

bool IsSimulated(GameServer& server, int member) {
  return member != kStaffMember &&
         !server.Data()
              .Run("SELECT 1 FROM profiles WHERE m_id = ? AND user IS NULL", {Str(member)})
              .empty();
}

std::vector<int> FriendsOf(GameServer& server, int member) {
  std::vector<int> friends;
  for (const Database::Row& row :
       server.Data().Run("SELECT mine.other FROM follows mine JOIN follows theirs "
                         "ON theirs.member = mine.other AND theirs.other = mine.member "
                         "WHERE mine.member = ?",
                         {Str(member)})) {
    friends.push_back(std::stoi(row[0]));
  }
  return friends;
}

bool IsBlockBetween(GameServer& server, int member, int other) {
  return !server.Data()
              .Run(
                  "SELECT 1 FROM blocks WHERE (member, other) IN (VALUES(?1 + 0, ?2 + 0), "
                  "(?2 + 0, ?1 + 0))",
                  {Str(member), Str(other)})
              .empty();
}

std::vector<int> OnlineMembers(GameServer& server, int viewer) {
  std::vector<int> online;
  const long long now = server.Now();
  for (const Database::Row& row :
       server.Data().Run("SELECT m_id FROM profiles WHERE seen > ? AND seen <= ? "
                         "ORDER BY seen DESC LIMIT ?",
                         {Str(now - kOnlineSeconds), Str(now), Str(kLongestOnlineList)})) {
    online.push_back(std::stoi(row[0]));
  }
  // The simulated take turns in about ten hours, some for a few minutes and some for an hour, and
  // stay the longer the nearer it is to the evening at home.
  const double hour =
      static_cast<double>(now % 86400) / 3600 + SystemClock::UtcOffset().TotalHours();
  const double evening = 1 + 0.6 * std::cos((hour - 20) / 24 * 2 * std::numbers::pi);
  for (int member = 1; member <= kSimulatedPlayers; ++member) {
    const long long minute = now / 60 + member * 77;
    const int stay = Random(minute / kTurnMinutes * 1000 + member).Next(5, 75);
    if (static_cast<double>(minute % kTurnMinutes) < stay * evening) online.push_back(member);
  }
  std::erase_if(online, [&](int member) { return IsBlockBetween(server, viewer, member); });
  return online;
}

bool IsFitText(const std::string& text, std::size_t mostLetters) {
  const std::u32string letters = Decode(text);
  return !Trim(text).empty() && letters.size() <= mostLetters &&
         std::ranges::none_of(letters, [](char32_t c) { return c < ' ' || c == 0xFFFD; });
}

Json ParametersOf(const Question& question) {
  if (question.body.IsMap()) return question.body;
  Json parameters = Json::MakeMap();
  for (const auto& [key, value] : question.parameters) parameters.Set(key, value);
  return parameters;
}

Json Declined(const std::string& why) {
  return Json::MakeMap({{"success", false}, {"errors", Json::MakeList({why})}});
}
