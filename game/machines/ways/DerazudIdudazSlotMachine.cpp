#include "game/machines/ways/DerazudIdudazSlotMachine.h"

#include <algorithm>

#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(DerazudIdudaz, DerazudIdudazSlotMachine)
REGISTER_MACHINE(DerazudIdudaz2, DerazudIdudaz2SlotMachine)

FILL_SLOTS { StaffGrid::Add("mysteryCells", &DerazudIdudazSlotMachine::mysteryCells); }

PerReel<Symbol> DerazudIdudazSlotMachine::Unpack(int roll) {
  static constexpr std::array<Symbol, 12> mysterySymbolTable = {
      Symbol(), "01", "02", "03", "04", "05", "06", "07", "08", "09", "10", "wi"};
  PerReel<Symbol> symbols;
  symbols.fill(mysterySymbolTable.at(roll & 15));
  symbols[roll >> 4 & 7] = mysterySymbolTable.at(roll >> 7);
  return symbols;
}

void DerazudIdudazSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  const auto shared = MachineData::Load("DerazudIdudaz");  // both machines roll alike
  mysterySymbolRoller = shared->Weights("mystery");
  mysterySymbolFreespinRoller = shared->Weights("freeSpinMystery");
}

void DerazudIdudazSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  const bool isFree = spinType == SpinType::FREESPIN;
  mysterySymbols = Unpack((isFree ? mysterySymbolFreespinRoller : mysterySymbolRoller).roll());
}

void DerazudIdudazSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) FillReel(reel, DrawStop(reel, debugResults));
  mysteryCells = Reveal(slotResults, mysterySymbols);
  CountSymbols();
}

CellSet DerazudIdudazSlotMachine::Reveal(SymbolGrid& grid, const PerReel<Symbol>& symbols) const {
  CellSet cells;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (grid[reel][row] != SYMBOL_MYSTERY) continue;
      grid[reel][row] = symbols[reel];
      cells.Add(reel, row);
    }
  }
  return cells;
}

// What is planted over a mystery lands as itself.
void DerazudIdudazSlotMachine::SetSymbol(int reel, int row, Symbol symbol) {
  SlotMachine::SetSymbol(reel, row, symbol);
  if (slotResults[reel][row] != mysterySymbols[reel]) mysteryCells.Remove(reel, row);
}

Symbol DerazudIdudazSlotMachine::GetSymbol(int reel, int row) const {
  if (row >= 0 && row < numberOfRows) return slotResults[reel][row];
  return DerazudIdudazSlotMachine::GetBlurSymbol(reel, stops[reel] + row);  // never face down
}

Symbol DerazudIdudazSlotMachine::GetBlurSymbol(int reel, int row) const {
  const Symbol symbol = SlotMachine::GetBlurSymbol(reel, row);
  return symbol == SYMBOL_MYSTERY ? mysterySymbols[reel] : symbol;
}

int DerazudIdudazSlotMachine::OpponentLinePays(SymbolGrid grid) {
  Reveal(grid, Unpack(mysterySymbolRoller.roll()));
  int pays = 0;
  for (int i = 0; i < std::min(spinLineLevel, numberOfLines()); ++i) {
    pays += ReadLine(grid, lineStrings[i], payoutData, lineRules).pay;
  }
  return pays;
}

// --- face down

void DerazudIdudaz2SlotMachine::PrepMachine() {
  DerazudIdudazSlotMachine::PrepMachine();
  mysterySymbolsFlipped = false;
}

void DerazudIdudaz2SlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  mysterySymbolsFlipped = true;
}

bool DerazudIdudaz2SlotMachine::IsFaceDown(int reel, int row) const {
  return !mysterySymbolsFlipped && row >= 0 && row < numberOfRows && mysteryCells.Has(reel, row);
}

Symbol DerazudIdudaz2SlotMachine::GetSymbol(int reel, int row) const {
  return IsFaceDown(reel, row) ? SYMBOL_MYSTERY : DerazudIdudazSlotMachine::GetSymbol(reel, row);
}

Symbol DerazudIdudaz2SlotMachine::GetBlurSymbol(int reel, int row) const {
  return IsFaceDown(reel, row) ? SYMBOL_MYSTERY
                               : DerazudIdudazSlotMachine::GetBlurSymbol(reel, row);
}
