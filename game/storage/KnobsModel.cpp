#include "game/storage/KnobsModel.h"

#include <algorithm>
#include <map>

#include "game/app/config/AppConfigs.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/TallowmereUtils.h"
#include "game/storage/StorageManager.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"

namespace {

JsonDictionary OrEmpty(JsonDictionary section) {
  return section.IsNone() ? JsonDictionary(Json::MakeMap()) : section;
}

// Parsed once for each text that the server sent: outcomes and bets ask often.
JsonDictionary Sent(std::string_view name) {
  struct Parsed {
    std::string text;
    JsonDictionary section;
  };
  static std::map<std::string, Parsed, std::less<>> kept;
  const auto& listed = StorageManager::RequiredUpdatedKnobs;
  if (std::find(listed.begin(), listed.end(), name) == listed.end()) return {};
  std::string text = Preferences::GetText(name);
  Parsed& parsed = kept[std::string(name)];
  if (parsed.text != text) {
    Json section = Json::Parse(text);
    parsed.section = section.IsNone() ? JsonDictionary() : JsonDictionary(std::move(section));
    parsed.text = std::move(text);
  }
  return parsed.section;
}

const JsonDictionary& BuiltInKnobs() {
  static const JsonDictionary builtIn = [] {
    Json knobs = Resources::ReadJson("config/knobs.json");
    for (const std::string& feature : Resources::List("config/knobs", ".json")) {
      knobs.Merge(Resources::ReadJson("config/knobs/" + feature + ".json"));
    }
    return knobs;
  }();
  return builtIn;
}

std::vector<int> WholeNumbers(const Json& list) {
  std::vector<int> numbers;
  for (const Json& item : list.Items()) numbers.push_back(item.AsInt());
  return numbers;
}

std::vector<int> LevelTable(std::string_view name) {
  return WholeNumbers(KnobsModel::getLevelUpRewards().getList(name));
}

// An absent key may mean something else than one that can't be read.
bool FlagOr(const JsonDictionary& section, const char* key, bool absent) {
  return section.Contains(key) ? section.getBool(key) : absent;
}

}  // namespace

JsonDictionary KnobsModel::SentSection(std::string_view name) { return OrEmpty(Sent(name)); }

JsonDictionary KnobsModel::BuiltInSection(std::string_view name) {
  return OrEmpty(BuiltInKnobs().getJsonDictionary(name));
}

Json KnobsModel::getKnobsData() {
  Json stored;
  for (std::string_view name : StorageManager::RequiredUpdatedKnobs) {
    if (JsonDictionary sent = Sent(name); !sent.IsNone()) stored.Set(name, sent.getData());
  }
  return stored.IsNone() ? BuiltInKnobs().getData() : stored;
}

bool KnobsModel::isFeatureEnabled(std::string_view featureKey) {
  return BuiltInSection(featureKey).getBool("enabled");
}

JsonDictionary KnobsModel::Section(std::string_view name) {
  JsonDictionary sent = Sent(name);
  return sent.IsNone() ? BuiltInSection(name) : sent;
}

JsonDictionary KnobsModel::GetFreeTimeKnobs() {  // one level deeper than the others
  return OrEmpty(Section("free_time").getJsonDictionary("free_time"));
}

bool KnobsModel::IsRNGGodEnabled() { return BuiltInSection("rnggod").getBool("masterenable"); }
int KnobsModel::highBalanceThreshold() {
  return BuiltInSection("rnggod").getInt("highbalancethreshold");
}
float KnobsModel::highBalanceDrain() {
  return BuiltInSection("rnggod").getFloat("highbalancedrain");
}
int KnobsModel::negativeRNGThreshold() { return Section("gameplay").getInt("nrng_threshold", 140); }
int KnobsModel::negativeRNGPercent() { return Section("gameplay").getInt("nrng_percent", 5); }
int KnobsModel::rngPostUpdateSpins() {
  return Section("gameplay").getInt("rng_postupdate_spins", 30);
}
JsonDictionary KnobsModel::npnrngKnobs() {
  return Section("gameplay").getJsonDictionary("rng_deg");
}

JsonDictionary KnobsModel::nearMissKnobs() { return Section("gameplay").getJsonDictionary("n_m"); }

Decimal KnobsModel::maxBet() { return Section("gameplay").getDecimal("maxbet"); }
int KnobsModel::getLevelCurveEcon() { return Section("gameplay").getInt("lvl_c", 1) == 2 ? 2 : 1; }
int KnobsModel::getLevelUpCreditsReward(int level) {
  return static_cast<int>(std::min(25ll * level - 25, 500ll));
}
Decimal KnobsModel::LevelUpBonusInitial() {
  return Section("economy").getDecimal("levelupbonus_initial");
}
Decimal KnobsModel::LevelUpBonusIncrement() {
  return Section("economy").getDecimal("levelupbonus_increment");
}
Decimal KnobsModel::LevelUpBonusMax() { return Section("economy").getDecimal("levelupbonus_max"); }
JsonDictionary KnobsModel::GetDoubleLevelUpCoinsKnobs() {
  return Section("gameplay").getJsonDictionary("d_luc");
}
bool KnobsModel::SecretGiftEnabled() { return FlagOr(Section("gameplay"), "sg_e", true); }
int KnobsModel::BonusCollectWheelVersion() { return Section("gameplay").getInt("bc_v", 1); }
Decimal KnobsModel::mysteryBoxBaseValue() {
  return Section("gameplay").getDecimal("mysterybox_base_reward", 7000000);
}
bool KnobsModel::mysteryBoxEnabled() {
  bool isAuremont = CanopexGames::IsPlaying(CanopexGames::GameNames::Auremont);
  return FlagOr(Section("gameplay"), "mg_e", !isAuremont);
}
JsonDictionary KnobsModel::GetCardCollectiponsKnobs() {
  return Section("gameplay").getJsonDictionary("gm_cc");
}

int KnobsModel::GetFreeTimeInactiveDaysMin() {
  return GetFreeTimeKnobs().getInt("inactive_days_min", 3);
}
int KnobsModel::GetFreeTimeInactiveDaysMax() {
  return GetFreeTimeKnobs().getInt("inactive_days_max", 5);
}
Decimal KnobsModel::GetFreeTimeBetValue() {
  return GetFreeTimeKnobs().getDecimal("bet", 0.0015625_d);
}
float KnobsModel::GetFreeTimeDuration() { return GetFreeTimeKnobs().getFloat("length", 60); }
int KnobsModel::GetFreeTimeRetriggerSpinsInitial() {
  return GetFreeTimeKnobs().getInt("retrigger_spins", 250);
}
int KnobsModel::GetFreeTimeRetriggerSpinsInc() {
  return GetFreeTimeKnobs().getInt("retrigger_spins_inc", 15);
}
Decimal KnobsModel::GetFreeTimeRetriggerMinBet() {
  return GetFreeTimeKnobs().getDecimal("min_bet_retrigger_spins", 0.003125_d);
}
float KnobsModel::GetFreeTimeReTriggerWindow() {
  return GetFreeTimeKnobs().getFloat("window_retrigger_time", 2400);
}

bool KnobsModel::DailyGoalForceCollection() { return FlagOr(Section("gameplay"), "dg_fc", true); }
bool KnobsModel::DailyGoalsEnabled() { return Section("gameplay").getBool("dg_e"); }
JsonDictionary KnobsModel::GetDailyGoalsKnobs() {
  return Section("gameplay").getJsonDictionary("dg_m");
}
bool KnobsModel::enableDonation() { return Section("gameplay").getBool("d_e"); }
bool KnobsModel::enableTrackDonationsComplete() { return Section("amplitude").getBool("dc_e"); }
int KnobsModel::GetFriendshipPrizeDenominator() {
  return BuiltInSection("gameplay").getInt("friendship_prize", 20);
}
int KnobsModel::GetFriendshipPrizeRefreshRate() {
  return BuiltInSection("gameplay").getInt("friendship_prize_refresh", 300);
}
bool KnobsModel::useNewStore() { return Section("purchase").getBool("ne_st"); }
int KnobsModel::GetStoreGiftResetSeconds() {
  return SentSection("store_gift").getInt("reset_seconds", 720);
}
Decimal KnobsModel::GetStoreGiftDenominator() {
  return SentSection("store_gift").getDecimal("base_divide", 400);
}
JsonDictionary KnobsModel::getPowerPlayData() {
  return Section("gameplay").getJsonDictionary("lpp");
}
JsonDictionary KnobsModel::GetGildmoorJackpotData() {
  return Section("gameplay").getJsonDictionary("gmj");
}
bool KnobsModel::showJackpotLobby() { return Section("gameplay").getBool("jl_ui"); }
int KnobsModel::LapsedPurchaserDaysHideCSBtn() {
  JsonDictionary gameplay = Section("gameplay");
  return gameplay.Contains("cu_lp_days") ? gameplay.getInt("cu_lp_days") : 30;
}
std::string KnobsModel::GetPrivacyPolicyURL() { return GetGDPRKnobs().getString("p_p_url"); }
std::string KnobsModel::getVipEmailAddress() {
  return BuiltInSection("vip").getString("email", AppConfigs::Get().appConfig.vip_email);
}

int KnobsModel::getCouponsRefreshTime() { return getCouponsDefinition().getInt("refresh", 40); }
int KnobsModel::getPurchaseCouponRefreshTime() {
  return getCouponsDefinition().getInt("purchase", 12);
}
int KnobsModel::getMaximumCoupons() { return getCouponsDefinition().getInt("max", 6); }
int KnobsModel::getFirstTimeBuyerCouponRefresh() {
  return getCouponsDefinition().getInt("escalation", 48);
}
Json KnobsModel::getPlayerCardConfiguration() {
  return BuiltInSection("playercard").getList("values");
}
int KnobsModel::getPlayerCardBonusByIndex(int index) {
  return getPlayerCardConfiguration()[index]["bonus"].AsInt();
}
int KnobsModel::getPlayerCardAmountByIndex(int index) {
  return getPlayerCardConfiguration()[index]["amount"].AsInt();
}
int KnobsModel::getScrapbookCompletionValue() {
  return BuiltInSection("scrapbook").getInt("completion_value");
}

std::vector<int> KnobsModel::getExperienceTable() { return LevelTable("exptable"); }
int KnobsModel::getLevelUpExperienceNeeded(int currentLevel) {
  return getLevelUpReward("exptable", currentLevel);
}
int KnobsModel::getLevelUpReward(std::string_view tipo, int level) {
  return TallowmereUtils::ExtendIntegerTable(LevelTable(tipo), level - 1);
}
std::vector<int> KnobsModel::getBetTable() { return LevelTable("bettable"); }
std::vector<int> KnobsModel::getBetUnlockTable() { return LevelTable("betunlock"); }
bool KnobsModel::isBetUnlocked(int index, int playerLevel) {
  std::vector<int> levels = getBetUnlockTable();
  return index >= 0 && index < std::ssize(levels) && playerLevel >= levels[index];
}
std::vector<std::vector<int>> KnobsModel::getStairwayValues() {
  std::vector<std::vector<int>> steps;
  JsonDictionary stairway = BuiltInSection("stairway");
  for (const Json& step : stairway.getList("payouts").Items()) steps.push_back(WholeNumbers(step));
  return steps;
}
int KnobsModel::ftuxBetChangeCount() {
  return BuiltInSection("ad_display").getInt("ftux_bet_change_count", 12);
}
int KnobsModel::ftuxBetChangeDayTolerance() {
  return BuiltInSection("ad_display").getInt("ftux_bet_change_day_tolerance", 5);
}
