#include "server/HttpServer.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <thread>
#include <utility>
#include <vector>

#include "core/Text.h"
#include "core/Url.h"

using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds, std::chrono::seconds;

static constexpr std::size_t kLongestHead = 32 << 10, kMostLines = 300;
static constexpr seconds kForStrangers{2}, kForPlayers{20}, kForGoodbye{1};

std::string HttpRequest::Header(const std::string& name) const {
  auto found = headers.find(ToLower(name));
  return found != headers.end() ? found->second : "";
}

// None unless it is well-formed.
static std::optional<HttpRequest> ReadHead(std::string_view head) {
  const std::vector<std::string_view> lines = Split(head, '\n'), first = Split(Trim(lines[0]), ' ');
  if (first.size() != 3 || !first[1].starts_with('/') || !first[2].starts_with("HTTP/1.")) {
    return std::nullopt;
  }
  HttpRequest request{.method = std::string(first[0]), .address = std::string(first[1])};
  const std::size_t question = first[1].find('?');
  request.path = Url::Decode(Replace(first[1].substr(0, question), "+", "%2B"));
  if (question != first[1].npos) {
    for (std::string_view pair : Split(first[1].substr(question + 1), '&')) {
      const std::size_t sign = std::min(pair.find('='), pair.size());
      request.parameters.emplace(Url::Decode(pair.substr(0, sign)),
                                 Url::Decode(pair.substr(std::min(sign + 1, pair.size()))));
    }
  }
  for (std::size_t i = 1; i < lines.size(); ++i) {
    const std::size_t colon = lines[i].find(':');
    if (colon == lines[i].npos) return std::nullopt;
    // One that is said twice would let two readers understand two things.
    if (!request.headers
             .emplace(ToLower(lines[i].substr(0, colon)), Trim(lines[i].substr(colon + 1)))
             .second) {
      return std::nullopt;
    }
  }
  if (const std::string size = request.Header("Content-Length"); !size.empty()) {
    const std::optional<int> number = ParseInt(size);
    if (!number || *number < 0) return std::nullopt;
    request.bodySize = static_cast<std::size_t>(*number);
  }
  return request;
}

// One connection, which brings one request.
class HttpServer::Line {
 public:
  Line(int socket, const HttpServer& server) : socket_(socket), server_(server) {}
  ~Line() { close(socket_); }
  Line(const Line&) = delete;

  bool IsStranger() const { return !request_.isFromPlayer; }
  bool HasEnded() const { return hasEnded_; }
  bool IsDue() const { return Clock::now() >= Next(); }
  Clock::time_point Next() const { return IsHeldBack() ? speaksAt_ : endsAt_; }
  pollfd Wanted() const {
    return {IsHeldBack() ? -1 : socket_, static_cast<short>(toSay_.empty() ? POLLIN : POLLOUT), 0};
  }
  void GoOn() {
    if (isLeaving_) {
      char rest[16 << 10];  // who is cut off while he still speaks doesn't hear the answer
      const ssize_t count = recv(socket_, rest, sizeof rest, 0);
      hasEnded_ = count == 0 || (count < 0 && !WouldWait());
    } else {
      if (toSay_.empty()) Hear();
      if (!toSay_.empty() && !IsHeldBack()) Speak();
    }
    if (Clock::now() >= endsAt_) hasEnded_ = true;
  }

 private:
  bool IsHeldBack() const { return !toSay_.empty() && Clock::now() < speaksAt_; }
  static bool WouldWait() { return errno == EAGAIN || errno == EINTR; }

  void Hear() {
    char bytes[64 << 10];
    while (toSay_.empty()) {
      const ssize_t count = recv(socket_, bytes, sizeof bytes, 0);
      if (count <= 0) {
        hasEnded_ = count == 0 || !WouldWait();
        return;
      }
      const std::size_t before = heard_.size();
      heard_.append(bytes, static_cast<std::size_t>(count));
      if (!isAdmitted_) ReadHeadSince(before);
      if (isAdmitted_ && heard_.size() >= request_.bodySize) {
        request_.body = heard_.substr(0, request_.bodySize);
        Answer(server_.answer(request_));
      }
    }
  }

  void ReadHeadSince(std::size_t before) {
    const std::size_t end = heard_.find("\r\n\r\n", before - std::min<std::size_t>(before, 3));
    if (std::min(end, heard_.size()) > kLongestHead) return Answer({.status = 431});
    if (end == heard_.npos) return;
    std::optional<HttpRequest> request = ReadHead(std::string_view(heard_).substr(0, end));
    if (!request) return Answer({.status = 400});
    request_ = std::move(*request);
    if (const std::optional<HttpAnswer> verdict = server_.judge(request_)) return Answer(*verdict);
    isAdmitted_ = true;
    if (!IsStranger()) endsAt_ = Clock::now() + kForPlayers;
    heard_.erase(0, end + 4);
  }

  void Answer(const HttpAnswer& answer) {
    toSay_ = Str("HTTP/1.1 ", answer.status,
                 " \r\nConnection: close\r\nContent-Type: ", answer.contentType,
                 "\r\nContent-Length: ", answer.body.size() + (answer.isCut ? 1000 : 0), "\r\n");
    for (const auto& [name, value] : answer.headers) toSay_ += Str(name, ": ", value, "\r\n");
    toSay_ += "\r\n" + answer.body;
    speaksAt_ = Clock::now() + seconds(answer.delay);
    if (!IsStranger()) endsAt_ = speaksAt_ + kForPlayers;
    heard_ = {};
  }

  void Speak() {
    while (said_ < toSay_.size()) {
      const ssize_t count =
          send(socket_, toSay_.data() + said_, toSay_.size() - said_, MSG_NOSIGNAL);
      if (count < 0) {
        hasEnded_ = !WouldWait();
        return;
      }
      said_ += static_cast<std::size_t>(count);
    }
    toSay_ = {};
    isLeaving_ = true;
    endsAt_ = std::min(endsAt_, Clock::now() + kForGoodbye);
    shutdown(socket_, SHUT_WR);
  }

  const int socket_;
  const HttpServer& server_;
  std::string heard_, toSay_;
  std::size_t said_ = 0;
  HttpRequest request_;
  bool isAdmitted_ = false, isLeaving_ = false, hasEnded_ = false;
  Clock::time_point speaksAt_, endsAt_ = Clock::now() + kForStrangers;
};

HttpServer::HttpServer() : waker_(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {}

HttpServer::~HttpServer() {
  lines_.clear();
  if (listener_ >= 0) close(listener_);
  close(waker_);
}

int HttpServer::Bind(int port) {
  listener_ = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  const int yes = 1;  // an earlier server's connections may still be ending there
  setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in here{AF_INET, htons(static_cast<std::uint16_t>(port)), {htonl(INADDR_LOOPBACK)}, {}};
  socklen_t size = sizeof here;
  if (bind(listener_, reinterpret_cast<sockaddr*>(&here), size) != 0 ||
      listen(listener_, SOMAXCONN) != 0) {
    close(std::exchange(listener_, -1));
    return -1;
  }
  getsockname(listener_, reinterpret_cast<sockaddr*>(&here), &size);
  return port_ = ntohs(here.sin_port);
}

void HttpServer::Run() {
  while (!isStopped_) {
    lines_.remove_if([](const Line& line) { return line.HasEnded(); });
    std::vector<pollfd> places = {{waker_, POLLIN, 0}, {listener_, POLLIN, 0}};
    Clock::time_point next = Clock::now() + seconds(60);
    for (const Line& line : lines_) {
      places.push_back(line.Wanted());
      next = std::min(next, line.Next());
    }
    const auto wait = std::chrono::ceil<milliseconds>(next - Clock::now()).count();
    poll(places.data(), places.size(), static_cast<int>(std::max<long>(wait, 0)));
    auto place = places.begin() + 2;
    for (Line& line : lines_) {
      if ((place++)->revents || line.IsDue()) line.GoOn();
    }
    if (places[1].revents) Accept();
  }
}

void HttpServer::Stop() {
  isStopped_ = true;
  eventfd_write(waker_, 1);
}

void HttpServer::Accept() {
  for (int i = 0; i < 100; ++i) {  // who is connected has his turn, too
    const int socket = accept4(listener_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (socket < 0) {
      const bool isFull = errno == EMFILE || errno == ENFILE || errno == ENOMEM || errno == ENOBUFS;
      if (isFull && !DropAStranger()) std::this_thread::sleep_for(milliseconds(10));
      return;
    }
    if (lines_.size() >= kMostLines) DropAStranger();
    lines_.emplace_back(socket, *this).GoOn();  // the game says all at once
  }
}

bool HttpServer::DropAStranger() {
  auto stranger = std::ranges::find_if(lines_, &Line::IsStranger);
  if (stranger == lines_.end()) return false;
  lines_.erase(stranger);
  return true;
}
