/*
 * Treats the machine as nine reels of one cell each, read row by row as a three by three board.
 * The cases cover line pays, the respin streak that bonus symbols start, and a forced jackpot that
 * replaces the other wins of its spin.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "machines/FloatingFruitBoats/RivAdidiSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

namespace {

// A host that grants each jackpot at a fixed amount, so that the payout can be compared exactly.
struct FruitBaskets : StoppedAt<RivAdidiSlotMachine> {
  FruitBaskets() : StoppedAt(MachineType::RivAdidi) {}
  bool IsJackpotAvailable(const Decimal&) const override { return true; }
  Decimal ClaimJackpot(JackpotTier) override { return 1000000; }
};

}  // namespace

TEST(RivAdidiSlotMachine, LinesSevensAndNineOfAKindPay) {
  const std::pair<const char*, int> cases[] = {
      {"03 04 07 08 09 02 05 10 06", 0},
      {"03 02 07 08 09 04 05 10 06", 2},  // the cherry starts the middle column only
      {"07 08 09 03 04 05 06 03 05", 10},
      {"10 10 10 03 04 05 06 03 07", 400 + 5 * 8},
      {"03 04 05 05 06 03 04 03 04", 20 * 8},
      {"02 02 02 02 02 02 02 02 02", 8 * 10 + 130 * 8}};
  for (auto [cells, pay] : cases) {
    FruitBaskets machine;
    machine.Draw({0, 0, 0, 0, 0, 0, 0, 0, 0});
    int reel = 0;
    for (auto code : Split(cells, ' ')) machine->SetSymbol(reel++, 0, Symbol::Parse(code));
    // The cells were changed after the draw, so the wins must be tallied again before Settle pays
    // them.
    machine->RetallyAfterMod();
    machine.Settle();
    EXPECT_EQ(machine->finalCreditPayout, pay) << cells;
  }
}

TEST(RivAdidiSlotMachine, TwoBonusSymbolsStartAStreakAndOneKeepsIt) {
  FruitBaskets machine;
  const std::vector<int> one{8, 0, 0, 0, 0, 0, 0, 0, 0}, two{8, 5, 0, 0, 0, 0, 0, 0, 0};
  // The order matters, as one machine plays all three spins: a single bonus starts nothing, two
  // start the streak, and then a single one keeps it going.
  for (auto [stops, goesOn] : {std::pair{one, false}, {two, true}, {one, true}}) {
    machine.Draw(stops);
    EXPECT_EQ(machine->GetSymbol(0, 0), Symbol("bo"));
    machine.Settle();
    EXPECT_TRUE(machine->GetSymbol(0, 0).IsNumber());
    EXPECT_EQ(machine->NextToken() == SpinType::RESPIN, goesOn);
  }
}

TEST(RivAdidiSlotMachine, AJackpotPaysNoCoveredSevensAndLeavesTheNextSpinItsRespin) {
  FruitBaskets machine;
  const std::vector<int> sevensAndBonuses{8, 5, 7, 8, 0, 0, 0, 0, 0};
  machine.Draw(sevensAndBonuses);
  machine.debug.debugForceJackpot = true;
  machine->RunJackpotSystem();
  machine.Settle();
  EXPECT_EQ(machine->finalCreditPayout, 1000000);
  EXPECT_EQ(machine->NextToken(), SpinType::NONE);
  // The same stops trigger the respin now, so the jackpot spin held it back only for itself.
  machine.Draw(sevensAndBonuses);
  EXPECT_TRUE(machine->respinTriggered);
}
