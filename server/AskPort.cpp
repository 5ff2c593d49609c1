#include "server/AskPort.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>

#include "core/Signature.h"
#include "core/Text.h"

// All that is answered to these bytes.
static std::string SayToPort(int port, const std::string& bytes, int patience) {
  using Clock = std::chrono::steady_clock;
  const int line = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  const sockaddr_in there{
      AF_INET, htons(static_cast<std::uint16_t>(port)), {htonl(INADDR_LOOPBACK)}, {}};
  const timeval second{1, 0};
  setsockopt(line, SOL_SOCKET, SO_RCVTIMEO, &second, sizeof second);
  setsockopt(line, SOL_SOCKET, SO_SNDTIMEO, &second, sizeof second);
  std::string answer;
  if (connect(line, reinterpret_cast<const sockaddr*>(&there), sizeof there) == 0 &&
      send(line, bytes.data(), bytes.size(), MSG_NOSIGNAL) == static_cast<ssize_t>(bytes.size())) {
    const auto end = Clock::now() + std::chrono::seconds(patience);
    while (Clock::now() < end) {
      char piece[64 << 10];
      const ssize_t count = recv(line, piece, sizeof piece, 0);
      if (count == 0 || (count < 0 && errno != EAGAIN && errno != EINTR)) break;
      if (count > 0) answer.append(piece, static_cast<std::size_t>(count));
    }
  }
  close(line);
  return answer;
}

static std::string HeaderOf(std::string_view head, std::string_view name) {
  for (std::string_view line : Split(head, '\n')) {
    const std::size_t colon = line.find(':');
    if (colon != line.npos && EqualsIgnoreCase(line.substr(0, colon), name)) {
      return std::string(Trim(line.substr(colon + 1)));
    }
  }
  return "";
}

std::optional<PortAnswer> AskPort(int port, const std::string& key, const std::string& method,
                                  const std::string& address, const std::string& body,
                                  int patience) {
  std::string session;
  for (bool isFirst : {true, false}) {
    const SignedRequest request(key, session, method, address, body);
    const std::string text =
        SayToPort(port,
                  Str(method, " ", address, " HTTP/1.1\r\nHost: 127.0.0.1\r\n", kTicketHeader, ": ",
                      request.ticket, "\r\n", kSignatureHeader, ": ", request.signature,
                      "\r\nContent-Type: application/json\r\nContent-Length: ", body.size(),
                      "\r\n\r\n", body),
                  patience);
    const std::size_t end = text.find("\r\n\r\n");
    if (!text.starts_with("HTTP/1.1 ") || end == text.npos) return std::nullopt;
    const std::string head = text.substr(0, end), signature = HeaderOf(head, kSignatureHeader);
    session = HeaderOf(head, kSessionHeader);
    PortAnswer answer{.status = ParseInt(head.substr(9, 3)).value_or(0),
                      .body = text.substr(end + 4)};
    answer.isSigned = request.IsAnsweredBy(answer.status, session, signature) &&
                      IsSignedBody(signature, answer.body);
    if (!isFirst || !answer.isSigned || answer.status != kAskAgain) return answer;
  }
  return std::nullopt;
}
