#include "machines/MysteryParcelDepot/DorerodaruSlotMachine.h"

#include <algorithm>

#include "game/engine/machine/StaffGrid.h"
#include "game/machines/MachineValueSlots.h"

REGISTER_MACHINE(Dorerodaru, DorerodaruSlotMachine)

FILL_SLOTS { StaffGrid::Add("flippingSymbols", &DorerodaruSlotMachine::flippingSymbols); }

FILL_SLOTS {
  MachineValueSlots::featurePayoutData = [](const MachineFront& machine) -> const PayTable* {
    const auto* depot = dynamic_cast<const DorerodaruSlotMachine*>(&machine);
    return depot ? &depot->featurePayoutData : nullptr;
  };
}

void DorerodaruSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  featurePayoutData.firstCount = 1;
  for (const auto& [symbol, row] : data().Table("flipPays").Entries()) {
    std::vector<int> pays;
    for (const Json& pay : row.Items()) pays.push_back(pay.AsInt());
    featurePayoutData.Set(symbol, std::move(pays));
  }
}

void DorerodaruSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  selectedFeatureSymbol = {};
  numFeatureSymbols = 0;
  flippingSymbols.Clear();
  if (spinType != SpinType::FREESPIN) return;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (symbolsLocked.Has(reel, row)) slotResults[reel][row] = SYMBOL_MINIGAME;
    }
  }
}

// The boxes open when the reels stand, so outcome control sees neither a feature nor an amount.
void DorerodaruSlotMachine::TallyMinigameFeature() {
  minigameHitCreditValue = minigameCreditValue = 0;
  minigameFeatureTriggered = numMinigameSymbols >= minigameSymbolsToTrigger;
  selectedFeatureSymbol = minigameFeatureTriggered ? RandomLineSymbol() : Symbol();
  if (minigameFeatureTriggered) MarkScatters(SYMBOL_MINIGAME);
}

void DorerodaruSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 6.f * static_cast<float>(reel - 1); });
}

void DorerodaruSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (minigameFeatureTriggered) Flip();
  if (spinType == SpinType::FREESPIN && NextToken() != SpinType::FREESPIN) UnlockSymbols();
}

void DorerodaruSlotMachine::Flip() {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] != SYMBOL_MINIGAME) continue;
      SetSymbol(reel, row, selectedFeatureSymbol);
      flippingSymbols.Add(reel, row);
    }
  }
  if (spinType == SpinType::FREESPIN || freespinFeatureTriggered) symbolsLocked |= flippingSymbols;
  MarkScatters(selectedFeatureSymbol);
  numFeatureSymbols = std::min(GetResultsSymbolCount(selectedFeatureSymbol), kMostCounted);
  minigameHitCreditValue = spinBetLevel * scatterPayoutMult() *
                           featurePayoutData.Pay(selectedFeatureSymbol, numFeatureSymbols);
  TallyLines();
}

// Two of the upper three rows of the middle reels.
void DorerodaruSlotMachine::AddMinigameScatter() {
  RandomSet cells;
  cells.addIntRange(0, 8);
  for (int cell : cells.stream(2)) {
    const int reel = cell / 3 + 1, row = cell % 3;
    if (!symbolsLocked.Has(reel, row)) SetSymbol(reel, row, SYMBOL_MINIGAME);
  }
}
