/*
 * Guards several machines in two ways. Sampled play is compared with recorded results, so a change
 * in strips, pays or the order of random draws is likely to show. Separate tests then set a
 * machine's fields by hand and run single phases to check its free spin rules.
 */
#include <gtest/gtest.h>

#include "game/machines/KnightSlotMachine.h"
#include "game/machines/RerudUveSlotMachine.h"
#include "game/machines/ZadideRorSlotMachine.h"
#include "tests/game/machines/SampledReturn.h"

namespace {

TEST(Machines, ReturnWhatTheyDid) {
  // The texts must match to the last digit, so this depends on the sampling being repeatable.
  EXPECT_EQ(SampledReturn(MachineType::RerudUve), "return 0.9198, hits 0.4344, free spins 17716");
  EXPECT_EQ(SampledReturn(MachineType::Stacked), "return 0.9101, hits 0.3731, free spins 12845");
  EXPECT_EQ(SampledReturn(MachineType::Sorrelwick), "return 0.9424, hits 0.1196, free spins 0");
  EXPECT_EQ(SampledReturn(MachineType::Knight), "return 0.9766, hits 0.3164, free spins 5824");
  EXPECT_EQ(SampledReturn(MachineType::WaysOne), "return 0.9606, hits 0.4142, free spins 31830");
  EXPECT_EQ(SampledReturn(MachineType::Age1), "return 0.8916, hits 0.3807, free spins 11260");
  EXPECT_EQ(SampledReturn(MachineType::Age2), "return 0.9003, hits 0.2937, free spins 15480");
  EXPECT_EQ(SampledReturn(MachineType::Age4), "return 0.9013, hits 0.3887, free spins 17810");
  EXPECT_EQ(SampledReturn(MachineType::ZadideRor), "return 0.9488, hits 0.5992, free spins 25445");
}

// Plays free spins with the symbols that a test puts in their place.
template <class Machine>
struct Played : Machine {
  // Sets the machine up without a host and without playing a spin. The using lines make the two
  // steps callable from a test.
  Played() { this->Init(MachineType::RerudUve); }
  using Machine::ActuateResults;
  using Machine::SetMultiplier;
};

TEST(RerudUveSlotMachine, CollectsSymbolsForSpinsAndAMultiplier) {
  Played<RerudUveSlotMachine> machine;
  machine.spinType = SpinType::FREESPIN;
  static constexpr struct {
    int collected, landed, gained, after, multiplier;
  } kCases[] = {{2, 3, 2, 5, 2}, {7, 5, 2, 12, 3}, {12, 1, 2, 13, 3}, {13, 5, 0, 13, 3}};
  for (const auto& c : kCases) {
    machine.accumulatedFreespinSymbols = c.collected;
    machine.numFreespinSymbols = c.landed;
    // Cleared so that each case shows its own gain only.
    machine.freespinsGained = 0;
    machine.ActuateResults();
    machine.SetMultiplier();
    EXPECT_EQ(machine.freespinsGained, c.gained) << c.collected;
    EXPECT_EQ(machine.accumulatedFreespinSymbols, c.after) << c.collected;
    EXPECT_EQ(machine.creditWinningsMult, c.multiplier) << c.collected;
  }
}

TEST(KnightSlotMachine, DealsAllFourMultipliersAtATrigger) {
  auto created = SlotMachine::CreateMachine(MachineType::Knight);
  auto& machine = static_cast<KnightSlotMachine&>(*created);
  for (int i = 0; i < 20; ++i) {
    machine.freespinFeatureTriggered = true;
    machine.RunMachineReelsStopped();
    // Bits 2 to 5 must all be set; a multiplier dealt twice would leave one missing.
    int all = 1 << machine.freegameMult;
    for (int other : machine.freegameOtherMults) all |= 1 << other;
    EXPECT_EQ(all, 0b111100);
  }
}

TEST(ZadideRorSlotMachine, ARedrawCountsNoFreeSpin) {
  auto created = SlotMachine::CreateMachine(MachineType::ZadideRor);
  auto& machine = static_cast<ZadideRorSlotMachine&>(*created);
  machine.freespinMaxMult = 3;
  machine.InsertToken(SpinType::FREESPIN, 1, 11);
  for (int spin = 1; spin <= 11; ++spin) {
    machine.RunMachineReelsSpinning();
    // The number must rise by one for each call, even when the machine draws its window again
    // inside it. Were a redraw counted, the multiplier would change before spin 6.
    EXPECT_EQ(machine.freespinNumber, spin);
    EXPECT_EQ(machine.creditWinningsMult, spin <= 5 ? 2 : 3);
  }
}

}  // namespace
