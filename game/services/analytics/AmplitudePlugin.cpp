/*
 * Records events and purchases for Amplitude, together with what is known of the player. An event
 * first passes the server's knobs, then gets the credits, level and experience where its sender
 * gave none, and is stashed and recorded with the user's properties. The user id and own
 * properties are shared state: a change through identify or superProperty shows in later records,
 * not in those already made.
 */
#include "game/services/analytics/AmplitudePlugin.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/player/Player.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/LogStash.h"
#include "game/tracking/UserProperties.h"

namespace {

// The first that an event's name contains decides on it.
constexpr const char* checkableEvents[] = {"freecredits",
                                           "session",
                                           "maxbet",
                                           "twinvale",
                                           "larkholm",
                                           "wallpost",
                                           "slotgamesessioncomplete",
                                           "freeperkawarded",
                                           "multiplierwheel"};

}  // namespace

// A knob that the server did not send counts as on, so an event is held back only by an explicit
// off. "enabled" overrules all the others, and a name that matches no family passes.
bool AmplitudePlugin::IsSwitchedOn(std::string_view eventName) {
  JsonDictionary knobs = KnobsModel::SentSection("amplitude");
  auto isOn = [&](const char* key) { return knobs.getData()[key].AsBool(true); };
  if (!isOn("enabled")) return false;
  std::string name = ToLower(eventName);
  // "spins" rules names that contain the word as written. The second test, without spaces, catches
  // letters that a space had split: "Bonus Pinball" becomes "bonuspinball" and falls under "spin".
  if (Contains(name, "spin")) return isOn("spins");
  name = Replace(name, " ", "");
  if (Contains(name, "spin")) return isOn("spin");
  // The order of the table matters: "Max Bet Session" contains both "session" and "maxbet", and
  // "session" decides because it comes first.
  for (const char* family : checkableEvents) {
    if (Contains(name, family)) return isOn(family);
  }
  return true;
}

void AmplitudePlugin::trackEvent(std::string_view eventName, Json& data) {
  if (!IsSwitchedOn(eventName)) return;
  // Works on a copy, so that what Collect adds for this event does not stay in the properties set
  // by hand.
  Json user = ownProperties_;
  UserProperties::Collect(user);

  const Player& player = Player::Instance();
  // Values from the sender win, since they may describe an earlier moment than now. The additions
  // go into the caller's own map.
  if (!data.Has("credits")) data.Set("credits", player.credits().ToText());
  if (!data.Has("level")) data.Set("level", Str(player.level()));
  if (!data.Has("xp")) data.Set("xp", player.experience().ToText());
  LogStash::Stash(pluginName(), eventName, data);

  Json entry = Json::MakeMap({{"event", eventName}, {"data", data}, {"user_id", userId_}});
  entry.Set("user", std::move(user));
  Record(std::move(entry));
  isEventTrackingWorking = true;
}

void AmplitudePlugin::trackEvent(std::string_view eventName, std::string_view propertyName,
                                 std::string_view propertyValue) {
  Json data = Json::MakeMap({{std::string(propertyName), propertyValue}});
  trackEvent(eventName, data);
}

void AmplitudePlugin::trackCharge(std::string_view amount, const Json& options) {
  const Json& purchase = options["Purchase_Info"];
  // A missing signature gets a log line; a present but empty one does not. The test below is what
  // ends both cases.
  if (!purchase.Has("signature")) {
    Log::Warning(
        "Not tracking with Amplitude due to missing signature. Everything is good though.");
  }
  if (purchase["signature"].AsText().empty()) return;
  // An amount that cannot be read is recorded as 0.
  Record(Json::MakeMap({{"revenue", Decimal::ParseOr(amount, 0)},
                        {"product_id", purchase["product_id"]},
                        {"quantity", 1},
                        {"receipt", purchase["originalJson"]},
                        {"receipt_signature", purchase["signature"]},
                        {"user_id", userId_}}));
}
