#include "machines/StadiumEncoreNight/WildPandemicSlotMachine.h"

#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(WildPandemic, WildPandemicSlotMachine)

FILL_SLOTS { StaffGrid::Add("wildsLanded", &WildPandemicSlotMachine::wildsLanded); }

CellSet WildPandemicSlotMachine::CellsShowing(Symbol symbol) const {
  CellSet cells;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] == symbol) cells.Add(reel, row);
    }
  }
  return cells;
}

void WildPandemicSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  symbolsToWilds.clear();
}

void WildPandemicSlotMachine::TallyMinigameFeature() {
  wildsLanded = CellsShowing(SYMBOL_WILD);
  minigameFeatureTriggered = wildsLanded.Any();
  excitedSymbols |= wildsLanded;
}

void WildPandemicSlotMachine::ActuateResults() {
  if (minigameFeatureTriggered) {
    SpreadWilds();
    TallyLines();
  }
  SlotMachine::ActuateResults();
}

void WildPandemicSlotMachine::SpreadWilds() {
  candidates_.clear();
  candidates_.addIntRange(0, static_cast<int>(lineSymbols.size()) - 1);
  while (std::ssize(symbolsToWilds) < wildsLanded.Count() && candidates_.count() > 0) {
    const Symbol symbol = lineSymbols[candidates_.roll()];
    const CellSet cells = CellsShowing(symbol);
    if (!cells.Any()) continue;
    symbolsToWilds.push_back({symbol, cells});
    for (int reel = 0; reel < numberOfReels; ++reel) {
      for (int row = 0; row < numberOfRows; ++row) {
        if (cells.Has(reel, row)) SetSymbol(reel, row, SYMBOL_WILD);
      }
    }
  }
}

void WildPandemicSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::NORMAL) PlantSymbols(SYMBOL_FREESPIN, numberOfReels, {0, 1, 2});
}

void WildPandemicSlotMachine::LogSample() {
  SlotMachine::LogSample();
  constexpr std::string_view kNames[2][2] = {{"MG no wilds", "MG yes wilds"},
                                             {"FG no wilds", "FG yes wilds"}};
  sample.Count(kNames[spinType == SpinType::FREESPIN][wildsLanded.Any()], finalCreditPayout);
}
