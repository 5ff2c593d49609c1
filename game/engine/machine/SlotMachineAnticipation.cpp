// What makes reels spin longer, and the jackpot symbols that do so most of all.
#include <algorithm>
#include <span>

#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/SlotMachine.h"

static int JackpotReels(const SlotMachine& machine) {
  return OwnAnswers::Of(machine).JackpotReels(machine);
}

void SlotMachine::InitReelSpinModifiers() {
  for (ReelSpinModifier& modifier : reelSpinModifiers) {
    modifier = {};
    modifier.stopAfterReel = numberOfReels;
  }
  for (const MachineData::Anticipation& anticipation : data().anticipation) {
    ReelSpinModifier& modifier = reelSpinModifiers[anticipation.reel];
    std::ranges::copy(anticipation.threshold, modifier.lineWinThreshold);
    std::ranges::copy(anticipation.time, modifier.lineWinMult);
  }
}

void SlotMachine::CalcReelSpinModifiers() {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    ReelSpinModifier& modifier = reelSpinModifiers[reel];
    modifier.effect = ReelSpinEffect::NONE;
    modifier.effectTiming = ReelSpinEffectTiming::NONE;
    modifier.timeMultiplier = 1;
    modifier.stopAfterReel = numberOfReels;
    if (modifier.lineWinThreshold[0].IsZero()) continue;
    const Decimal reachable = PotentialLinePayout(reel);
    const Decimal price = currentPlayPrice();
    for (int i = 0; i < 3; ++i) {
      const Decimal& threshold = modifier.lineWinThreshold[i];
      if (threshold.Sign() <= 0 || reachable < threshold * price) continue;
      modifier.effect = ReelSpinEffect::LINE_ANTICIPATE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      modifier.timeMultiplier = modifier.lineWinMult[i];
    }
  }
  if (!host().Debug().alwaysAnticipate) return;
  for (int reel = 2; reel < std::min(numberOfReels, 5); ++reel) {
    reelSpinModifiers[reel].effect = ReelSpinEffect::LINE_ANTICIPATE;
    reelSpinModifiers[reel].effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
    reelSpinModifiers[reel].timeMultiplier = 4.0f * reel;
  }
}

Decimal SlotMachine::PotentialLinePayout(int beforeReel) {
  if (waysPay) return PotentialWaysPayout(beforeReel);
  int total = 0;
  bool alive = false;
  for (const Line& line : PlayedLines()) {
    LineRun run = ReadLine(slotResults, line, payoutData, {.maxLength = std::max(beforeReel, 1)});
    if (run.length == 0 || beforeReel == 0) continue;
    if (run.length == beforeReel) {
      run.length = std::min(numberOfReels, lineRules.maxLength);  // nothing has broken it yet
      alive = true;
    }
    total += payoutData.Pay(run.symbol, run.wilds, run.length);
  }
  return alive ? spinBetLevel * total : Decimal();
}

Decimal SlotMachine::PotentialWaysPayout(int beforeReel) const {
  if (beforeReel == 0) return 0;
  int total = 0;
  bool alive = false;
  for (Symbol symbol : WaysSymbols()) {
    if (!symbol) break;
    WaysRun run = ReadWays(symbol, beforeReel);
    if (run.length == beforeReel) {
      run.length = numberOfReels;
      alive = true;
    }
    total += payoutData.Pay(symbol, run.length) * run.ways;
  }
  return alive ? spinBetLevel * total : Decimal();
}

void SlotMachine::ExciteTrigger(Symbol symbol, int needed, std::span<const int> reels,
                                Slowdown slowdown) {
  const int walked = reels.empty() ? numberOfReels : static_cast<int>(reels.size());
  int found = 0;
  for (int i = 0; i < walked && found + walked - i >= needed; ++i) {
    const int reel = reels.empty() ? i : reels[i];
    if (found > 0 && slowdown) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      modifier.timeMultiplier += slowdown(reel, found);
    }
    for (int row = 0; row < VisibleRows(reel); ++row) {
      if (slotResults[reel][row] != symbol) continue;
      excitedSymbols.Add(reel, row);
      ++found;
    }
  }
}

// A row of jackpot symbols wins: the draw for five reels would tease with one on fewer.
void SlotMachine::RunJackpotSystem() {
  SelectJackpot();
  if (JackpotReels(*this) >= 5) {
    RunJackpot5Reel();
  } else if (numberOfLines() > 1) {
    RunJackpot3ReelMultiLine();
  } else {
    RunJackpot3Reel1Line();
  }
}

void SlotMachine::SelectJackpot() {
  const std::string& level = host().Debug().debugForceJackpotLevel;
  if (level == "RNG") {
    const int roll = RandomSet::singleInRange(0, 99);
    selectedJackpot = roll < 90    ? JackpotTier::Standard
                      : roll == 99 ? JackpotTier::Epic
                                   : JackpotTier::Mega;
  } else if (level == "STD") {
    selectedJackpot = JackpotTier::Standard;
  } else if (level == "MEGA") {
    selectedJackpot = JackpotTier::Mega;
  } else if (level == "EPIC") {
    selectedJackpot = JackpotTier::Epic;
  }
}

bool SlotMachine::GotSymbols(int chanceInTenThousand) const {
  const DebugSwitches& debug = host().Debug();
  return RandomSet::singleInRange(0, 9999) < chanceInTenThousand ||
         debug.debugGuaranteeJackpotSymbols || debug.debugForceJackpot || EasyJackpotHack;
}

// Below 0 the roll is a jackpot.
int SlotMachine::RollJackpot(int chanceInTenMillion) const {
  const int chance = chanceInTenMillion * (host().IsJackpotChanceDoubled() ? 2 : 1);
  const int roll = RandomSet::singleInRange(0, 10000000) - chance;
  return host().Debug().debugForceJackpot || EasyJackpotHack ? -1 : roll;
}

void SlotMachine::RunJackpot5Reel() {
  if (!GotSymbols(625)) return;
  static constexpr struct {
    int below, count;
    bool onLine;
  } kBands[] = {{0, 5, true},        {4149825, 1, false}, {6249825, 2, false},
                {7249825, 3, false}, {7449825, 4, false}, {9449825, 2, true},
                {9799825, 3, true},  {9999825, 4, true},  {10000001, 1, false}};
  const int roll = RollJackpot(175);
  const auto band = std::ranges::find_if(kBands, [&](const auto& b) { return roll < b.below; });
  PlaceJackpot(band->count, band->onLine || host().Debug().debugGuaranteeJackpotSymbols, 5);
}

void SlotMachine::RunJackpot3Reel1Line() {
  if (!GotSymbols(350)) return;
  const int roll = RollJackpot(300);
  PlaceJackpot(roll < 0 ? 3 : roll >= 7999700 && roll < 9999700 ? 2 : 1, true, 3);
}

void SlotMachine::RunJackpot3ReelMultiLine() {
  if (!GotSymbols(350)) return;
  const int roll = RollJackpot(300);
  const int count = roll < 0 ? 3 : roll >= 6999700 && roll < 9999700 ? 2 : 1;
  const bool onLine = !host().Debug().debugGuaranteeJackpotSymbols &&
                      (count != 2 || RandomSet::singleInRange(0, 1) != 0);
  PlaceJackpot(count, onLine, 3);
}

void SlotMachine::PlaceJackpot(int count, bool onLine, int countToWin) {
  if (host().Debug().debugGuaranteeJackpotSymbols) {
    debugNumJackpotSymbs_ = std::max((debugNumJackpotSymbs_ + 1) % numberOfReels, 1);
    count = debugNumJackpotSymbs_;
  }
  jackpotHit = count == countToWin && host().IsJackpotAvailable(currentPlayPrice());
  AddJackpotSymbols(jackpotHit ? std::max(count, JackpotReels(*this)) : count, onLine);
  if (jackpotHit) jackpotCreditValue = host().ClaimJackpot(selectedJackpot);
}

Symbol SlotMachine::GetJackpotSymbol(bool specialReel) const {
  if (specialReel && selectedJackpot == JackpotTier::Mega) return SYMBOL_JACKPOT_MEGA;
  if (specialReel && selectedJackpot == JackpotTier::Epic) return SYMBOL_JACKPOT_EPIC;
  return SYMBOL_JACKPOT_STD;
}

void SlotMachine::AddJackpotSymbols(int count, bool onLine) {
  const std::span<const Line> lines = PlayedLines();
  const Line& line = lines[RandomSet::singleInRange(0, static_cast<int>(lines.size()) - 1)];
  RandomSet reels;
  reels.addIntRange(0, JackpotReels(*this) - 1);
  for (int i = 0; i < std::min(count, JackpotReels(*this)); ++i) {
    const int reel = host().Debug().debugGuaranteeJackpotSymbols ? i : reels.roll();
    auto isFree = [&](int row) {
      return !slotWinningSymbols.Has(reel, row) && !symbolsLocked.Has(reel, row);
    };
    RandomSet rows;
    for (int row = 0; row < VisibleRows(reel); ++row) {
      if (jackpotHit || isFree(row)) rows.add(row);
    }
    if (rows.count() == 0) continue;
    int row = rows.roll();
    if (jackpotHit || (onLine && isFree(line[reel]))) row = line[reel];
    SetSymbol(reel, row, GetJackpotSymbol(reel == numberOfReels / 2));
    if (!jackpotHit) continue;
    slotWinningSymbols.Add(reel, row);
    scatterWinningSymbols.Add(reel, row);
  }
  if (jackpotHit) Tally();  // the line was written over whatever stood there
  ExciteJackpotSymbols();
}

void SlotMachine::ExciteJackpotSymbols() {
  static constexpr float kExcitement[] = {0.6f, 1, 1.5f};  // by tier
  bool complete = true;                                    // all reels so far show one
  for (int reel = 0; reel < JackpotReels(*this) && complete; ++reel) {
    if (reel > 0) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::JACKPOT;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      modifier.timeMultiplier +=
          static_cast<float>((2 << reel) - 1) * kExcitement[static_cast<int>(selectedJackpot)];
    }
    complete = false;
    for (int row = 0; row < VisibleRows(reel); ++row) {
      if (!IsJackpotSymbol(slotResults[reel][row])) continue;
      excitedSymbols.Add(reel, row);
      complete = true;
    }
  }
}

void SlotMachine::AddJackpotSymbolsOnMiddleRow(int count, Symbol blank) {
  if (!jackpotHit && (CalcPayout().Sign() > 0 || NextToken() != SpinType::NONE)) return;
  RandomSet reels;
  reels.addIntRange(0, numberOfReels - 1);
  for (int i = 0; i < std::min(count, numberOfReels); ++i) {
    const int reel = host().Debug().debugGuaranteeJackpotSymbols ? i : reels.roll();
    const int middle = numberOfRows / 2;
    for (int row = 0; row < numberOfRows && blank; ++row) SetSymbol(reel, row, blank);
    SetSymbol(reel, middle, GetJackpotSymbol(reel == numberOfReels / 2));
    if (!jackpotHit) continue;
    slotWinningSymbols.Add(reel, middle);
    scatterWinningSymbols.Add(reel, middle);
  }
  if (jackpotHit) Tally();
  ExciteJackpotSymbols();
}
