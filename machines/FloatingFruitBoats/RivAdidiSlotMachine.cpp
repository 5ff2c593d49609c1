#include "machines/FloatingFruitBoats/RivAdidiSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(RivAdidi, RivAdidiSlotMachine)

void RivAdidiSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  for (const Json& reels : data().Table("lines").Items()) {
    Line& line = lineStrings.emplace_back();
    for (int i = 0; i < kLineLength; ++i) line[i] = static_cast<std::int8_t>(reels[i].AsInt());
  }
  for (const auto& [symbol, family] : data().Table("specialFamilies").Entries()) {
    specialFamilies[Symbol::Parse(symbol)] = Symbol::Parse(family.AsText());
  }
  for (const auto& [key, pays] : payoutData.Entries()) {
    if (key.size() == 3) gridPays_[Symbol::Parse(key.substr(1))] = pays.back();  // "a" and a code
  }
  sevensPays_ = payoutData.Find("a10")->pays;
  bonusSymbolRoller = data().Weights("bonusSymbolRoller");
}

void RivAdidiSlotMachine::AnalyzeRNGControl() {
  SlotMachine::AnalyzeRNGControl();
  GuaranteeBeginnersHit();
}

void RivAdidiSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  bonusSymbolsFlipped = false;
}

// --- the grid

void RivAdidiSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  SlotMachine::SetSlotResults(debugResults);
  bonusSymbols = {};
  numFreespinSymbols = 0;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (slotResults[reel][0] == SYMBOL_FREESPIN) ReplaceBonus(reel);
  }
}

void RivAdidiSlotMachine::ReplaceBonus(int reel) {
  slotResults[reel][0] = lineSymbols[bonusSymbolRoller.roll()];
  bonusSymbols[reel] = true;
  ++numFreespinSymbols;
}

Symbol RivAdidiSlotMachine::GetSymbol(int reel, int row) const {
  if (row == 0 && bonusSymbols[reel] && !bonusSymbolsFlipped) return SYMBOL_FREESPIN;
  return SlotMachine::GetSymbol(reel, row);
}

Symbol RivAdidiSlotMachine::GetSymbolSimilar() const {
  Symbol similar = slotResults[0][0];
  for (int reel = 1; reel < numberOfReels; ++reel) {
    const Symbol symbol = slotResults[reel][0];
    if (symbol == similar) continue;
    const Symbol family = specialFamilies[symbol];
    if (!family || family != specialFamilies[similar]) return {};
    similar = family;
  }
  return similar;
}

// --- what it pays

SlotMachine::LineRun RivAdidiSlotMachine::ReadAcross(const SymbolGrid& grid,
                                                     const Line& line) const {
  SymbolGrid straight;
  for (int i = 0; i < kLineLength; ++i) straight[i][0] = grid[line[i]][0];
  return ReadLine(straight, {}, payoutData, {.maxLength = kLineLength});
}

Decimal RivAdidiSlotMachine::GetLineValue(const Line& line, Line& winningSymbols) {
  winningSymbols.fill(-1);
  const LineRun run = ReadAcross(slotResults, line);
  if (run.pay == 0) return 0;
  for (int i = 0; i < run.length; ++i) {
    slotWinningSymbols.Add(line[i], 0);
    winningSymbols[line[i]] = 0;
  }
  return spinBetLevel * run.pay;
}

int RivAdidiSlotMachine::OpponentLinePays(SymbolGrid grid) {
  int pays = 0;
  for (int i = 0; i < spinLineLevel; ++i) pays += ReadAcross(grid, lineStrings[i]).pay;
  return pays;
}

void RivAdidiSlotMachine::TallyFreespinFeature() {
  respinTriggered = !jackpotHit && numFreespinSymbols >= (spinType == SpinType::RESPIN ? 1 : 2);
}

void RivAdidiSlotMachine::TallyMinigameFeature() {
  const int numSevens = GetResultsSymbolCount(SYMBOL_SEVEN);
  const int pay = numSevens >= 2 ? sevensPays_[numSevens - 1] : GridPay(GetSymbolSimilar());
  minigameHitCreditValue = 0;
  if (pay == 0) return;
  minigameHitCreditValue = PlayPriceForBetLevel(spinBetLevel) * pay;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (numSevens >= 2 && slotResults[reel][0] != SYMBOL_SEVEN) continue;
    slotWinningSymbols.Add(reel, 0);
    scatterWinningSymbols.Add(reel, 0);
  }
}

void RivAdidiSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (respinTriggered) InsertToken(SpinType::RESPIN, spinBetLevel, 1);
  bonusSymbolsFlipped = true;
}

// --- the jackpot

void RivAdidiSlotMachine::RunJackpotSystem() {
  SelectJackpot();
  if (!GotSymbols(450)) return;
  const int count = RollJackpotSymbols();
  jackpotHit = count == numberOfReels && host().IsJackpotAvailable(currentPlayPrice());
  AddJackpotSymbols(count, false);
  if (jackpotHit) jackpotCreditValue = host().ClaimJackpot(selectedJackpot);
}

int RivAdidiSlotMachine::RollJackpotSymbols() {
  // Where the rolls for two symbols begin, for three, ... and for one again.
  static constexpr int kBands[] = {4649780, 6649780, 8149780, 9149780,
                                   9649780, 9849780, 9949780, 9999780};
  constexpr int kMostWithoutJackpot = std::ssize(kBands);
  const DebugSwitches& debug = host().Debug();
  const int chance = host().IsJackpotChanceDoubled() ? 440 : 220;
  const int roll = RandomSet::singleInRange(0, 10000000) - chance;
  if (debug.debugGuaranteeJackpotSymbols) {
    return shownJackpotSymbols_ = shownJackpotSymbols_ % kMostWithoutJackpot + 1;
  }
  if (roll < 0 || debug.debugForceJackpot || EasyJackpotHack) return numberOfReels;
  const auto band = static_cast<int>(std::ranges::upper_bound(kBands, roll) - kBands);
  return band % kMostWithoutJackpot + 1;
}

void RivAdidiSlotMachine::AddJackpotSymbols(int count, bool) {
  RandomSet reels;
  reels.addIntRange(0, numberOfReels - 1);
  for (int i = 0; i < count; ++i) {
    const int reel = host().Debug().debugGuaranteeJackpotSymbols ? i : reels.roll();
    if (!jackpotHit && slotWinningSymbols.Has(reel, 0)) continue;
    SetSymbol(reel, 0, GetJackpotSymbol(reel == numberOfReels / 2));
    if (!jackpotHit) continue;
    slotWinningSymbols.Add(reel, 0);
    scatterWinningSymbols.Add(reel, 0);
  }
  if (jackpotHit) Tally();
}

// --- for staff

void RivAdidiSlotMachine::SetLoss() {
  constexpr Symbol kLoss[] = {"03", "04", "07", "08", "09", "02", "05", "10", "06"};
  for (int reel = 0; reel < numberOfReels; ++reel) SetSymbol(reel, 0, kLoss[reel]);
  bonusSymbols = {};
  CountSymbols();
  Tally();
}

void RivAdidiSlotMachine::AddMinigameScatter() {
  RandomSet reels;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (!bonusSymbols[reel]) reels.add(reel);
  }
  for (int reel : reels.stream(RandomSet::singleInRange(1, 3))) ReplaceBonus(reel);
}
