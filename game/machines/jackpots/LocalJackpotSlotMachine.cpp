#include "game/machines/jackpots/LocalJackpotSlotMachine.h"

#include "core/Text.h"
#include "game/engine/machine/MachineFolder.h"

void LocalJackpotSlotMachine::InitMachineData() {
  LoadMachineData(RulesName(type));
  jackpots.Init(data().Table("pools"));
}

Decimal LocalJackpotSlotMachine::GetJackpotValue(int pool, bool) const {
  return jackpots.GetJackpotValue(pool);
}

void LocalJackpotSlotMachine::OneTimeSpinPrep() {
  if (spinType == SpinType::NORMAL) jackpots.MakeJackpotContrib();
}

void LocalJackpotSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  OnPaid();
  jackpots.SaveJackpot();
}

void LocalJackpotSlotMachine::LogSample() {
  SlotMachine::LogSample();
  const std::optional<int> pool = WonPool();
  if (!pool) return;
  const char* game = spinType == SpinType::FREESPIN ? "FG" : "MG";
  sample.Count(Str(game, " JP base, ", *pool, " symbols"), jackpots.GetJackpotAward(*pool, 1));
  sample.Count(Str(game, " JP progressive"), progressiveWin_);
}

void LocalJackpotSlotMachine::PlantJackpot(Symbol symbol, int fewest, int most) {
  const int wanted = RandomSet::singleInRange(fewest, most);
  RandomSet cells;
  cells.addIntRange(0, numberOfReels * numberOfRows - 1);
  while (GetResultsSymbolCount(symbol) < wanted && cells.count() > 0) {
    const int cell = cells.roll();
    SetSymbol(cell % numberOfReels, cell / numberOfReels, symbol);
  }
}

void LocalJackpotSlotMachine::ExciteJackpot(Symbol symbol, int from, ReelSpinEffect effect,
                                            int extra) {
  int found = 0;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (found >= from) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = effect;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      modifier.timeMultiplier += static_cast<float>(found + extra);
    }
    for (int row = 0; row < VisibleRows(reel); ++row) {
      if (slotResults[reel][row] != symbol) continue;
      excitedSymbols.Add(reel, row);
      ++found;
    }
  }
}
