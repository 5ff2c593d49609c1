#pragma once
// The game server inside the test, which sees its data and sets its clock. Ask() goes by the wire;
// what a test does with Server() must lie between two questions.
#include <filesystem>
#include <fstream>
#include <memory>
#include <thread>

#include "core/Text.h"
#include "server/AskPort.h"
#include "server/GameServer.h"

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

  int Port() {  // where it answers from now on
    if (port_ == 0) {
      port_ = server_->Bind(0);
      runner_ = std::thread([this] { server_->Run(); });
    }
    return port_;
  }
  struct Answer {
    int status = 0;
    Json json;
  };
  Answer Ask(const std::string& method, const std::string& address, const Json& body = {},
             const std::string& key = "") {
    const auto answer =
        AskPort(Port(), key, method, address, body.IsNone() ? "" : body.Write(), 300);
    return answer ? Answer{answer->status, Json::Parse(answer->body)} : Answer();
  }

 private:
  void Stop() {
    if (!runner_.joinable()) return;
    server_->Stop();
    runner_.join();
    port_ = 0;
  }

  std::string folder_;
  bool isOnDisk_;
  std::unique_ptr<GameServer> server_;
  std::thread runner_;
  int port_ = 0;
};
