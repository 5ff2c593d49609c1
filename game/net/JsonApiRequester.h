#pragma once
// Talks JSON with the game server:
//
//   JsonApiRequester::Instance().DoGet("/api/clubs", [this](const std::string& url,
//                                                           const JsonDictionary& answer) {
//     if (answer.IsNone()) ...                       any failure; nothing is tried again
//   }, {.owner = this, .parameters = {{"page", 2}}});
//
// The callback comes once, on the game's thread, unless its owner is gone by then.
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Slot.h"
#include "game/app/bus/Notice.h"
#include "game/app/data/JsonDictionary.h"
#include "runtime/scene/Ref.h"

class JsonApiRequester {
 public:
  using Callback = std::function<void(const std::string& url, const JsonDictionary& answer)>;
  struct Options {
    const Living* owner = nullptr;             // none: the callback always comes
    std::vector<Json::Entry> parameters = {};  // joined to the path, each value encoded
    int timeout = 10;                          // seconds
    bool destroy = false;                      // forget it when another scene becomes active
    std::function<void()> notFound = {};       // before the callback, when that is the failure
  };

  explicit JsonApiRequester(std::string serverURL) : serverURL_(std::move(serverURL)) {}
  static JsonApiRequester& Instance();  // with the address of the settings
  const std::string& ServerURL() const { return serverURL_; }
  void SetServerURL(std::string url) { serverURL_ = std::move(url); }

  void DoGet(const std::string& path, Callback callback) { DoGet(path, callback, Options()); }
  void DoGet(const std::string& path, Callback callback, const Options& options) {
    DoRequest("GET", path, {}, std::move(callback), options);
  }
  void DoPost(const std::string& path, const Json& body, Callback callback,
              const Options& options) {
    DoRequest("POST", path, body, std::move(callback), options);
  }
  void DoPut(const std::string& path, const Json& body, Callback callback, const Options& options) {
    DoRequest("PUT", path, body, std::move(callback), options);
  }
  void DoDelete(const std::string& path, Callback callback, const Options& options) {
    DoRequest("DELETE", path, {}, std::move(callback), options);
  }
  void DoRequest(const std::string& method, const std::string& path, const Json& body,
                 Callback callback, const Options& options);

  // Whether the server answered last time, taken as yes before the first. While it doesn't, asking
  // also sends for news now and then; it never waits.
  bool Reachable();
  void DoReachability(std::function<void(bool reachable)> callback);
  void SetReachable(bool reachable);  // posts kInternetConnectivityChange when that changes

  static std::string ToGetParams(const std::vector<Json::Entry>& parameters);
  // Paths of the leagues live on a host of their own, "first-leagues-1.second.third".
  std::string UrlOf(const std::string& path) const;

 private:
  std::string serverURL_;
  std::optional<bool> reachable_;  // nothing heard yet
  double nextProbe_ = 0;
};

struct NetSlots {
  static inline constinit Slot<std::string()> PlayerBucket;  // "A" or "B"
};

inline constexpr Notice<> kInternetConnectivityChange{"OnInternetConnectivityChange"};
