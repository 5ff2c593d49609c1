#include "game/machines/locks/CasinoSlotMachine.h"

#include <algorithm>

#include "game/machines/BeginnersHits.h"

// The same game on four rows.
class CasinoDeluxeSlotMachine : public CasinoSlotMachine {
  // The last reel is one wild short of a streak.
  void SetMinigameNearMiss() override {
    const auto& cells = slotResults[LastReel()];
    if (spinType == SpinType::FREESPIN || IsWild(cells[0]) || IsWild(cells[numberOfRows - 1]))
      return;
    const int top = RandomSet::singleInRange(0, 1);
    for (int i = 0; i < numberOfRows - 1; ++i) SetSymbol(LastReel(), top + i, SYMBOL_WILD);
  }
};

REGISTER_MACHINE(Casino, CasinoSlotMachine)
REGISTER_MACHINE(CasinoDeluxe, CasinoDeluxeSlotMachine)

void CasinoSlotMachine::InitSymbols() {
  SlotMachine::InitSymbols();
  allSymbols.push_back(SYMBOL_MINIGAME);  // on no strip: the streak takes the mini-game's place
}

// --- beginners

void CasinoSlotMachine::AnalyzeRNGControl() {
  SlotMachine::AnalyzeRNGControl();
  control |= runCasinoFTUX();
}

// A beginner who is nearly out of coins is given a streak, and its respins win.
SpinControl CasinoSlotMachine::runCasinoFTUX() {
  if (auto rescue = RescueBeginner(*this, bias_)) return *rescue;
  // Unlike on other machines, whoever is still a beginner past level 12 is always helped.
  const int level = host().level();
  if (level >= 7 && level <= 12 && RandomSet::singleInRange(1, 100) > bias_.getFTUXHitrateBoost) {
    return SpinControl::NATURAL;
  }
  return bias_.desiresFTUXHits ? SpinControl::DESIRE_HIT : SpinControl::NATURAL;
}

// --- a spin

void CasinoSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  secFeatureActive = winningStreak > 0;
}

void CasinoSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  constexpr int kStopOfTheWilds = 5;
  for (int reel = 0; reel < numberOfReels; ++reel) FillReel(reel, DrawStop(reel, debugResults));
  if (steering.givesFeature) FillReel(LastReel(), kStopOfTheWilds);
  if (winningStreak > 0) {
    FillReel(NewestWildReel(), SYMBOL_WILD);
    reelsLocked[NewestWildReel()] = true;
  }
  CountSymbols();
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (IsWild(slotResults[reel][row])) slotWinningSymbols.Add(reel, row);
    }
  }
}

void CasinoSlotMachine::TallyLines() {
  highestSymbolCount_ = 0;
  SlotMachine::TallyLines();
}

Decimal CasinoSlotMachine::GetLineValue(const Line& line, Line& winningSymbols) {
  // Only a streak asks for it.
  if (secFeatureActive) highestSymbolCount_ = std::max(highestSymbolCount_, ReadLine(line).length);
  return SlotMachine::GetLineValue(line, winningSymbols);
}

void CasinoSlotMachine::SetNearHit() {
  if (secFeatureActive) {
    AnticipateStreak();
  } else if (spinType == SpinType::NORMAL || spinType == SpinType::FREESPIN) {
    ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                  [](int, int) { return 10.0f; });
  }
}

// All reels that turn are tense, and the longer the streak the slower; but only while a line lives.
void CasinoSlotMachine::AnticipateStreak() {
  for (int reel = 0; reel < std::max(2, NewestWildReel()); ++reel) {
    ReelSpinModifier& modifier = reelSpinModifiers[reel];
    modifier.effect = ReelSpinEffect::FEATURE;
    modifier.effectTiming = ReelSpinEffectTiming::ON_SPIN;
    if (reel < std::max(2, highestSymbolCount_)) {
      modifier.timeMultiplier += static_cast<float>(winningStreak + reel + 1);
    } else {
      modifier.stopAfterReel = highestSymbolCount_;
    }
  }
}

void CasinoSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (spinType == SpinType::NONE || spinType == SpinType::TOURNAMENT) return;
  const auto cells = slotResults[LastReel()].begin();
  if (winningStreak > 0) {
    ContinueStreak();
  } else if (std::count(cells, cells + numberOfRows, SYMBOL_WILD) == numberOfRows) {
    StartStreak();
  }
}

void CasinoSlotMachine::StartStreak() {
  const bool isFree = spinType == SpinType::FREESPIN;
  winningStreak = 1;
  reelsLocked[LastReel()] = true;
  if (!isFree) lastWin = 0;  // the respins add to it
  InsertToken(isFree ? SpinType::FREESPIN : SpinType::RESPIN, spinBetLevel, 1);
}

void CasinoSlotMachine::ContinueStreak() {
  const auto wins = [](const Decimal& value) { return value.Sign() > 0; };
  if (NewestWildReel() > 1 && std::ranges::any_of(lineCreditValues, wins)) {
    ++winningStreak;
    InsertToken(spinType, spinBetLevel, 1);
  } else {
    winningStreak = 0;
    reelsLocked.fill(false);
    symbolsLocked.Clear();
  }
}

// --- for staff

void CasinoSlotMachine::AddMinigameScatter() {
  if (winningStreak > 0) return;
  for (int row = 0; row < numberOfRows; ++row) SetSymbol(LastReel(), row, SYMBOL_WILD);
}

// A streak's reel of wilds has no room for them.
void CasinoSlotMachine::AddFreespinScatter() {
  if (winningStreak == 0) SlotMachine::AddFreespinScatter();
}

void CasinoSlotMachine::LogSample() {
  // The base would take a streak within free spins for more of them.
  const bool isFreeStreak = spinType == SpinType::FREESPIN && secFeatureActive;
  if (isFreeStreak) std::swap(sample.fg, sample.fgRespins);
  SlotMachine::LogSample();
  if (isFreeStreak) std::swap(sample.fg, sample.fgRespins);

  if (winningStreak != 1 || spinType == SpinType::TOURNAMENT) return;
  SampleStats::Part& part = spinType == SpinType::FREESPIN ? sample.fg : sample.mg;
  ++part.secTrigs;
  part.hits += finalCreditPayout.IsZero();
}
