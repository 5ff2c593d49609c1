#include "server/GameServer.h"

#include <algorithm>
#include <exception>
#include <filesystem>
#include <optional>

#include "core/DateTime.h"
#include "core/DeviceClock.h"
#include "core/File.h"
#include "core/Log.h"
#include "core/Text.h"

static std::vector<void (*)(GameServer&)>& Features() {
  static std::vector<void (*)(GameServer&)> features;
  return features;
}

Feature::Feature(void (*join)(GameServer&)) { Features().push_back(join); }

static HttpAnswer ToAnswer(const Refusal& refusal) {
  return {.status = refusal.status, .body = Json::MakeMap({{"error", refusal.what()}}).Write()};
}

std::string NameIn(const Json& value) {
  constexpr std::size_t kLongest = 200;
  std::string name = value.AsText();
  if (name.size() > kLongest) throw Refusal(400, "too long a name");
  return name;
}

GameServer::GameServer(const std::string& dataFile, std::string settingsFile)
    : data_(dataFile),
      folder_(std::filesystem::path(dataFile).parent_path()),
      settingsFile_(std::move(settingsFile)) {
  ReadSettings();
  http_.answer = [this](const HttpRequest& request) { return Answer(request); };
  // In one write, as a slow disk takes long for each.
  InsistOn([&] {
    routes_.clear();
    paths_.clear();
    times_.clear();
    data_.Transact([&] {
      for (auto join : Features()) join(*this);
    });
  });
}

HttpAnswer GameServer::Answer(const HttpRequest& request) {
  ReadSettings();
  for (const Route& route : routes_) {
    std::smatch parts;
    if (route.method == request.method && std::regex_match(request.path, parts, route.pattern)) {
      return route.answerer(request, parts);
    }
  }
  return ToAnswer(Refusal(404, "no such path"));
}

// Lets tests and developers see how the game takes a bad line.
static std::optional<HttpAnswer> Misbehave(const std::string& trouble) {
  if (trouble == "error") return HttpAnswer{.status = 500};
  if (trouble == "malformed") return HttpAnswer{.body = "{\"meta\": {\"versions\""};
  // A little more than the game takes: a busy computer would need half a minute for 80 MB.
  if (trouble == "huge") {
    return HttpAnswer{.body = "{\"junk\": \"" + std::string(5 << 20, 'x') + "\"}"};
  }
  if (trouble == "cut") return HttpAnswer{.body = "{\"meta\"", .isCut = true};
  return std::nullopt;
}

void GameServer::On(const std::string& method, const std::string& pattern, Handler handler,
                    std::size_t longestBody) {
  paths_.push_back(Str(method, " ", pattern));
  auto answerer = [=, this, handler = std::move(handler)](const auto& request, const auto& parts) {
    return request.body.size() <= longestBody ? AnswerAs(handler, request, parts)
                                              : ToAnswer(Refusal(413, "too long"));
  };
  routes_.push_back({method, std::regex(pattern), answerer});
}

HttpAnswer GameServer::AnswerAs(const Handler& handler, const HttpRequest& request,
                                const std::smatch& parts) {
  const std::string trouble = settings_["trouble"].AsText();
  if (std::optional<HttpAnswer> bad = Misbehave(trouble)) return *bad;
  try {
    Question question{.parts = {parts.begin() + 1, parts.end()},
                      .parameters = request.parameters,
                      .account = request.account};
    std::string error;
    if (!request.body.empty()) question.body = Json::Parse(request.body, &error);
    if (!error.empty()) throw Refusal(400, error);
    FollowClock();
    Json reply;
    data_.Transact([&] { reply = handler(question); });
    return {.body = reply.Write(), .delay = trouble == "late" ? 3 : 0, .isCut = trouble == "lost"};
  } catch (const Refusal& refusal) {
    return ToAnswer(refusal);
  } catch (const std::exception& error) {
    Log::Error(request.path + ": " + error.what());
    return ToAnswer(Refusal(500, "internal"));
  }
}

void GameServer::ServeFiles(const std::string& path, const std::string& folder) {
  const std::filesystem::path home = std::filesystem::path(folder_) / folder;
  auto answerer = [home](const HttpRequest&, const std::smatch& parts) -> HttpAnswer {
    const std::filesystem::path file(parts[1].str());
    const std::optional<std::string> bytes =
        std::ranges::count(file, "..") ? std::nullopt : ReadFile(home / file.relative_path());
    if (!bytes) return ToAnswer(Refusal(404, "no such file"));
    // Only photographs have no ending; whoever decodes them looks at the bytes.
    const std::string ending = file.extension();
    const bool isPicture = ending.empty() || ending == ".png" || ending == ".jpg";
    return {.body = *bytes, .contentType = isPicture ? "image/png" : "application/octet-stream"};
  };
  routes_.push_back({"GET", std::regex(path + "/(.+)"), answerer});
}

// Somebody may be in the middle of writing the file: the former settings hold until it can be read,
// or has been missing for a while.
void GameServer::ReadSettings() {
  constexpr std::chrono::seconds kLongestAbsence{5};
  const auto now = std::chrono::steady_clock::now();
  const std::optional<std::string> text = ReadFile(settingsFile_);
  if (text) settingsSeen_ = now;
  if (!text && now - settingsSeen_ < kLongestAbsence) return;
  std::string error;
  Json settings = text ? Json::Parse(*text, &error) : Json();
  if (!error.empty()) return Log::Error(settingsFile_ + ": " + error);
  settings_ = std::move(settings);
}

long long GameServer::Now() const {
  return static_cast<long long>((DeviceClock::UtcNow() + clockSet_).ToUnix()) +
         settings_["time_shift"].AsInt();
}

void GameServer::LimitTimes(const TimeColumn& column) {
  times_.push_back(column);
  ::LimitTimes(data_, column, Now());
}

// A server for friends runs for weeks, and may have started before the computer knew the time. When
// nobody has asked for an hour, it goes by the clock as if it had started anew.
void GameServer::FollowClock() {
  constexpr long long kPause = 3600;
  const long long passed = Now() - lastAsked_;
  if (passed < -60 || passed > kPause) {
    clockSet_ = DeviceClock::Shown() - DeviceClock::UtcNow();
    data_.Transact([&] {
      for (const TimeColumn& column : times_) ::LimitTimes(data_, column, Now());
    });
  }
  lastAsked_ = Now();
}

long long GameServer::StartOfMonth() const {
  const DateTime now = DateTime::FromUnix(static_cast<double>(Now()));
  return static_cast<long long>(DateTime(now.Year(), now.Month(), 1).ToUnix());
}
