// What the game reports of itself: economy metrics, errors, the staff's builds and what machines
// returned in sample runs. The newest of each kind are kept, for the host's eyes alone: they name
// players by their secret ids.
#include "core/Text.h"
#include "server/GameServer.h"

namespace {

constexpr int kReportsKept = 200;
constexpr std::size_t kLongestReport = 256 << 10;

Json KeepReport(GameServer& server, const std::string& kind, const Json& body) {
  if (!body.IsMap()) throw Refusal(400, "that is no report");
  server.Data().Run("INSERT INTO reports(kind, report) VALUES(?, ?)", {kind, body.Write()});
  server.Data().KeepNewest(kReportsKept, "reports", "kind = ?", {kind});
  return Json::MakeMap({{"success", true}});
}

const Feature reports([](GameServer& server) {
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS reports(id INTEGER PRIMARY KEY, kind TEXT, report TEXT)");
  auto keep = [&](const Question& q) { return KeepReport(server, q.parts[0], q.body); };
  server.On("POST", "/api/(events|errors|builds)", keep, kLongestReport);
  server.On("PUT", "/api/(machine_math_stats)", keep, kLongestReport);
});

}  // namespace
