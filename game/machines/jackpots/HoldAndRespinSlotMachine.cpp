#include "game/machines/jackpots/HoldAndRespinSlotMachine.h"

#include <algorithm>

#include "core/Text.h"

void HoldAndRespinSlotMachine::InitMachineData() {
  LocalJackpotSlotMachine::InitMachineData();
  const Json& rules = data().Table("respins");
  boardSymbols_ = {SYMBOL_BLANK};
  for (const Json& code : rules["symbols"].Items()) {
    const Symbol symbol = Symbol::Parse(code.AsText());
    isJackpot_[symbol] = true;
    boardSymbols_.push_back(symbol);
    if (!landing_) landing_ = symbol;
  }
  hits_ = rules["hits"].AsInt();
  stops_ = rules["stops"].AsInt();
}

CellSet HoldAndRespinSlotMachine::FeatureCells() const {
  CellSet cells;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (isJackpot_[slotResults[reel][row]]) cells.Add(reel, row);
    }
  }
  return cells;
}

void HoldAndRespinSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  if (spinType == SpinType::RESPIN) currentReelData = 1;  // only seen rushing past
  progressiveWin_ = 0;
}

void HoldAndRespinSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  if (spinType != SpinType::RESPIN) return SlotMachine::SetSlotResults(debugResults);
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (symbolsLocked.Has(reel, row)) continue;
      const bool lands = CanLand(reel, row) && RandomSet::singleInRange(0, stops_ - 1) < hits_;
      slotResults[reel][row] = lands ? landing_ : SYMBOL_BLANK;
    }
  }
  CountSymbols();
}

void HoldAndRespinSlotMachine::MarkWinning(CellSet cells) {
  slotWinningSymbols |= cells;
  scatterWinningSymbols |= cells;
}

// Jackpots are paid when the reels stand, so outcome control sees a feature but no amount.
void HoldAndRespinSlotMachine::TallyMinigameFeature() {
  minigameFeatureTriggered = respinRefresh = false;
  minigameHitCreditValue = minigameCreditValue = 0;
  CellSet cells = FeatureCells();
  if (spinType == SpinType::RESPIN) {
    cells -= symbolsLocked;
    excitedSymbols |= cells;
    respinRefresh = cells.Any();
  } else if (spinType == SpinType::NORMAL && cells.Count() >= minigameSymbolsToTrigger) {
    minigameFeatureTriggered = anyFeatureHit = true;
    MarkWinning(cells);
    respinRefresh = OnEnoughSymbols(cells);
  }
}

void HoldAndRespinSlotMachine::SetNearHit() {
  if (spinType != SpinType::NORMAL) return;
  const CellSet cells = ExcitingCells();
  excitedSymbols |= cells;
  int found = 0;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (found >= 2) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      modifier.timeMultiplier += static_cast<float>(found);
    }
    for (int row = 0; row < numberOfRows; ++row) found += cells.Has(reel, row);
  }
}

void HoldAndRespinSlotMachine::ActuateResults() {
  if (respinRefresh) {
    CellSet landed = FeatureCells();
    landed -= symbolsLocked;
    MarkWinning(landed);
    LockSymbols();
    InsertToken(SpinType::RESPIN, spinBetLevel, kRespins - GetTokenCount(SpinType::RESPIN));
  } else if (minigameFeatureTriggered || EndsRespins()) {
    symbolsLocked.Clear();
    MarkWinning(FeatureCells());
    PayJackpots();
  }
}

void HoldAndRespinSlotMachine::Award(int pool, int previousOfThisNum) {
  const Decimal award = jackpots.GetJackpotAward(pool, previousOfThisNum);
  minigameHitCreditValue += award;
  progressiveWin_ += award - jackpots.GetJackpotAward(pool, 1);
  jackpots.ResetJackpot(pool);
}

void HoldAndRespinSlotMachine::PlantFeature(Symbol symbol, int firstRow, int lastRow) {
  while (spinType == SpinType::NORMAL && numFeatureSymbols() < minigameSymbolsToTrigger) {
    const int reel = RandomSet::singleInRange(0, numberOfReels - 1);
    SetSymbol(reel, RandomSet::singleInRange(firstRow, lastRow), symbol);
  }
}

// --- on the device: bet level, respins left, then symbol and note of each cell, reel by reel

std::string HoldAndRespinSlotMachine::BoardKey() const { return Str(EnumName(type), "_respins"); }

void HoldAndRespinSlotMachine::SetFinalPayout() {
  LocalJackpotSlotMachine::SetFinalPayout();
  if (sampling) return;
  if (NextToken() == SpinType::RESPIN) SaveBoard();
  if (EndsRespins()) host().SetText(BoardKey(), "");
}

void HoldAndRespinSlotMachine::SaveBoard() {
  std::vector<Decimal> record{spinBetLevel, GetTokenCount(SpinType::RESPIN)};
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      const Symbol kept = symbolsLocked.Has(reel, row) ? slotResults[reel][row] : SYMBOL_BLANK;
      const auto symbol = std::ranges::find(boardSymbols_, kept) - boardSymbols_.begin();
      record.insert(record.end(), {static_cast<int>(symbol), NoteOfCell(reel, row)});
    }
  }
  host().SetText(BoardKey(), LocalJackpots::WriteAmounts(record));
}

bool HoldAndRespinSlotMachine::ResumeRespins() {
  constexpr int kGreatestNote = 100;
  const std::vector<Decimal> record = LocalJackpots::ReadAmounts(host().GetText(BoardKey(), ""));
  if (std::ssize(record) != 2 + 2 * numberOfReels * numberOfRows) return false;
  if (record[0].IsZero() || record[1] < 1 || record[1] > kRespins) return false;
  for (std::size_t i = 2; i < record.size(); i += 2) {
    if (record[i] > std::ssize(boardSymbols_) - 1 || record[i + 1] > kGreatestNote) return false;
  }

  spinType = SpinType::RESPIN;
  spinBetLevel = record[0];
  spinLineLevel = lineLevelSelection;
  for (int reel = 0, i = 2; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row, i += 2) {
      SetSymbol(reel, row, boardSymbols_[record[i].ToInt()]);
      RestoreNote(reel, row, record[i + 1].ToInt());
    }
  }
  LockSymbols();
  InsertToken(SpinType::RESPIN, spinBetLevel, record[1].ToInt());
  return true;
}

// --- reports

// The lines by count leave out what the pools had gathered.
void HoldAndRespinSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (BeginsRespins()) symbolsAtStart_ = numFeatureSymbols();
  if (minigameHitCreditValue.IsZero()) return;
  const int count = numFeatureSymbols();
  const Decimal base = minigameHitCreditValue - progressiveWin_;
  auto symbols = [](int number) { return Str(number < 10 ? " " : "", number, " symbols"); };
  sample.Count("JP progressive", progressiveWin_);
  if (spinType != SpinType::RESPIN) return sample.Count("MG jackpot, " + symbols(count), base);
  sample.Count("respins from " + symbols(symbolsAtStart_), base);
  sample.Count("respins to " + symbols(count), base);
  if (count == symbolsAtStart_) sample.Count("respins stay at " + symbols(count));
}
