#pragma once
// Leads a new level's reward to the player: makes it, shows it, grants it. A level is stored as
// pending from the moment it is reached until its reward is granted, and only a pending level pays;
// what was left uncollected comes back in the next scene, what the player has put off at the next
// start. Each scene has a controller of its own, which also keeps the star jackpot.
#include <optional>
#include <set>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/bonuses/levels/PlayerLevelUpEconomy.h"
#include "game/bonuses/stars/PlayerLevelStarData.h"

class PlayerLevelUpController : public SelfGeneratingSingleton<PlayerLevelUpController> {
 public:
  static void Describe(ClassTable<PlayerLevelUpController>& t);
  using Reward = PlayerLevelUpEconomy::LevelUpReward;
  static constexpr const char* playerStarDataPrefKey = "lup_star_data";
  static constexpr const char* pendingRewardsPrefKey = "lup_rewards_pending";

  static bool UseStarJackpot();
  static bool JackpotSliceFlowModified();  // a new star is shown only to those who ask

  // --- rewards
  Reward HandleLevelUpRewards(int playerLevel);
  void HandleCollectClicked(const Reward& reward);
  void HandleDoubleCoinsClicked(const Reward& reward);
  void ShowLevelUpPopupAfterVideo();
  // Ends the level's reward. False when it had ended before: then grant nothing.
  static bool HandleCollectedReward(int level);
  static std::vector<int> PendingRewards();  // the oldest first
  static inline std::set<int> putOff;        // levels that are not offered again in this run

  // --- the star jackpot (stars/StarJackpot.cpp)
  const PlayerLevelStarData& LevelStarData() { return Stars(); }
  void UpdateWedgeData();
  int SpinWheel();  // the wedge that it will land on
  void SetRewardReady();
  void CollectStarJackpotReward();

  bool guaranteeBestRewardAvailable = false;

  void OnCreated() override;
  void OnStart() override;

 private:
  void OnDataReady();
  void ReadKnobs();
  bool IsDoubleCoinsOffered(int level) const;
  void Grant(const Reward& reward);
  void GrantCoins(const Reward& reward) const;

  PlayerLevelStarData& Stars();
  void SaveStars();
  void AddStarAndSave(int level);
  void SetSpinAvailable();
  void ValidateStars();
  void ResetWheel();

  bool hasInit = false;
  bool useStarJackpot = false;
  PlayerLevelUpEconomy::DoubleLevelUpCoinsReward doubleLevelUpCoinsReward;
  RoutineHandle showing_;
  int levelInVideo_ = 0, doubledLevel_ = 0;
  std::optional<PlayerLevelStarData> levelStarData_;  // read at its first use
};
