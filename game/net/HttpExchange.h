#pragma once
// One question to a web server and its answer, carried by a thread of its own: the game only looks
// now and then whether it is done. Certificates are checked, and only http and https are spoken.
//
// It leaves when all that its frame has changed is on the disk. So whoever tells a server of a
// payment only has to note it in the same frame: neither a kill nor a power cut makes it forgotten.
// What is sent as the game ends has a second to arrive.
#include <atomic>
#include <cstddef>
#include <functional>
#include <memory>
#include <string>

class HttpExchange {
 public:
  struct Request {
    std::string url;  // "http://unix:FOLDER:/PATH" asks the game server in that folder
    std::string method = "GET";
    std::string body;
    std::string contentType;
    int timeout = 20;                      // seconds, of the whole exchange
    std::size_t largestAnswer = 64 << 20;  // bytes; more ends it as a failure
  };
  struct Answer {
    bool failed = true;  // no connection, an error status, too slow or too large
    int status = 0;      // 0 when no server answered
    std::string body, contentType;
    std::string error;  // why it failed
  };
  // Runs on the network's thread before the exchange counts as completed: parsing, decoding.
  using Digest = std::function<void(const Answer&)>;

  static std::shared_ptr<HttpExchange> Begin(Request request, Digest digest = {});

  bool IsCompleted() const;
  float Progress() const { return progress_; }  // of the answer, 0 to 1; 0 without a known length
  const Answer& GetAnswer() const { return answer_; }  // once it is completed

  // Seconds that the first IsCompleted waits for the end. Tests set it, so that a good server's
  // answer comes at the same moment of the game however busy the computer is, and a late one late;
  // the game never waits.
  static inline double patience = 0;

 private:
  friend class HttpThread;
  static void SendAll();
  Request request_;
  Digest digest_;
  Answer answer_;
  std::atomic<float> progress_ = 0;
  std::atomic<bool> completed_ = false;
  bool isSent_ = false;
  mutable bool wasAwaited_ = false;
};
