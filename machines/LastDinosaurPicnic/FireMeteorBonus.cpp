#include "machines/LastDinosaurPicnic/FireMeteorBonus.h"

#include <utility>

#include "core/Text.h"
#include "game/engine/machine/MachineType.h"

FireMeteorBonus9Line::FireMeteorBonus9Line(std::shared_ptr<const MachineData> kind)
    : kind_(std::move(kind)) {
  Init(MachineType::FireMeteor);
}

void FireMeteorBonus9Line::InitMachineData() {
  UseMachineData(kind_);
  for (int reel = 0; reel < numberOfReels; ++reel) {
    reelsWeights_.at(reel) = data().Weights(Str("reel", reel));
  }
}

void FireMeteorBonus9Line::SetupToken(const Decimal& betLev, int lineCt) {
  spinType = SpinType::NORMAL;
  spinBetLevel = betLev;
  spinLineLevel = numberOfLines();
  lineCount_ = lineCt;
}

void FireMeteorBonus9Line::RunMachineReelsSpinning() {
  SetSlotResults(nullptr);
  TallyLines();
}

void FireMeteorBonus9Line::SetSlotResults(const std::vector<int>*) {
  for (int reel = 0; reel < numberOfReels; ++reel) FillReel(reel, reelsWeights_[reel].roll());
  slotWinningSymbols.Clear();
}

Symbol FireMeteorBonus9Line::Match(const std::array<Symbol, 3>& symbols) const {
  Symbol run = symbols[0];
  int level = 0;  // how often the run has widened to its family
  for (Symbol next : std::span(symbols).subspan(1)) {
    if (IsWild(next)) continue;
    for (int i = 0; i < level; ++i) next = FamilyBeside(next, run);
    for (; next != run && symbolFamilies[run] != run; ++level) {
      const Symbol widened = FamilyBeside(run, next);
      next = FamilyBeside(next, run);
      run = widened;
    }
    if (next != run) return {};
  }
  return run;
}

Decimal FireMeteorBonus9Line::GetLineValue(const Line& line, Line& winningSymbols) {
  winningSymbols.fill(-1);
  const Symbol match =
      Match({slotResults[0][line[0]], slotResults[1][line[1]], slotResults[2][line[2]]});
  const int pay = payoutData.Pay(match, numberOfReels);
  if (pay == 0) return 0;
  MarkLine(line, numberOfReels, winningSymbols);
  return spinBetLevel * (pay * lineCount_);
}
