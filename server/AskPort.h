#pragma once
// Asks a game server on this computer, as the game does, and waits for the answer.
#include <optional>
#include <string>

struct PortAnswer {
  int status = 0;
  std::string body;
  bool isSigned = false;  // by who has our key
};
// None when nothing of the kind came within so many seconds.
std::optional<PortAnswer> AskPort(int port, const std::string& key, const std::string& method,
                                  const std::string& address, const std::string& body,
                                  int patience);
