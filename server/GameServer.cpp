#include "server/GameServer.h"

#include <httplib.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <filesystem>
#include <mutex>
#include <optional>
#include <random>
#include <system_error>
#include <thread>

#include "core/DateTime.h"
#include "core/DeviceClock.h"
#include "core/File.h"
#include "core/Log.h"
#include "core/Signature.h"
#include "core/Text.h"

static std::vector<void (*)(GameServer&)>& Features() {
  static std::vector<void (*)(GameServer&)> features;
  return features;
}

Feature::Feature(void (*join)(GameServer&)) { Features().push_back(join); }

struct GameServer::Http {
  httplib::Server server;
  socket_t listener = -1;
  std::mutex oneAtATime;
};

// A game asks a dozen things at its start, and other programs may connect and say nothing.
static constexpr int kConnections = 128, kWaiting = 128, kSecondsOfSilence = 1;

// The threads that answer connections, each begun when none is free. The library's own pool begins
// all of them with the server, which doubles the work of its start.
class Answerers : public httplib::TaskQueue {
  using Taken = decltype(std::declval<httplib::TaskQueue&>().enqueue({}));  // void or bool

 public:
  Taken enqueue(std::function<void()> connection) override {
    std::lock_guard lock(mutex_);
    waiting_.push_back(std::move(connection));
    if (waiting_.size() > free_ && threads_.size() < kConnections) {
      try {
        threads_.emplace_back([this] { Answer(); });
      } catch (const std::system_error&) {  // no more are allowed: the others take turns
        if (threads_.empty()) throw;
      }
    } else {
      changed_.notify_one();
    }
    return Taken(true);
  }
  void shutdown() override {
    {
      std::lock_guard lock(mutex_);
      isClosed_ = true;
    }
    changed_.notify_all();
    threads_.clear();  // waits for them
  }

 private:
  void Answer() {
    for (std::unique_lock lock(mutex_);; lock.lock()) {
      ++free_;
      changed_.wait(lock, [this] { return isClosed_ || !waiting_.empty(); });
      --free_;
      if (waiting_.empty()) return;
      const std::function<void()> connection = std::move(waiting_.front());
      waiting_.pop_front();
      lock.unlock();
      connection();
    }
  }

  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<std::function<void()>> waiting_;
  std::size_t free_ = 0;
  bool isClosed_ = false;
  std::vector<std::jthread> threads_;
};

// Paths that tell nothing of any player. All others are served to who has the key alone.
static constexpr std::string_view kOpenPaths[] = {"/api/health", "/api/gdpr"};
static constexpr const char* kOwnerPath = "/api/owner/";

// Any page in the player's browser can send to the loopback address, and a body must be judged
// before it is read. Throws a Refusal for all that the game itself would not send.
static void Admit(const httplib::Request& request) {
  std::string host = request.get_header_value("Host");
  host = host.substr(0, host.find(':'));
  if (host != "127.0.0.1" && host != "localhost") throw Refusal(403, "not this host");
  std::string site = request.get_header_value("Sec-Fetch-Site");  // "none": typed by the player
  if (request.has_header("Origin") || !(site.empty() || site == "none")) {
    throw Refusal(403, "not for web pages");
  }
  bool hasLength = request.has_header("Content-Length");
  bool needsBody =
      request.method != "GET" && request.method != "HEAD" && request.method != "DELETE";
  if (request.has_header("Transfer-Encoding") || (needsBody && !hasLength)) {
    throw Refusal(411, "say how long the body is");
  }
  if (request.has_header("Content-Encoding")) throw Refusal(415, "no packed bodies");
  if (hasLength && request.get_header_value("Content-Length") != "0" &&
      !request.get_header_value("Content-Type").starts_with("application/json")) {
    throw Refusal(415, "JSON only");
  }
}

// Every program of the computer, other people's too, can ask; only the player's own game has the
// key. Digests are compared, so that the time it takes tells nothing of the right signature.
static void CheckSignature(const httplib::Request& request, const std::string& key) {
  if (std::ranges::count(kOpenPaths, request.path)) return;
  const std::string right = SignRequest(key, request.method, request.target, request.body);
  if (Md5Sum(request.get_header_value(kSignatureHeader)) != Md5Sum(right)) {
    throw Refusal(403, "wrong signature");
  }
}

static void Refuse(const Refusal& refusal, httplib::Response& response) {
  response.status = refusal.status;
  response.set_content(Json::MakeMap({{"error", refusal.what()}}).Write(), "application/json");
}

GameServer::GameServer(const std::string& dataFile, std::string settingsFile)
    : data_(dataFile),
      folder_(std::filesystem::path(dataFile).parent_path()),
      settingsFile_(std::move(settingsFile)),
      http_(std::make_unique<Http>()) {
  ReadSettings();
  httplib::Server& server = http_->server;
  server.set_payload_max_length(16 << 20);
  server.set_keep_alive_max_count(1);  // else a refused body would be read as the next request
  server.set_keep_alive_timeout(kSecondsOfSilence);  // before the first byte
  server.set_read_timeout(kSecondsOfSilence);
  server.new_task_queue = [] { return new Answerers; };
  server.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
    try {
      Admit(request);
      return httplib::Server::HandlerResponse::Unhandled;
    } catch (const Refusal& refusal) {
      Refuse(refusal, response);
      return httplib::Server::HandlerResponse::Handled;
    }
  });
  // The library's own choice would let a second server share the port.
  server.set_socket_options([this](socket_t socket) {
    http_->listener = socket;
    int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
  On("GET", Str(kOwnerPath, "([0-9]+)"), [this](const Question& question) {
    return Json::MakeMap({{"proof", HmacMd5(SigningKey(), question.parts[0])}});
  });
  for (auto join : Features()) join(*this);
}

GameServer::~GameServer() = default;

static void Cut(httplib::Response& response) {
  response.set_content_provider(1000, "application/json",
                                [](std::size_t, std::size_t, httplib::DataSink& sink) {
                                  sink.write("{\"meta\"", 7);
                                  return false;
                                });
}

// Lets tests and developers see how the game takes a bad line; true when it answered in its way.
static bool Misbehave(const std::string& trouble, httplib::Response& response) {
  if (trouble == "late") std::this_thread::sleep_for(std::chrono::seconds(3));
  if (trouble == "error") response.status = 500;
  if (trouble == "malformed") response.set_content("{\"meta\": {\"versions\"", "application/json");
  if (trouble == "huge") {
    response.set_content("{\"junk\": \"" + std::string(80 << 20, 'x') + "\"}", "application/json");
  }
  if (trouble == "cut") Cut(response);
  return !trouble.empty() && trouble != "late" && trouble != "lost";
}

void GameServer::On(const std::string& method, const std::string& pattern, Handler handler) {
  paths_.push_back(Str(method, " ", pattern));
  auto answer = [this, handler = std::move(handler)](const httplib::Request& request,
                                                     httplib::Response& response) {
    std::string trouble;
    Json reply;
    try {
      {
        std::lock_guard lock(http_->oneAtATime);
        ReadSettings();
        CheckSignature(request, SigningKey());
        trouble = settings_["trouble"].AsText();
      }
      if (Misbehave(trouble, response)) return;
      Question question;
      for (std::size_t i = 1; i < request.matches.size(); ++i) {
        question.parts.push_back(request.matches[i]);
      }
      question.parameters.insert(request.params.begin(), request.params.end());
      std::string error;
      if (!request.body.empty()) question.body = Json::Parse(request.body, &error);
      if (!error.empty()) throw Refusal(400, error);
      std::lock_guard lock(http_->oneAtATime);
      data_.Transact([&] { reply = handler(question); });
    } catch (const Refusal& refusal) {
      return Refuse(refusal, response);
    } catch (const std::exception& error) {
      Log::Error(request.path + ": " + error.what());
      response.status = 500;
      reply = Json::MakeMap({{"error", "internal"}});
    }
    if (trouble == "lost") return Cut(response);
    response.set_content(reply.Write(), "application/json");
  };
  httplib::Server& server = http_->server;
  if (method == "GET")
    server.Get(pattern, answer);
  else if (method == "POST")
    server.Post(pattern, answer);
  else if (method == "PUT")
    server.Put(pattern, answer);
  else if (method == "DELETE")
    server.Delete(pattern, answer);
}

void GameServer::ServeFiles(const std::string& path, const std::string& folder) {
  http_->server.set_mount_point(path, (std::filesystem::path(folder_) / folder).string());
  // Only photographs have no ending; whoever decodes them looks at the bytes.
  http_->server.set_file_extension_and_mimetype_mapping("", "image/png");
}

void GameServer::ReadSettings() {
  settings_ = {};
  const std::optional<std::string> text = ReadFile(settingsFile_);
  if (!text) return;
  std::string error;
  settings_ = Json::Parse(*text, &error);
  if (!error.empty()) Log::Error(settingsFile_ + ": " + error);
}

std::string GameServer::SigningKey() const {
  const char* given = std::getenv("SKARNHOLT_SIGNING_KEY");
  return settings_["signing_key"].AsText(given ? given : "");
}

long long GameServer::Now() const {
  return static_cast<long long>(DeviceClock::UtcNow().ToUnix()) + settings_["time_shift"].AsInt();
}

long long GameServer::StartOfMonth() const {
  const DateTime now = DateTime::FromUnix(static_cast<double>(Now()));
  return static_cast<long long>(DateTime(now.Year(), now.Month(), 1).ToUnix());
}

int GameServer::Bind(int port) {
  httplib::Server& server = http_->server;
  if (port == 0) {
    port = server.bind_to_any_port("127.0.0.1");
  } else if (!server.bind_to_port("127.0.0.1", port)) {
    return -1;
  }
  // The library lets five wait, and who is turned away waits a second.
  ::listen(http_->listener, kWaiting);
  return port;
}

// Somebody else's server, or what passes for one, can't tell what our key makes of a new number.
bool GameServer::IsOurs(int port) const {
  const std::string number = Str(std::random_device()()), path = kOwnerPath + number;
  httplib::Client there("127.0.0.1", port);
  there.set_connection_timeout(kSecondsOfSilence);
  there.set_read_timeout(kSecondsOfSilence);
  const auto answer =
      there.Get(path, {{kSignatureHeader, SignRequest(SigningKey(), "GET", path, "")}});
  return answer && Json::Parse(answer->body)["proof"].AsText() == HmacMd5(SigningKey(), number);
}

void GameServer::Run() { http_->server.listen_after_bind(); }
void GameServer::Stop() { http_->server.stop(); }
