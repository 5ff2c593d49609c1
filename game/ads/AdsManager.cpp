/*
 * Turns the "ad_display" knobs into three AdConfigs and a few single settings, and answers from
 * them whether an advert may be shown. Values come in through Read, at the first Initialize and
 * again with kDataReady, so reading must be repeatable: lists are rebuilt, not added to. The
 * policy methods keep no verdict; they weigh the settings, device, player and two cooldowns afresh
 * at each call. The count of watched videos and the end of the quiet time they earn are stored
 * outside the object, and SetAdsWatched turns the one into the other.
 */
#include "game/ads/AdsManager.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "core/Convert.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/player/Player.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(AdsManager, Component)
void AdsManager::Describe(ClassTable<AdsManager>& t) {
  t.Call(kDataReady, &AdsManager::ReadFromKnobs);
}

namespace {

constexpr const char* kWatchedCount = "wg_ads_watched_count";
constexpr StoredMoment kWatchedCooldown("wg_ads_watched_cooldown");

Json AdKnobs() { return KnobsModel::Section("ad_display").getData(); }

// A text is taken bare, since Write would put quotes around it; so 25 and "25" are read alike.
std::string KnobText(const Json& value) {
  return std::string(Trim(value.IsText() ? value.AsText() : value.Write()));
}

std::optional<bool> ReadFlag(const Json& value) { return ParseBool(ToLower(KnobText(value))); }
std::optional<int> ReadWhole(const Json& value) {
  std::string text = KnobText(value);
  return ParseInt(text.starts_with('+') ? text.substr(1) : text);
}

// As people write them, too: "1,000", "(5)", "5-", "$20", "25.0", "1e2".
std::optional<int> ReadAnyStyle(const Json& value) {
  // "(1,000)" loses its comma, then its brackets, and ends as -1000; "5-" becomes -5.
  std::string text = KnobText(value);
  std::erase_if(text, [](char c) { return c == ',' || c == '$' || c == '+' || c == ' '; });
  if (text.starts_with('(') && text.ends_with(')')) text = "-" + text.substr(1, text.size() - 2);
  if (text.ends_with('-')) text = "-" + text.substr(0, text.size() - 1);
  if (auto whole = ParseInt(text)) return whole;
  std::optional<float> number = ParseFloat(text);
  // Checked before the cast, which is undefined for a float beyond the range of int. Written as a
  // negation so that NaN, which fails both comparisons, is turned down too.
  if (!number || !(*number > -2e9f && *number < 2e9f)) return std::nullopt;
  int whole = static_cast<int>(*number);
  // "25.0" comes back equal and gives 25; "25.5" is cut to 25, differs, and counts as unreadable.
  return static_cast<float>(whole) == *number ? std::optional(whole) : std::nullopt;
}

// Keeps three cases apart: an absent knob gets whenAbsent, a readable one its value, and an
// unreadable one is logged while the setting stays. A caller who wants absence to change nothing
// passes the setting itself as whenAbsent.
template <class T>
void TakeKnob(const Json& map, const char* key, std::optional<T> (*read)(const Json&), T& setting,
              std::type_identity_t<T> whenAbsent) {
  const Json& value = map[key];
  if (value.IsNone())
    setting = whenAbsent;
  else if (std::optional<T> understood = read(value))
    setting = *understood;
  else
    Log::Error(Str("ad_display: can't read \"", key, "\": ", value.Write().substr(0, 80)));
}

// Null tells the caller to skip the group and leave its settings alone; only a group that is there
// but of the wrong kind is logged.
const Json* KnobGroup(const Json& map, const char* key) {
  const Json* group = map.Find(key);
  if (!group || group->IsMap()) return group;
  Log::Error(Str("ad_display: \"", key, "\" is no object"));
  return nullptr;
}

// Reaching the level is enough: with an UnlockLevel of 25, a player at 25 is in and one at 24 is
// not.
bool IsUnlocked(const AdConfig& config) {
  return config.Enabled && !DeviceIdPlugin::IsEmulator() &&
         Player::Instance().level() >= config.UnlockLevel;
}

}  // namespace

// The last interstitial is put a day back, so the first completed level needn't wait out the
// interval: 86,400 seconds have passed against the 60 asked for at first.
AdConfig::AdConfig()
    : LastInterstitial(GameClock::UtcNow() - TimeSpan::Days(1)),
      AllowedContext{InterstitialContext::OnMinimize, InterstitialContext::OnLevelComplete,
                     InterstitialContext::OnAppQuit} {}

std::string AdConfig::ToString() const {
  Json contexts = Json::MakeList();
  for (InterstitialContext context : AllowedContext) contexts.Add(static_cast<int>(context));
  return Format("[AdConfig] Enabled: {0}, UnlockLevel: {1}, Seconds: {2}, AllowedContext: {3}",
                {Enabled, UnlockLevel, InterstitialSeconds, contexts.Write()});
}

void AdsManager::OnCreated() {
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(this, kDataReady);
}

// --- the knobs

void AdsManager::Initialize() {
  // Marked before reading, so later calls do nothing. The notice goes straight to ReadFromKnobs
  // and isn't held back by this flag.
  if (!std::exchange(initialized, true)) ReadFromKnobs();
}

void AdsManager::ReadFromKnobs() { Read(AdKnobs()); }

void AdsManager::Read(const Json& section) {
  // A section this small counts as not there: nothing is touched, and the starting or last read
  // values stay in force.
  if (section.Entries().size() < 2) return;
  if (const Json* level = section.Find("android_playerLevel_gotw")) {
    // Not through TakeKnob: an unreadable value gives 0 here, while an absent one changes nothing.
    playerLevel_gotw = ReadWhole(*level).value_or(0);
  }
  if (const Json* banner = KnobGroup(section, "banner_ads")) {
    TakeKnob(*banner, "enabled", ReadFlag, bannerConfig.Enabled, true);
    TakeKnob(*banner, "level", ReadAnyStyle, bannerConfig.UnlockLevel, 25);
  }
  if (section.Has("ac_gsb")) {
    TakeKnob(section, "ac_gsb", ReadFlag, adsControlGameSceneButtonEnabled, false);
  }
  if (std::string price = section["raf_p"].AsText(); !price.empty()) remAdsPricePoint = price;
  if (const Json* offer = KnobGroup(section, "n_a")) {
    // Each setting stands in for itself, so an absent knob keeps the last value instead of going
    // back to 100 or 7.
    TakeKnob(*offer, "sts", ReadWhole, spinsToShowNoAds, spinsToShowNoAds);
    TakeKnob(*offer, "p_c", ReadWhole, cooldownDaysToShowNoAds, cooldownDaysToShowNoAds);
  }
  // Gets the whole section, because two of its knobs lie beside the "interstitial_ads" group and
  // not in it.
  ReadInterstitials(section);
  if (const Json* videos = KnobGroup(section, "video_ads")) ReadVideos(*videos);
  ReadVideoReward(section.Find("video_ad_reward"));
}

void AdsManager::ReadInterstitials(const Json& section) {
  const Json* knobs = KnobGroup(section, "interstitial_ads");
  if (!knobs) return;
  const Json& onLevel = (*knobs)["on_level"];
  if (!onLevel.IsMap()) return Log::Error("ad_display: \"interstitial_ads\" lacks \"on_level\"");

  AdConfig& config = interstitialConfig;
  TakeKnob(onLevel, "seconds", ReadAnyStyle, config.InterstitialSeconds, 60);
  TakeKnob(onLevel, "level", ReadWhole, config.UnlockLevel, 25);
  TakeKnob(section, "android_games_to_show", ReadAnyStyle, config.InterstitialSpins, -1);
  TakeKnob(section, "android_minutes_displayAd", ReadAnyStyle, config.InterstitialIdleMinutes, -1);

  using enum InterstitialContext;
  // Emptied and filled anew, so a second reading makes no duplicates. The former list is kept to
  // answer for flags that can't be read.
  std::vector<InterstitialContext> before = std::exchange(config.AllowedContext, {});
  auto allow = [&](InterstitialContext context, const Json& map, const char* key) {
    bool allowed = std::ranges::count(before, context) > 0;
    // Absent means allowed. An unreadable flag leaves the former answer: OnAppQuit stays in only
    // if it was in before.
    TakeKnob(map, key, ReadFlag, allowed, true);
    if (allowed) config.AllowedContext.push_back(context);
  };
  allow(OnAppQuit, *knobs, "on_quit");
  allow(OnMinimize, *knobs, "on_minimize");
  allow(OnLevelComplete, onLevel, "enabled");
  // These two have no flag of their own; the number decides. 10 lets the context in, while 0 or
  // the -1 of an absent knob keeps it out.
  if (config.InterstitialSpins > 0) config.AllowedContext.push_back(OnSpinComplete);
  if (config.InterstitialIdleMinutes > 0) config.AllowedContext.push_back(OnIdle);
}

void AdsManager::ReadVideos(const Json& videos) {
  TakeKnob(videos, "enabled", ReadFlag, videoConfig.Enabled, true);
  TakeKnob(videos, "level", ReadAnyStyle, videoConfig.UnlockLevel, 25);
  // The player's bucket matters only when the knob is absent, and as it is at the time of reading.
  TakeKnob(videos, "pay_enabled", ReadFlag, videoConfig.PayEnabled,
           Player::Instance().playerBucket != "A");
  TakeKnob(videos, "laps_days", ReadWhole, videoConfig.RewardedVideoLapsedDays, 8);
  const Json* popup = KnobGroup(videos, "popup");
  if (popup && popup->Has("en")) _postStoreVideoAd = ReadFlag((*popup)["en"]).value_or(false);
}

// Without an entry the last amount stands. One that yields no number, or a negative one, sets the
// reward to 0 and is logged. Commas go first, so "1,500" counts as 1500.
void AdsManager::ReadVideoReward(const Json* reward) {
  if (!reward) return Log::Error("not finding video_ad_reward");
  std::string text = reward->IsText() ? reward->AsText() : "";
  std::optional<Decimal> amount = NumberIn(Replace(Trim(text), ",", ""));
  if (amount && amount->Sign() < 0) amount.reset();  // watching never costs
  videoAdRewardValue = amount.value_or(0);
  if (!amount) Log::Error("unable to parse video ad reward of " + text);
}

// Reads the knobs at each call and keeps nothing, so it doesn't depend on Initialize. A small
// section or an unreadable version gives 0.
int AdsManager::GameSceneButtonVersion() {
  Json section = AdKnobs();
  return section.Entries().size() < 2 ? 0 : ReadWhole(section["video_ads"]["gsb_ver"]).value_or(0);
}

// --- the policy

bool AdsManager::PlayerIsPurchaser() {
  // A no_ads of 1 is not enough; it takes 2 or a purchase.
  return Player::Instance().total_purchased > 0 || Player::Instance().no_ads > 1;
}

bool AdsManager::AdsAllowed() {
  return !DeviceIdPlugin::IsEmulator() && !isInPurchaseCooldown() && !isInVideoCooldown();
}

bool AdsManager::VideoEnabled() const { return IsUnlocked(videoConfig); }

// The cooldowns aren't asked here; AdsUIController checks AdsAllowed before it shows a banner.
bool AdsManager::BannerEnabled() const { return IsUnlocked(bannerConfig) && !PlayerIsPurchaser(); }

bool AdsManager::InterstitialEnabled() const {
  return IsUnlocked(interstitialConfig) && PlayerShouldSeeAds();
}

bool AdsManager::InterstitialEnabled(InterstitialContext context) {
  AdConfig& config = interstitialConfig;
  if (std::ranges::count(config.AllowedContext, context) == 0 || !InterstitialEnabled()) {
    return false;
  }
  if (context != InterstitialContext::OnLevelComplete) return true;
  DateTime now = GameClock::UtcNow();
  // Tested last, so a refusal for another reason doesn't restart the interval. With 60 seconds, a
  // yes at 12:00:00 means no at 12:00:59 and yes again at 12:01:00.
  if ((now - config.LastInterstitial).TotalSeconds() < config.InterstitialSeconds) return false;
  config.LastInterstitial = now;
  return true;
}

// --- times without adverts

DateTime AdsManager::LastPurchaseCooldownEnd() {
  return Player::Instance().last_purchase.AddMonths(CooldownMonths);
}

bool AdsManager::isInPurchaseCooldown() { return LastPurchaseCooldownEnd() > GameClock::UtcNow(); }

DateTime AdsManager::AdsCooldownEnd() {
  // The first question stores the present moment, so a player without a record begins with a
  // cooldown that ends at once.
  if (!kWatchedCooldown.Exists()) kWatchedCooldown.SetNow();
  return kWatchedCooldown.Get(TimeSpan::Days(30));
}

bool AdsManager::isInVideoCooldown() {
  DateTime end = AdsCooldownEnd();  // which may be this very moment
  // The clock must be read after the end: within one expression C++ leaves the order open, and an
  // end stored just now could then lie ahead of "now".
  return end > GameClock::UtcNow();
}

int AdsManager::AdsWatched() { return Preferences::GetInt(kWatchedCount); }

void AdsManager::SetAdsWatched(int count) {
  if (count >= RequiredVideos) {
    count = 0;
    // Counted from the later of the two, so nothing earned is lost: with 6 hours left the new end
    // is 30 hours away, with none left 24.
    DateTime start = std::max(AdsCooldownEnd(), GameClock::UtcNow());
    kWatchedCooldown.Set(start + TimeSpan::Hours(CooldownHours));
    TrackAdsWatchedReward(CooldownHours, CooldownHours);
  }
  Preferences::Set(kWatchedCount, count);
  Preferences::Save();
}

void AdsManager::TrackAdsWatchedReward(int amountCollected, int baseAmount) {
  Json properties = Json::MakeMap({{"Amount Collected", amountCollected}});
  // Named only when the player got more than the base; SetAdsWatched passes the same number twice,
  // so its events go without it.
  if (baseAmount < amountCollected) properties.Set("Base Reward", baseAmount);
  properties.Set("Source", "Remove Ads");
  properties.Set("Type", "No Ads");
  TrackerManager::track(Events::ADS_CONTROL_REWARD_COLLECTED, properties);
}

void AdsManager::AppendBannerClickTrackingInfo(Json& properties) {
  GameScenes scene = GameLevelLoadLogic::GetCurrentLoadedScene();
  properties.Set("Entry Point", scene == GameScenes::game ? "Banner Game Scene"
                                                          : "FallBack Tracking " + EnumName(scene));
}
