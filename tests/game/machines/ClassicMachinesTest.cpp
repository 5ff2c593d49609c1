/*
 * Checks how machines with three reels read their middle line, how a nudge replaces a win, and how
 * a new player's balance steers the draw. Tests draw a spin, may overwrite its cells or inspect
 * the state, and settle it only when the payout matters. ClassicHost lets them change debug
 * switches, bias and balance between spins of the same machine.
 */
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"

namespace {

struct ClassicHost : MachineHost {
  DebugSwitches debug;
  OutcomeBias bias;
  int playerLevel = 100;
  Decimal balance = 0;
  const DebugSwitches& Debug() const override { return debug; }
  // The same bias is returned at each call, so it is not used up by the first spin.
  OutcomeBias TakeBias() override { return bias; }
  int level() const override { return playerLevel; }
  Decimal credits() const override { return balance; }
  Decimal initialCredits() const override { return 50; }
};

// Stops short of settling, so that a test can still change the grid or look at the decisions made
// by the draw.
void DrawPaidSpin(SlotMachine& machine) {
  machine.InsertToken(SpinType::NORMAL, 1, 1);
  machine.RunMachineReelsSpinning();
}

void Settle(SlotMachine& machine) {
  machine.RunMachineReelsStopped();
  machine.RunMachinePayout();
}

std::string MiddleRow(const SlotMachine& machine) {
  return Str(machine.slotResults[0][1], " ", machine.slotResults[1][1], " ",
             machine.slotResults[2][1]);
}

}  // namespace

TEST(ClassicMachines, ReadTheirLines) {
  using enum MachineType;
  // The marks have one character for each reel, with x where it belongs to the win. On Age3 the
  // pair in "05 04 04" pays 5 and is marked ".xx", while "wi 04 05" pays 10, as the wild both
  // completes the pair and doubles it.
  const struct {
    MachineType type;
    std::string line;
    int pay;
    std::string marked;
  } cases[] = {
      {Age3, "09 wi 10", 250, "xxx"},
      {Age3, "wi wi wi", 5000, "xxx"},
      {Age3, "05 04 04", 5, ".xx"},
      {Age3, "wi 04 05", 10, "xx."},
      {Age3, "04 03 wi", 10, "x.x"},
      {Age3, "wi wi 03", 0, "..."},
      {Age3, "bo 04 04", 0, "..."},
      {RovuzuduvIvoza, "09 wi 10", 20, "xxx"},
      {RovuzuduvIvoza2, "10 10 05", 3, "..x"},
      {RovuzuduvIvoza2, "10 wi 05", 15, ".xx"},
      {RovuzuduvIvoza2, "05 wi 05", 50, "xxx"},
      {RovuzuduvIvoza2, "wi wi 04", 0, "..."},
      {RovuzuduvIvoza2, "js 05 05", 0, "..."},
      {Qarrowin, "wi wi wi", 800, "xxx"},
      {Qarrowin, "wi 12 wi", 160, "xxx"},
      {Qarrowin, "04 07 10", 20, "xxx"},
      {Qarrowin, "03 wi 11", 6, "xxx"},
      {Qarrowin, "02 wi 02", 3, "x.x"},
      {Qarrowin, "01 wi wi", 0, "..."},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(Str(EnumName(one.type), " ", one.line));
    auto machine = SlotMachine::CreateMachine(one.type);
    DrawPaidSpin(*machine);
    int reel = 0;
    for (auto code : Split(one.line, ' ')) machine->SetSymbol(reel++, 1, Symbol::Parse(code));
    // The symbols were replaced after the draw, so the line values have to be worked out again.
    machine->RetallyAfterMod();
    std::string marked;
    // A negative entry means that the reel has no part in the win.
    for (reel = 0; reel < 3; ++reel) marked += machine->lineWinningSymbols[0][reel] < 0 ? '.' : 'x';
    EXPECT_EQ(machine->lineCreditValues[0], one.pay);
    EXPECT_EQ(marked, one.marked);
  }
}

TEST(ClassicMachines, ANudgeTakesThePlaceOfItsSpinsWinAndMovesOneStep) {
  ClassicHost host;
  auto machine = SlotMachine::CreateMachine(MachineType::Qarrowin, &host);
  host.debug.debugForceFreespin = host.debug.debugForceFixed = true;
  host.debug.debugReelStops = {10, 25, 0};  // 09 above the line, a cherry on it, 06 below it
  // The forced stops show the wanted symbols only on reel set 0, so spins are drawn until that set
  // comes up.
  do {
    DrawPaidSpin(*machine);
  } while (machine->currentReelData != 0);
  Settle(*machine);
  EXPECT_EQ(MiddleRow(*machine), "01 02 01");
  // The cherry's win is held back here, and a single token waits for the nudge, which pays 1 in
  // its place.
  EXPECT_EQ(machine->finalCreditPayout, 0);
  ASSERT_EQ(machine->tokens.size(), 1u);

  // Assigning a whole new set also clears the forced stops and the forced free spin, so the nudge
  // runs without them.
  host.debug = {.debugGetBigWins = true};  // which no further draw could grant
  machine->RunMachineReelsSpinning();
  Settle(*machine);
  // The outer reels move one step in opposite directions, bringing 09 down and 06 up to the line,
  // while the locked middle reel keeps its cherry.
  EXPECT_EQ(MiddleRow(*machine), "09 02 06");
  EXPECT_EQ(machine->finalCreditPayout, 1);
  EXPECT_FALSE(machine->nudging);
  EXPECT_FALSE(machine->reelsLocked[1]);
}

TEST(ClassicMachines, TheWheelMachineFavoursNewPlayersWhileTheyArePoor) {
  ClassicHost host;
  host.bias = {.isActive = true, .isInFTUX = true};
  auto machine = SlotMachine::CreateMachine(MachineType::RovuzuduvIvoza, &host);
  // With 50 initial credits the limit lies between 94 and 95. The control is set by the draw, so
  // none of these spins needs settling.
  for (auto [balance, control] : {std::pair{0, SpinControl::DESIRE_HIT},  // and is not rescued
                                  {94, SpinControl::DESIRE_HIT},
                                  {95, SpinControl::NATURAL}}) {
    host.balance = balance;
    DrawPaidSpin(*machine);
    EXPECT_EQ(machine->control, control) << balance;
  }
}
