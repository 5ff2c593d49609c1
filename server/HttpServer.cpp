#include "server/HttpServer.h"

#include <fcntl.h>
#include <linux/posix_acl.h>
#include <linux/posix_acl_xattr.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <sys/xattr.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdio>
#include <map>
#include <stdexcept>
#include <system_error>
#include <thread>
#include <utility>

#include "core/Text.h"
#include "core/Url.h"

using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds, std::chrono::seconds;

static constexpr std::size_t kLongestHead = 32 << 10, kLongestBody = 1 << 20, kMostLines = 100;
static constexpr int kMostCalls = 1000;  // of an account in a second; a game makes a few
static constexpr std::size_t kLongestPath = 1 << 10;  // each letter takes room on a pattern's stack
static constexpr seconds kForARequest{20}, kForGoodbye{1};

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
  HttpRequest request{.method = std::string(first[0])};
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
  Line(int socket, const HttpServer& server) : socket_(socket), server_(server) {
    socklen_t size = sizeof peer_;
    getsockopt(socket, SOL_SOCKET, SO_PEERCRED, &peer_, &size);
  }
  ~Line() { close(socket_); }
  Line(const Line&) = delete;

  uid_t Account() const { return peer_.uid; }
  bool HasEnded() const { return hasEnded_; }
  bool IsDue() const { return Clock::now() >= Next(); }
  Clock::time_point Next() const { return IsHeldBack() ? speaksAt_ : endsAt_; }
  pollfd Wanted() const {
    return {IsHeldBack() ? -1 : socket_, static_cast<short>(toSay_.empty() ? POLLIN : POLLOUT), 0};
  }
  void GoOn() {
    if (isLeaving_) {
      char rest[16 << 10];  // cut off while still sending, a client wouldn't hear the answer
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

  void Hear() {  // a piece, and then it is the next one's turn
    char bytes[64 << 10];
    const ssize_t count = recv(socket_, bytes, sizeof bytes, 0);
    if (count <= 0) {
      hasEnded_ = count == 0 || !WouldWait();
      return;
    }
    const std::size_t before = heard_.size();
    heard_.append(bytes, static_cast<std::size_t>(count));
    if (!hasHead_) ReadHeadSince(before);
    if (hasHead_ && heard_.size() >= request_.bodySize) {
      request_.body = heard_.substr(0, request_.bodySize);
      Answer(server_.answer(request_));
    }
  }

  void ReadHeadSince(std::size_t before) {
    const std::size_t end = heard_.find("\r\n\r\n", before - std::min<std::size_t>(before, 3));
    if (std::min(end, heard_.size()) > kLongestHead) return Answer({.status = 431});
    if (end == heard_.npos) return;
    std::optional<HttpRequest> request = ReadHead(std::string_view(heard_).substr(0, end));
    if (!request) return Answer({.status = 400});
    request_ = std::move(*request);
    request_.account = Account();
    if (request_.path.size() > kLongestPath || request_.bodySize > kLongestBody) {
      return Answer({.status = 413});
    }
    hasHead_ = true;
    heard_.erase(0, end + 4);
  }

  void Answer(const HttpAnswer& answer) {
    toSay_ = Str("HTTP/1.1 ", answer.status,
                 " \r\nConnection: close\r\nContent-Type: ", answer.contentType,
                 "\r\nContent-Length: ", answer.body.size() + (answer.isCut ? 1000 : 0), "\r\n\r\n",
                 answer.body);
    speaksAt_ = Clock::now() + seconds(answer.delay);
    endsAt_ = speaksAt_ + kForARequest;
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
  ucred peer_{};
  const HttpServer& server_;
  std::string heard_, toSay_;
  std::size_t said_ = 0;
  HttpRequest request_;
  bool hasHead_ = false, isLeaving_ = false, hasEnded_ = false;
  Clock::time_point speaksAt_, endsAt_ = Clock::now() + kForARequest;
};

Door OpenDoor(const std::string& folder, unsigned mode) {
  const int held = open(folder.empty() ? "." : folder.c_str(), O_PATH | O_DIRECTORY | O_CLOEXEC);
  const std::string file = Str("/proc/self/fd/", held, "/server"), draft = file + ".new";
  sockaddr_un here{AF_UNIX, {}};
  draft.copy(here.sun_path, sizeof here.sun_path - 1);
  Door door{socket(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0), -1};
  unlink(draft.c_str());
  const bool isOpen = bind(door.socket, reinterpret_cast<sockaddr*>(&here), sizeof here) == 0 &&
                      chmod(draft.c_str(), mode) == 0 && listen(door.socket, SOMAXCONN) == 0 &&
                      (door.file = open(draft.c_str(), O_PATH | O_NOFOLLOW | O_CLOEXEC)) >= 0 &&
                      std::rename(draft.c_str(), file.c_str()) == 0;
  const std::error_code why(errno, std::generic_category());
  close(held);
  if (!isOpen) throw std::runtime_error(Str("nobody can call at ", folder, ": ", why.message()));
  return door;
}

HttpServer::HttpServer() : waker_(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {}

HttpServer::~HttpServer() {
  lines_.clear();
  for (const Door& door : doors_) {
    close(door.socket);
    close(door.file);
  }
  close(waker_);
}

void HttpServer::Run() {
  while (!isStopped_) {
    lines_.remove_if([](const Line& line) { return line.HasEnded(); });
    std::vector<pollfd> places = {{waker_, POLLIN, 0}};
    for (const Door& door : doors_) places.push_back({door.socket, POLLIN, 0});
    Clock::time_point next = Clock::now() + seconds(60);
    for (const Line& line : lines_) {
      places.push_back(line.Wanted());
      next = std::min(next, line.Next());
    }
    const auto wait = std::chrono::ceil<milliseconds>(next - Clock::now()).count();
    poll(places.data(), places.size(), static_cast<int>(std::max<long>(wait, 0)));
    auto place = places.begin() + 1 + std::ssize(doors_);
    std::set<uid_t> served;  // one line of each account at a time: some requests take long
    for (Line& line : lines_) {
      const bool isReady = (place++)->revents || line.IsDue();
      if (isReady && served.insert(line.Account()).second) line.GoOn();
    }
    for (const Door& door : doors_) Accept(door);
  }
}

void HttpServer::Stop() {
  isStopped_ = true;
  eventfd_write(waker_, 1);
}

void HttpServer::Accept(const Door& door) {
  if (Clock::now() >= callsEnd_) {
    calls_.clear();
    callsEnd_ = Clock::now() + seconds(1);
  }
  // Those who call only to fill the place are gone again before anybody listens to them.
  for (int i = 0; i < 1000; ++i) {
    const int socket = accept4(door.socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (socket < 0) {
      if (errno != EAGAIN) std::this_thread::sleep_for(milliseconds(10));  // the computer is full
      return;
    }
    if (lines_.size() >= kMostLines) DropTheGreediest();
    const uid_t account = lines_.emplace_back(socket, *this).Account();
    if (++calls_[account] == kMostCalls) ShutOut(account, door);
  }
}

void HttpServer::DropTheGreediest() {
  std::map<uid_t, int> counts;
  for (const Line& line : lines_) ++counts[line.Account()];
  const auto most = std::ranges::max_element(counts, {}, &std::pair<const uid_t, int>::second);
  lines_.erase(std::ranges::find(lines_, most->first, &Line::Account));
}

// The system lets all callers wait in one short queue. It turns those away at once whom the door's
// file names without any rights, until the next server opens another.
void HttpServer::ShutOut(uid_t account, const Door& door) {
  struct stat facts{};
  if (fstat(door.file, &facts) != 0) return;
  shutOut_.insert(account);
  const auto may = [&](int shift) { return static_cast<__le16>(facts.st_mode >> shift & 7); };
  constexpr __le32 kNoId = ACL_UNDEFINED_ID;
  std::vector<posix_acl_xattr_entry> rights = {{ACL_USER_OBJ, may(6), kNoId}};
  for (uid_t id : shutOut_) rights.push_back({ACL_USER, 0, id});
  rights.insert(
      rights.end(),
      {{ACL_GROUP_OBJ, may(3), kNoId}, {ACL_MASK, may(3), kNoId}, {ACL_OTHER, may(0), kNoId}});
  const posix_acl_xattr_header head{POSIX_ACL_XATTR_VERSION};
  std::string list(reinterpret_cast<const char*>(&head), sizeof head);
  list.append(reinterpret_cast<const char*>(rights.data()), rights.size() * sizeof rights[0]);
  setxattr(Str("/proc/self/fd/", door.file).c_str(), "system.posix_acl_access", list.data(),
           list.size(), 0);
}
