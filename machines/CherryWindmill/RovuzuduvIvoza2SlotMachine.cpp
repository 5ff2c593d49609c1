// Cherry Windmill
#include "game/machines/FloatingSymbols.h"
#include "machines/PierEndWheel/RovuzuduvIvozaSlotMachine.h"

// Cherry Windmill: the wheel machine with cherries, which pay wherever they stand on a line.
class RovuzuduvIvoza2SlotMachine : public RovuzuduvIvozaSlotMachine {
  static constexpr Symbol SYMBOL_CHERRY{"05"};

  Decimal GetLineValue(const Line& line, Line& winningSymbols) override {
    const int cherries = CountOnLine(*this, line, SYMBOL_CHERRY);
    const int wilds = CountOnLine(*this, line, SYMBOL_WILD);
    const Symbol first = slotResults[0][line[0]];
    const bool starts = IsLineSymbol(first) || IsWild(first);
    // A line that is full of them reads as any other.
    if (!starts || cherries == 0 || cherries + wilds == numberOfReels) {
      return SlotMachine::GetLineValue(line, winningSymbols);
    }
    MarkOnLine(*this, line, winningSymbols, SYMBOL_CHERRY, SYMBOL_WILD);
    return spinBetLevel * payoutData.Pay(SYMBOL_CHERRY, cherries + wilds);
  }
};
REGISTER_MACHINE(RovuzuduvIvoza2, RovuzuduvIvoza2SlotMachine)
