/*
 * Runs paid spins in two kinds, ordinary and enhanced, and leaves the jackpot respins largely to
 * the base class, whose methods are called before the additions made here. The flag isEnhanced
 * decides which lines and strips a paid spin uses and whether its state is saved at the end.
 * Preparation counts the enhanced spins down and notes the kind of spin, then the strips are
 * chosen. Lines are tallied for paid spins alone, and the sampler books respins under the paid
 * spin that led to them.
 */
#include "machines/SilkCaravanStop/UpfrontRespinJackpotSlotMachine.h"

#include <algorithm>

#include "core/Text.h"

REGISTER_MACHINE(UpfrontRespinJackpot, UpfrontRespinJackpotSlotMachine)

void UpfrontRespinJackpotSlotMachine::InitMachineData() {
  ZarArururoridSlotMachine::InitMachineData();
  LoadEnhanced(data().Table("enhancedSpins"));
}

std::span<const Line> UpfrontRespinJackpotSlotMachine::PlayedLines() const {
  // One list holds both sets: the first 50 lines belong to enhanced spins, and those from index 50
  // on to ordinary ones.
  const std::span<const Line> all = lineStrings;
  return isEnhanced ? all.first(kFiveRowLines) : all.subspan(kFiveRowLines);
}

void UpfrontRespinJackpotSlotMachine::OneTimeSpinPrep() {
  ZarArururoridSlotMachine::OneTimeSpinPrep();
  CountDownEnhanced();
  // Respins leave this alone, so their awards are still logged under the kind of the paid spin
  // before them.
  if (spinType == SpinType::NORMAL) wasEnhanced_ = isEnhanced;
}

void UpfrontRespinJackpotSlotMachine::PrepMachine() {
  ZarArururoridSlotMachine::PrepMachine();
  // The respin is tested first, so it uses its own strips even when isEnhanced is set.
  currentReelData = spinType == SpinType::RESPIN ? kRespin : isEnhanced ? kEnhanced : kOrdinary;
}

// Only paid spins pay lines, and always all of them.
void UpfrontRespinJackpotSlotMachine::TallyLines() {
  // Clearing comes before the early return. Otherwise a respin would still carry the line wins of
  // the paid spin before it.
  fullWinningLines.clear();
  std::ranges::fill(lineCreditValues, Decimal());
  if (spinType != SpinType::NORMAL) return;
  // The index counts within the played set, not within lineStrings: in ordinary play the line at
  // index 50 fills entry 0.
  for (int i = 0; const Line& line : PlayedLines()) {
    lineCreditValues[i] = GetLineValue(line, lineWinningSymbols[i]);
    ++i;
  }
}

CellSet UpfrontRespinJackpotSlotMachine::ExcitingCells() const {
  CellSet cells = FeatureCells();
  return cells -= outerCells_;
}

// The draw stands. A symbol shows its fixed prize until it locks, when its pool may come on top.
void UpfrontRespinJackpotSlotMachine::SetNearHit() {
  ZarArururoridSlotMachine::SetNearHit();
  // These prizes are only for display, so sampling skips them.
  if (sampling) return;
  CellSet landed = FeatureCells();
  // Locked cells are left out, so the amounts they already show are not overwritten by the fixed
  // prize.
  ForEachCell(landed -= symbolsLocked, [this](int reel, int row) {
    JackpotRewardsUI[reel][row] = jackpots.GetJackpotAward(jackpotIndexes[reel][row], 1);
  });
}

void UpfrontRespinJackpotSlotMachine::SetFinalPayout() {
  ZarArururoridSlotMachine::SetFinalPayout();
  if (isEnhanced) SaveEnhanced();
}

// Each kind of spin with its respins, without what the pools had gathered.
void UpfrontRespinJackpotSlotMachine::LogSample() {
  ZarArururoridSlotMachine::LogSample();
  const bool enhanced = wasEnhanced_;
  const char* kind = enhanced ? "enhanced" : "ordinary";
  if (spinType == SpinType::NORMAL) {
    sample.Count(enhanced ? "enhanced spins" : "ordinary spins");
    if (finalCreditPayout.Sign() > 0) {
      sample.Count(enhanced ? "enhanced hits" : "ordinary hits", finalCreditPayout);
    }
  }
  if (BeginsRespins()) sample.Count(Str(kind, " respins from ", numFeatureSymbols(), " symbols"));
  if (EndsRespins()) {
    sample.Count(Str(kind, " awards of ", numFeatureSymbols(), " symbols"),
                 minigameHitCreditValue - progressiveWin_);
  }
}
