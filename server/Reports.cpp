// What the game reports of itself: economy metrics, errors, the staff's builds and what machines
// returned in sample runs. The newest of each kind are kept, and GET on the same path lists them.
#include "core/Text.h"
#include "server/Profiles.h"

namespace {

constexpr int kReportsKept = 200;
constexpr std::size_t kLongestReport = 256 << 10;

Json KeepReport(GameServer& server, const std::string& kind, const Json& body) {
  std::string report = body.Write();
  if (!body.IsMap() || report.size() > kLongestReport) throw Refusal(400, "that is no report");
  server.Data().Run("INSERT INTO reports(kind, report) VALUES(?, ?)", {kind, report});
  server.Data().KeepNewest(kReportsKept, "reports", "kind = ?", {kind});
  return Json::MakeMap({{"success", true}});
}

// Whoever knows a player's id or device can pass for that player, so lists show the member id.
std::string WithoutSecrets(GameServer& server, std::string report) {
  const Json sender = Json::Parse(report);
  for (const Database::Row& row : server.Data().Run(
           "SELECT id, device, m_id FROM users JOIN profiles ON user = id WHERE id IN (?, ?)",
           {sender["user_id"].AsText(), sender["user_public_id"].AsText()})) {
    report = Replace(Replace(report, row[0], row[2]), row[1], row[2]);
  }
  return report;
}

Json ListReports(GameServer& server, const std::string& kind) {
  Json list = Json::MakeList();
  for (const auto& row :
       server.Data().Run("SELECT report FROM reports WHERE kind = ? ORDER BY id", {kind})) {
    list.Add(Json::Parse(WithoutSecrets(server, row[0])));
  }
  return Json::MakeMap({{"reports", list}});
}

const Feature reports([](GameServer& server) {
  EnsureProfiles(server);
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS reports(id INTEGER PRIMARY KEY, kind TEXT, report TEXT)");
  auto keep = [&](const Question& q) { return KeepReport(server, q.parts[0], q.body); };
  server.On("POST", "/api/(events|errors|builds)", keep);
  server.On("PUT", "/api/(machine_math_stats)", keep);
  server.On("GET", "/api/(events|errors|builds|machine_math_stats)",
            [&](const Question& q) { return ListReports(server, q.parts[0]); });
});

}  // namespace
