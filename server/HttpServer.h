#pragma once
// The little HTTP that the game speaks, on the loopback address only. Every program of the computer
// can connect there, other people's too, so one thread serves all and waits for nobody: who says
// nothing, or a byte now and then, has two seconds, and less when others want his place. A request
// is judged by its head, before its body may take any memory.
#include <atomic>
#include <functional>
#include <list>
#include <map>
#include <optional>
#include <string>

struct HttpRequest {
  std::string method, address;  // as it was asked for: the path, and what follows "?"
  std::string path;             // decoded, as are the parameters
  std::map<std::string, std::string> parameters;
  std::map<std::string, std::string> headers;  // by names in lower case
  std::size_t bodySize = 0;                    // as the head promises
  bool isFromPlayer = false;                   // who judges it says so, and it gets more time
  std::string body;

  std::string Header(const std::string& name) const;  // whichever case; empty when there is none
};

struct HttpAnswer {
  int status = 200;
  std::string body, contentType = "application/json";
  std::map<std::string, std::string> headers = {};
  int delay = 0;       // seconds
  bool isCut = false;  // breaks off before its end, as a bad line does
};

class HttpServer {
 public:
  // An answer to the head alone ends the request; without one, the body is read and answered.
  std::function<std::optional<HttpAnswer>(HttpRequest&)> judge;
  std::function<HttpAnswer(const HttpRequest&)> answer;

  HttpServer();
  ~HttpServer();
  int Bind(int port);  // 0 takes a free one; -1 when it is taken
  int Port() const { return port_; }
  void Run();  // until another thread calls Stop
  void Stop();

 private:
  class Line;
  void Accept();
  bool DropAStranger();

  int listener_ = -1, port_ = 0, waker_;  // an event that wakes the thread
  std::atomic<bool> isStopped_ = false;
  std::list<Line> lines_;  // the oldest first
};
