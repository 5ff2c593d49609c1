/*
 * Passes on what the platform's link inbox holds. A pending link is only read here, as JSON text
 * for a DeeplinkAction or as bare parameters, and NotifyActionConsumed later reports it done by
 * its identifier. Deferred web links take another way: each is taken out of the inbox and given
 * straight to the DeeplinkComponent, marked as coming from Adjust.
 */
#include "game/phone/links/DeeplinkPlugin.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/phone/links/DeeplinkComponent.h"
#include "platform/plugins/LinkInbox.h"

std::string DeeplinkPlugin::GetAndroidAction() {
  std::optional<LinkInbox::Link> link = LinkInbox::Pending();
  if (!link) return "";
  Json parameters = Json::MakeMap();
  for (const auto& [key, value] : link->parameters) parameters.Set(key, value);
  return Json::MakeMap({{"identifier", link->identifier},
                        {"action", link->action},
                        {"parameters", parameters}})
      .Write();
}

std::map<std::string, std::string> DeeplinkPlugin::GetActionParameters() {
  return LinkInbox::Pending().value_or(LinkInbox::Link()).parameters;
}

void DeeplinkPlugin::NotifyActionConsumed(const std::string& identifier) {
  if (identifier.empty()) return;
  Log::Info(Str("DeeplinkPlugin. Notifying action [", identifier, "] as consumed"));
  LinkInbox::Consumed(identifier);
}

std::string DeeplinkPlugin::GetNotificationData() { return LinkInbox::TakeTappedNotice(); }
std::string DeeplinkPlugin::GetSwipedNotification() { return LinkInbox::TakeSwipedNotice(); }
std::string DeeplinkPlugin::GetMoreGamesReferal() { return LinkInbox::Referral(); }

void DeeplinkPlugin::SendDeferredLinkToAdjust() {
  DeeplinkComponent* component = DeeplinkComponent::Instance();
  // This must come before the loop: a link taken out while there is no component would have nobody
  // to receive it.
  if (!component) return;
  while (std::optional<std::string> url = LinkInbox::TakeDeferred()) {
    component->CheckForDeeplinkUrl(*url, DeeplinkSource::Adjust);
  }
}
