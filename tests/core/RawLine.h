#pragma once
// A bare connection to a port of this computer, to say what no client would.
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>
#include <utility>

class RawLine {
 public:
  explicit RawLine(int port) : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    const sockaddr_in there{
        AF_INET, htons(static_cast<std::uint16_t>(port)), {htonl(INADDR_LOOPBACK)}, {}};
    isOpen_ = connect(socket_, reinterpret_cast<const sockaddr*>(&there), sizeof there) == 0;
  }
  RawLine(RawLine&& other) noexcept
      : socket_(std::exchange(other.socket_, -1)), isOpen_(other.isOpen_) {}
  ~RawLine() {
    if (socket_ >= 0) close(socket_);
  }

  bool Say(std::string_view bytes) {
    return isOpen_ && send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL) > 0;
  }
  std::string HearAll() {  // until the other side has ended
    std::string heard;
    char bytes[4096];
    for (long size; (size = recv(socket_, bytes, sizeof bytes, 0)) > 0;) heard.append(bytes, size);
    return heard;
  }

 private:
  int socket_;
  bool isOpen_ = false;
};
