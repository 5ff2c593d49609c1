#include "machines/GildedPaddyBuffalo/RerivoDavudovSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(RerivoDavudov, RerivoDavudovSlotMachine)

void RerivoDavudovSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  LoadEnhanced(data().Table("enhancedSpins"));
}

void RerivoDavudovSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  if (isEnhanced) currentReelData = kEnhancedStrips;
}

// Only here are the golden ones buffaloes: they raise no suspense.
void RerivoDavudovSlotMachine::TallyWays() {
  if (numScatterSymbols == 0) return SlotMachine::TallyWays();
  const SymbolGrid shown = slotResults;
  for (auto& reel : slotResults) std::ranges::replace(reel, SYMBOL_GOLDEN, SYMBOL_BUFFALO);
  SlotMachine::TallyWays();
  slotResults = shown;
}

void RerivoDavudovSlotMachine::TallyFreespinFeature() {
  SlotMachine::TallyFreespinFeature();
  if (spinType != SpinType::FREESPIN || numFreespinSymbols != kSymbolsForFewMore) return;
  freespinsGained = kFewMoreSpins;
  MarkScatters(SYMBOL_FREESPIN);
}

void RerivoDavudovSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, {},
                [](int, int found) { return 3.0f * static_cast<float>(found); });
}

void RerivoDavudovSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  if (isEnhanced) SaveEnhanced();
}

void RerivoDavudovSlotMachine::InsertSessionData(Json& summary) const {
  summary.Set("Vezeda Dizarev Activate", hasSoldEnhancedSpins);
}

void RerivoDavudovSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::FREESPIN) return;
  PlantSymbols(SYMBOL_FREESPIN, numberOfReels, data().freeSpins.reels);
}

void RerivoDavudovSlotMachine::AddFeature3() {
  if (spinType != SpinType::FREESPIN) return;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (reel < kSymbolsForFewMore || RandomSet::singleInRange(0, 1) == 0) {
      PlantSymbols(SYMBOL_FREESPIN, numberOfReels, {reel});
    }
  }
}
