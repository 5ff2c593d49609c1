#include "game/net/JsonApiRequester.h"

#include <cstdlib>
#include <memory>
#include <regex>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "core/Url.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/logs/D.h"
#include "game/net/NetworkThreadingHandler.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Time.h"

static constexpr std::size_t kLargestJsonAnswer = 4 << 20;

// Without the query, and without the secret id by which the server knows the player.
static std::string ForTheLog(const std::string& url) {
  static const std::regex id("/[0-9a-f]{24}");
  return std::regex_replace(url.substr(0, url.find('?')), id, "/ID");
}

JsonApiRequester& JsonApiRequester::Instance() {
  static JsonApiRequester requester(AppConfigs::Get().appConfig.ProductionServerURL);
  return requester;
}

std::string JsonApiRequester::ToGetParams(const std::vector<Json::Entry>& parameters) {
  std::string query;
  for (const auto& [key, value] : parameters) {
    std::string text = value.IsList() || value.IsMap() ? value.Write() : value.AsText();
    query += Str(query.empty() ? "" : "&", Url::Encode(key), "=", Url::Encode(text));
  }
  return Replace(query, "%20", "+");
}

std::string JsonApiRequester::UrlOf(const std::string& path) const {
  // What players type into a search stands behind the "?".
  if (!Contains(std::string_view(path).substr(0, path.find('?')), "league")) {
    return serverURL_ + path;
  }
  std::size_t host = serverURL_.find("://");
  host = host == serverURL_.npos ? 0 : host + 3;
  const std::size_t end = serverURL_.find('/', host);  // of a folder at home
  std::vector<std::string_view> labels =
      Split(std::string_view(serverURL_).substr(host, end - host), '.');
  if (labels.size() != 3) return serverURL_ + path;  // a server at home has one host for all
  std::string_view number = NetSlots::PlayerBucket() == "A" ? "1" : "2";
  return Str(serverURL_.substr(0, host), labels[0], "-leagues-", number, ".", labels[1], ".",
             labels[2], path);
}

void JsonApiRequester::DoRequest(const std::string& method, const std::string& path,
                                 const Json& body, Callback callback, const Options& options) {
  bool hasBody = method == "POST" || method == "PUT";
  std::string url = UrlOf(path);
  if (!options.parameters.empty()) url += "?" + ToGetParams(options.parameters);
  const std::string text = hasBody ? body.Write() : "";

  auto document = std::make_shared<JsonDictionary>();
  auto exchange = HttpExchange::Begin({.url = url,
                                       .method = method,
                                       .body = text,
                                       .contentType = "application/json; charset=utf-8",
                                       .timeout = options.timeout,
                                       .largestAnswer = kLargestJsonAnswer},
                                      [document](const HttpExchange::Answer& answer) {
                                        if (answer.failed) return;
                                        Json parsed = Json::Parse(answer.body);
                                        if (parsed.IsMap()) *document = std::move(parsed);
                                      });

  NetworkThreadingHandler::Watch(
      exchange, options.destroy,
      [this, document, url, method, callback, notFound = options.notFound,
       owned = options.owner != nullptr,
       owner = Ref<const Living>(options.owner)](const HttpExchange::Answer& answer) {
        if (answer.failed && answer.status != 0) {
          D::LogClientError(Str("Do", method == "GET" || method == "DELETE" ? "Get" : "Post",
                                "(). url:", ForTheLog(url), " ", answer.error));
        } else if (answer.failed && reachable_.value_or(true)) {
          // Once is enough to say so.
          const char* advice = std::getenv("SKARNHOLT_ADVICE");  // from ./play
          Log::Info(Str("No game server: ", answer.error, ". ",
                        advice ? advice : "The game goes on without it."));
        } else if (!answer.failed && document->IsNone() && !answer.body.empty()) {
          Log::Warning(Str("No JSON object from ", ForTheLog(url)));
        }
        SetReachable(answer.status != 0);
        if (notFound && answer.status == 404) notFound();
        if (callback && (!owned || owner)) {
          callback(url, !answer.failed ? *document : JsonDictionary());
        }
      });
}

bool JsonApiRequester::Reachable() {
  if (reachable_.value_or(true)) return true;
  if (Time::RealNow() >= nextProbe_) {
    nextProbe_ = Time::RealNow() + 30;
    DoGet("/api/health", {});  // outlives the scene: it is often a scene change that asks
  }
  return false;
}

void JsonApiRequester::DoReachability(std::function<void(bool)> callback) {
  DoGet("/api/health",
        [callback, click = Pointer::ClickUnderWay()](const std::string&,
                                                     const JsonDictionary& answer) {
          Pointer::GoOnWith going(click);
          callback(!answer.IsNone());
        },
        {.destroy = true});
}

void JsonApiRequester::SetReachable(bool reachable) {
  if (reachable_ == reachable) return;  // the first answer is news, whatever it says
  reachable_ = reachable;
  NotificationCenter::PostNotification(nullptr, kInternetConnectivityChange);
}
