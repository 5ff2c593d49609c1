#pragma once
// One request to the game's server, played through to its answer; none after a failure.
#include <optional>

#include "game/net/JsonApiRequester.h"
#include "tests/game/net/LocalServer.h"

inline Json AskServer(const std::string& method, const std::string& path, const Json& body = {}) {
  std::optional<Json> answer;
  JsonApiRequester::Instance().DoRequest(
      method, path, body,
      [&](const std::string&, const JsonDictionary& given) { answer = given.getData(); }, {});
  PlayUntil([&] { return answer.has_value(); });
  return answer.value_or(Json());
}
