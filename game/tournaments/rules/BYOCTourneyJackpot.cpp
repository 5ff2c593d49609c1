#include "game/tournaments/rules/BYOCTourneyJackpot.h"

#include <algorithm>

#include "game/app/time/GameClock.h"
#include "game/engine/machine/RandomSet.h"
#include "game/player/Player.h"
#include "game/tournaments/rules/StrictReader.h"
#include "game/tracking/Events.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/Preferences.h"

static constexpr const char* kStreaksKey = "BYOCTourneyJackpots";

std::list<BYOCTourneyJackpot> BYOCTourneyJackpot::jackpots;

bool BYOCTourneyJackpot::isAvailable() {
  return FeatureLocker::IsFeatureUnlocked(FeatureNames::BYOC_TOURNEY_JACKPOT);
}

BYOCTourneyJackpot* BYOCTourneyJackpot::get(const std::string& name) {
  if (!isAvailable()) return nullptr;
  auto known = std::ranges::find(jackpots, name, &BYOCTourneyJackpot::tourneyName);
  if (known != jackpots.end()) return &*known;
  BYOCTourneyJackpot& made = jackpots.emplace_back();
  made.tourneyName = name;
  made.reset();
  return &made;
}

void BYOCTourneyJackpot::reset() {
  BYOCTourneyJackpot fresh;
  fresh.tourneyName = tourneyName;
  fresh.prizeMult = Decimal(RandomSet::singleInRange(2, 4)) / 2;
  *this = std::move(fresh);
  Store();
}

bool BYOCTourneyJackpot::canStreak(DateTime newTime, int durationSeconds) const {
  return (winStreak > 0 && !jackpotLost) ||
         (newTime - lastStreakTime).TotalSeconds() < 2.0 * durationSeconds;
}

void BYOCTourneyJackpot::addWin(const Decimal& prize, DateTime time, int pos) {
  if (prevPositions.size() >= WIN_STREAK_JACKPOT) return;
  prizePool = (prizePool + prize).Truncate();
  ++winStreak;
  lastStreakTime = time;
  prevPositions.push_back(pos);
  Store();
}

void BYOCTourneyJackpot::addLost(int pos) {
  if (jackpotLost) return reset();
  if (prevPositions.size() >= WIN_STREAK_JACKPOT) return;
  prevPositions.push_back(pos);
  jackpotLost = true;
  Store();
}

void BYOCTourneyJackpot::updateStreakTime(DateTime time) {
  if (!jackpotLost) return;
  lastStreakTime = time;
  prevPositions.pop_back();
  purchasedExtention = true;
  jackpotLost = false;
  Store();
}

void BYOCTourneyJackpot::collect() {
  if (!IsFull()) return;
  Player::Instance().AddCredits(Amount(), std::string(Events::TOURNAMENT_JACKPOT_REWARD));
  Player::Instance().SaveState(true);
  reset();
}

// --- the stored form

Json BYOCTourneyJackpot::serialize() const {
  return Json::MakeList({tourneyName, winStreak, prizePool.ToText(), prizeMult.ToText(),
                         Moment::ToText(lastStreakTime),
                         Json::List(prevPositions.begin(), prevPositions.end()),
                         Str(purchasedExtention), Str(jackpotLost)});
}

bool BYOCTourneyJackpot::deserialize(const Json& record) {
  StrictReader read;
  read.Required(record[0], tourneyName).Optional(record[1], winStreak);
  read.Optional(record[2], prizePool).Optional(record[3], prizeMult);
  read.Optional(record[5], prevPositions).Optional(record[6], purchasedExtention);
  read.Optional(record[7], jackpotLost);
  if (!StrictReader().Optional(record[4], lastStreakTime).IsSound())
    lastStreakTime = GameClock::UtcNow() - TimeSpan::Days(1);
  return read.IsSound() && winStreak >= 0 && std::ssize(prevPositions) - jackpotLost == winStreak;
}

void BYOCTourneyJackpot::Store() {
  Json all = Json::MakeList();
  for (const BYOCTourneyJackpot& jackpot : jackpots) all.Add(jackpot.serialize());
  Preferences::Set(kStreaksKey, all.Write());
  Preferences::Save();
}

void BYOCTourneyJackpot::Load() {
  jackpots.clear();
  const Json all = Json::Parse(Preferences::GetText(kStreaksKey));
  for (const Json& record : all.Items()) {
    if (!jackpots.emplace_back().deserialize(record)) jackpots.pop_back();
  }
}
