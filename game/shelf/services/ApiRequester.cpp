/*
 * Sends requests one at a time through a queue whose first element is the one on its way. A new
 * request is started at once if nothing else is queued; otherwise the answer to the one before it
 * starts it. The answer's handler reads the front request, tells the listeners, removes it and
 * then starts the next, so a failed request doesn't hold up the rest.
 */
#include "game/shelf/services/ApiRequester.h"

#include "core/Log.h"
#include "core/Text.h"
#include "core/Url.h"
#include "game/net/NetworkThreadingHandler.h"
#include "platform/Device.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ApiRequester, Component)
void ApiRequester::Describe(ClassTable<ApiRequester>& t) {
  t.Field("serverUrl", &ApiRequester::serverUrl).Field("logging", &ApiRequester::logging);
}

bool ApiRequester::reachable() { return Device::HasNetwork(); }

void ApiRequester::doGet(const std::string& path) {
  if (logging) Log::Info("GET REQUEST " + path);
  Add({serverUrl, path});
}

void ApiRequester::doPost(const std::string& path, const Fields& fields) {
  if (logging) {
    Log::Info(Str("POST REQUEST ", path, " contains: "));
    for (const auto& [key, value] : fields) Log::Warning(Str("key : ", key, ", value : ", value));
  }
  Add({serverUrl, path, fields});
}

void ApiRequester::Add(Request request) {
  requests.push_back(std::move(request));
  // A size of one means the queue was empty before, so nothing is under way that would start this
  // request later.
  if (requests.size() == 1) execute();
}

void ApiRequester::execute() {
  HttpExchange::Request download{.url = requests.front().getFullUrl()};
  if (const auto& fields = requests.front().parameters) {
    std::vector<std::string> pairs;
    for (const auto& [key, value] : *fields) {
      pairs.push_back(Str(Url::Encode(key), "=", Url::Encode(value)));
    }
    download.method = "POST";
    // The fields {"a": "1", "b": "2"} become "a=1&b=2", in the order of the map's keys.
    download.body = Join(pairs, "&");
    download.contentType = "application/x-www-form-urlencoded";
  }
  auto finish = [this, alive = Ref<ApiRequester>(this)](const HttpExchange::Answer& answer) {
    // The component may be gone when the answer comes; then no member may be touched.
    if (!alive) return;
    const Request& request = requests.front();
    if (answer.failed) {
      Log::Info("WWW Error: " + answer.error);
    } else {
      if (logging) {
        Log::Info(Str("RESPONSE: URL ", request.getFullUrl(), " received data: ", answer.body));
      }
      Json parsed = Json::Parse(answer.body);
      onRequestResponse.Emit(request.method, parsed.IsMap() ? parsed : Json());
    }
    // Removed only after the listeners have run: a request they add meanwhile finds the queue
    // filled and waits its turn.
    requests.pop_front();
    if (!requests.empty()) execute();
  };
  NetworkThreadingHandler::Watch(HttpExchange::Begin(std::move(download)), false, finish);
}
