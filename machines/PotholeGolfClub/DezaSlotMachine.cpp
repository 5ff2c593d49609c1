#include "machines/PotholeGolfClub/DezaSlotMachine.h"

#include <algorithm>

#include "core/Text.h"

REGISTER_MACHINE(Deza, DezaSlotMachine)

namespace {
constexpr int kLeftOfPair = 1, kRightOfPair = 3;  // the reels of "bo" and of the jackpot
}  // namespace

void DezaSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  payoutData.firstCount = 1;
  for (const auto& [symbol, value] : data().Table("values").Entries()) {
    payoutData.Set(symbol, {value.AsInt()});
  }
  scoreSymbols = {"01", "02", "03", "04", "05", "06", "07", "08", "09"};
  multSymbols = {SYMBOL_BLANK, "10", "11", "12", "13"};
  streakStrips_ = data().Weights("streakStrips");
  badSymbolReels.assign(numberOfRows, -1);
}

void DezaSlotMachine::InitFocusPageInfo() {
  SlotMachine::InitFocusPageInfo();
  auto jackpot = std::ranges::find(paytableFocusPageInfo, "js", &FocusInfo::symbolName);
  const MachineData::Text& text = data().focusPages[jackpot - paytableFocusPageInfo.begin()].text;
  jackpot->localizationTextGetCall = [this, &text] {
    return Format(host().Localize(text.key, text.fallback), {2});  // not one on every reel
  };
}

void DezaSlotMachine::PrepMachine() {
  HotStreakSlotMachine::PrepMachine();
  if (hotStreak) {
    currentReelData = streakStrips_.roll();
  } else {
    freespinRetryCount = 0;
  }
}

DezaSlotMachine::RowScore DezaSlotMachine::ReadRow(const SymbolGrid& grid, int row,
                                                   int reels) const {
  RowScore score;
  for (; score.length < reels; ++score.length) {
    const Symbol symbol = grid[score.length][row];
    if (hotStreak && symbol == SYMBOL_BLANK) break;
    if (std::ranges::count(scoreSymbols, symbol) > 0) score.sum += payoutData.Pay(symbol, 1);
    if (std::ranges::count(multSymbols, symbol) > 0) score.mult *= payoutData.Pay(symbol, 1);
  }
  return score;
}

Decimal DezaSlotMachine::GetLineValue(const Line& line, Line& winningSymbols) {
  const int row = line[0];
  const RowScore score = rowScores[row] = ReadRow(slotResults, row, numberOfReels);
  winningSymbols.fill(-1);
  badSymbolReels[row] = -1;
  if (score.Pay() == 0) {
    for (int reel = numberOfReels - 1; reel >= 0; --reel) {
      if (slotResults[reel][row] == SYMBOL_BLANK) badSymbolReels[row] = reel;
    }
    return 0;
  }
  for (int reel = 0; reel < score.length; ++reel) {
    const Symbol symbol = slotResults[reel][row];
    if (symbol == SYMBOL_FREESPIN || IsJackpotSymbol(symbol)) continue;
    slotWinningSymbols.Add(reel, row);
    winningSymbols[reel] = line[reel];
  }
  return spinBetLevel * score.Pay();
}

int DezaSlotMachine::OpponentLinePays(SymbolGrid grid) {
  int pays = 0;
  for (int row = 0; row < numberOfRows; ++row) pays += ReadRow(grid, row, numberOfReels).Pay();
  return pays;
}

void DezaSlotMachine::MarkPair(int row) {
  for (int reel : {kLeftOfPair, kRightOfPair}) {
    slotWinningSymbols.Add(reel, row);
    scatterWinningSymbols.Add(reel, row);
  }
}

void DezaSlotMachine::TallyFreespinFeature() {
  scatterCreditValue = 0;
  if (hotStreak) {
    if (numFreespinSymbols >= freespinSymbolsToTrigger) MarkScatters(SYMBOL_FREESPIN);
    return;
  }
  numFreespinSymbols = 0;
  for (int row = 0; row < numberOfRows; ++row) {
    if (badSymbolReels[row] >= 0 || slotResults[kLeftOfPair][row] != SYMBOL_FREESPIN ||
        slotResults[kRightOfPair][row] != SYMBOL_FREESPIN) {
      continue;
    }
    numFreespinSymbols = freespinSymbolsToTrigger;
    scatterCreditValue += spinBetLevel * payoutData.Pay(SYMBOL_FREESPIN, 1);
    MarkPair(row);
  }
}

Decimal DezaSlotMachine::PotentialLinePayout(int beforeReel) {
  if (spinType != SpinType::NORMAL) return 0;
  constexpr int kBest = 5;  // of the scores and of the multipliers
  int total = 0;
  for (int row = 0; row < numberOfRows; ++row) {
    RowScore score = ReadRow(slotResults, row, beforeReel);
    for (int reel = beforeReel; reel < numberOfReels; ++reel) {
      if (score.sum == 0) {
        score.sum = kBest;
      } else {
        score.mult *= kBest;
      }
    }
    total += score.Pay();
  }
  return spinBetLevel * total;
}

void DezaSlotMachine::SetNearHit() {
  for (int row = 0; row < numberOfRows; ++row) {
    if (slotResults[kLeftOfPair][row] != SYMBOL_FREESPIN) continue;
    const int pit = badSymbolReels[row];
    for (int reel : {kLeftOfPair, kRightOfPair}) {
      const bool reached = pit < 0 || pit > reel;
      if (reached && slotResults[reel][row] == SYMBOL_FREESPIN) excitedSymbols.Add(reel, row);
    }
    return;
  }
}

void DezaSlotMachine::ActuateResults() {
  TallyLines();  // a ruby may have taken a pit's place
  HotStreakSlotMachine::ActuateResults();
}

void DezaSlotMachine::AdvanceStreak() {
  if (!hotStreak) return StartStreak();
  hotStreak = false;
  freespinRetryCount = 0;
}

void DezaSlotMachine::AddFreespinScatter() {
  if (hotStreak || spinType == SpinType::RESPIN) return;
  const int row = RandomSet::singleInRange(0, numberOfRows - 1);
  slotResults[kLeftOfPair][row] = slotResults[kRightOfPair][row] = SYMBOL_FREESPIN;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (slotResults[reel][row] != SYMBOL_BLANK) continue;
    const int last = static_cast<int>(scoreSymbols.size()) - 1;
    slotResults[reel][row] = scoreSymbols[RandomSet::singleInRange(0, last)];
  }
}

// --- the jackpot: a pair in one row

void DezaSlotMachine::RunJackpotSystem() {
  SelectJackpot();
  if (!GotSymbols(200)) return;
  const int chance = host().IsJackpotChanceDoubled() ? 1100 : 550;
  const int roll = RandomSet::singleInRange(0, 10'000'000) - chance;
  const bool wins = roll < 0 || host().Debug().debugForceJackpot || EasyJackpotHack;
  jackpotHit = wins && host().IsJackpotAvailable(currentPlayPrice());
  AddJackpotSymbols(wins || (roll >= 6'999'450 && roll < 9'999'450) ? 2 : 1, wins);
  if (jackpotHit) jackpotCreditValue = host().ClaimJackpot(selectedJackpot);
}

// Those that win nothing go where they spoil neither a win nor the start of a streak.
void DezaSlotMachine::AddJackpotSymbols(int count, bool /*onLine*/) {
  if (jackpotHit) return AddWinningJackpotRow();
  RandomSet reels{{kLeftOfPair, 1}, {kRightOfPair, 1}};
  for (int i = 0; i < count; ++i) {
    const int reel = reels.roll();
    RandomSet rows;
    for (int row = 0; row < numberOfRows; ++row) {
      const bool isIdleBonus = slotResults[reel][row] == SYMBOL_FREESPIN &&
                               numFreespinSymbols < freespinSymbolsToTrigger;
      if (isIdleBonus || (badSymbolReels[row] >= 0 && badSymbolReels[row] != reel)) rows.add(row);
    }
    if (rows.count() == 0) continue;
    const int row = rows.roll(), pit = badSymbolReels[row];
    SetSymbol(reel, row, SYMBOL_JACKPOT_STD);
    if (reel == kLeftOfPair && (pit < 0 || pit > reel)) excitedSymbols.Add(reel, row);
  }
}

void DezaSlotMachine::AddWinningJackpotRow() {
  RandomSet rows;
  for (int row = 0; row < numberOfRows; ++row) {
    if (badSymbolReels[row] >= 0) rows.add(row);
  }
  if (rows.count() == 0) rows.addIntRange(0, numberOfRows - 1);
  const int row = rows.roll();
  for (int reel : {0, 2, 4}) SetSymbol(reel, row, lineSymbols[RandomSet::singleInRange(1, 5)]);
  for (int reel : {kLeftOfPair, kRightOfPair}) {
    SetSymbol(reel, row, GetJackpotSymbol(reel == kRightOfPair));
    excitedSymbols.Add(reel, row);
  }
  MarkPair(row);
  Tally();
}
