#include "machines/ClimbingBeanCottage/RovavirUdivororSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(RovavirUdivoror, RovavirUdivororSlotMachine)

Symbol RovavirUdivororSlotMachine::GetSymbol(int reel, int row) const {
  const Symbol symbol = SlotMachine::GetSymbol(reel, row);
  return symbol == SYMBOL_SCATTER && (phase_ == kWildPhase || wasMaxPhase) ? SYMBOL_WILD : symbol;
}

// What is planted over a scatter must not inherit its lock.
void RovavirUdivororSlotMachine::SetSymbol(int reel, int row, Symbol symbol) {
  SlotMachine::SetSymbol(reel, row, symbol);
  if (slotResults[reel][row] != SYMBOL_SCATTER) symbolsLocked.Remove(reel, row);
}

void RovavirUdivororSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  phasedUp = phasedDown = wasMaxPhase = false;
}

// Bonus symbols count only on reels in a row from the first.
void RovavirUdivororSlotMachine::TallyFreespinFeature() {
  const auto hasBonus = [this](int reel) { return HasSymbolInReel(SYMBOL_FREESPIN, reel); };
  if (std::ranges::all_of(data().freeSpins.reels, hasBonus)) {
    return SlotMachine::TallyFreespinFeature();
  }
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = false;
}

// A near miss might be planted over a bean that was promised to stay.
void RovavirUdivororSlotMachine::AddNearMisses() {
  if (!symbolsLocked.Any()) SlotMachine::AddNearMisses();
}

void RovavirUdivororSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 5.f * static_cast<float>(reel); });
}

void RovavirUdivororSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (spinType == SpinType::NORMAL) StepPhase();
  if ((phase_ == 0 && !wasMaxPhase) || numScatterSymbols == 0) return;
  scatterCreditValue = PlayPriceForBetLevel(spinBetLevel) / 2;
  MarkScatters(SYMBOL_SCATTER);
  if (phase_ >= kStickyPhase) LockSymbols(SYMBOL_SCATTER);
}

void RovavirUdivororSlotMachine::SetPhase(int phase) {
  phase_ = phase;
  SetWild(SYMBOL_SCATTER, phase == kWildPhase);
}

void RovavirUdivororSlotMachine::CarryOver(Luggage& each) {
  int phase = phase_;
  each(phase).LockedCells(*this);
  SetPhase(std::clamp(phase, 0, kWildPhase));
}

// The topmost phase symbol of the first reel decides.
void RovavirUdivororSlotMachine::StepPhase() {
  int row = 0;
  while (row < numberOfRows && !IsPhaseSymbol(slotResults[0][row])) ++row;
  if (row == numberOfRows) return;

  const bool rises = slotResults[0][row] == SYMBOL_SCATTER_PHASEUP;
  phasedUp = rises && phase_ < kWildPhase;
  phasedDown = !rises && phase_ > 0;
  if (phasedUp) {
    SetPhase(phase_ + 1);
    if (phase_ == kWildPhase) TallyLines();
  } else if (phasedDown) {
    wasMaxPhase = phase_ == kWildPhase;
    SetPhase(0);
    UnlockSymbols();
  } else {
    return;
  }
  slotWinningSymbols.Add(0, row);
  scatterWinningSymbols.Add(0, row);
}

// Those that only tease keep off scatters and phase symbols, as they keep off locked cells.
void RovavirUdivororSlotMachine::AddJackpotSymbols(int count, bool onLine) {
  if (jackpotHit) return SlotMachine::AddJackpotSymbols(count, onLine);
  const CellSet locked = symbolsLocked;
  for (Symbol kept : {SYMBOL_SCATTER, SYMBOL_SCATTER_PHASEUP, SYMBOL_SCATTER_PHASEDOWN}) {
    LockSymbols(kept);
  }
  SlotMachine::AddJackpotSymbols(count, onLine);
  symbolsLocked = locked;
}
