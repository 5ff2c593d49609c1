// Private messages, and the staff's gifts that come with one. A gift stays unclaimed until the game
// reports that it has it, so that no lost answer loses one.
#include "core/DateTime.h"
#include "core/Text.h"
#include "server/Letters.h"
#include "server/Profiles.h"

namespace {

constexpr int kInboxLimit = 25, kLongestConversation = 100, kLongestMessage = 500,
              kMessagesKept = 1000;
constexpr int kSecondsToReply = 25;
constexpr const char* kMessageColumns = "id, sender, text, at, gift, value, claimed";

// The game knows a gift by its time, so the fraction tells those of one second apart.
Json MessageOf(const Database::Row& row) {
  const DateTime time =
      DateTime::FromUnix(std::stod(row[3])) + TimeSpan::Ticks(std::stoll(row[0]) % 10000);
  Json message =
      Json::MakeMap({{"sndr", std::stoi(row[1])}, {"msg", row[2]}, {"time", time.ToText() + "Z"}});
  if (!row[4].empty()) {
    message.Merge(Json::MakeMap({{"gift", row[4]}, {"value", row[5]}, {"claimed", row[6] == "1"}}));
  }
  return message;
}

// What waits to be claimed comes first, then the newest. A gift that lies ahead is from when the
// clock was wrong.
std::vector<Database::Row> MessagesBetween(GameServer& server, int me, int partner, int most) {
  return server.Data().Run(
      Str("SELECT ", kMessageColumns,
          " FROM messages WHERE (sender = ?1 AND receiver = ?2 OR sender = ?2 AND receiver = ?1) "
          "AND (at <= ?3 OR gift != '') ORDER BY claimed, at > ?3, at DESC, id DESC LIMIT ?4"),
      {Str(me), Str(partner), Str(server.Now()), Str(most)});
}

void AddMessage(GameServer& server, int from, int to, const std::string& text, long long at) {
  server.Data().Run("INSERT INTO messages(sender, receiver, text, at) VALUES(?, ?, ?, ?)",
                    {Str(from), Str(to), text, Str(at)});
}

// The staff's gifts stay: they tell who has had which.
void ForgetOldMessages(GameServer& server, int me) {
  server.Data().KeepNewest(kMessagesKept, "messages",
                           "(sender = ?1 OR receiver = ?1) AND claimed AND sender != ?2",
                           {Str(me), Str(kStaffMember)});
}

// Every player gets each of the settings' once.
void DeliverStaffGifts(GameServer& server, int me) {
  const Json settings = server.Settings();
  for (const Json& gift : settings["inbox_gifts"].Items()) {
    const Json& value = gift["value"];
    server.Data().Run(
        "INSERT OR IGNORE INTO messages(sender, receiver, text, at, gift, value, claimed, name) "
        "VALUES(?, ?, ?, ?, ?, ?, 0, ?)",
        {Str(kStaffMember), Str(me), gift["msg"].AsText(), Str(server.Now()), gift["gift"].AsText(),
         value.IsMap() ? value.Write() : value.AsText(), gift["id"].AsText(gift.Write())});
  }
}

// What the partner wrote last: the player may have answered without reading it.
Json LastHeard(GameServer& server, int me, int partner) {
  const auto rows = server.Data().Run(
      Str("SELECT ", kMessageColumns, " FROM messages WHERE sender = ? AND receiver = ? ",
          "AND at <= ? ORDER BY at DESC, id DESC LIMIT 1"),
      {Str(partner), Str(me), Str(server.Now())});
  return rows.empty() ? Json() : MessageOf(rows[0]);
}

Json Headlines(GameServer& server, int me) {
  Json headlines = Json::MakeList();
  for (const Database::Row& row : server.Data().Run(
           "SELECT sender + receiver - ?1 AS partner FROM messages "
           "WHERE (sender = ?1 OR receiver = ?1) AND (at <= ?2 OR gift != '') "
           "GROUP BY partner ORDER BY MIN(claimed), MAX(MIN(at, ?2 + 0)) DESC LIMIT ?3",
           {Str(me), Str(server.Now()), Str(kInboxLimit)})) {
    const int partner = std::stoi(row[0]);
    const auto newest = MessagesBetween(server, me, partner, 1);
    // The clock may just have been set back.
    if (newest.empty() || IsBlockBetween(server, me, partner)) continue;
    headlines.Add(Json::MakeMap({{"profile", ProfileOf(server, partner)},
                                 {"message", MessageOf(newest.front())},
                                 {"heard", LastHeard(server, me, partner)}}));
  }
  return Json::MakeMap({{"success", true}, {"headlines", headlines}, {"limit", kInboxLimit}});
}

Json Conversation(GameServer& server, int me, int partner) {
  Json messages = Json::MakeList(), awards = messages;
  const auto rows = MessagesBetween(server, me, partner, kLongestConversation);
  for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
    ((*row)[4].empty() ? messages : awards).Add(MessageOf(*row));
  }
  return Json::MakeMap(
      {{"success", true}, {"m_id", partner}, {"messages", messages}, {"awards", awards}});
}

Json ClaimGift(GameServer& server, int me, const Json& report) {
  for (const Database::Row& row :
       server.Data().Run(Str("SELECT ", kMessageColumns,
                             " FROM messages WHERE receiver = ? AND sender = ? AND NOT claimed"),
                         {Str(me), report["m_id"].AsText()})) {
    if (MessageOf(row)["time"].AsText() != report["time"].AsText()) continue;
    server.Data().Run("UPDATE messages SET claimed = 1 WHERE id = ?", {row[0]});
  }
  return Json::MakeMap({{"success", true}});
}

const Feature inbox([](GameServer& server) {
  EnsureProfiles(server);
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS messages(id INTEGER PRIMARY KEY, sender INTEGER, "
      "receiver INTEGER, text TEXT, at INTEGER, gift TEXT DEFAULT '', value TEXT DEFAULT '', "
      "claimed INTEGER DEFAULT 1, name TEXT, UNIQUE(receiver, name))");
  server.Data().Run("CREATE INDEX IF NOT EXISTS messages_sent ON messages(sender, receiver)");
  // The game knows gifts by their times.
  server.LimitTimes({.table = "messages", .name = "at", .condition = "gift = ''"});

  server.On("GET", "/api/profiles/([0-9a-f]+)/inbox/", [&server](const Question& q) {
    const int me = MemberOf(server, q.parts[0]);
    DeliverStaffGifts(server, me);
    DeliverLetters(server, me);
    ForgetOldMessages(server, me);
    const Json asked = ParametersOf(q);
    return asked.Has("m_id") ? Conversation(server, me, asked["m_id"].AsInt())
                             : Headlines(server, me);
  });
  server.On("POST", "/api/profiles/([0-9a-f]+)/inbox/", [&server](const Question& q) {
    const int me = MemberOf(server, q.parts[0]), partner = q.body["m_id"].AsInt();
    const Json answer = SendMessage(server, me, partner, q.body["message"].AsText());
    return answer["success"].AsBool() ? Conversation(server, me, partner) : answer;
  });
  server.On("GET", "/api/profiles/([0-9a-f]+)/inbox", [&server](const Question& q) {
    return ClaimGift(server, MemberOf(server, q.parts[0]), ParametersOf(q));
  });
});

}  // namespace

Json SendMessage(GameServer& server, int me, int partner, const std::string& text) {
  constexpr const char* kReplies[] = {
      "Thanks, and good luck on the reels!", "Hello! Which machine is your favorite?",
      "Just one more spin, then I'll write properly.", "May your next one be a big win!",
      "Nice to hear from you. Have you had your free spin today?"};
  if (partner == me || ProfileOf(server, partner).IsNone()) return Declined("No such member.");
  if (IsBlockBetween(server, me, partner)) return Declined("This member can't be reached.");
  if (!IsFitText(Replace(text, "\n", " "), kLongestMessage)) return Declined("Not a fit message.");
  const long long now = server.Now();
  AddMessage(server, me, partner, text, now);
  ForgetOldMessages(server, me);
  const bool isWriting =
      !server.Data()
           .Run("SELECT 1 FROM messages WHERE sender = ? AND receiver = ? AND at > ?",
                {Str(partner), Str(me), Str(now)})
           .empty();
  if (IsSimulated(server, partner) && !isWriting) {
    AddMessage(server, partner, me, kReplies[(now + partner) % std::size(kReplies)],
               now + kSecondsToReply);
  }
  return Json::MakeMap({{"success", true}});
}
