#include "game/net/HttpExchange.h"

#include <curl/curl.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <map>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/BeginFlush.h"
#include "runtime/scene/Frame.h"

static constexpr std::string_view kInFolder = "http://unix:";

// Opens the folder of a server's socket file, so that the folder which is checked is the one asked.
// None (-1) where anybody could listen: it must be the player's own, or a friend's by the number in
// its name, as the server makes it (server/Main.cpp).
static int HoldFolder(const std::string& path) {
  for (int unlessALink : {O_NOFOLLOW, 0}) {
    const int folder = open(path.c_str(), O_PATH | O_DIRECTORY | O_CLOEXEC | unlessALink);
    struct stat facts{};
    if (folder < 0 || fstat(folder, &facts) != 0) continue;
    if (facts.st_uid == getuid()) return folder;
    if (unlessALink && path == Str("/tmp/skarnholt-", facts.st_uid)) return folder;
    close(folder);
  }
  return -1;
}

// Carries any number of exchanges side by side.
class HttpThread {
 public:
  static HttpThread& Shared() {
    static HttpThread thread;
    return thread;
  }

  void Take(std::vector<std::shared_ptr<HttpExchange>> exchanges, std::function<bool()> isSafe) {
    {
      std::lock_guard lock(mutex_);
      taken_.insert(taken_.end(), exchanges.begin(), exchanges.end());
      isSafe_ = std::move(isSafe);
    }
    curl_multi_wakeup(multi_);
  }

 private:
  struct Running {
    std::shared_ptr<HttpExchange> exchange;
    curl_slist* headers = nullptr;
    int folder = -1;  // of the server's socket file
  };

  HttpThread() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
    thread_ = std::thread([this] { Work(); });
  }
  // What is still on its way when the game ends is dropped.
  ~HttpThread() {
    ending_ = true;
    curl_multi_wakeup(multi_);
    thread_.join();
    while (!running_.empty()) End(running_.begin()->first);
    curl_multi_cleanup(multi_);
  }

  void Work() {
    while (!ending_) {
      std::vector<std::shared_ptr<HttpExchange>> taken;
      std::function<bool()> isSafe;
      {
        std::lock_guard lock(mutex_);
        taken.swap(taken_);
        isSafe = isSafe_;
      }
      const bool canTell = taken.empty() || isSafe();
      for (auto& exchange : taken) canTell ? Start(std::move(exchange)) : Refuse(*exchange);

      int count = 0;
      curl_multi_perform(multi_, &count);
      while (CURLMsg* message = curl_multi_info_read(multi_, &count)) {
        if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
      }
      curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
  }

  static void Refuse(HttpExchange& exchange) {
    exchange.answer_.error = "the disk keeps nothing that a server might be told of";
    exchange.completed_.store(true, std::memory_order_release);
  }

  void Start(std::shared_ptr<HttpExchange> exchange) {
    const HttpExchange::Request& request = exchange->request_;
    CURL* easy = curl_easy_init();
    Running& running = running_[easy];
    running.exchange = exchange;
    std::string url = request.url;
    if (url.starts_with(kInFolder)) {
      const std::size_t end = std::min(url.find(":/", kInFolder.size()), url.size());
      running.folder = HoldFolder(url.substr(kInFolder.size(), end - kInFolder.size()));
      curl_easy_setopt(easy, CURLOPT_UNIX_SOCKET_PATH,
                       Str("/proc/self/fd/", running.folder, "/server").c_str());
      url = "http://127.0.0.1" + url.substr(std::min(end + 1, url.size()));
    }
    curl_easy_setopt(easy, CURLOPT_URL, url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(easy, CURLOPT_TIMEOUT, static_cast<long>(request.timeout));
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);
    if (url.starts_with("http://127.0.0.1")) curl_easy_setopt(easy, CURLOPT_PROXY, "");
    if (request.method != "GET") {
      curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
    if (request.method == "POST" || request.method == "PUT") {
      curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE,
                       static_cast<curl_off_t>(request.body.size()));
      curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.body.c_str());
      running.headers = curl_slist_append(running.headers, "Expect:");  // no second round trip
    }
    if (!request.contentType.empty()) {
      std::string type = "Content-Type: " + request.contentType;
      running.headers = curl_slist_append(running.headers, type.c_str());
    }
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, running.headers);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &HttpThread::Receive);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, exchange.get());
    curl_easy_setopt(easy, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(easy, CURLOPT_XFERINFOFUNCTION, &HttpThread::Progress);
    curl_easy_setopt(easy, CURLOPT_XFERINFODATA, exchange.get());
    curl_multi_add_handle(multi_, easy);
  }

  static std::size_t Receive(const char* bytes, std::size_t, std::size_t count, void* data) {
    auto* exchange = static_cast<HttpExchange*>(data);
    std::string& body = exchange->answer_.body;
    if (body.size() + count > exchange->request_.largestAnswer) return 0;  // ends the exchange
    body.append(bytes, count);
    return count;
  }

  static int Progress(void* data, curl_off_t total, curl_off_t here, curl_off_t, curl_off_t) {
    if (total <= 0) return 0;
    static_cast<HttpExchange*>(data)->progress_ =
        static_cast<float>(here) / static_cast<float>(total);
    return 0;
  }

  void Finish(CURL* easy, CURLcode result) {
    std::shared_ptr<HttpExchange> exchange = running_[easy].exchange;
    HttpExchange::Answer& answer = exchange->answer_;
    long status = 0;
    const char* type = nullptr;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(easy, CURLINFO_CONTENT_TYPE, &type);
    answer.status = static_cast<int>(status);
    answer.contentType = type ? type : "";
    answer.failed = result != CURLE_OK || status >= 400;
    if (result != CURLE_OK)
      answer.error = curl_easy_strerror(result);
    else if (status >= 400)
      answer.error = Str("status ", status);
    End(easy);
    if (exchange->digest_) {
      try {
        exchange->digest_(answer);
      } catch (const std::exception& error) {
        answer.failed = true;
        answer.error = error.what();
      }
    }
    exchange->completed_.store(true, std::memory_order_release);
  }

  void End(CURL* easy) {
    auto ended = running_.find(easy);
    curl_multi_remove_handle(multi_, easy);
    curl_easy_cleanup(easy);
    curl_slist_free_all(ended->second.headers);
    if (ended->second.folder >= 0) close(ended->second.folder);
    running_.erase(ended);
  }

  std::mutex mutex_;
  std::vector<std::shared_ptr<HttpExchange>> taken_;
  std::function<bool()> isSafe_;      // what the latest of them may tell
  std::map<CURL*, Running> running_;  // the thread's own
  CURLM* multi_ = nullptr;
  std::atomic<bool> ending_ = false;
  std::thread thread_;
};

static std::vector<std::shared_ptr<HttpExchange>> begun;  // in this frame

std::shared_ptr<HttpExchange> HttpExchange::Begin(Request request, Digest digest) {
  static bool joined = false;
  if (!std::exchange(joined, true)) Frame::At(Frame::Phase::Save, &HttpExchange::SendAll);
  auto exchange = std::make_shared<HttpExchange>();
  exchange->request_ = std::move(request);
  exchange->digest_ = std::move(digest);
  begun.push_back(exchange);
  return exchange;
}

void HttpExchange::SendAll() {
  if (begun.empty()) return;
  const auto sent = std::exchange(begun, {});
  for (auto& exchange : sent) exchange->isSent_ = true;
  HttpThread::Shared().Take(sent, Preferences::BeginFlush());
  auto isCompleted = [](const auto& exchange) { return exchange->completed_.load(); };
  for (int tries = Frame::IsQuitting() ? 1000 : 0; tries > 0; --tries) {
    if (std::ranges::all_of(sent, isCompleted)) break;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

bool HttpExchange::IsCompleted() const {
  if (!isSent_) return false;
  using Clock = std::chrono::steady_clock;
  if (!std::exchange(wasAwaited_, true)) {
    const auto latest = Clock::now() + std::chrono::duration<double>(patience);
    while (!completed_.load(std::memory_order_acquire) && Clock::now() < latest) {
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
  }
  return completed_.load(std::memory_order_acquire);
}
