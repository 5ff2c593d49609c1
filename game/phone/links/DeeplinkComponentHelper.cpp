/*
 * Queues links and turns the JSON of the front one into `requests`, which other code carries out.
 * DequeueAction() marks the front as Processing and reads it; Consume() must follow to pop it, or
 * the queue stands still. Cleanup() empties the requests, but only after that. A link is accepted
 * whole or not at all: a used key, a past expiry or one bad value refuses it. A promotion outlasts
 * its link and is carried over to the next requests.
 */
#include "game/phone/links/DeeplinkComponentHelper.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "core/Url.h"
#include "game/app/time/GameClock.h"
#include "game/phone/PhoneSlots.h"
#include "game/phone/links/DeeplinkPlugin.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char* kClaimedKeys = "onetimekeys";  // ",first,second"

// The values of a link's document. An empty one counts as absent, a bad one throws.
class LinkValues {
 public:
  // Holds a reference, so the document must outlive this object.
  explicit LinkValues(const Json& json) : json_(json) {}

  std::string Text(const char* key, std::size_t longest = 200) const {
    const Json& value = json_[key];
    std::string text = value.AsText();
    // Lists and maps are refused rather than read as text. `longest` counts bytes, not characters.
    if (value.IsList() || value.IsMap() || text.size() > longest) Refuse(key);
    return text;
  }
  std::optional<Decimal> Number(const char* key, Decimal low, Decimal high) const {
    std::string text = Text(key);
    if (text.empty()) return std::nullopt;
    std::optional<Decimal> number = Decimal::Parse(Trim(text));
    if (!number || *number < low || *number > high) Refuse(key);
    return number;
  }
  // "2.0" passes as 2, while "2.5" is refused. `high` has to fit into an int, since the result is
  // converted to one.
  std::optional<int> Whole(const char* key, int low, Decimal high) const {
    std::optional<Decimal> number = Number(key, low, high);
    if (number && *number != number->Truncate()) Refuse(key);
    return number ? std::optional(number->ToInt()) : std::nullopt;
  }
  [[noreturn]] static void Refuse(const char* key) { throw std::invalid_argument(key); }

 private:
  const Json& json_;
};

DeeplinkRequests ReadRequests(const LinkValues& link) {
  using Limits = DeeplinkComponentHelper;
  constexpr int kHighestSaleType = 1000;
  DeeplinkRequests read;
  read.referal = link.Text("ref");
  auto& [promo, price, duration] = read.promotion;
  // An absent key keeps the default of DeeplinkRequests, here and below.
  promo = link.Whole("promo", 0, kHighestSaleType).value_or(promo);
  if (auto asked = link.Number("promo_price", 0.01_d, Limits::kHighestPrice))
    price = asked->ToFloat();
  duration = link.Whole("promo_duration", 1, Limits::kMostMinutes).value_or(duration);
  read.perk = link.Whole("perk", read.DefaultPerk, kHighestSaleType).value_or(read.perk);
  read.perkDuration =
      link.Whole("perk_duration", 1, Limits::kMostMinutes).value_or(read.perkDuration);
  read.scene = link.Text("scene");
  read.monolith = link.Text("monolith");
  read.promoCode = link.Text("promo_code");

  read.notificationType = link.Text("notification_type");
  if (read.notificationType == Limits::WallpostNotificationType) {
    read.profileAction = Limits::WallPostAction;
  }
  // This fallback follows the check above, so a type that comes from "rpn" sets no profileAction.
  if (read.notificationType.empty()) read.notificationType = link.Text("rpn");

  read.OpenUrl = link.Text("url", 2000);
  if (!read.OpenUrl.empty() && !Url::IsWeb(read.OpenUrl)) link.Refuse("url");

  // Absent amounts add no entry. Tickets are paid as credits, so "credits": 5 with "tickets": 3
  // gives two credits entries, 5 and 3, which are not summed.
  auto give = [&](Consumable kind, std::optional<Decimal> amount) {
    if (amount) read.currentRewards.push_back({kind, *amount});
  };
  give(Consumable::credits, link.Number("credits", 1, Limits::kMostCredits));
  give(Consumable::credits, link.Whole("tickets", 1, Limits::kMostCredits));
  give(Consumable::powerups, link.Whole("powerups", 1, Limits::kMostPowerups));
  return read;
}

}  // namespace

void DeeplinkComponentHelper::EnqueueAction(DeeplinkAction action, std::string source) {
  // Only the plug-in's links have identifiers; the others are told apart by what they say.
  auto isSame = [&](const DeeplinkAction& queued) {
    // With an identifier, that alone decides, even if the contents differ. The link being
    // processed is still in the queue, so its repeat is dropped too.
    return queued.identifier == action.identifier &&
           (!action.identifier.empty() || queued.decodedAction == action.decodedAction);
  };
  if (std::ranges::any_of(actionDictionary, isSame)) return;
  action.source = std::move(source);
  action.state = DeeplinkActionState::Enqueued;
  actionDictionary.push_back(std::move(action));
}

bool DeeplinkComponentHelper::DequeueAction() {
  if (actionDictionary.empty()) return false;
  DeeplinkAction& action = actionDictionary.front();
  // One link at a time: the next must wait until Consume() has popped this one.
  if (action.state == DeeplinkActionState::Processing) return false;
  action.state = DeeplinkActionState::Processing;
  consumed = false;
  // Clears what the previous link asked for, so that nothing of it is carried out with this one.
  requests = {.promotion = requests.promotion};
  // A refused link is consumed at once, so that it cannot block those behind it. This pops the
  // element that `action` refers to, which must not be used afterwards. The result is true even
  // then: it says that a link was taken, not that it was accepted.
  if (!DeserializeJson(action)) Consume();
  return true;
}

bool DeeplinkComponentHelper::DeserializeJson(const DeeplinkAction& action) {
  json = Json::Parse(action.decodedAction);
  auto refuse = [](std::string_view why) {
    Log::Warning(Str("DeeplinkComponentHelper: ", why));
    return false;
  };
  if (!IsValidJSON()) return refuse("No document");
  try {
    // Both checks can throw for a malformed value, so they belong inside the try.
    if (HasOneTimeKey()) return refuse("Already claimed");
    if (HasExpired()) return refuse("Expired");
    // Read into a local first: if a later value is bad, `requests` has not been half filled.
    DeeplinkRequests read = ReadRequests(LinkValues(json));
    if (read.promotion.promo == 0) read.promotion = requests.promotion;
    requests = std::move(read);
  } catch (const std::invalid_argument& key) {
    return refuse(Str("Refused for its \"", key.what(), "\""));
  }
  // Only an accepted link uses up its key; claimed any earlier, a link refused for a bad value
  // would count as used.
  ClaimOneTimeKey();
  CacheTrackingData(action);
  return true;
}

bool DeeplinkComponentHelper::HasOneTimeKey() const {
  if (!json.Has("onetimekey")) return false;
  std::string key = LinkValues(json).Text("onetimekey");
  if (Contains(key, ",")) LinkValues::Refuse("onetimekey");  // it would use up other links' keys
  // Commas on both sides make whole keys match: with ",a1,b2" stored, "b2" is found as ",b2,", but
  // "b" is not.
  return Contains(Preferences::GetText(kClaimedKeys) + ",", Str(",", key, ","));
}

void DeeplinkComponentHelper::ClaimOneTimeKey() const {
  if (!json.Has("onetimekey")) return;
  Preferences::Set(kClaimedKeys,
                   Str(Preferences::GetText(kClaimedKeys), ",", json["onetimekey"].AsText()));
  // Saved at once, so that the claim outlasts a sudden end of the game.
  Preferences::Save();
}

bool DeeplinkComponentHelper::HasExpired() const {
  auto expires = LinkValues(json).Number("expires", -Decimal::Max(), Decimal::Max());
  // Compared as Unix time. A link without "expires" never runs out, and one is still good at the
  // exact moment given.
  return expires && GameClock::UtcNow().ToUnix() > expires->ToDouble();
}

void DeeplinkComponentHelper::CacheTrackingData(const DeeplinkAction& action) {
  bool pushed = !json["rpn"].AsText().empty();
  cachedTrackingData = Json::MakeMap({{"encoded", action.encodedAction},
                                      {"source", pushed ? "RPNs" : action.source},
                                      {"deeplink data", action.decodedAction}});
  // Runs last, so that a source named in the document replaces the one set above.
  for (const char* key : {"source", "campaign_type"}) {
    if (json.Has(key)) cachedTrackingData.Set(key, json[key]);
  }
}

void DeeplinkComponentHelper::TrackDeeplinkParsed() {
  // Takes the data out of the cache, so a second call finds nothing and a link is not tracked
  // twice.
  Json data = std::exchange(cachedTrackingData, {});
  if (data.IsNone()) return;
  PhoneSlots::Track("Deeplink Parsed", data);
  if (data["campaign_type"].AsText() == "user_retargetted") {
    PhoneSlots::Track("user_retargetted", Json::MakeMap());
  }
}

void DeeplinkComponentHelper::Consume() {
  // Makes repeated calls harmless: after the pop, the new front is still Enqueued and stays.
  if (actionDictionary.empty() ||
      actionDictionary.front().state != DeeplinkActionState::Processing) {
    return;
  }
  consumed = true;
  // Must come before the pop, which destroys the identifier.
  DeeplinkPlugin::NotifyActionConsumed(actionDictionary.front().identifier);
  actionDictionary.pop_front();
}

void DeeplinkComponentHelper::Cleanup() {
  // Until the link is consumed, its requests are still needed.
  if (!consumed) return;
  json = {};
  requests = {.promotion = requests.promotion};
}
