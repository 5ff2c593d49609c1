/*
 * Collects links from the plug-in, from addresses and from tapped notices, brings them into the
 * form of a DeeplinkAction and passes them through ParseDeeplink(). That queues the valid ones in
 * the helper and wakes the dispatcher, which later takes them out with DequeueDeeplinkAction().
 * Nothing is carried out here.
 */
#include "game/phone/links/DeeplinkComponent.h"

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/phone/links/DeeplinkPlugin.h"

REGISTER_CLASS(DeeplinkComponent, AppComponent)

// "...?g=PAYLOAD", else ".../PAYLOAD/..."
static std::string_view PayloadOfWebLink(const DeeplinkUri& uri) {
  // The result is a view into `uri`, so the caller must keep that alive until the payload is
  // copied.
  std::string_view query = uri.query, path = uri.absolutePath;
  while (query.starts_with('?')) query.remove_prefix(1);
  for (std::string_view pair : Split(query, '&')) {
    std::vector<std::string_view> pieces = Split(pair, '=');
    if (pieces.size() >= 2 && pieces[0] == "g") return pieces[1];
  }
  while (path.starts_with('/')) path.remove_prefix(1);
  return path.substr(0, path.find('/'));
}

void DeeplinkComponent::onApplicationPause(bool paused) {
  if (!paused) PerformAction();
}

void DeeplinkComponent::CheckForNormalDeeplink() {
  DeeplinkAction action = DeeplinkPlugin::GetAction();
  if (action.IsValidAction()) {
    Log::Info("DeeplinkAction found: " + action.ToString());
    return ParseDeeplink(action, DeeplinkSource::PlainDeeplink);
  }
  if (!action.identifier.empty()) Log::Warning("A link that carries nothing is dropped");
  std::string notificationData = DeeplinkPlugin::GetNotificationData();
  // A notice's data are plain JSON, so they skip the Base64 step. An action left invalid still
  // goes on, to be reported as consumed.
  if (!notificationData.empty()) action.ForceJson(notificationData);
  ParseDeeplink(action, DeeplinkSource::LPNs);
}

void DeeplinkComponent::CheckForDeeplinkUrl(const std::string& url, DeeplinkSource source) {
  if (url.empty()) return;
  DeeplinkUri uri(url, false);
  if (!uri.IsUsable()) return;
  if (Contains(uri.scheme, "http")) {
    std::string_view payload = PayloadOfWebLink(uri);
    if (payload.empty()) Log::Warning("A web link that carries nothing is dropped");
    return ParseDeeplink(DeeplinkAction(payload), source);
  }
  // The payload stands in the host's place, so the game's own links are split again leniently.
  // Other schemes keep the first split.
  if (Contains(uri.scheme, AppConfigs::Get().appConfig.deeplinkScheme))
    uri = DeeplinkUri(url, true);
  if (uri.IsUsable()) ParseDeeplink(DeeplinkAction(uri.host), source);
}

void DeeplinkComponent::ParseDeeplink(const DeeplinkAction& action, DeeplinkSource source) {
  // An invalid link never enters the queue, where Consume() would report it, so it is reported
  // here.
  if (!action.IsValidAction()) return DeeplinkPlugin::NotifyActionConsumed(action.identifier);
  helper.EnqueueAction(action, EnumName(source));
  Notify();
}

void DeeplinkComponent::Flush() {
  // Cleared by hand, because Cleanup() does nothing while the last link is still being carried
  // out.
  Requests().referal.clear();
  MoreGamesSourceTrigger.clear();
  helper.Cleanup();
}
