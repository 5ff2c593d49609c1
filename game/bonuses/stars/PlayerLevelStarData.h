#pragma once
// The stars of the current ten levels, and the wheel that they sit on. Each takes the place of the
// smallest coin prize that is left; a day after the first they expire, unless a spin is earned.
#include <array>
#include <optional>
#include <vector>

#include "core/DateTime.h"
#include "core/Json.h"
#include "game/bonuses/levels/PlayerLevelUpEconomy.h"

struct PlayerLevelStarData {
  using Wedge = PlayerLevelUpEconomy::WheelWedgeReward;
  static constexpr int kWedges = PlayerLevelUpEconomy::WHEEL_WEDGE_NUM;

  PlayerLevelStarData();  // a newly shuffled wheel of coins
  static std::optional<PlayerLevelStarData> FromJson(const Json& stored);  // none when damaged
  Json ToJson() const;

  void AddStar(int level, int playerLevel);
  void UpdateWedgeData();
  int WedgeOfStar(int position) const;  // in `collectedStars`
  int GetBestRewardIndex() const;
  TimeSpan GetTimeSpanRemaining() const;

  bool spinAvailable = false, rewardReady = false;
  std::optional<Wedge> wheelRewardToCollect;
  std::vector<int> collectedStars;             // their levels, the newest last
  std::array<int, kWedges> wheelCoinOrdinals;  // of each wedge: the rank of its coin prize
  std::array<Wedge, kWedges> wedgeData;
  DateTime timeStarExpire;  // UTC
  bool timerStarted = false;
};
