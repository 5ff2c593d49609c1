// Friendship prizes. The stand-in social network's own people ("standin-1" ...) return every prize.
// Real players know each other by their member ids. One prize a day may go to each friend.
#include <algorithm>
#include <set>

#include "core/Text.h"
#include "server/Profiles.h"

namespace {

constexpr long long kPrizeInterval = 20 * 3600;  // or a daily visit would slip by a little each day
constexpr std::string_view kStandIn = "standin-";
constexpr std::size_t kMostFriends = 500;

Json FriendProfile(const std::string& id) {
  constexpr const char* kNames[] = {"Ingrid", "Tobias", "Marisol", "Yusuf", "Wren", "Otto"};
  unsigned sum = 0;
  for (unsigned char letter : id) sum += letter;
  return Json::MakeMap({{"name", kNames[sum % std::size(kNames)]},
                        {"fbid", id},
                        {"avatar", 1 + sum % 11},
                        {"use_fb", true}});
}

// Whom an id means that others know: a player by the member id, or a stand-in. Empty for nobody.
std::string FriendById(GameServer& server, const std::string& id) {
  if (id.starts_with(kStandIn)) return id;
  const auto player = server.Data().Run("SELECT user FROM profiles WHERE m_id = ?", {id});
  return player.empty() ? "" : player[0][0];
}

bool MaySendPrize(GameServer& server, const std::string& from, const std::string& to) {
  if (from == to || to.empty()) return false;
  return server.Data()
      .Run("SELECT 1 FROM prizes WHERE sender = ? AND receiver = ? AND at > ? AND at <= ?",
           {from, to, Str(server.Now() - kPrizeInterval), Str(server.Now())})
      .empty();
}

void RecordPrize(GameServer& server, const std::string& from, const std::string& to) {
  // The latest stays, so that no number comes twice.
  server.Data().Run(
      "DELETE FROM prizes WHERE told AND at <= ? AND rowid < (SELECT MAX(rowid) FROM prizes)",
      {Str(server.Now() - kPrizeInterval)});
  server.Data().Run("INSERT INTO prizes VALUES(?, ?, ?, ?)",
                    {from, to, Str(server.Now()), to.starts_with(kStandIn) ? "1" : "0"});
}

// Listed until a request tells the number of the latest that the game has; an older game never
// does, and is told once.
void HandOutPrizes(GameServer& server, const std::string& player, const Json& asked, Json& answer) {
  auto setTold = [&](int latest) {
    server.Data().Run("UPDATE prizes SET told = 1 WHERE receiver = ? AND rowid <= ?",
                      {player, Str(latest)});
  };
  const int taken = asked["news"].AsInt();
  setTold(taken);
  int latest = taken;
  Json prizes = Json::MakeList();
  std::set<std::string> senders;
  for (const Database::Row& row : server.Data().Run(
           "SELECT IIF(sender LIKE 'standin-%', sender, m_id), prizes.rowid FROM prizes "
           "LEFT JOIN profiles ON user = sender WHERE receiver = ? AND NOT told "
           "ORDER BY prizes.rowid",
           {player})) {
    if (!senders.insert(row[0]).second) break;  // the game keeps one of each at a time
    prizes.Add(Json::MakeMap({{"sndr", FriendProfile(row[0])}}));
    latest = std::stoi(row[1]);
  }
  if (!asked.Has("news")) setTold(latest);
  answer.Set("prizes", prizes);
  answer.Set("news", Json::MakeMap({{"after", taken}, {"till", latest}}));
}

const std::string& AskingPlayer(GameServer& server, const Question& question) {
  MemberOf(server, question.parts[0]);  // refuses a stranger
  return question.parts[0];
}

}  // namespace

static const Feature friendship([](GameServer& server) {
  EnsureProfiles(server);
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS prizes(sender TEXT, receiver TEXT, at INTEGER, told INTEGER)");
  server.Data().Run("CREATE INDEX IF NOT EXISTS prizes_received ON prizes(receiver, sender)");

  server.On("GET", "/api/prizes/([^/]+)", [&server](const Question& question) {
    const std::string& player = AskingPlayer(server, question);
    auto asked = question.parameters.find("frnds");
    std::vector<std::string_view> friends;
    if (asked != question.parameters.end()) friends = Split(asked->second, ',');
    friends.resize(std::min(friends.size(), kMostFriends));
    auto next = std::ranges::find_if(friends, [&](std::string_view id) {
      return MaySendPrize(server, player, FriendById(server, std::string(id)));
    });
    Json answer = Json::MakeMap(
        {{"success", true},
         {"frnd", next == friends.end() ? Json("0") : FriendProfile(std::string(*next))}});
    HandOutPrizes(server, player, ParametersOf(question), answer);
    return answer;
  });

  server.On("POST", "/api/prizes/([^/]+)", [&server](const Question& question) {
    const std::string& player = AskingPlayer(server, question);
    const std::string to = FriendById(server, NameIn(question.body["frnd"]));
    if (!MaySendPrize(server, player, to)) {
      return Json::MakeMap({{"success", false},
                            {"errors", Json::MakeList({"This friend can't get a prize today."})}});
    }
    RecordPrize(server, player, to);
    if (to.starts_with(kStandIn)) RecordPrize(server, to, player);
    return Json::MakeMap({{"success", true}});
  });
});
