#pragma once
// The adventure: a journey of challenges over the machines, laid out on a map. This keeps where the
// player stands, and leads between lobby, map and machine:
//
//   OpenMapScene > LoadChallengeMachine > UpdateChallengeProgession ...
//                > OpenMapScene > CollectReward
//
// Lives on the persistent root, and leaves it when the feature is switched off.
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/app/bus/FD.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/goals/adventure/AdventureChallenge.h"

namespace AdventureModeConsts {
inline constexpr const char* tryAddingSliderButton = "TryAdventureButtonAddition";
inline constexpr const char* destroySliderButton = "DestroyAdventureButton";
inline constexpr const char* defaultKnobs =
    R"({ "en": true, "rewards": [{"in_rew_mul": "0.00002","in_b_rew_mul": "0.05",)"
    R"("b_rew_inc": "0.05"}], "unlk_lvl": 13})";
}  // namespace AdventureModeConsts

class AdventureModeManager : public SceneSingleton<AdventureModeManager>, public IFeature {
 public:
  static void Describe(ClassTable<AdventureModeManager>& t);
  static constexpr const char* kMachineScene = "Generic_Game";

  // --- for everybody
  static bool IsUnlocked();
  static AdventureModeManager* IfUnlocked();
  static bool FeatureEnabled();
  static bool MachineRunning();  // one that was entered from the map
  static int CurrentChallengeId();
  static Decimal TotalAdventureFreeCredits();
  bool IsAvailable() const override;

  // --- the journey
  const std::vector<AdventureChallengeDefinition>& Challenges() const {
    return myChallengeSet.challenges;
  }
  AdventureChallenge* currentChallenge() { return current_ ? &*current_ : nullptr; }  // or all done
  const AdventureMathTable& MathTypeDataTable();
  void SetChallengeLevel(int level, bool saveLater = false);
  bool ApplyCurrentChallengeEcon(int challengeId);
  void CollectReward();  // of a complete challenge; the next one is then current
  bool IsAdventureChallengeFinalLevel() const;
  bool AllChallengesCompleted() const;
  void MarkAdventureChallengesCompleteStatus();

  // --- its machine
  void LoadChallengeMachine(const std::string& machine);
  void UnloadChallengeMachine();
  bool EnabledForLevel(std::string_view machine) const { return adventureModeMachine == machine; }
  Decimal GetProgression(std::string_view machine) const;  // 0 to 1
  void UpdateChallengeProgession(std::string_view machine, const Decimal& amount);
  std::string LastPlayedMachineInfo() const;  // "7 Knight": the challenge and the machine
  void SetLastPlayedMachine(const std::string& machine);

  // --- the lobby
  int getUnlockLevel() const { return unlockLevel; }
  bool IsAdventureModeLocked() const;
  bool IsAdventureMachine(const std::string& machine);
  bool IsMachineLocked(const std::string& machine);
  bool IsAdventueUpdatedNewLevels() const;
  void UpdateTotalChallengeCount();
  void TryAdventureButtonAddition(Ref<Object> row);
  void DestroyAdventureButton();

  // --- scenes
  void OpenMapScene(const std::string& fromScene = {});
  void LoadMapScene();
  void BackToLobby();
  void LoadLobby();

  // Above 0 when `a` is the newer one, or when they can't be compared.
  static int CompareVersions(const std::string& a, const std::string& b);
  static bool ShouldDoVersionUpgrade();

  // --- for the staff
  void CompleteCurrentChallenge();
  void AddLevelToChallengeSet();
  void ResetChallengeSet();
  std::string GetMathTypeDebugString() const;

  void InitSceneSingleton() override;

 private:
  int Count() const { return static_cast<int>(Challenges().size()); }
  void OnDataReady();
  void OnSceneLoaded();
  void ReadKnobs();
  void LoadData();
  void SaveData();
  void FollowThePlayer();
  void BuildMachineUnlockList();

  AdventureChallengeSet myChallengeSet;
  AdventureMathTable mathTypeDataTable;
  std::vector<float> goals, rewards;  // of each challenge
  std::optional<AdventureChallenge> current_;
  std::optional<std::string> adventureModeMachine;
  std::map<std::string, int> machineUnlockLevels;  // -1: open from the start
  Ref<Object> adventureMachineButtonInstance;
  bool hasInit = false, featureEnabled = false;
  bool lastPlayed = false;  // no ordinary machine was played since
  int unlockLevel = 13;
  int hackAddLevelCount = 0;
};
