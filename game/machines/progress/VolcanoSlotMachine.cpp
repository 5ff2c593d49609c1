#include "game/machines/progress/VolcanoSlotMachine.h"

#include "core/Text.h"
#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(Volcano, VolcanoSlotMachine)
REGISTER_MACHINE(VolcanoV2, VolcanoV2SlotMachine)

FILL_SLOTS {
  using M = VolcanoSlotMachine;
  StaffGrid::Add("symbolStickers", &M::symbolStickers);
  StaffGrid::Add("wildSymbols", &M::wildSymbols);
}

void VolcanoSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  triggerHitrate_ = data().Table("VOLCANO_TRIGGER_HITRATE").AsInt();
  volcanoEruptSpinsRoller = data().Weights("volcanoEruptSpinsRoller");
  volcanoEruptWildsRoller = data().Weights("volcanoEruptWildsRoller");
  volcanoFreespinEruptWildsRoller = data().Weights("volcanoFreespinEruptWildsRoller");
}

void VolcanoSlotMachine::InitSymbols() {
  SlotMachine::InitSymbols();
  allSymbols.push_back(SYMBOL_WILD);  // it is on no strip
}

bool VolcanoSlotMachine::volcanoFeatureActive() const {
  return volcanoFeatureDuration > 0 || spinType == SpinType::FREESPIN ||
         NextToken() == SpinType::FREESPIN;
}

void VolcanoSlotMachine::OneTimeSpinPrep() {
  if (spinBetLevel * spinLineLevel > volcanoFeatureTrigBet) volcanoFeatureDuration = 0;
}

void VolcanoSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  RunVolcanoFeature();
  if (volcanoFeatureDuration > 0) currentReelData = data().freeSpinStrips;
}

void VolcanoSlotMachine::RunVolcanoFeature() {
  symbolStickers.Clear();
  minigameFeatureTriggered = false;
  if (volcanoFeatureDuration > 0 || spinType != SpinType::NORMAL) return;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (RandomSet::singleInRange(0, 99) >= VOLCANO_STICKER_CHANCE) continue;
    symbolStickers.Add(reel, RandomSet::singleInRange(0, numberOfRows - 1));
    minigameFeatureTriggered |= RandomSet::singleInRange(1, triggerHitrate_) == 1;
  }
  minigameFeatureTriggered |= host().Debug().debugForceMinigame;
  if (!minigameFeatureTriggered) return;
  volcanoFeatureDuration = volcanoEruptSpinsRoller.roll();
  volcanoFeatureTrigBet = spinBetLevel * spinLineLevel;
}

void VolcanoSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  SlotMachine::SetSlotResults(debugResults);
  RunVolcanoFeature2();
}

void VolcanoSlotMachine::RunVolcanoFeature2() {
  wildSymbols.Clear();
  if (!volcanoFeatureActive()) return;
  const int wilds = spinType == SpinType::FREESPIN ? volcanoFreespinEruptWildsRoller.roll()
                                                   : volcanoEruptWildsRoller.roll();
  while (wildSymbols.Count() < wilds) AddRandomCell(wildSymbols);
}

void VolcanoSlotMachine::AddRandomCell(CellSet& cells) const {
  const int reel = RandomSet::singleInRange(0, numberOfReels - 1);
  cells.Add(reel, RandomSet::singleInRange(0, numberOfRows - 1));
}

// A jackpot is shown with all its symbols: no wild lands on one of them.
void VolcanoSlotMachine::RunJackpotSystem() {
  SlotMachine::RunJackpotSystem();
  if (!jackpotHit) return;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      const Symbol symbol = slotResults[reel][row];
      if (symbol == SYMBOL_JACKPOT_STD || symbol == GetJackpotSymbol(true)) {
        wildSymbols.Remove(reel, row);
      }
    }
  }
}

void VolcanoSlotMachine::SetNearHit() {
  if (spinType == SpinType::FREESPIN) return;
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int, int found) { return 5.0f * static_cast<float>(found); });
}

void VolcanoSlotMachine::ActuateResults() {
  SetWildSymbols();
  TallyLines();
  SlotMachine::ActuateResults();
}

void VolcanoSlotMachine::SetWildSymbols() {
  if (spinType != SpinType::FREESPIN && volcanoFeatureDuration > 0) --volcanoFeatureDuration;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (wildSymbols.Has(reel, row)) SetSymbol(reel, row, SYMBOL_WILD);
    }
  }
}

void VolcanoSlotMachine::AddMinigameScatter() {
  if (minigameFeatureTriggered) AddRandomCell(symbolStickers);
}

void VolcanoSlotMachine::AddFeature3() {
  if (!volcanoFeatureActive()) AddRandomCell(symbolStickers);
}

void VolcanoSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (spinType != SpinType::NORMAL || numWildSymbols == 0) return;
  sample.Count("wild feature", finalCreditPayout);
  sample.Count(Str(numWildSymbols, " wilds"), finalCreditPayout);
}
