#pragma once
// The small game server for play at home, development and tests. Each feature answers its paths
// from a file of its own:
//
//   static const Feature clubs([](GameServer& server) {
//     server.Data().Run("CREATE TABLE IF NOT EXISTS clubs(id TEXT PRIMARY KEY, name TEXT)");
//     server.On("GET", "/api/clubs/([0-9]+)", [&server](const Question& question) {
//       return Json::MakeMap({{"name", ...question.parts[0]...}});
//     });
//   });
//
// What players are to find (awards, notices, remote settings, the server's time) comes from a JSON
// file that may change while the server runs; see server/README.md.
#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "core/Json.h"
#include "server/Database.h"

struct Question {
  std::vector<std::string> parts;                 // what the groups of the path's pattern matched
  std::map<std::string, std::string> parameters;  // behind the "?"
  Json body;
};

// Thrown by a handler for an answer with an error status.
struct Refusal : std::runtime_error {
  Refusal(int status, const std::string& why) : std::runtime_error(why), status(status) {}
  int status;
};

class GameServer {
 public:
  GameServer(const std::string& dataFile, std::string settingsFile);
  ~GameServer();

  // Handlers run one at a time.
  using Handler = std::function<Json(const Question&)>;
  void On(const std::string& method, const std::string& pattern, Handler handler);
  // Files as they are, from a folder beside the data file; one that is missing serves nothing.
  void ServeFiles(const std::string& path, const std::string& folder);

  Database& Data() { return data_; }
  Json Settings() const;  // as the file says now
  long long Now() const;  // Unix seconds, moved by the settings' "time_shift"

  // On the loopback address only. Port 0 takes a free one; -1 when it is taken.
  int Bind(int port);
  void Run();  // until the process ends

 private:
  struct Http;
  Database data_;
  std::string folder_, settingsFile_;
  std::unique_ptr<Http> http_;
};

// Joins a feature to every server that starts.
struct Feature {
  explicit Feature(void (*join)(GameServer&));
};
