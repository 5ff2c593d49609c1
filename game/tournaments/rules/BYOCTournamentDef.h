#pragma once
// A template of tournaments as the server sends it: a list of the fields below in their order,
// which may end early.
//
//   ["Dragon Cup", 600, 0, ["Knight", "Stacked"], "20000000"]
//
// Its tournaments follow each other back to back, on a grid that begins anew each day.
#include <optional>

#include "game/tournaments/rules/BYOCTournament.h"

struct BYOCTournamentDef {
  static std::optional<BYOCTournamentDef> loadDefObject(const Json& defobj);  // none if malformed

  TournamentRef createTourney() const;
  void updateTourney(BYOCTournament& tourney) const;  // if it has this name

  std::string name = "Tournament";
  int durationSeconds = 3600;
  int cycleStartOffset = 0;  // minutes after local midnight
  std::vector<std::string> machineList;
  Decimal initialPrize;
  int initialBotCountLow = 20, initialBotCountHigh = 30;
  Decimal botPlayRate = 5, botDropOutChance = 0.1_d, newBotCreateRate = 5;
  int newBotCreateBaseLow = 1, newBotCreateBaseHigh = 3, newBotCreateRange = 2;
  Decimal betContribution = 0.001_d, maxContribFactor = 0.1_d;
  std::vector<BYOCTournament::Difficulty> difficulties;  // from level 1 on; never empty
};
