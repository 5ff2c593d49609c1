#include "game/bonuses/stars/PlayerLevelStarData.h"

#include <algorithm>
#include <numeric>

#include "core/Random.h"
#include "game/app/time/GameClock.h"
#include "game/storage/DaysAndMoments.h"

PlayerLevelStarData::PlayerLevelStarData() {
  std::iota(wheelCoinOrdinals.begin(), wheelCoinOrdinals.end(), 0);
  // Every wedge is as likely as any other, so their order is a matter of looks.
  for (int i = 0; i < kWedges; ++i) {
    std::swap(wheelCoinOrdinals[i], wheelCoinOrdinals[i + Random::Looks().Next(kWedges - i)]);
  }
  UpdateWedgeData();
}

void PlayerLevelStarData::AddStar(int level, int playerLevel) {
  const int before = (playerLevel - 1) / 10 * 10;
  std::erase_if(collectedStars,
                [&](int held) { return held <= before || held >= before + 10 || held == level; });
  collectedStars.push_back(level);
  UpdateWedgeData();
  if (timerStarted) return;
  timerStarted = true;
  timeStarExpire = GameClock::UtcNow() + TimeSpan::Days(1);
}

void PlayerLevelStarData::UpdateWedgeData() {
  using Levels = PlayerLevelUpEconomy;
  for (int i = 0; i < kWedges; ++i) {
    const int ordinal = wheelCoinOrdinals[i];
    if (ordinal < std::ssize(collectedStars)) {
      wedgeData[i].SetStarWedge(Levels::GetStarRewardTypeForLevel(collectedStars[ordinal]));
    } else {
      wedgeData[i].SetCoinWedge(Levels::GetJackpotCoinByOrdinal(ordinal));
    }
  }
}

int PlayerLevelStarData::WedgeOfStar(int position) const {
  auto found = std::ranges::find(wheelCoinOrdinals, position);
  return found == wheelCoinOrdinals.end() ? -1 : int(found - wheelCoinOrdinals.begin());
}

int PlayerLevelStarData::GetBestRewardIndex() const {
  auto less = [](const Wedge& a, const Wedge& b) { return a.amount < b.amount; };
  return int(std::max_element(wedgeData.begin(), wedgeData.end(), less) - wedgeData.begin());
}

TimeSpan PlayerLevelStarData::GetTimeSpanRemaining() const {
  return timeStarExpire - GameClock::UtcNow();
}

// --- as it is stored

static Json WedgeToJson(const PlayerLevelStarData::Wedge& wedge) {
  return Json::MakeMap({{"isStarReward", wedge.isStarReward},
                        {"amount", wedge.amount},
                        {"starType", static_cast<int>(wedge.starType)}});
}

static PlayerLevelStarData::Wedge WedgeFromJson(const Json& stored) {
  return {stored["isStarReward"].AsBool(), std::max(stored["amount"].AsDecimal(), Decimal()),
          static_cast<StarRewardType>(std::clamp(stored["starType"].AsInt(3), 0, 3))};
}

Json PlayerLevelStarData::ToJson() const {
  Json wedges = Json::MakeList();
  for (const Wedge& wedge : wedgeData) wedges.Add(WedgeToJson(wedge));
  return Json::MakeMap(
      {{"spinAvailable", spinAvailable},
       {"rewardReady", rewardReady},
       {"wheelRewardToCollect", wheelRewardToCollect ? WedgeToJson(*wheelRewardToCollect) : Json()},
       {"includesBoost", true},
       {"collectedStars", Json::List(collectedStars.begin(), collectedStars.end())},
       {"wheelCoinOrdinals", Json::List(wheelCoinOrdinals.begin(), wheelCoinOrdinals.end())},
       {"wedgeData", wedges},
       {"timeStarExpire", timeStarExpire.ToText()},
       {"timerStarted", timerStarted}});
}

std::optional<PlayerLevelStarData> PlayerLevelStarData::FromJson(const Json& stored) {
  if (!stored.IsMap() || stored["collectedStars"].Size() > 10) return {};
  PlayerLevelStarData data;
  if (const Json& won = stored["wheelRewardToCollect"]; won.IsMap()) {
    data.wheelRewardToCollect = WedgeFromJson(won);
    Decimal& amount = data.wheelRewardToCollect->amount;
    if (!stored["includesBoost"].AsBool())  // it was added as the prize was paid
      amount = PlayerLevelUpEconomy::WithLevelBoost(amount);
  }
  data.spinAvailable = stored["spinAvailable"].AsBool();
  data.rewardReady = stored["rewardReady"].AsBool() && data.wheelRewardToCollect;
  for (const Json& level : stored["collectedStars"].Items()) {
    data.collectedStars.push_back(std::max(level.AsInt(), 1));
  }
  std::array<int, kWedges> ordinals;
  for (int i = 0; i < kWedges; ++i) ordinals[i] = stored["wheelCoinOrdinals"][i].AsInt(-1);
  if (std::ranges::is_permutation(ordinals, data.wheelCoinOrdinals)) {
    data.wheelCoinOrdinals = ordinals;
  }
  data.UpdateWedgeData();
  data.timeStarExpire = DateTime::Parse(stored["timeStarExpire"].AsText()).value_or(DateTime());
  Moment::Limit(data.timeStarExpire, TimeSpan::Days(1));
  data.timerStarted = stored["timerStarted"].AsBool();
  return data;
}
