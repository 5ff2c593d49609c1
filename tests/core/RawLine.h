#pragma once
// A bare connection to the game server in a folder, to say what no client would.
#include <fcntl.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <string>
#include <utility>

#include "core/Text.h"

class RawLine {
 public:
  explicit RawLine(const std::string& folder)
      : socket_(socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    const int held = open(folder.c_str(), O_PATH | O_CLOEXEC);
    sockaddr_un there{AF_UNIX, {}};
    Str("/proc/self/fd/", held, "/server").copy(there.sun_path, sizeof there.sun_path - 1);
    isOpen_ = connect(socket_, reinterpret_cast<sockaddr*>(&there), sizeof there) == 0;
    close(held);
  }
  RawLine(RawLine&& other) noexcept
      : socket_(std::exchange(other.socket_, -1)), isOpen_(other.isOpen_) {}
  ~RawLine() {
    if (socket_ >= 0) close(socket_);
  }

  bool IsOpen() const { return isOpen_; }
  bool Say(std::string_view bytes) {
    return isOpen_ && send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL) > 0;
  }
  std::string HearAll() {  // until the other side has ended
    std::string heard;
    char bytes[4096];
    for (long size; (size = recv(socket_, bytes, sizeof bytes, 0)) > 0;) heard.append(bytes, size);
    return heard;
  }
  std::string Ask(std::string_view method, std::string_view address, std::string_view body = "") {
    Say(Str(method, " ", address, " HTTP/1.1\r\nContent-Length: ", body.size(), "\r\n\r\n", body));
    return HearAll();
  }

 private:
  int socket_;
  bool isOpen_ = false;
};
