/*
 * Settles a spin in two steps: it first puts the drawn symbol into the results wherever a secret
 * one landed, then decides in ActuateResults whether respins start, go on or end. PrepMachine
 * draws that symbol and picks the strips, SetSlotResults replaces it and notes the cells in
 * flippingSymbols, and AsSeen keeps showing them as secret until mysterySymbolsFlipped is set.
 * While respins remain, wins are held back and cells stay locked; the last respin pays and
 * releases them. Free spins won on the way wait in freeGamesDelayedTrigger until that moment.
 */
#include "machines/CipherWheelBureau/VuzuriZevazuSlotMachine.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/engine/machine/StaffGrid.h"
#include "game/machines/MachineValueSlots.h"

REGISTER_MACHINE(VuzuriZevazu, VuzuriZevazuSlotMachine)

FILL_SLOTS { StaffGrid::Add("flippingSymbols", &VuzuriZevazuSlotMachine::flippingSymbols); }

// The respin counter reads the number through this hook; another machine gives -1, the same as no
// running respins.
FILL_SLOTS {
  MachineValueSlots::respinFeatureSpins = [](const MachineFront& machine) {
    const auto* bureau = dynamic_cast<const VuzuriZevazuSlotMachine*>(&machine);
    return bureau ? bureau->respinFeatureSpins : -1;
  };
}

void VuzuriZevazuSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  // The rollers' results are used as indexes into these tables, so weights and entries must stay
  // in the same order. An empty code becomes the empty symbol, the draw for a spin without secret
  // stacks.
  for (const Json& code : data().Table("mysterySymbols").Items()) {
    mysterySymbolTable.push_back(code.AsText().empty() ? Symbol() : Symbol::Parse(code.AsText()));
  }
  for (const Json& spins : data().Table("spinsWheel").Items()) {
    freeGameSpinsWheel.push_back(spins.AsInt());
  }
  for (const Json& times : data().Table("multiplierWheel").Items()) {
    freeGameMultWheel.push_back(times.AsInt());
  }
  mysterySymbolRoller = data().Weights("mystery");
  mysterySymbolFreespinRoller = data().Weights("mysteryInFreeSpins");
  fgCountRoller = data().Weights("spinsWheel");
  fgMultRoller = data().Weights("multiplierWheel");
}

// --- the secret stacks

void VuzuriZevazuSlotMachine::PrepMachine() {
  constexpr int kFreeSpinStrips = 2, kRespinStrips = 4;
  SlotMachine::PrepMachine();
  if (spinType == SpinType::NORMAL) {
    mysterySymbolValue = mysterySymbolTable[mysterySymbolRoller.roll()];
  } else if (spinType == SpinType::FREESPIN && !IsRespinning()) {
    currentReelData = kFreeSpinStrips;
    mysterySymbolValue = mysterySymbolTable[mysterySymbolFreespinRoller.roll()];
  }
  if (!mysterySymbolValue) ++currentReelData;  // each set has a twin without them
  // Must come last: respins keep the symbol of the spin that started them, and if that is empty
  // the line above has already moved the strip number.
  if (spinType == SpinType::RESPIN || IsRespinning()) currentReelData = kRespinStrips;
  mysterySymbolsFlipped = false;
}

void VuzuriZevazuSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  flippingSymbols.Clear();
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults), Keep::LockedReelsAndCells);
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] != SYMBOL_MYSTERY) continue;
      slotResults[reel][row] = mysterySymbolValue;
      flippingSymbols.Add(reel, row);
    }
  }
  CountSymbols();
}

Symbol VuzuriZevazuSlotMachine::AsSeen(int reel, int row, Symbol symbol) const {
  // After the flip a secret symbol read from the strip, as above or below the window, shows the
  // drawn one too.
  if (mysterySymbolsFlipped) return symbol == SYMBOL_MYSTERY ? mysterySymbolValue : symbol;
  return row >= 0 && row < numberOfRows && flippingSymbols.Has(reel, row) ? SYMBOL_MYSTERY : symbol;
}

Symbol VuzuriZevazuSlotMachine::GetSymbol(int reel, int row) const {
  const bool inWindow = row >= 0 && row < numberOfRows;
  return AsSeen(
      reel, row,
      inWindow ? slotResults[reel][row] : SlotMachine::GetBlurSymbol(reel, stops[reel] + row));
}

Symbol VuzuriZevazuSlotMachine::GetBlurSymbol(int reel, int row) const {
  return AsSeen(reel, row, SlotMachine::GetBlurSymbol(reel, row));
}

// What is planted over a secret symbol lands openly.
void VuzuriZevazuSlotMachine::SetSymbol(int reel, int row, Symbol symbol) {
  SlotMachine::SetSymbol(reel, row, symbol);
  // After the flip the set stays whole, since StartRespins also plants symbols and the reveal
  // still needs to know which cells turn.
  if (!mysterySymbolsFlipped) flippingSymbols.Remove(reel, row);
}

// --- the free spins

void VuzuriZevazuSlotMachine::TurnWheels() {
  freespinFeatureTriggered = true;
  freeGameSpinsWheelIndex = fgCountRoller.roll();
  freespinsGained = freeGameSpinsWheel[freeGameSpinsWheelIndex];
  freeGameMultWheelIndex = fgMultRoller.roll();
}

void VuzuriZevazuSlotMachine::TallyFreespinFeature() {
  constexpr int kExtraSpins[] = {0, 1, 3, 10};  // by the symbols of a free spin
  freespinFeatureTriggered = false;
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  if (spinType == SpinType::FREESPIN) {
    // Two symbols give 3 more spins, and three or more give 10.
    freespinsGained = kExtraSpins[std::min(numFreespinSymbols, 3)];
  } else if (spinType == SpinType::NORMAL && numFreespinSymbols >= freespinSymbolsToTrigger) {
    TurnWheels();
    anyFeatureHit = true;
  }
  if (freespinsGained > 0) MarkScatters(SYMBOL_FREESPIN);
}

void VuzuriZevazuSlotMachine::SetMultiplier() {
  creditWinningsMult = spinType == SpinType::FREESPIN ? FreeGameMultiplier() : 1;
}

void VuzuriZevazuSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return reel == 2 ? 10.f : 15.f; });
}

// --- the respins, which are decided only when the secret symbols have shown themselves

void VuzuriZevazuSlotMachine::OneTimeSpinPrep() {
  // Three respins run with 2, 1 and 0 left, and the spin after them takes the count to -1, which
  // ends the feature.
  if (IsRespinning()) --respinFeatureSpins;
}

void VuzuriZevazuSlotMachine::TallyMinigameFeature() {
  minigameFeatureTriggered = false;
  minigameHitCreditValue = minigameCreditValue = 0;
}

CellSet VuzuriZevazuSlotMachine::RespinCells() const {
  CellSet cells;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] == SYMBOL_RESPIN) cells.Add(reel, row);
    }
  }
  return cells;
}

void VuzuriZevazuSlotMachine::StartRespins() {
  minigameFeatureTriggered = true;
  respinFeatureSpins = kRespins;
  for (int reel : {0, numberOfReels - 1}) {
    reelsLocked[reel] = true;
    for (int row = 0; row < numberOfRows; ++row) SetSymbol(reel, row, SYMBOL_RESPIN);
  }
  if (spinType != SpinType::NORMAL) return;  // other spins lend their own to the respins
  lastWin = 0;
  InsertToken(SpinType::RESPIN, spinBetLevel, kRespins);
  // Saved before HoldWinsBack clears the flag; ActuateResults turns the wheels for it when no
  // respins are left.
  freeGamesDelayedTrigger |= freespinFeatureTriggered;
}

// Must run before SlotMachine::ActuateResults, so that a spin with respins still to come hands it
// no wins.
void VuzuriZevazuSlotMachine::HoldWinsBack() {
  slotWinningSymbols.Clear();
  scatterWinningSymbols.Clear();
  fullWinningLines.clear();
  std::ranges::fill(lineCreditValues, Decimal());
  freespinFeatureTriggered = false;
  freespinsGained = 0;
}

void VuzuriZevazuSlotMachine::ActuateResults() {
  mysterySymbolsFlipped = true;
  if (!IsRespinning()) {
    const auto onFirstReel = std::span(slotResults[0]).first(numberOfRows);
    if (std::ranges::count(onFirstReel, SYMBOL_RESPIN) >= minigameSymbolsToTrigger) StartRespins();
  } else if ((RespinCells() -= symbolsLocked).Any()) {
    // A top symbol outside the locked cells refills the count.
    respinFeatureSpins = kRespins;
    if (spinType == SpinType::RESPIN) {
      // Only the missing tokens are added: with one still waiting, two go in.
      InsertToken(SpinType::RESPIN, spinBetLevel, kRespins - GetTokenCount(SpinType::RESPIN));
    }
  }
  if (respinFeatureSpins > 0) {
    // A new top symbol is locked from here on, so it counts as new just once.
    symbolsLocked = RespinCells();
    HoldWinsBack();
  } else if (respinFeatureSpins == 0 && std::exchange(freeGamesDelayedTrigger, false)) {
    TurnWheels();
  }
  SlotMachine::ActuateResults();
}

void VuzuriZevazuSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  if (respinFeatureSpins <= 0) {
    symbolsLocked.Clear();
    reelsLocked = {};
  } else if (spinType == SpinType::FREESPIN) {
    // Without a refill, four spins are played: those that end with 3, 2 and 1 left each give one
    // back, and the one at 0 does not.
    InsertToken(SpinType::FREESPIN, spinBetLevel, 1);  // all of its respins cost one free spin
  }
}

// --- for staff

void VuzuriZevazuSlotMachine::AddMinigameScatter() {
  if (IsRespinning()) return;
  for (int row = 0; row < numberOfRows; ++row) SetSymbol(0, row, SYMBOL_RESPIN);
}

void VuzuriZevazuSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::NORMAL) SlotMachine::AddFreespinScatter();
}

void VuzuriZevazuSlotMachine::LogSample() {
  SlotMachine::LogSample();
  const bool isFree = spinType == SpinType::FREESPIN;
  if (isFree && !IsRespinning()) sample.Count("FG multipliers, summed", 0, FreeGameMultiplier());
  // Counts only the spin that starts the respins and the last one, which carries their win.
  if (!minigameFeatureTriggered && respinFeatureSpins != 0) return;
  const char* secret = mysterySymbolValue == SYMBOL_RESPIN ? "top"
                       : mysterySymbolValue                ? "other"
                                                           : "no";
  sample.Count(
      Str(isFree ? "FG" : "MG", minigameFeatureTriggered ? " respin triggers, " : " respin wins, ",
          secret, " secret"),
      finalCreditPayout);
}
