#include "machines/PotionStrengthDial/VolatilitySliderSlotMachine.h"

#include <algorithm>

#include "core/Text.h"
#include "game/engine/machine/SamplersChoice.h"
#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(VolatilitySlider, VolatilitySliderSlotMachine)

FILL_SLOTS { StaffGrid::Add("flippingSymbols", &VolatilitySliderSlotMachine::flippingSymbols); }

void VolatilitySliderSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  stackRollerMain = data().Weights("stackRollerMain");
  stackRollerFree = data().Weights("stackRollerFree");
  for (const Json& code : data().Table("stackRollSymbols").Items()) {
    stackRollSymbols.push_back(Symbol::Parse(code.AsText()));
  }
}

void VolatilitySliderSlotMachine::SetVolatilityLevel(int level) {
  volatilitySetpoint_ = std::clamp(level, 0, kLevels - 1);
}

void VolatilitySliderSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  magicSymbolsFlipped = false;
  const bool isFree = spinType == SpinType::FREESPIN;
  currentMagicSymbol = stackRollSymbols[(isFree ? stackRollerFree : stackRollerMain).roll()];
  if (sampling && spinType == SpinType::NORMAL) {
    currentReelData = SamplersChoice::Of(kLevels);
  } else if (!isFree) {
    currentReelData = volatilitySetpoint_;
  }
}

void VolatilitySliderSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  SlotMachine::SetSlotResults(debugResults);
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      Symbol& cell = slotResults[reel][row];
      flippingSymbols.Set(reel, row, cell == SYMBOL_MAGIC);
      if (cell == SYMBOL_MAGIC) cell = currentMagicSymbol;
    }
  }
}

// What is planted over a magic symbol lands as itself.
void VolatilitySliderSlotMachine::SetSymbol(int reel, int row, Symbol symbol) {
  SlotMachine::SetSymbol(reel, row, symbol);
  if (slotResults[reel][row] != currentMagicSymbol) flippingSymbols.Remove(reel, row);
}

void VolatilitySliderSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  magicSymbolsFlipped = true;
}

Symbol VolatilitySliderSlotMachine::GetSymbol(int reel, int row) const {
  const bool isVeiled =
      !magicSymbolsFlipped && row >= 0 && row < numberOfRows && flippingSymbols.Has(reel, row);
  return isVeiled ? SYMBOL_MAGIC : SlotMachine::GetSymbol(reel, row);
}

Symbol VolatilitySliderSlotMachine::GetBlurSymbol(int reel, int row) const {
  const Symbol symbol = SlotMachine::GetBlurSymbol(reel, row);
  return magicSymbolsFlipped && symbol == SYMBOL_MAGIC ? currentMagicSymbol : symbol;
}

void VolatilitySliderSlotMachine::LogSample() {
  SlotMachine::LogSample();
  const std::string set = spinType == SpinType::FREESPIN ? "FG" : Str("MG ", currentReelData);
  sample.Count(set, finalCreditPayout);
  sample.Count(Str(set, " ", currentMagicSymbol), finalCreditPayout);
}
