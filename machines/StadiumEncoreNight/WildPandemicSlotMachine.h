#pragma once
// Stadium Encore Night. When the reels have stopped, each wild picks one of the line symbols that
// show and turns all of them wild. Outcome control judges the grid as it was drawn.
#include <vector>

#include "game/engine/machine/SlotMachine.h"

class WildPandemicSlotMachine : public SlotMachine {
 public:
  struct Spread {
    Symbol symbol;
    CellSet cells;  // that showed it
  };
  CellSet wildsLanded;
  std::vector<Spread> symbolsToWilds;  // in the order in which they were picked

  void AddMinigameScatter() override {}
  void AddFreespinScatter() override;

 private:
  void PrepMachine() override;
  void TallyMinigameFeature() override;
  void ActuateResults() override;
  void LogSample() override;

  CellSet CellsShowing(Symbol symbol) const;
  void SpreadWilds();

  RandomSet candidates_;  // indexes of lineSymbols
};
