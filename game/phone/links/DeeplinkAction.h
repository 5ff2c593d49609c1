#pragma once
// A link on its way from an address to the JSON document that it carries. The payload is that
// document in Base64, escaped for an address: DeeplinkAction::Base64ForUrlEncode makes one.
#include <optional>
#include <string>
#include <string_view>

#include "core/Enum.h"
#include "core/Json.h"

NAMED_ENUM(DeeplinkActionState, Enqueued, Processing)

struct DeeplinkAction {
  // A bare payload, or the plug-in's envelope {"identifier", "action", "parameters": {"g"}}.
  explicit DeeplinkAction(std::string_view maybeJson);
  void ForceJson(std::string json);  // a document that was never encoded
  bool IsValidAction() const { return !decodedAction.empty(); }
  std::string ToString() const;

  static std::string Base64ForUrlEncode(std::string_view text);
  static std::optional<std::string> TryBase64ForUrlDecode(std::string_view payload);

  DeeplinkActionState state = DeeplinkActionState::Enqueued;
  std::string identifier;  // under which the plug-in is told that it is consumed
  std::string encodedAction, decodedAction;
  Json parameters = Json::MakeMap();
  std::string source;
  bool forcedJson = false;
};

// An address in its parts. What the standard parser refuses is split leniently, and so is all with
// `useParser`, since a payload makes a poor host name.
struct DeeplinkUri {
  DeeplinkUri(const std::string& uri, bool useParser);
  bool IsUsable() const { return !scheme.empty() && !host.empty(); }
  std::string ToString() const;

  std::string scheme, host, query, absolutePath;

 private:
  void ParseDeeplink(std::string_view text);
  std::string_view SaveAndExtractQuery(std::string_view component);
};
