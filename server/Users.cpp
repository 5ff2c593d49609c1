// Players: made, kept in step with their devices, and moved to another device by their codes.
#include <random>

#include "core/Text.h"
#include "server/Allowance.h"
#include "server/Knobs.h"
#include "server/LeagueWorld.h"
#include "server/Profiles.h"

namespace {

constexpr int kNewPlayersADay = 50;  // of an account

std::string RandomDigits(int count, const char* digits = "0123456789") {
  static std::random_device random;
  std::string text;
  std::size_t kinds = std::string_view(digits).size();
  while (count-- > 0) text += digits[random() % kinds];
  return text;
}

Json RecordOf(GameServer& server, const std::string& userId) {
  auto rows = server.Data().Run("SELECT record FROM users WHERE id = ?", {userId});
  if (rows.empty()) throw Refusal(404, "no such user");
  return Json::Parse(rows[0][0]);
}

void Store(GameServer& server, const std::string& userId, const Json& record) {
  server.Data().Run("UPDATE users SET record = ? WHERE id = ?", {record.Write(), userId});
}

bool IsAhead(const Json& record, const Json& other) {
  int level = record["level"].AsInt(), otherLevel = other["level"].AsInt();
  if (level != otherLevel) return level > otherLevel;
  return record["experience_bind"].AsDecimal() > other["experience_bind"].AsDecimal();
}

// Every player gets each entry of the settings once; an "id" tells two equal ones apart.
Json NewFor(GameServer& server, const std::string& userId, const char* list) {
  Json fresh = Json::MakeList();
  const Json settings = server.Settings();
  for (const Json& item : settings[list].Items()) {
    const std::string name = Str(list, ":", item.Has("id") ? item["id"].AsText() : item.Write());
    server.Data().Run("INSERT OR IGNORE INTO delivered VALUES(?, ?, 0)", {userId, name});
    if (!server.Data()
             .Run("SELECT 1 FROM delivered WHERE user = ? AND item = ? AND NOT told",
                  {userId, name})
             .empty()) {
      fresh.Add(item);
    }
  }
  return fresh;
}

void Insert(GameServer& server, const std::string& userId, const std::string& device) {
  std::string support = Str(RandomDigits(4), "-", RandomDigits(4), "-", RandomDigits(4));
  server.Data().Run("INSERT OR IGNORE INTO users VALUES(?, ?, ?, ?, '{}')",
                    {userId, device, support, RandomDigits(6)});
}

// Awards and notices are listed until a request tells the number of the latest that the game has.
// An older game never does, and is told once.
Json SyncAnswer(GameServer& server, const Json& asked, const std::string& userId) {
  auto setTold = [&](int latest) {
    server.Data().Run("UPDATE delivered SET told = 1 WHERE user = ? AND rowid <= ?",
                      {userId, Str(latest)});
  };
  const int taken = asked["news"].AsInt();
  setTold(taken);
  const auto codes =
      server.Data().Run("SELECT support, link_code FROM users WHERE id = ?", {userId});
  Json user = RecordOf(server, userId);
  user.Set("id", userId);
  user.Set("support", codes[0][0]);
  user.Set("link_code", codes[0][1]);
  for (const char* list : {"awards", "notices"}) user.Set(list, NewFor(server, userId, list));
  const Json settings = server.Settings();
  for (const auto& [key, value] : settings["user"].Entries()) user.Set(key, value);
  const int latest = std::stoi(server.Data().Run(
      "SELECT IFNULL(MAX(rowid), 0) FROM delivered WHERE user = ?", {userId})[0][0]);
  if (!asked.Has("news")) setTold(latest);
  return Json::MakeMap({{"meta", Json::MakeMap({{"versions", Json::MakeMap({{"knobs", "1"}})}})},
                        {"data", Json::MakeMap({{"knobs", KnobsOf(server)}})},
                        {"user", std::move(user)},
                        {"news", Json::MakeMap({{"after", taken}, {"till", latest}})},
                        {"srv_time", server.Now()}});
}

// A device that won't read the answer gets none.
Json AnswerTo(GameServer& server, const Json& body, const std::string& userId) {
  return body["no_update"].AsBool() ? Json::MakeMap() : SyncAnswer(server, body, userId);
}

Json Create(GameServer& server, const Question& question) {
  const Json& body = question.body;
  const std::string device = NameIn(body["device"]);
  if (device.empty()) throw Refusal(400, "which device?");
  // A device that starts anew finds its player again.
  auto known = server.Data().Run("SELECT id FROM users WHERE device = ?", {device});
  if (!known.empty() && !body["hard_reset"].AsBool()) return AnswerTo(server, body, known[0][0]);

  TakeFromAllowance(server, question, "players", kNewPlayersADay);
  std::string id = RandomDigits(24, "0123456789abcdef");
  server.Data().Run("DELETE FROM users WHERE device = ?", {device});
  server.Data().Run("DELETE FROM delivered WHERE user NOT IN (SELECT id FROM users)");
  Insert(server, id, device);
  return AnswerTo(server, body, id);
}

Json Update(GameServer& server, const std::string& userId, const Json& body) {
  if (!body["user"].IsMap()) throw Refusal(400, "which player?");
  Json stored = RecordOf(server, userId);
  // What another device has played since is not lost to an old copy.
  if (body["hard_reset"].AsBool() || !IsAhead(stored, body["user"])) {
    Store(server, userId, body["user"]);
  }
  return AnswerTo(server, body, userId);
}

// Name, face, friends, club and letters go with the player; the device that he leaves plays on as
// whoever was here before, so that nobody is lost. A request that comes twice moves nobody back.
void ExchangeMembers(GameServer& server, const std::string& from, const std::string& to) {
  Database& data = server.Data();
  if (!data.Run("SELECT 1 FROM moves WHERE giver = ? AND taker = ?", {from, to}).empty()) return;
  data.Run("DELETE FROM moves WHERE taker IN (?1, ?2) OR giver = ?2", {from, to});
  data.Run("INSERT INTO moves VALUES(?, ?)", {from, to});
  for (const char* table : {"profiles", "league_members", "subscriptions"}) {
    auto hand = [&](const std::string& giver, const std::string& taker) {
      data.Run(Str("UPDATE ", table, " SET user = ? WHERE user = ?"), {taker, giver});
    };
    hand(from, "on the way");
    hand(to, from);
    hand("on the way", to);
  }
}

Json Import(GameServer& server, const Json& body) {
  std::string userId = body["user_id"].AsText();
  auto from = server.Data().Run("SELECT id FROM users WHERE support = ? AND link_code = ?",
                                {body["support_id"].AsText(), body["link_code"].AsText()});
  RecordOf(server, userId);  // must exist
  const Json record = from.empty() ? Json() : RecordOf(server, from[0][0]);
  if (!record.Has("level") || from[0][0] == userId) return Json::MakeMap({{"success", false}});
  Store(server, userId, record);
  LeagueWorld(server).CarryFirstClub(from[0][0], userId);
  ExchangeMembers(server, from[0][0], userId);
  Json answer = SyncAnswer(server, body, userId);
  answer.Set("profile", ProfileOf(server, MemberOf(server, userId)));
  answer.Set("success", true);
  answer.Set("old_support_id", body["support_id"]);
  return answer;
}

const Feature users([](GameServer& server) {
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS users(id TEXT PRIMARY KEY, device TEXT UNIQUE, support TEXT, "
      "link_code TEXT, record TEXT)");
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS delivered(user TEXT, item TEXT, PRIMARY KEY(user, item))");
  server.Data().AddColumn("delivered", "told", "INTEGER DEFAULT 1");
  // Which device still has what it took from another, which has had nothing new since.
  server.Data().Run("CREATE TABLE IF NOT EXISTS moves(giver TEXT, taker TEXT)");
  server.Data().Run("CREATE TABLE IF NOT EXISTS blobs(user TEXT PRIMARY KEY, data TEXT)");

  server.On("POST", "/api/users", [&](const Question& q) { return Create(server, q); });
  server.On("PUT", "/api/users/([0-9a-f]+)",
            [&](const Question& q) { return Update(server, q.parts[0], q.body); });
  server.On("POST", "/api/imports", [&](const Question& q) { return Import(server, q.body); });
  server.On("POST", "/api/blobs", [&](const Question& q) {
    RecordOf(server, q.body["user_id"].AsText());  // must exist
    server.Data().Run("INSERT OR REPLACE INTO blobs VALUES(?, ?)",
                      {q.body["user_id"].AsText(), q.body["data"].AsText()});
    return Json::MakeMap({{"success", true}});
  });
});

}  // namespace
