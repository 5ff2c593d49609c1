#include "game/engine/controller/SlotsRNGGod.h"

#include <algorithm>
#include <cmath>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/GameNames.h"
#include "game/app/time/GameClock.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/MachineHost.h"
#include "game/engine/machine/RandomSet.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/TrackerManager.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"

namespace {

constexpr int kNewSessionSpins = 20;
constexpr int kSpinsOfALuckyDay = 100;

DateTime Now() { return GameClock::UtcNow(); }

void Keep(const char* key, int value) {
  Preferences::Set(key, value);
  Preferences::Save();
}
void Keep(const char* key, const std::string& value) {
  Preferences::Set(key, value);
  Preferences::Save();
}
void Keep(const char* key, DateTime value) { Keep(key, value.ToText()); }

template <class T>
void KeepIfMissing(const char* key, const T& value) {
  if (!Preferences::Has(key)) Keep(key, value);
}

DateTime Date(const char* key, DateTime fallback, TimeSpan mostAhead = {}) {
  const DateTime stored = StoredMoment(key).Get(mostAhead);
  return stored == DateTime() ? fallback : stored;
}
bool Flag(const char* key) { return Preferences::GetInt(key) > 0; }
Decimal Amount(const char* key) { return Decimal::ParseOr(Preferences::GetText(key), 0); }

FILL_SLOTS {
  OutcomeSlots::PlayerIsReady = [](bool wasStored) {
    SlotsRNGGod::loadKnobs(true);
    if (wasStored && !SlotsRNGGod::isInFTUX()) {
      SlotsRNGGod::setPlayerSession();
      if (!CanopexGames::IsPlaying(CanopexGames::GameNames::Auremont)) {
        SlotsRNGGod::loadPlayerEngagement();
      }
    }
    if (wasStored) SlotsRNGGod::loadLuckyDay();
    SlotsRNGGod::checkNewAppVersion();
    SlotsRNGGod::loadNPNRNG();
  };
  OutcomeSlots::SkipFirstTimePhases = [] {
    SlotsRNGGod::maxFTUXLevel = SlotsRNGGod::maxFTUXDropoffLevel = 0;
  };
}

}  // namespace

// --- the machine's view

OutcomeBias SlotsRNGGod::TakeBias() {
  OutcomeBias bias;
  bias.isActive = isActive();
  bias.isInFTUX = isInFTUX();
  bias.isInFTUXDropoff = isInFTUXDropoff();
  bias.desiresFTUXHits = !CanopexGames::IsPlaying(CanopexGames::GameNames::Cindervane);
  bias.getFTUXHitrateBoost = getFTUXHitrateBoost();
  bias.extraFTUXSpins = extraFTUXSpins;
  bias.earlySessionSpins = earlySessionSpins;
  bias.boostedSpins = boostedSpins;
  bias.fifthBoostedSpins = fifthBoostedSpins;
  bias.luckySpins = hasLuckySpins() ? luckySpins : 0;
  bias.engagementBigWin = engagementBigWin;
  bias.engagementBigWinSpins = engagementBigWinSpins;
  bias.engagement10XFreespin = engagement10XFreespin;
  bias.negativeRNGThreshold = negativeRNGThreshold();
  bias.negativeRNGPercent = negativeRNGPercent;
  bias.npnrngInEffect = npnrngInEffect();
  bias.npnrngNRNGMax = npnrngNRNGMax;
  bias.winTargetRunning = ChallengeSlots::IsWinTargetRunning();
  bias.sorrelwickFTUX = sorrelwickFTUX;
  return bias;
}

void SlotsRNGGod::ReturnBias(const OutcomeBias& bias) {
  extraFTUXSpins = bias.extraFTUXSpins;
  earlySessionSpins = bias.earlySessionSpins;
  boostedSpins = bias.boostedSpins;
  fifthBoostedSpins = bias.fifthBoostedSpins;
  engagementBigWin = bias.engagementBigWin;
  engagementBigWinSpins = bias.engagementBigWinSpins;
  engagement10XFreespin = bias.engagement10XFreespin;
  sorrelwickFTUX = bias.sorrelwickFTUX;
  if (hasLuckySpins() && bias.luckySpins < luckySpins) deductLuckySpin();
}

// --- questions

bool SlotsRNGGod::isActive() {
  if (hackerNoPayHighBalance_) return false;
  const Player& player = Player::Instance();
  bool rich = player.credits() >= Game::base9999CreditPackSize();
  if (rich && player.num_purchase == 0) hackerNoPayHighBalance_ = true;
  return !rich && FeatureLockSlots::IsGameFeatureUnlocked("RNG_EFFECTS");
}

bool SlotsRNGGod::isMasterEnabled() {
  loadKnobs(false);
  return enabled_;
}

bool SlotsRNGGod::isInFTUX() {
  return maxFTUXLevel >= Player::Instance().level() || extraFTUXSpins > 0;
}
bool SlotsRNGGod::isInFTUXDropoff() { return maxFTUXDropoffLevel >= Player::Instance().level(); }

int SlotsRNGGod::getFTUXHitrateBoost() {
  int level = Player::Instance().level();
  return level <= 6 ? 100 : level <= 8 ? 70 : level <= 10 ? 40 : level <= 12 ? 20 : 0;
}

int SlotsRNGGod::earlySessionDesireChance() {
  int left = earlySessionDesireSpins;
  return left > 65 ? 20 : left > 45 ? 60 : left > 25 ? 35 : left > 0 ? 15 : 0;
}

int SlotsRNGGod::negativeRNGThreshold() {
  loadKnobs(false);
  return negativeRNGThreshold_;
}

bool SlotsRNGGod::nrngActive() {
  return Player::Instance().credits() >= Game::base199CreditPackSize() * negativeRNGThreshold();
}

// --- settings

void SlotsRNGGod::loadKnobs(bool reload) {
  if (knobsLoaded_ && !reload) return;
  enabled_ = KnobsModel::IsRNGGodEnabled();
  negativeRNGThreshold_ = KnobsModel::negativeRNGThreshold();
  negativeRNGPercent = KnobsModel::negativeRNGPercent();
  postUpdateSpins = std::max(0, KnobsModel::rngPostUpdateSpins());
  loadNPNRNGKnobs();
  knobsLoaded_ = true;
}

void SlotsRNGGod::loadNPNRNGKnobs() {
  JsonDictionary knobs = KnobsModel::npnrngKnobs();
  auto read = [&](const char* key, int& value) {
    if (knobs.Contains(key)) value = knobs.getInt(key, value);
  };
  auto readPacks = [&](const char* key, Decimal& value) {
    if (!knobs.Contains(key)) return;
    auto packs = Decimal::Parse(knobs.getString(key));
    if (packs && packs->Sign() >= 0 && *packs <= 1'000'000'000)
      value = *packs * Game::base199CreditPackSize();
    else
      Log::Warning(Str("rng_deg: \"", key, "\" is no number of packs"));
  };
  if (knobs.Contains("en")) npnrngEnabled_ = EqualsIgnoreCase(knobs.getString("en"), "true");
  readPacks("lb", npnrngLowBalance);
  readPacks("vlb", npnrngVeryLowBalance);
  read("dtn", npnrngDaysToNRNG_);
  read("mx", npnrngNRNGMax);
  read("bsc", npnrngBoostedSpins_);
  read("c", npnrngCycle_);
}

// --- spins

void SlotsRNGGod::SpinStart(SpinType type) {
  if (type == SpinType::NORMAL && earlySessionDesireSpins > 0) {
    if (RandomSet::singleInRange(0, 99) < earlySessionDesireChance()) ++boostedSpins;
    Keep("early_session_desire_spins", --earlySessionDesireSpins);
  }
  isLuckySpin_ = false;
}

void SlotsRNGGod::SpinEnd(const Decimal& payout) {
  if (isLuckySpin_) {
    luckyWon += payout;
    Keep("lucky_day_won", luckyWon.ToText());
    if (!hasLuckySpins()) {
      TrackerManager::track(
          Events::LUCKY_DAY,
          Json::MakeMap({{"Spins", kSpinsOfALuckyDay},
                         {"Spent", luckySpent.ToText()},
                         {"Won", luckyWon.ToText()},
                         {"Last Machine", Preferences::GetText("lucky_day_last_machine")}}));
    }
  }
  npnrngCheckForProgress();
}

// --- sessions and engagement

void SlotsRNGGod::setPlayerSession() {
  KeepIfMissing("player_last_session", Now());
  DateTime last = Date("player_last_session", Now() - TimeSpan::Hours(4));
  if (Now() - last < TimeSpan::Hours(4)) {
    earlySessionDesireSpins = Preferences::GetInt("early_session_desire_spins");
    return;
  }
  Keep("player_last_session", Now());
  earlySessionSpins = kNewSessionSpins;
  incrementEngagement(1);
  if (CanopexGames::IsPlaying(CanopexGames::GameNames::Auremont)) {
    earlySessionSpins = 0;
    Keep("early_session_desire_spins", earlySessionDesireSpins = 80);
  }
}

void SlotsRNGGod::incrementEngagement(int count) {
  engagementRating += count;
  if (count == 1 && engagementRating % 2 == 0 && engagementRating <= 119) engagementRating = 120;
  Keep("player_engagement_rating", engagementRating);
  if (engagementRating < 120) return;
  Keep("player_last_engaged", Now());
  Keep("player_last_incentive", Now());
}

void SlotsRNGGod::loadPlayerEngagement() {
  KeepIfMissing("player_last_engaged", Now());
  KeepIfMissing("player_last_incentive", Now());
  engagementRating = Preferences::GetInt("player_engagement_rating");
  if (Day::Of(Date("player_last_incentive", {})) == Day::Today()) return;
  incentiveDay = static_cast<int>((Now() - Date("player_last_engaged", {})).TotalDays());
  Keep("player_last_incentive", Now());
  Keep("player_engagement_rating", engagementRating = 0);
}

void SlotsRNGGod::checkNewAppVersion() {
  loadKnobs(false);
  lastAppVersion = Preferences::GetText("last_app_version");
  std::string current = Device::ClientVersion();
  if (!lastAppVersion.empty() && lastAppVersion != current) boostedSpins += postUpdateSpins;
  Keep("last_app_version", current);
}

void SlotsRNGGod::advancePrecog() {
  if (spinsToPrecog-- > 1) return;
  spinsToPrecog = 25;
  if (RandomSet::singleInRange(0, 99) > 34 || earlySessionSpins > 0) return;
  if (maxFTUXLevel < Player::Instance().level() && boostedSpins < 1) precogActive = true;
}

void SlotsRNGGod::resetPrecog() {
  spinsToPrecog = 25;
  precogActive = false;
}

// --- lucky days

void SlotsRNGGod::loadLuckyDay() {
  KeepIfMissing("lucky_day_last_roll", Now() - TimeSpan::Days(100));
  KeepIfMissing("lucky_day_chance", 16);
  DateTime lastRoll = Date("lucky_day_last_roll", Now() - TimeSpan::Days(1));
  isLuckyDay = Flag("lucky_day_active");
  luckySpins = Preferences::GetInt("lucky_day_spins");
  luckySpent = Amount("lucky_day_spent");
  luckyWon = Amount("lucky_day_won");
  if (Day::Of(lastRoll) == Day::Today()) return;

  int chance = std::clamp(Preferences::GetInt("lucky_day_chance", 16), 1, 1 << 20);
  if (isLuckyDay) chance = Flag("lucky_day_purchaser") ? std::max(chance / 2, 4) : chance * 2;
  isLuckyDay = RandomSet::singleInRange(1, chance) == 1;
  luckySpins = isLuckyDay ? kSpinsOfALuckyDay : 0;
  luckySpent = luckyWon = 0;
  Keep("lucky_day_last_roll", Now());
  Keep("lucky_day_chance", chance);
  Keep("lucky_day_active", isLuckyDay ? 1 : 0);
  Keep("lucky_day_spins", luckySpins);
  Keep("lucky_day_purchaser", 0);
  Keep("lucky_day_spent", "0");
  Keep("lucky_day_won", "0");
  Keep("lucky_day_last_machine", MachineSlots::currentLevelName());
}

void SlotsRNGGod::luckyDayPurchaseMade() {
  if (isLuckyDay) Keep("lucky_day_purchaser", 1);
}

void SlotsRNGGod::deductLuckySpin() {
  Keep("lucky_day_spins", --luckySpins);
  isLuckySpin_ = true;
  if (SlotsEngine* engine = SlotsEngine::Instance(); engine && engine->machine()) {
    luckySpent += engine->machine()->currentPlayPrice();
  }
  Keep("lucky_day_spent", luckySpent.ToText());
  Keep("lucky_day_last_machine", MachineSlots::currentLevelName());
}

// --- players who haven't bought for a while

double SlotsRNGGod::npnrngDaysSincePay() {
  return (GameClock::UtcNow() - npnrngLastPay_).TotalDays();
}
bool SlotsRNGGod::npnrngIsHighBalance() { return Player::Instance().credits() >= npnrngLowBalance; }

bool SlotsRNGGod::npnrngInEffect() {
  if (!npnrngEnabled_ || !npnrngIsHighBalance() || !npnrngIsNonPayer()) return false;
  if (!npnrngCycling_) return true;
  return npnrngInCycle_ && GameClock::UtcNow() - npnrngCycleStart_ >= TimeSpan::Days(npnrngCycle_);
}

void SlotsRNGGod::loadNPNRNG() {
  loadKnobs(false);
  if (npnrngEnabled_) {
    DateTime now = GameClock::UtcNow();
    KeepIfMissing("npnrng_last_pay", now);
    KeepIfMissing("npnrng_boost_avail", now);
    KeepIfMissing("npnrng_cycle_start", now);
    npnrngLastPay_ = Date("npnrng_last_pay", Now() - TimeSpan::Days(1));
    npnrngBoostAvailAt_ = Date("npnrng_boost_avail", Now(), TimeSpan::Days(1));
    npnrngCycleStart_ = Date("npnrng_cycle_start", Now());
    npnrngStarted_ = Flag("npnrng_started");
    npnrngCycling_ = Flag("npnrng_cycling");
    npnrngInCycle_ = Flag("npnrng_in_cycle");
  }
  npnrngRecentInEffect = npnrngInEffect();
  nrngRecentActive = nrngActive();
}

void SlotsRNGGod::npnrngCheckForProgress() {
  if (!npnrngEnabled_) return;
  auto set = [](bool& flag, const char* key, bool value) { Keep(key, (flag = value) ? 1 : 0); };
  DateTime now = GameClock::UtcNow();
  bool high = npnrngIsHighBalance();
  if (npnrngIsNonPayer()) {
    if (!npnrngStarted_ && high) {
      set(npnrngStarted_, "npnrng_started", true);
      ++Player::Instance().properties.total_nrng_times;
    }
    if (npnrngStarted_ && !npnrngCycling_ && !high) set(npnrngCycling_, "npnrng_cycling", true);
    if (npnrngStarted_ && npnrngCycling_) {
      if (high && !npnrngInCycle_) {
        set(npnrngInCycle_, "npnrng_in_cycle", true);
        Keep("npnrng_cycle_start", npnrngCycleStart_ = now);
      } else if (!high && npnrngInCycle_) {
        set(npnrngInCycle_, "npnrng_in_cycle", false);
      }
    }
  }
  if (now >= npnrngBoostAvailAt_ && Player::Instance().credits() < npnrngVeryLowBalance) {
    Keep("npnrng_boost_avail", npnrngBoostAvailAt_ = now + TimeSpan::Days(1));
    boostedSpins += npnrngBoostedSpins_;
  }
  npnrngRecentInEffect = npnrngInEffect();
  nrngRecentActive = nrngActive();
}

void SlotsRNGGod::npnrngPurchaseMade() {
  if (!npnrngEnabled_) return;
  Keep("npnrng_last_pay", npnrngLastPay_ = GameClock::UtcNow());
  npnrngStarted_ = npnrngCycling_ = npnrngInCycle_ = false;
  for (const char* key : {"npnrng_started", "npnrng_cycling", "npnrng_in_cycle"}) Keep(key, 0);
}

// --- long sessions

void SlotsRNGGod::initLongSession() {
  longSessionTarget_ = Now();
  longSessionState_ = LongSession::Idle;
  std::string knob = KnobsModel::SentSection("gameplay").getString("LongSessionEnable");
  if (std::optional<int> number = ParseInt(knob)) longSessionEnable = *number != 0;
  if (EqualsIgnoreCase(knob, "true")) longSessionEnable = true;
  if (EqualsIgnoreCase(knob, "false")) longSessionEnable = false;
}

void SlotsRNGGod::longSessionSpinStart() {
  if (!longSessionEnable) return;
  if (longSessionState_ == LongSession::Idle) {
    longSessionState_ = LongSession::Counting;
    longSessionTarget_ = Now() + TimeSpan::Minutes(RandomSet::singleInRange(12, 16) * 0.5);
    return;
  }
  if (Now() <= longSessionTarget_) return;
  if (longSessionState_ == LongSession::Cooldown) {
    longSessionState_ = LongSession::Idle;
    return;
  }
  boostedSpins += RandomSet::singleInRange(12, 22);
  longSessionTarget_ = longSessionTarget_ + TimeSpan::Minutes(2);
  longSessionGained = true;
  longSessionState_ = LongSession::Cooldown;
}

std::string SlotsRNGGod::longSessionTimerStr() {
  TimeSpan left = longSessionTarget_ - Now();
  if (longSessionState_ == LongSession::Idle || left < TimeSpan()) return "0:00";
  return Str(longSessionState_ == LongSession::Cooldown ? "cooldown " : "", left.Minutes(), ":",
             FormatNumber(left.Seconds(), "00"));
}

// --- for the staff

std::string SlotsRNGGod::Debug_GetNPNRNGStatus() {
  if (!npnrngEnabled_) return "DISABLED";
  auto tenths = [](double value) { return FormatNumber(Decimal(value), "0.0"); };
  if (!npnrngIsNonPayer()) {
    return Str("in ", tenths(npnrngDaysSincePay()), " / ", npnrngDaysToNRNG_, " days");
  }
  if (!npnrngCycling_) return npnrngIsHighBalance() ? "active" : "avail but low bal";
  if (!npnrngInCycle_) return "cycling but low bal";
  TimeSpan left = npnrngCycleStart_ + TimeSpan::Days(npnrngCycle_) - GameClock::UtcNow();
  if (left <= TimeSpan()) return "cycled, active";
  return Str("in cycle, ", tenths(left.TotalHours()), " hours");
}

void SlotsRNGGod::debugSetNewAppVersion() {
  Keep("last_app_version", "debugOverride");
  checkNewAppVersion();
}

void SlotsRNGGod::debugAddDayForEngagement() {
  for (const char* key : {"player_last_engaged", "player_last_incentive"}) {
    Keep(key, Date(key, Now()) - TimeSpan::Days(1));
  }
  loadPlayerEngagement();
}

void SlotsRNGGod::debugTryNextLuckyDay() {
  Keep("lucky_day_last_roll", Now() - TimeSpan::Days(100));
  loadLuckyDay();
}
void SlotsRNGGod::debugMakeLuckyDay() {
  do debugTryNextLuckyDay();
  while (!isLuckyDay);
}

void SlotsRNGGod::debugLongSessShortTimer() { longSessionTarget_ = Now() + TimeSpan::Seconds(10); }
void SlotsRNGGod::debugLongSessEnable() {
  longSessionEnable = !longSessionEnable;
  if (longSessionEnable) return;
  longSessionTarget_ = Now();
  longSessionState_ = LongSession::Idle;
}
