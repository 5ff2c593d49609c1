#pragma once
// Plain GETs and posts of forms to one address, one after the other. The game server speaks JSON:
// see JsonApiRequester for that.
#include <deque>
#include <map>
#include <optional>
#include <string>

#include "core/Json.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class ApiRequester : public Component {
 public:
  static void Describe(ClassTable<ApiRequester>& t);
  using Fields = std::map<std::string, std::string>;
  struct Request {
    std::string url, method;           // the base address, and the path
    std::optional<Fields> parameters;  // none for a GET
    std::string getFullUrl() const { return url + method; }
  };

  void doGet(const std::string& path);
  void doPost(const std::string& path, const Fields& fields);
  static bool reachable();

  std::string serverUrl;
  bool logging = false;
  // The path and the answer, which is none unless it is a JSON object. Silent after an error.
  Signal<const std::string&, const Json&> onRequestResponse;

 private:
  void Add(Request request);
  void execute();

  std::deque<Request> requests;  // the first is on its way
};
