#pragma once
// The game server inside the test, which sees its data and sets its clock. Ask() goes by the wire;
// what a test does with Server() must lie between two questions.
#include <filesystem>
#include <fstream>
#include <memory>
#include <thread>

#include "core/Text.h"
#include "server/GameServer.h"
#include "tests/core/RawLine.h"

class ServerAtHand {
 public:
  explicit ServerAtHand(bool isOnDisk = false) : isOnDisk_(isOnDisk) {
    char pattern[] = "/tmp/server_at_hand_XXXXXX";
    folder_ = mkdtemp(pattern);
    Restart();
  }
  ~ServerAtHand() {
    Stop();
    std::filesystem::remove_all(folder_);
  }
  void Restart() {  // it remembers what is on disk
    Stop();
    server_ = nullptr;
    server_ = std::make_unique<GameServer>(isOnDisk_ ? folder_ + "/data.db" : ":memory:",
                                           folder_ + "/settings.json");
  }

  GameServer& Server() { return *server_; }
  const std::string& Folder() const { return folder_; }
  void Set(const Json& settings) {
    std::ofstream(folder_ + "/settings.json") << settings.Write();
    server_->ReadSettings();
  }

  const std::string& Door() {  // the folder in which it answers from now on
    if (!runner_.joinable()) {
      server_->Listen(OpenDoor(folder_, 0600));
      runner_ = std::thread([this] { server_->Run(); });
    }
    return folder_;
  }
  struct Answer {
    int status = 0;
    Json json;
  };
  Answer Ask(const std::string& method, const std::string& address, const Json& body = {}) {
    const std::string heard =
        RawLine(Door()).Ask(method, address, body.IsNone() ? "" : body.Write());
    const std::size_t end = heard.find("\r\n\r\n");
    if (end == heard.npos) return {};
    return {ParseInt(heard.substr(9, 3)).value_or(0), Json::Parse(heard.substr(end + 4))};
  }

 private:
  void Stop() {
    if (!runner_.joinable()) return;
    server_->Stop();
    runner_.join();
  }

  std::string folder_;
  bool isOnDisk_;
  std::unique_ptr<GameServer> server_;
  std::thread runner_;
};
