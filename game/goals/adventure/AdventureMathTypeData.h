#pragma once
// What a type of machine gives in an average spin, so that goals can take equally long on all of
// them. Measured by tests/tools/AdventureMain.cpp, kept in assets/adventure/math.json.
#include <map>
#include <string_view>
#include <vector>

#include "core/Json.h"
#include "game/engine/machine/MachineTypeFwd.h"

struct AdventureMathTypeData {
  MachineType machineType = static_cast<MachineType>(30);
  float normalRTP = 0.95f, freeSpinRTP = 0.3f;
  float triggerFreeSpins = 0.043f;
  int freeSpinQty = 8;  // of one trigger
  float fiveOfAKindChance = 0.04f;
  float high6Chance = 0, high5Chance = 0, high4Chance = 0, high3Chance = 0, high2Chance = 0,
        high1Chance = 0, wildChance = 0, bonusChance = 0;

  float GetSymbolOccurrence(std::string_view symbol) const;
};

using AdventureMathTable = std::map<MachineType, AdventureMathTypeData>;

struct AdventureMathTypeDataSet {
  static AdventureMathTypeDataSet Load();
  Json ToJson() const;
  AdventureMathTable CreateMathTypeDataTable() const;

  std::vector<AdventureMathTypeData> mathTypeDataList;
};

// None, and an error, for a machine that the catalogue or the table lacks.
const AdventureMathTypeData* FindMathOfMachine(const AdventureMathTable& table,
                                               std::string_view machine);
