#include "machines/NinthInningDiamond/BrellwakeSlotMachine.h"

#include <algorithm>
#include <cstdlib>

#include "core/Text.h"

REGISTER_MACHINE(Brellwake, BrellwakeSlotMachine)

namespace {
constexpr int kStreakRespins = 2;
}

int BrellwakeSlotMachine::ReelHeight(int reel) const {
  return numberOfRows - std::abs(reel - numberOfReels / 2);
}

// The data has the first line. The others count up from it, the last reel fastest.
void BrellwakeSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  Line line = lineStrings.front();
  for (int reel = numberOfReels - 1; reel >= 0;) {
    if (IsOnBoard(reel, ++line[reel])) {
      lineStrings.push_back(line);
      reel = numberOfReels - 1;
    } else {
      line[reel--] = 0;
    }
  }
}

void BrellwakeSlotMachine::InitLinePageInfo() {
  auto text = [this](std::string_view key) {
    return Format(host().Localize(key, key), {numberOfLines()});
  };
  paytableLineInfo.push_back(
      {.detail = Str(text("paytable_ways_pay_info"), "\n", text("line_multiplier_50_upper"), "\n",
                     text("bet_per_line_x50_upper")),
       .header = text("ways_pay")});
}

void BrellwakeSlotMachine::AddMinigameScatter() {
  Stack(RandomSet::singleInRange(0, 1) * (numberOfReels - 1), SYMBOL_HIGH);
}

void BrellwakeSlotMachine::SetNearHit() {
  if (spinType == SpinType::NORMAL) {
    Anticipate(0, 4, {SYMBOL_FREESPIN}, {0, 0, 5, 10, 15});
  } else if (spinType == SpinType::RESPIN) {
    Anticipate(0, 3, {SYMBOL_WILD, SYMBOL_HIGH}, {2, 2, 2, 2});
  } else if (spinType == SpinType::FREESPIN && freeGameRespins > 0) {
    Anticipate(1, 4, {SYMBOL_WILD, SYMBOL_HIGH}, {0, 3, 0, 3, 3});  // the middle is wild anyway
  }
}

void BrellwakeSlotMachine::Anticipate(int firstReel, int lastReel,
                                      std::initializer_list<Symbol> symbols,
                                      const PerReel<float>& slowdowns) {
  bool goesOn = true;
  for (int reel = firstReel; reel <= lastReel && goesOn; ++reel) {
    if (slowdowns[reel] > 0) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      modifier.timeMultiplier += slowdowns[reel];
    }
    goesOn = false;
    for (int row = 0; IsOnBoard(reel, row); ++row) {
      if (std::ranges::count(symbols, slotResults[reel][row]) == 0) continue;
      excitedSymbols.Add(reel, row);
      goesOn = true;
    }
  }
}

bool BrellwakeSlotMachine::StartStreak(int reel, SpinType respins) {
  if (!IsStacked(reel, SYMBOL_HIGH)) return false;
  InsertToken(respins, spinBetLevel, kStreakRespins);
  reelsLocked[reel] = true;
  LockSymbols(SYMBOL_WILD);
  return true;
}

void BrellwakeSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (spinType == SpinType::NORMAL || spinType == SpinType::BONUS) {
    anyFeatureHit |= StartStreak(numberOfReels - 1, SpinType::RESPIN);
  } else if (spinType == SpinType::RESPIN) {
    NextToken() == SpinType::RESPIN ? LockSymbols(SYMBOL_WILD) : UnlockSymbols();
  } else if (spinType == SpinType::FREESPIN && freeGameRespins > 0) {
    // The last respin still shows the held stack, which must not start a streak again.
    --freeGameRespins > 0 ? LockSymbols(SYMBOL_WILD) : UnlockSymbols();
  } else if (spinType == SpinType::FREESPIN && StartStreak(0, SpinType::FREESPIN)) {
    freeGameRespins = kStreakRespins;
  }
}
