#pragma once
// The little HTTP that the game speaks, on socket files: http.Listen(OpenDoor("/FOLDER", 0600)).
// Where friends come, everybody on the computer can connect. So one thread serves all, each account
// in its turn, and waits for nobody. What a head promises is judged before it may take any memory,
// and when all places are taken, the account that has the most of them loses its oldest. One that
// calls without a pause is shut out.
#include <atomic>
#include <chrono>
#include <functional>
#include <list>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

struct HttpRequest {
  std::string method, path;  // decoded, as are the parameters
  std::map<std::string, std::string> parameters;
  std::map<std::string, std::string> headers;  // by names in lower case
  std::size_t bodySize = 0;                    // as the head promises
  std::string body;
  unsigned account = 0;  // of this computer, that calls

  std::string Header(const std::string& name) const;  // whichever case; empty when there is none
};

struct HttpAnswer {
  int status = 200;
  std::string body, contentType = "application/json";
  int delay = 0;       // seconds
  bool isCut = false;  // breaks off before its end, as a bad line does
};

struct Door {
  int socket, file;  // the file says who may call
};
// Listens on the file "server" in a folder, in the place of whoever was there, for those whom the
// mode lets in. The folder's path may be longer than a socket's name.
Door OpenDoor(const std::string& folder, unsigned mode);

class HttpServer {
 public:
  std::function<HttpAnswer(const HttpRequest&)> answer;

  HttpServer();
  ~HttpServer();
  void Listen(Door door) { doors_.push_back(door); }
  void Run();  // until another thread calls Stop
  void Stop();

 private:
  class Line;
  void Accept(const Door& door);
  void DropTheGreediest();
  void ShutOut(uid_t account, const Door& door);

  std::vector<Door> doors_;
  int waker_;  // an event that wakes the thread
  std::atomic<bool> isStopped_ = false;
  std::list<Line> lines_;       // the oldest first
  std::map<uid_t, int> calls_;  // in this second
  std::chrono::steady_clock::time_point callsEnd_;
  std::set<uid_t> shutOut_;
};
