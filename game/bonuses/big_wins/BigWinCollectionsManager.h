#pragma once
// The player's best big win on every machine, and what it has earned there: each machine has six
// thresholds, three stars (levels 0 to 2) and three diamonds (3 to 5). They are sized once, by the
// store's smallest package, and stored with the wins.
//
//   int level = BigWinCollectionsManager::GetCollectionLevel("Knight");   -1: nothing yet
#include <map>
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "game/app/singletons/SceneSingleton.h"

class BigWinCollectionsManager : public SceneSingleton<BigWinCollectionsManager> {
 public:
  static void Describe(ClassTable<BigWinCollectionsManager>&) {}
  static constexpr const char* BWC_BigWins_KEY = "PREFS_BigWinCollectionsData_KEY";
  static constexpr const char* BWC_Thresholds_KEY = "PREFS_BigWinCollectionsGeneratedData_KEY";
  static constexpr const char* BWC_CONVERTED = "BWC_Conv_v3";  // the wins are on today's scale
  static constexpr int kStars = 3, kLevels = 6;
  using Thresholds = std::vector<Decimal>;

  static inline std::map<std::string, Decimal> machineNameToCollectedNumber;
  static inline std::string lastMachineName;  // whose collection the displays show

  static Decimal getLastSavedBigWin(const std::string& machine);
  static int GetCollectionLevel(const std::string& machine);
  static int getClosestLevelFromAmount(const std::string& machine, const Decimal& amount);
  static const Thresholds& getValuesForMachine(const std::string& machine);
  static std::string getPrettyNameForMachine(const std::string& machine);
  static Thresholds CalculateValues(Decimal basePrize, std::size_t multiplierIndex);

  void OnSaveBigWin(const std::string& machine, const Decimal& win);
  void OnShowBigWinCollectionInfo(const std::string& machine);
  void reloadData();

  void InitSceneSingleton() override;
  void OnDestroyed() override;

 private:
  static void CreateFreshData();  // for the machines that have no thresholds yet
  static void LoadCurrentData();
  static void LoadBigWins(const Decimal& multiplier);
  void SaveCurrentData() const;

  static inline std::map<std::string, Thresholds> nameToData;
  bool loaded = false;
};
