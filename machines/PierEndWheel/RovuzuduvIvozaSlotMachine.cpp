#include "machines/PierEndWheel/RovuzuduvIvozaSlotMachine.h"

#include "core/Text.h"
#include "game/machines/BeginnersHits.h"

REGISTER_MACHINE(RovuzuduvIvoza, RovuzuduvIvozaSlotMachine)

void RovuzuduvIvozaSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  for (int reel = 1; reel <= numberOfReels; ++reel) {
    reelsWeights.push_back(data().Weights(Str("reel", reel)));
  }
  wheelRoller = data().Weights("wheel");
  for (const Json& value : data().Table("wheel").Items()) wheelValues.push_back(value.AsInt());
}

std::vector<Decimal> RovuzuduvIvozaSlotMachine::WheelPrizes() const {
  std::vector<Decimal> prizes;
  for (int value : wheelValues) prizes.push_back(wheelValueMult * value);
  return prizes;
}

void RovuzuduvIvozaSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults, &reelsWeights[reel]));
  }
  CountSymbols();
}

void RovuzuduvIvozaSlotMachine::TallyMinigameFeature() {
  minigameFeatureTriggered = false;  // until the draw stands
  minigameHitCreditValue = minigameCreditValue = 0;
  wheelMinigameHit = numMinigameSymbols >= minigameSymbolsToTrigger;
  if (!wheelMinigameHit) return;

  wheelValueMult = spinBetLevel * scatterPayoutMult();
  minigameHitCreditValue = wheelValueMult * wheelValues[wheelRoller.roll()];
  anyFeatureHit = true;
  MarkScatters(SYMBOL_MINIGAME);
  const int reel = numberOfReels - 1;
  for (int row = 0; row < numberOfRows; ++row) {
    if (slotResults[reel][row] != SYMBOL_MINIGAME) continue;
    excitedSymbols.Add(reel, row);
    wheelRow = row;
  }
}

void RovuzuduvIvozaSlotMachine::SetFinalPayout() {
  minigameFeatureTriggered = wheelMinigameHit;
  SlotMachine::SetFinalPayout();
}

SpinControl RovuzuduvIvozaSlotMachine::runFTUX() { return DesireBeginnersHit(*this, bias_); }
