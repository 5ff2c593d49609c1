// Conversations with customer support. Nobody sits at this desk: each message gets the answer that
// the settings name as "support_reply".
#include "core/Text.h"
#include "server/GameServer.h"

namespace {

// Keeps each user's conversation in one table and answers a message at once with a fixed reply.
// Converse both stores and reads, and reading marks the lines as seen, which brings the count of
// the unread route back to zero.
constexpr int kLinesKept = 50;
constexpr std::size_t kLongestMessage = 1000, kLongestContext = 4000;
constexpr const char* kUsualReply =
    "Thank you! This desk is a stand-in: your message is kept on this computer, and goes nowhere.";

// With an empty text nothing is stored, and the conversation is only read.
Json Converse(GameServer& server, const Json& body) {
  std::string user = body["user"].AsText(), text = body["text"].AsText();
  std::string context = Json::MakeList({body["tags"], body["customMetadata"]}).Write();
  if (server.Data().Run("SELECT 1 FROM users WHERE device = ?", {user}).empty()) {
    throw Refusal(404, "no such user");
  }
  // Counted in bytes, the context as written JSON; 1000 bytes of text pass, 1001 don't.
  if (text.size() > kLongestMessage || context.size() > kLongestContext) {
    throw Refusal(400, "too long");
  }
  if (!text.empty()) {
    std::string reply = server.Settings()["support_reply"].AsText(kUsualReply);
    // One statement stores both lines, so no message stays without its reply. The reply comes
    // second and starts unseen.
    server.Data().Run("INSERT INTO support VALUES(?, 1, 1, ?, ?), (?, 0, 0, ?, '')",
                      {user, text, context, user, reply});
    // Each message adds two lines, so 50 lines are the last 25 exchanges.
    server.Data().KeepNewest(kLinesKept, "support", "user = ?", {user});
  }
  Json messages = Json::MakeList();
  for (const auto& row : server.Data().Run(
           "SELECT mine, text FROM support WHERE user = ? ORDER BY rowid DESC", {user})) {
    messages.Add(Json::MakeMap({{"mine", row[0] == "1"}, {"text", row[1]}}));
  }
  server.Data().Run("UPDATE support SET seen = 1 WHERE user = ?", {user});
  return Json::MakeMap({{"messages", messages}});  // the latest first
}

const Feature support([](GameServer& server) {
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS support(user TEXT, mine INT, seen INT, text TEXT, context TEXT)");
  server.On("POST", "/api/support/conversation",
            [&](const Question& q) { return Converse(server, q.body); });
  server.On("GET", "/api/support/unread", [&](Question q) {
    auto unread = server.Data().Run("SELECT 1 FROM support WHERE user = ? AND NOT seen",
                                    {q.parameters["user"]});
    return Json::MakeMap({{"unread", unread.size()}});
  });
});

}  // namespace
