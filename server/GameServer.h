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
// It listens on socket files, so the system itself keeps out those who may not come. Of all others
// it knows a player by his secret id alone ("user" in the tables). So no path acts for anybody by
// what others can read, as a member id, and none tells a secret id, a device or the codes of
// another player (tests/server/SecretsTest.cpp asks them all). Each request is one transaction: a
// Refusal takes back what it has changed.
//
// What players are to find (awards, notices, remote settings, the server's time) comes from a JSON
// file that may change while the server runs; see server/README.md.
#include <chrono>
#include <functional>
#include <map>
#include <regex>
#include <stdexcept>
#include <string>
#include <vector>

#include "core/DateTime.h"
#include "core/Json.h"
#include "server/Database.h"
#include "server/HttpServer.h"
#include "server/TimesAhead.h"

struct Question {
  std::vector<std::string> parts;                 // what the groups of the path's pattern matched
  std::map<std::string, std::string> parameters;  // behind the "?"
  Json body;
  unsigned account = 0;  // of this computer, that calls
};

// Thrown by a handler for an answer with an error status.
struct Refusal : std::runtime_error {
  Refusal(int status, const std::string& why) : std::runtime_error(why), status(status) {}
  int status;
};

class GameServer {
 public:
  GameServer(const std::string& dataFile, std::string settingsFile);

  // Handlers run one at a time. But for reports, the longest that a game sends is a player's
  // record, 3 KB at most; what is much longer would only fill the server.
  using Handler = std::function<Json(const Question&)>;
  void On(const std::string& method, const std::string& pattern, Handler handler,
          std::size_t longestBody = 16 << 10);
  const std::vector<std::string>& Paths() const { return paths_; }  // "GET /api/health"
  // Files as they are, from a folder beside the data file; one that is missing serves nothing.
  void ServeFiles(const std::string& path, const std::string& folder);

  Database& Data() { return data_; }
  const Json& Settings() const { return settings_; }  // read anew for each request
  void ReadSettings();
  long long Now() const;           // Unix seconds, moved by the settings' "time_shift"
  long long StartOfMonth() const;  // of the one that Now() is in
  // For a feature that joins: names a column of its tables that can't lie ahead.
  void LimitTimes(const TimeColumn& column);

  void Listen(Door door) { http_.Listen(door); }  // from OpenDoor
  void Run() { http_.Run(); }  // until the process ends, or another thread calls Stop
  void Stop() { http_.Stop(); }

 private:
  using Answerer = std::function<HttpAnswer(const HttpRequest&, const std::smatch& parts)>;
  struct Route {
    std::string method;
    std::regex pattern;
    Answerer answerer;
  };
  HttpAnswer Answer(const HttpRequest& request);
  void FollowClock();
  HttpAnswer AnswerAs(const Handler& handler, const HttpRequest& request, const std::smatch& parts);

  Database data_;
  Json settings_;
  std::chrono::steady_clock::time_point settingsSeen_;
  std::vector<TimeColumn> times_;
  long long lastAsked_ = 0;  // by Now()
  TimeSpan clockSet_;        // since the start
  std::vector<std::string> paths_;
  std::vector<Route> routes_;
  std::string folder_, settingsFile_;
  HttpServer http_;
};

// What a game has named by itself, as a device or a payment. It is kept, so it has to be short.
std::string NameIn(const Json& value);

// Joins a feature to every server that starts.
struct Feature {
  explicit Feature(void (*join)(GameServer&));
};
