#pragma once
// The catalogue of machines: which exist, which the lobby lists, which one is played, and the way
// into it. There is one from its first use to the end of the process.
//
//   LevelManager::CurrentLevel()                          the machine that is played, or was last
//   LevelManager::Instance()->SetCurrentLevel(level, true);   sets up engine and art for another
//   LevelManager::Instance()->StartTransitionToLevel();       and goes there
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/lobby/catalogue/LevelDefinition.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class LevelManager : public Component {
 public:
  static void Describe(ClassTable<LevelManager>& t);
  static LevelManager* Instance();
  void OnCreated() override;
  void OnStart() override;

  // --- the lists. Each change of the scene empties them, so that they follow the clock.
  using Levels = std::vector<LevelDefinition*>;
  void RebuildLevelsList();
  void ClearCachedLevels();
  const Levels& VisibleLevels();  // what the lobby lists, in its order
  // For looking up, and alphabetical: to find the first of a kind, walk VisibleLevels.
  const std::map<std::string, LevelDefinition*, std::less<>>& EasyMachines();
  const std::map<std::string, int, std::less<>>& MachinesToDownload();  // and their versions
  const Levels& AllMachines() const { return allMachines_; }
  int allLevelsCount() { return static_cast<int>(VisibleLevels().size()); }
  // Of the listed ones, until the lists are next emptied.
  void AddLevelToArray(LevelDefinition* level);
  void SetLevelDefinition(LevelDefinition* level);  // in place of the one of its name
  void PrintOutAllLevels();
  // Machine types whose art isn't built in for any machine, and the others.
  static std::vector<MachineType> GetRemoteSlotsMachineType(const LevelManager* catalogue);
  static std::vector<MachineType> GetBuildinSlotsMachineType(const LevelManager* catalogue);
  static inline std::vector<MachineType> RemoteMachineTypes;
  static inline Signal<> onRebuildLevelList;
  // What the catalogue was written with; read from machines at first use.
  static inline Levels cachedLevels;

  // --- by name
  LevelDefinition* GetLevelDefinition(std::string_view name);  // else the first one
  static LevelDefinition* getLevelDefinition(std::string_view name,
                                             bool warn = false);  // else none
  int GetLevelIndex(std::string_view name);                       // else 0
  static LevelDefinition* FindLevelDefInArray(std::string_view name, const Levels& levels);
  static bool ContainsLevel(std::string_view name);
  int IndexOfMachineWithName(std::string_view name) const;  // else -1

  // --- who may play what
  static bool IsMachineTrulyAvailable(const LevelDefinition* level);  // its art is here, too
  static bool IsMachineTrulyAvailable(std::string_view name);
  static bool IsArtHere(const LevelDefinition& level);  // built in, or downloaded
  Levels GetTruelyAvailableMachines();
  int CountUnlockedNonSpecialMachines();
  static bool StillHaveLockedMachinesByLevel();
  static bool StillHaveVipLockedMachines();
  static std::string GetRandomVipLockedMachineName();
  static bool IsVipLocked(const LevelDefinition& level, bool ignoreLTOs = false);
  static bool isMachineComingsoon(const LevelDefinition* level);
  static bool isMachineNew(const LevelDefinition* level);
  static bool isMachineExpired(const LevelDefinition* level);
  static std::string getNewlyUnlockedMachine(int playerLevel);
  static std::string getNextToBeUnlockedMachine(int playerLevel);
  static int NewMachineDays();
  static Colour getMachineColor(std::string_view name);
  static Colour getMachineColor(int index);  // during free spins; by its place in the lobby
  static constexpr int DaysBeforeReleaseIsShown = 2;
  static DateTime lastLevelPlayedDate();

  // --- the machine that is played
  static LevelDefinition* CurrentLevel();  // the last one played until another is set
  static std::string currentLevelName();
  static std::string currentmachineTypeName();
  static std::string GetMachineOrZovozidAruzideModeName();
  static inline LevelDefinition* LastLevel = nullptr;  // that the player chose
  static inline std::string previousLevelPlayed;       // left by the way back to the lobby
  static inline bool wasNewMachineBonus = false;  // the first spins of a new machine are lucky ones
  // False while a transition runs.
  bool SetCurrentLevel(LevelDefinition* level, bool setLastLevel);
  bool SetCurrentLevel(std::string_view name, bool setLastLevel);
  void SaveLastPlayedLevel();
  LevelDefinition* LoadLastPlayedLevel();

  // --- the way in
  // TransitionUI shows it. The delay leaves a screen the time to make room.
  void StartTransitionToLevel(float delay = 0.33f);
  void LoadLevelDelayed();
  void LoadLastLevelImmediately();  // without a curtain
  bool transitionStarted = false;
  std::string sceneToLoad = "Generic_Game";
  int DLC_Version = 2;  // of the content that is downloaded
  int newMachineDays = 14;

 private:
  static inline LevelDefinition* currentLevel_ = nullptr;

  Levels levels_, allMachines_;
  std::map<std::string, LevelDefinition*, std::less<>> easyMachines_;
  std::map<std::string, int, std::less<>> machinesToDownload_;
};
