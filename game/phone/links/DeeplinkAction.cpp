/*
 * Unwraps a link in two steps: DeeplinkUri splits an address into parts, and DeeplinkAction
 * decodes a payload taken from it into the text of a JSON document. Failure throws nothing here:
 * it leaves decodedAction or the parts empty, so callers must ask IsValidAction() or IsUsable()
 * first. Whether the decoded text is really JSON is not checked at this stage.
 */
#include "game/phone/links/DeeplinkAction.h"

#include "core/Log.h"
#include "core/Text.h"
#include "core/Url.h"

DeeplinkAction::DeeplinkAction(std::string_view maybeJson) {
  Json envelope = Json::Parse(maybeJson);
  if (envelope.IsMap()) {
    identifier = envelope["identifier"].AsText();
    encodedAction = envelope["action"].AsText();
    if (envelope.Has("parameters")) parameters = envelope["parameters"];
  } else {
    // Whatever does not parse as a map is taken for a bare payload. `parameters` then keeps its
    // default empty map, which lets it pass the check below.
    encodedAction = maybeJson;
  }
  std::optional<std::string> decoded;
  // A "g" among the parameters wins over the action. If the envelope's parameters are no map,
  // nothing is decoded and the action stays invalid.
  if (parameters.IsMap()) {
    decoded = TryBase64ForUrlDecode(parameters.Has("g") ? parameters["g"].AsText() : encodedAction);
  }
  if (!decoded) Log::Warning(Str("DeeplinkAction. All good but unable to parse ", maybeJson));
  decodedAction = decoded.value_or("");
}

void DeeplinkAction::ForceJson(std::string json) {
  Log::Info("DeeplinkAction. Forcing Json: " + json);
  decodedAction = std::move(json);
  forcedJson = true;
}

std::string DeeplinkAction::ToString() const {
  return Str("DeeplinkAction: identifier=", identifier, " state=", EnumName(state),
             " valid=", IsValidAction(), " encodedAction=", encodedAction,
             " decodedAction=", decodedAction, " parameters=", parameters.Write());
}

std::string DeeplinkAction::Base64ForUrlEncode(std::string_view text) {
  // Base64 uses '+', '/' and '=', which have meanings of their own in an address; a bare '/' would
  // cut the payload in two.
  return Url::Encode(Base64::Encode(text));
}

std::optional<std::string> DeeplinkAction::TryBase64ForUrlDecode(std::string_view payload) {
  // Undoes the encoding in reverse order; text that is not Base64 gives no value.
  return Base64::Decode(Url::Decode(payload));
}

DeeplinkUri::DeeplinkUri(const std::string& uri, bool useParser) {
  if (!useParser) {
    if (std::optional<Url::Parts> parts = Url::Split(uri)) {
      scheme = parts->scheme;
      host = parts->host;
      query = parts->query;
      absolutePath = parts->path;
      return;
    }
    Log::Info(uri + " could not be parsed as normal URI, trying the custom way");
  }
  ParseDeeplink(uri);
}

void DeeplinkUri::ParseDeeplink(std::string_view text) {
  std::size_t end = text.find("://");
  if (end == text.npos) {
    Log::Error(Str(text, " could not be parsed in any way imaginable"));
    return;
  }
  scheme = text.substr(0, end);
  std::string_view rest = text.substr(end + 3);
  std::size_t lastSlash = rest.rfind('/');
  if (lastSlash == rest.npos) {
    host = SaveAndExtractQuery(rest);
    return;
  }
  host = rest.substr(0, rest.find('/'));
  absolutePath =
      Str("/", rest.substr(0, lastSlash + 1), SaveAndExtractQuery(rest.substr(lastSlash + 1)), "/");
}

std::string_view DeeplinkUri::SaveAndExtractQuery(std::string_view component) {
  std::size_t mark = component.find('?');
  // The query keeps its leading '?'. With no mark, substr(0, npos) returns the whole component.
  if (mark != component.npos) query = component.substr(mark);
  return component.substr(0, mark);
}

std::string DeeplinkUri::ToString() const {
  return Str("DeeplinkUri: scheme=", scheme, " host=", host, " query=", query,
             " absolutePath=", absolutePath);
}
