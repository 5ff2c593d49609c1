#include "game/machines/ways/FireMeteorBonus.h"

#include <utility>

#include "core/Text.h"

FireMeteorBonus::FireMeteorBonus(std::shared_ptr<const MachineData> kind) : kind_(std::move(kind)) {
  Init(MachineType::FireMeteor);
}

void FireMeteorBonus::InitMachineData() {
  UseMachineData(kind_);
  for (int reel = 0; reel < numberOfReels; ++reel) {
    reelsWeights_.at(reel) = data().Weights(Str("reel", reel));
  }
}

void FireMeteorBonus::SetupToken(const Decimal& betLev, int lineCt) {
  spinType = SpinType::NORMAL;
  spinBetLevel = betLev;
  spinLineLevel = numberOfLines();
  lineCount_ = lineCt;
}

void FireMeteorBonus::RunMachineReelsSpinning() {
  SetSlotResults(nullptr);
  TallyLines();
}

void FireMeteorBonus::SetSlotResults(const std::vector<int>*) {
  for (int reel = 0; reel < numberOfReels; ++reel) FillReel(reel, reelsWeights_[reel].roll());
  slotWinningSymbols.Clear();
}

Symbol FireMeteorBonus::Match(const std::array<Symbol, 3>& symbols) const {
  Symbol run = symbols[0];
  int level = 0;  // how often the run has widened to its family
  for (Symbol next : std::span(symbols).subspan(1)) {
    if (IsWild(next)) continue;
    for (int i = 0; i < level; ++i) {
      next = symbolFamilies[next] == SYMBOL_ALLFAM ? symbolFamilies[run] : symbolFamilies[next];
    }
    for (; next != run && symbolFamilies[run] != run; ++level) {
      run = symbolFamilies[run];
      next = symbolFamilies[next];
      if (run == SYMBOL_ALLFAM) run = next;
      if (next == SYMBOL_ALLFAM) next = run;
    }
    if (next != run) return {};
  }
  return run;
}

Decimal FireMeteorBonus::GetLineValue(const Line& line, Line& winningSymbols) {
  winningSymbols.fill(-1);
  const Symbol match =
      Match({slotResults[0][line[0]], slotResults[1][line[1]], slotResults[2][line[2]]});
  const int pay = payoutData.Pay(match, numberOfReels);
  if (pay == 0) return 0;
  MarkLine(line, numberOfReels, winningSymbols);
  return spinBetLevel * (pay * lineCount_);
}
