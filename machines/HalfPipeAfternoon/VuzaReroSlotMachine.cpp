/*
 * Draws a stop for each of the two wheels on every tally and, when enough free spin symbols
 * landed, pays each reel that holds one from the wedge facing it. The tally settles the stops and
 * the reels that take part; ActuateResults then adds up the money before the base class runs. The
 * payout and the screen both read the wedges through WedgeAt, so what is shown and what is paid
 * agree.
 */
#include "machines/HalfPipeAfternoon/VuzaReroSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(VuzaRero, VuzaReroSlotMachine)

void VuzaReroSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  for (const Json& wedge : data().Table("wheel").Items()) wheelData[0].push_back(wedge.AsInt());
  for (const Json& wedge : data().Table("upgrade").Items()) wheelData[1].push_back(wedge.AsInt());
}

int VuzaReroSlotMachine::wheelLength(int wheelnum) const {
  return static_cast<int>(wheelData[std::clamp(wheelnum, 0, 1)].size());
}

int VuzaReroSlotMachine::WedgeAt(int wheelnum, int offset) const {
  const int length = wheelLength(wheelnum);
  // The added length lifts a negative offset back into range, as % keeps the sign of its left
  // side: with 20 wedges, stop 0 and offset -1 give (0 - 1 + 20) % 20 = 19. The wheel must not be
  // empty.
  return (wheelStop[std::clamp(wheelnum, 0, 1)] + offset % length + length) % length;
}

Decimal VuzaReroSlotMachine::wheelResults(int wheelnum, int offset) const {
  return PlayPriceForBetLevel(spinBetLevel) *
         wheelData[std::clamp(wheelnum, 0, 1)][WedgeAt(wheelnum, offset)];
}

bool VuzaReroSlotMachine::IsUpgraded(int reel) const {
  return featureActiveReels[reel] && wheelData[0][WedgeAt(0, reel)] == 0;
}

void VuzaReroSlotMachine::TallyFreespinFeature() {
  featureActiveReels = {};
  for (int wheel : {0, 1}) wheelStop[wheel] = RandomSet::singleInRange(0, wheelLength(wheel) - 1);
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = numFreespinSymbols >= freespinSymbolsToTrigger;
  if (!freespinFeatureTriggered) return;
  MarkScatters(SYMBOL_FREESPIN);
  for (int reel = 0; reel < numberOfReels; ++reel) {
    featureActiveReels[reel] = HasSymbolInReel(SYMBOL_FREESPIN, reel);
  }
  anyFeatureHit = true;
}

// Only now, so that outcome control never sees what the wheels give.
void VuzaReroSlotMachine::ActuateResults() {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (!featureActiveReels[reel]) continue;
    const bool isUpgraded = IsUpgraded(reel);
    // An upgraded reel faces 0 on the first wheel, so its coins come from the second at the same
    // offset.
    const Decimal won = wheelResults(isUpgraded ? 1 : 0, reel);
    freespinHitCreditValue += won;
    if (sampling) sample.Count(isUpgraded ? "upgraded wheel" : "wheel", won);
  }
  SlotMachine::ActuateResults();
}

void VuzaReroSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, {},
                [](int, int found) { return 2.0f * static_cast<float>(found); });
  // On these the feature can always still begin.
  for (int reel = 1; reel <= numberOfReels - freespinSymbolsToTrigger; ++reel) {
    // With five reels and a trigger of three these are reels 1 and 2.
    reelSpinModifiers[reel].effect = ReelSpinEffect::FEATURE;
    reelSpinModifiers[reel].effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
  }
}

void VuzaReroSlotMachine::AddFreespinScatter() {
  RandomSet reels;
  reels.addIntRange(0, numberOfReels - 1);
  PlantSymbols(SYMBOL_FREESPIN, freespinSymbolsToTrigger, reels.stream(numberOfReels));
}
