/*
 * Turns the game's events into records for Adjust and takes in what Adjust reports back. An
 * event's name is brought to one spelling and looked up in the token table; if it is there, device
 * facts are added and Send stamps the environment and records it. Charges skip the table and use
 * the shared REVENUE_TOKEN, which AddEventToken fills in, so the tokens have to be added before
 * anything is tracked. The constructor also makes the object that receives deep links and
 * attribution.
 */
#include "game/services/analytics/AdjustTracking.h"

#include "core/Log.h"
#include "core/Text.h"
#include "core/Url.h"
#include "game/app/config/CompanyDevices.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/phone/links/DeeplinkComponent.h"
#include "game/tracking/LogStash.h"
#include "runtime/scene/Describe.h"

namespace {

class AdjustCallbacks : public Component {
 public:
  static void Describe(ClassTable<AdjustCallbacks>& t);
  // Messages may come at any time and look for the object by name, so it has to outlive the scene
  // in which it was made.
  void OnCreated() override { Owner()->KeepAcrossLoads(); }

 private:
  // Only the log line is cut, at 500 characters; the link itself is passed on whole.
  void OnDeferredDeeplink(const std::string& url) {
    Log::Info("Adjust - I got the deferred deeplink url " + url.substr(0, 500));
    if (DeeplinkComponent* links = DeeplinkComponent::Instance())
      links->CheckForDeeplinkUrl(url, DeeplinkSource::Adjust);
  }
  // An empty label leaves the one already known in place.
  void OnAttributionChanged(const std::string& clickLabel) {
    if (!clickLabel.empty()) AdjustPlugin::clickLabelInstall = clickLabel;
  }
};
REGISTER_COMPONENT(AdjustCallbacks, Component)
void AdjustCallbacks::Describe(ClassTable<AdjustCallbacks>& t) {
  t.Call("OnDeferredDeeplink", &AdjustCallbacks::OnDeferredDeeplink)
      .Call("OnAttributionChanged", &AdjustCallbacks::OnAttributionChanged);
}

}  // namespace

// Company devices report to the sandbox, so their play stays out of the production figures. Send
// copies this environment onto each event.
Json AdjustPlugin::BuildAdjustConfig(const std::string& appToken) {
  return Json::MakeMap(
      {{"app_token", appToken},
       {"environment", CompanyDevices::CompanyDevice() ? "sandbox" : "production"}});
}

Json AdjustPlugin::BuildEvent(const std::string& eventToken, Json eventParams) {
  return Json::MakeMap({{"token", eventToken}, {"partner_parameters", std::move(eventParams)}});
}

Json AdjustPlugin::BuildTrackChargeEvent(const Decimal& amount, const std::string& transactionId) {
  Json event =
      Json::MakeMap({{"token", REVENUE_TOKEN}, {"revenue", amount}, {"currency", CURRENCY}});
  // An empty id is left out rather than sent as an empty text. trackCharge passes none, so its
  // events go without one.
  if (!transactionId.empty()) event.Set("transaction_id", transactionId);
  return event;
}

AdjustTracking::AdjustTracking(const std::string& appToken)
    : JournalTracker("Adjust"), adjustConfig_(AdjustPlugin::BuildAdjustConfig(appToken)) {
  Object::Make("Adjust")->Add<AdjustCallbacks>();
}

// The first token for a name stays; a second is logged and dropped. The text "token" is the
// default in the settings and counts as none. Names are stored as given but looked up in lower
// case with underscores, so they must be added in that form.
void AdjustTracking::AddEventToken(const std::string& eventName, const std::string& eventToken) {
  if (eventTokens_.contains(eventName)) {
    Log::Error(eventName + "'s token was already added before!");
  } else if (eventToken == "token") {
    Log::Warning("Token for " + eventName + " is the default one. Not Adding.");
  } else {
    // BuildTrackChargeEvent has no access to the table, so the revenue token is also kept where it
    // can read it.
    if (eventName == "revenue") AdjustPlugin::REVENUE_TOKEN = eventToken;
    eventTokens_[eventName] = eventToken;
  }
}

// The stash gets an entry whether or not the name has a token, with an empty map because the data
// is not sent.
void AdjustTracking::trackEvent(std::string_view eventName, Json&) {
  trackEvent(eventName, "", "");
  LogStash::Stash(pluginName(), eventName, Json::MakeMap());
}

// A missing token is a gap in the settings; as an error it would mark the install as crashed.
void AdjustTracking::trackEvent(std::string_view eventName, std::string_view,
                                std::string_view propertyValue) {
  std::string key = Replace(ToLower(eventName), " ", "_");
  // A level goes out in up to two events. At level 7, "level_up" carries the level as a parameter,
  // and then "level_up_7" is tried for a token of its own.
  if (key == "current_level") {
    if (!SendByToken("level_up", Json::MakeMap({{"level", propertyValue}})))
      Log::WarnOnce("level_up has no token (or is default 'token') for Adjust, not tracking.");
    key = Str("level_up_", propertyValue);
  }
  // Levels without their own token are normal, so keys with "level_up" in them pass without a
  // warning.
  if (!SendByToken(key) && !Contains(key, "level_up"))
    Log::WarnOnce(key + " has no token for Adjust, not tracking.");
}

void AdjustTracking::trackCharge(std::string_view amount, const Json&) {
  Send(AdjustPlugin::BuildTrackChargeEvent(Decimal::ParseOr(amount, 0)));
}

bool AdjustTracking::SendByToken(const std::string& key, const Json& moreParameters) {
  auto token = eventTokens_.find(key);
  if (token == eventTokens_.end()) return false;
  std::string model = DeviceProperties::DeviceModel();
  // The brand is the model up to its first space: "Acme X1" gives "Acme". Without a space the
  // whole model is the brand.
  Json parameters =
      Json::MakeMap({{"brand", model.substr(0, model.find(' '))}, {"model", Url::Encode(model)}});
  parameters.Merge(moreParameters);
  Send(AdjustPlugin::BuildEvent(token->second, std::move(parameters)));
  return true;
}

void AdjustTracking::Send(Json event) {
  event.Set("environment", adjustConfig_["environment"]);
  Record(std::move(event));
  isEventTrackingWorking = true;
}
