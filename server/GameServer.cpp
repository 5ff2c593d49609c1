#include "server/GameServer.h"

#include <algorithm>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <optional>
#include <random>

#include "core/DateTime.h"
#include "core/DeviceClock.h"
#include "core/File.h"
#include "core/Log.h"
#include "core/Signature.h"
#include "core/Text.h"
#include "server/AskPort.h"

static std::vector<void (*)(GameServer&)>& Features() {
  static std::vector<void (*)(GameServer&)> features;
  return features;
}

Feature::Feature(void (*join)(GameServer&)) { Features().push_back(join); }

// Paths that tell nothing of any player. All others are served to who has the key alone.
static constexpr std::string_view kOpenPaths[] = {"/api/health", "/api/gdpr"};
static constexpr std::size_t kLongestOpenBody = 1 << 10, kLongestBody = 1 << 20;
static constexpr std::size_t kLongestPath = 1
                                            << 10;  // each letter takes room on the pattern's stack
static constexpr const char* kPortPath = "/api/port";
static constexpr std::size_t kMostTickets = 10000;
static constexpr int kSecondsOfPatience = 2;

// Any page in the player's browser can send to the loopback address. Throws a Refusal for all that
// the game itself would not send.
static void Admit(const HttpRequest& request) {
  std::string host = request.Header("Host");
  host = host.substr(0, host.find(':'));
  if (host != "127.0.0.1" && host != "localhost") throw Refusal(403, "not this host");
  const std::string site = request.Header("Sec-Fetch-Site");  // "none": typed by the player
  if (!request.Header("Origin").empty() || !(site.empty() || site == "none")) {
    throw Refusal(403, "not for web pages");
  }
  const bool needsBody = request.method != "GET" && request.method != "DELETE";
  if (!request.Header("Transfer-Encoding").empty() ||
      (needsBody && request.Header("Content-Length").empty())) {
    throw Refusal(411, "say how long the body is");
  }
  if (!request.Header("Content-Encoding").empty()) throw Refusal(415, "no packed bodies");
  if (request.bodySize > 0 && !request.Header("Content-Type").starts_with("application/json")) {
    throw Refusal(415, "JSON only");
  }
}

static HttpAnswer ToAnswer(const Refusal& refusal) {
  return {.status = refusal.status, .body = Json::MakeMap({{"error", refusal.what()}}).Write()};
}

GameServer::GameServer(const std::string& dataFile, std::string settingsFile)
    : data_(dataFile),
      folder_(std::filesystem::path(dataFile).parent_path()),
      settingsFile_(std::move(settingsFile)) {
  ReadSettings();
  BeginSession();
  http_.judge = [this](HttpRequest& request) { return Judge(request); };
  http_.answer = [this](const HttpRequest& request) { return Answer(request); };
  On("GET", kPortPath, [this](const Question&) { return Json::MakeMap({{"port", http_.Port()}}); });
  // In one write, as a slow disk takes long for each.
  InsistOn([&, own = routes_] {
    routes_ = own;
    paths_.resize(own.size());
    times_.clear();
    data_.Transact([&] {
      for (auto join : Features()) join(*this);
    });
  });
}

void GameServer::BeginSession() {
  std::random_device random;
  session_ = Str(random(), "-", random(), "-", random());
  used_.clear();
}

// Every program of the computer, other people's too, can ask; only the player's own game has the
// key. What is refused here never takes memory for a body.
std::optional<HttpAnswer> GameServer::Judge(HttpRequest& request) {
  ReadSettings();
  try {
    Admit(request);
    const std::string ticket = request.Header(kTicketHeader);
    const bool isSigned =
        IsSigned(SigningKey(), RequestHead(ticket, request.method, request.address),
                 request.Header(kSignatureHeader));
    if (!isSigned && !std::ranges::count(kOpenPaths, request.path)) {
      throw Refusal(403, "wrong signature");
    }
    if (isSigned && ticket.starts_with(session_ + " ") && !used_.insert(ticket).second) {
      throw Refusal(403, "asked before");
    }
    request.isFromPlayer = isSigned;
    if (isSigned && !ticket.starts_with(session_ + " ")) throw Refusal(kAskAgain, "too old");
    if (request.path.size() > kLongestPath ||
        request.bodySize > (isSigned ? kLongestBody : kLongestOpenBody)) {
      throw Refusal(413, "too long");
    }
    if (used_.size() > kMostTickets) BeginSession();
    return std::nullopt;
  } catch (const Refusal& refusal) {
    return Signed(request, ToAnswer(refusal));
  }
}

// Only for who has the key: others could have an answer signed that they then give in our place.
HttpAnswer GameServer::Signed(const HttpRequest& request, HttpAnswer answer) const {
  if (!request.isFromPlayer) return answer;
  answer.headers[kSessionHeader] = session_;
  answer.headers[kSignatureHeader] =
      Sign(SigningKey(), AnswerHead(request.Header(kSignatureHeader), answer.status, session_),
           answer.body);
  return answer;
}

HttpAnswer GameServer::Answer(const HttpRequest& request) {
  if (request.isFromPlayer && !IsSignedBody(request.Header(kSignatureHeader), request.body)) {
    return ToAnswer(Refusal(403, "another body"));
  }
  for (const Route& route : routes_) {
    std::smatch parts;
    if (route.method == request.method && std::regex_match(request.path, parts, route.pattern)) {
      return Signed(request, route.answerer(request, parts));
    }
  }
  return Signed(request, ToAnswer(Refusal(404, "no such path")));
}

// Lets tests and developers see how the game takes a bad line.
static std::optional<HttpAnswer> Misbehave(const std::string& trouble) {
  if (trouble == "error") return HttpAnswer{.status = 500};
  if (trouble == "malformed") return HttpAnswer{.body = "{\"meta\": {\"versions\""};
  if (trouble == "huge") {
    return HttpAnswer{.body = "{\"junk\": \"" + std::string(80 << 20, 'x') + "\"}"};
  }
  if (trouble == "cut") return HttpAnswer{.body = "{\"meta\"", .isCut = true};
  return std::nullopt;
}

void GameServer::On(const std::string& method, const std::string& pattern, Handler handler) {
  paths_.push_back(Str(method, " ", pattern));
  routes_.push_back({method, std::regex(pattern),
                     [this, handler = std::move(handler)](const auto& request, const auto& parts) {
                       return AnswerAs(handler, request, parts);
                     }});
}

HttpAnswer GameServer::AnswerAs(const Handler& handler, const HttpRequest& request,
                                const std::smatch& parts) {
  const std::string trouble = settings_["trouble"].AsText();
  if (std::optional<HttpAnswer> bad = Misbehave(trouble)) return *bad;
  try {
    Question question{.parts = {parts.begin() + 1, parts.end()}, .parameters = request.parameters};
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

// Somebody may just be writing them, or putting new ones in their place: those before hold until
// there are others, or none for a while.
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

std::string GameServer::SigningKey() const {
  const char* given = std::getenv("SKARNHOLT_SIGNING_KEY");
  return settings_["signing_key"].AsText(given ? given : "");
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

// Somebody else's server, or what passes for one, has not our key, nor can it let another one of
// ours answer in its place: that one is at another port.
bool GameServer::IsOurs(int port) const {
  const auto answer = AskPort(port, SigningKey(), "GET", kPortPath, "", kSecondsOfPatience);
  return answer && answer->isSigned && Json::Parse(answer->body)["port"] == port;
}
