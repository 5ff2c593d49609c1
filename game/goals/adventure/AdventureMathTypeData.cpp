/*
 * Loads and saves the measured figures of each machine type, and finds those of a machine by its
 * name. Load yields a plain list, which CreateMathTypeDataTable turns into a table keyed by type;
 * FindMathOfMachine then goes from the name through the catalogue to the type and its entry.
 */
#include "game/goals/adventure/AdventureMathTypeData.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "runtime/Resources.h"

namespace {
using Figures = AdventureMathTypeData;
// Load and ToJson both walk this table, so a key is spelled once and a new float figure needs just
// a member and a row here. The type and freeSpinQty aren't floats and are handled apart.
constexpr std::pair<const char*, float Figures::*> kFigures[] = {
    {"normalRTP", &Figures::normalRTP},
    {"freeSpinRTP", &Figures::freeSpinRTP},
    {"triggerFreeSpins", &Figures::triggerFreeSpins},
    {"fiveOfAKindChance", &Figures::fiveOfAKindChance},
    {"high6Chance", &Figures::high6Chance},
    {"high5Chance", &Figures::high5Chance},
    {"high4Chance", &Figures::high4Chance},
    {"high3Chance", &Figures::high3Chance},
    {"high2Chance", &Figures::high2Chance},
    {"high1Chance", &Figures::high1Chance},
    {"wildChance", &Figures::wildChance},
    {"bonusChance", &Figures::bonusChance}};
}  // namespace

// An unknown code gives 0, the same as a symbol that never lands, so goal picking discards both.
float AdventureMathTypeData::GetSymbolOccurrence(std::string_view symbol) const {
  if (symbol == "10") return high1Chance;
  if (symbol == "09") return high2Chance;
  if (symbol == "08") return high3Chance;
  if (symbol == "07") return high4Chance;
  if (symbol == "wi") return wildChance;
  if (symbol == "bo") return bonusChance;
  return 0;
}

AdventureMathTypeDataSet AdventureMathTypeDataSet::Load() {
  AdventureMathTypeDataSet set;
  for (const Json& entry : Resources::ReadJson("adventure/math.json").Items()) {
    Figures& data = set.mathTypeDataList.emplace_back();
    // A type that can't be parsed keeps the struct's default, as do missing figures below.
    data.machineType =
        ParseEnum<MachineType>(entry["machineType"].AsText()).value_or(data.machineType);
    data.freeSpinQty = entry["freeSpinQty"].AsInt(data.freeSpinQty);
    for (auto [key, figure] : kFigures) data.*figure = entry[key].AsFloat(data.*figure);
  }
  return set;
}

Json AdventureMathTypeDataSet::ToJson() const {
  Json list = Json::MakeList();
  for (const Figures& data : mathTypeDataList) {
    Json entry = Json::MakeMap(
        {{"machineType", EnumName(data.machineType)}, {"freeSpinQty", data.freeSpinQty}});
    for (auto [key, figure] : kFigures) entry.Set(key, data.*figure);
    list.Add(std::move(entry));
  }
  return list;
}

AdventureMathTable AdventureMathTypeDataSet::CreateMathTypeDataTable() const {
  AdventureMathTable table;
  // If a type is listed twice, the later entry wins.
  for (const Figures& data : mathTypeDataList) table[data.machineType] = data;
  return table;
}

const AdventureMathTypeData* FindMathOfMachine(const AdventureMathTable& table,
                                               std::string_view machine) {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine);
  auto found = level ? table.find(level->machineType) : table.end();
  // Points into the caller's table, so it must not outlive that table. Machines of one type share
  // the entry.
  if (found != table.end()) return &found->second;
  Log::Error(Str("AdventureMode: no math figures for the machine \"", machine, "\""));
  return nullptr;
}
