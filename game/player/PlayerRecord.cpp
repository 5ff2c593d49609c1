// The player as the game server knows it: what is sent, and when the server's copy is trusted.
#include <algorithm>
#include <cmath>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/logs/D.h"
#include "game/app/logs/TMRLogger.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/player/Economy.h"
#include "game/player/NewBuyersExtra.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerSlots.h"
#include "runtime/Preferences.h"

// The first club pays once, on whichever server: above 0 it has (LeaguesDataController.cpp).
static constexpr const char* kFirstClubPaidKey = "league_first_reward_paid";

// Builds the record that goes to the server. Several keys, such as level, experience_bind,
// credits, vip_econ and adsspins, are the ones TrustServerData reads back, so a key renamed here
// must be renamed there too. Experience and credits travel as formatted text and return through
// AsDecimal.
Json Player::Encode() {
  Json player = Json::MakeMap({{"level", level_},
                               {"experience_bind", FormatNumber(experience_, "0")},
                               {"credits", FormatNumber(credits_, "0")},
                               {"no_ads", no_ads},
                               {"total_purchase", Str(total_purchased)},
                               {"new_buyers_extra", NewBuyersExtra::IsDue()},
                               {"lifetime_plays", lifetimePlays},
                               {"level_gift", levelGift},
                               {"bucket", playerBucket},
                               {"google_ad_id", DeviceIdPlugin::GetGoogleAdId()},
                               {"client_version", DeviceIdPlugin::GetClientVersion()}});
  if (!Country().empty()) player.Set("country", Country());
  player.Set("email", email);
  player.Set("last_daily_credits", last_daily_credits.ToText());
  player.Set("vip_points", vipPoints_);
  // The flag is sent just when the preference exists. TrustServerData sets the same preference
  // when the server has the key, so the mark passes between devices and neither side clears it
  // here.
  if (Preferences::Has("player_got_free_item")) player.Set("free_item", 1);
  player.Set("first_club_paid", Preferences::GetInt(kFirstClubPaidKey));
  player.Set("vip_econ", vip_econ);
  player.Set("adsspins", adsSpins);
  // The properties write their own keys into the same map, so theirs must not clash with those
  // above.
  properties.Encode(player);
  return player;
}

// Not a plain getter: a time traveler is marked as a hacker while the map is built, and a later
// call without one does not lift the mark. The answer is read once, so the mark and the value sent
// agree.
Json Player::GetDeviceProperties() {
  const bool timeTraveler = DeviceProperties::timeTraveler();
  if (timeTraveler) {
    isHacker = true;
    hackerType = hacker_time_traveler;
  }
  Json device = Json::MakeMap({{"mac", DeviceProperties::MacAddress()},
                               {"model", DeviceProperties::DeviceModel()},
                               {"os", DeviceProperties::OSVersion()},
                               {"language", DeviceProperties::LanguageCode()},
                               {"platform", DeviceProperties::Platform()},
                               {"idfa", DeviceProperties::Idfa()},
                               {"timetraveler", timeTraveler},
                               {"client_version", DeviceIdPlugin::GetClientVersion()},
                               {"timezone", DeviceIdPlugin::GetTimeZone()}});
  const std::string token = DeviceProperties::notificationToken();
  if (!token.empty()) device.Set("notification_token", token);
  return device;
}

void Player::UpdateData(const Json& diff) {
  D::Log("Player", DFilters::DATA, "log", "Player.UpdateData().Updating data");
  auto take = [&](const char* key, std::string& field) {
    if (!diff[key].IsNone()) field = diff[key].AsText();
  };
  // A single space stands for "no id yet". Once an id is held, the server's one no longer replaces
  // it.
  if (id == " ") take("id", id);
  take("support", support);
  take("link_code", linkCode);
  if (diff.Has("hacker") && !diff["hacker"].IsNone()) {
    isHacker = diff["hacker"].AsBool(isHacker);
    hackerType = hacker_suspect;
  }
  isTroll = diff["troll"].AsBool(isTroll);
  if (!diff["network_purchaser"].IsNone()) {
    network_purchaser = ToLower(diff["network_purchaser"].AsText());
  }
  properties.UpdateData(diff);

  // A missing level reads as -1 and passes this test, then the branch below skips it, so a partial
  // reply never touches progress. A level above kHighestLevel is logged and its progress ignored,
  // while the fields taken above stay and are saved.
  if (int level = diff["level"].AsInt(-1); level > kHighestLevel) {
    D::LogClientError(Str("The server's level can't be right: ", level));
  } else if (!diff["level"].IsNone()) {
    bool trusted = diff["override_user_data"].AsBool();
    // The one-time force is used up here, and just when the reply has a level and does not itself
    // demand the override. Otherwise it waits for a later reply.
    if (!trusted) trusted = std::exchange(forceUpdateFromServer, false);
    if (trusted || ShouldTakeServerData(diff)) TrustServerData(diff);
  }
  Save();
}

// Whether the server's player has come further than this one: he played on another device.
bool Player::ShouldTakeServerData(const Json& diff) const {
  // One condition is enough, and then TrustServerData takes the whole record. Experience counts
  // only at equal levels: at level 12 with 500, a server at 12 with 650 wins, but one at 11 with
  // 9000 does not win by experience. Missing experience reads as -1 and missing VIP points as our
  // own, so neither can win.
  int level = diff["level"].AsInt();
  return level > level_ ||
         (level == level_ && diff["experience_bind"].AsDecimal(-1) > experience_) ||
         diff["vip_points"].AsInt(vipPoints_) > vipPoints_ ||
         diff["total_purchase"].AsFloat() > total_purchased;
}

// Level, credits and experience follow the server, even downwards, while purchases, lifetime plays
// and VIP points keep the higher of both sides.
void Player::TrustServerData(const Json& diff) {
  SetLevel(diff["level"].AsInt(level_));
  Economy::setLevel(level_, false);
  credits_ = diff["credits"].AsDecimal(credits_);
  experience_ = diff["experience_bind"].AsDecimal();
  const float purchasedThere = diff["total_purchase"].AsFloat();
  // Encode sends whether the extra is still due, so the value is inverted to tell whether it is
  // settled. A server without purchases says nothing about it.
  if (purchasedThere > 0) NewBuyersExtra::Settle(!diff["new_buyers_extra"].AsBool());
  total_purchased = std::max(total_purchased, purchasedThere);
  lifetimePlays = std::max(lifetimePlays, diff["lifetime_plays"].AsInt());
  if (!diff["free_item"].IsNone()) Preferences::Set("player_got_free_item", 1);
  if (const Json& paid = diff["first_club_paid"]; !paid.IsNone()) {
    Preferences::Set(kFirstClubPaidKey, paid.AsInt());
  }
  // Values of 0 and 1 are not taken over, so they can't undo what is held here.
  if (int ads = diff["no_ads"].AsInt(); ads > 1) no_ads = ads;
  samePurchases = diff["same_purchases"].AsBool(samePurchases);
  vipPoints_ = std::max(vipPoints_, diff["vip_points"].AsInt());
  vip_econ = diff["vip_econ"].AsInt(vip_econ);
  // Must follow the two lines above, since the conversion starts from the points and version just
  // taken.
  if (vip_econ != kVipEconomy) ConvertVIPVersion(vip_econ, kVipEconomy);
  adsSpins = diff["adsspins"].AsInt(adsSpins);
  properties.Update(diff);
  // Saved before the notice, so its observers run when the new state is already stored.
  SaveState(true);
  NotificationCenter::PostNotification(nullptr, kTrustingServerData);
}

// Points keep their tier and their progress within it.
void Player::ConvertVIPVersion(int fromVersion, int toVersion) {
  // vip_econ is changed only at the end of the conversion, so leaving here keeps the old version
  // number and the points can still be converted later.
  if (!VipSlots::GetVIPLevel.IsFilled()) return;  // the next start will
  TMRLogger::LogError(
      Str("CS:::Converting VIP Version from v", fromVersion, " to v", toVersion, " ..."));
  int before = vipPoints_;
  int level = VipSlots::GetVIPLevel(before, fromVersion, true);
  float progress = VipSlots::IsMaxLevel(fromVersion, true)
                       ? 0
                       : VipSlots::GetLevelProgressPercent(level, before, fromVersion);
  int newLevel = VipSlots::GetConvertedVIPLevel(level, fromVersion, toVersion);
  float span = static_cast<float>(VipSlots::GetTotalPointsToEarnThisLevel(newLevel, toVersion));
  // The new tier's starting points plus the same share of its span: progress 0.25 in a span of
  // 2000 gives 500 above the start. With progress 0 the player lands exactly on the start.
  vipPoints_ = VipSlots::GetRequiredPointsByIndex(newLevel - 1, toVersion) +
               static_cast<int>(std::nearbyint(progress * span));
  vip_econ = toVersion;
  Preferences::Set("player_vip_points", vipPoints_);
  Preferences::Set("vip_econ", vip_econ);
  Preferences::Save();
  TMRLogger::LogError(Str("CS:::Successfully converted VIP Version from v", fromVersion, " to v",
                          toVersion, ", VIP Level from ", level, " to ", newLevel,
                          ", VIP Points from ", before, " to ", vipPoints_));
}
