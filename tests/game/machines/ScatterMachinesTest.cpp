/*
 * Follows features that outlive a single spin on four machines: phases and locked beans, parcels
 * that return, a growing multiplier, and respins that jars refill. Most cases play several spins
 * on one machine, so each expected value depends on the spins before it. Cells are named by reel
 * and then row, both from 0.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/engine/machine/MachineType.h"
#include "machines/ClimbingBeanCottage/RovavirUdivororSlotMachine.h"
#include "machines/GreenwoodArrowFair/DevadivIrovivarivSlotMachine.h"
#include "machines/MysteryParcelDepot/DorerodaruSlotMachine.h"
#include "machines/SparkCoilAttic/VazedudAviveSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

namespace {

// Stops of the beanstalk's first reel that show a phase symbol, and of another reel, a bean.
constexpr int kPhaseUp = 25, kPhaseDown = 18, kNoPhase = 30, kBean = 0, kNoBean = 17;

}  // namespace

TEST(ScatterMachines, BeansPayThenStickThenTurnWildUntilTheReset) {
  StoppedAt<RovavirUdivororSlotMachine> machine(MachineType::RovavirUdivoror);
  // The phase is the one after Settle. An up symbol raises it by one, to 3 at most, a down symbol
  // resets it, and other stops leave it alone. The bean of the fourth spin is locked in phase 2,
  // so it pays 25 on later spins whose stops show no bean. On the seventh spin it still pays and
  // shows as wild, and only then is the lock gone.
  const struct {
    int first, second, phase, pay, locks;
    bool showsWild;
  } spins[] = {{kPhaseDown, kBean, 0, 0, 0, false},   {kPhaseUp, kBean, 1, 25, 0, false},
               {kNoPhase, kNoBean, 1, 0, 0, false},   {kPhaseUp, kBean, 2, 25, 1, false},
               {kPhaseUp, kNoBean, 3, 25, 1, true},   {kPhaseUp, kNoBean, 3, 25, 1, true},
               {kPhaseDown, kNoBean, 0, 25, 0, true}, {kNoPhase, kBean, 0, 0, 0, false}};
  for (const auto& spin : spins) {
    // The spin is a reference into the array, so the subtraction gives its index for the failure
    // message.
    SCOPED_TRACE(&spin - spins);
    machine.Draw({spin.first, spin.second, kNoBean, kNoBean, 0});
    machine.Settle();
    EXPECT_EQ(machine->phase(), spin.phase);
    EXPECT_EQ(machine->scatterCreditValue, spin.pay);
    EXPECT_EQ(machine->symbolsLocked.Count(), spin.locks);
    EXPECT_EQ(machine->GetSymbol(1, 3) == "wi", spin.showsWild);
    EXPECT_EQ(machine->IsWild("sc"), spin.phase == 3);
  }
}

TEST(ScatterMachines, WhatIsPlantedOverALockedBeanDoesNotStay) {
  StoppedAt<RovavirUdivororSlotMachine> machine(MachineType::RovavirUdivoror);
  // Two up symbols reach phase 2, the first phase that locks a bean.
  for (int i = 0; i < 2; ++i) {
    machine.Draw({kPhaseUp, kBean, kNoBean, kNoBean, 0});
    machine.Settle();
  }
  ASSERT_TRUE(machine->symbolsLocked.Has(1, 3));
  machine->SetSymbol(1, 3, "bo");
  EXPECT_FALSE(machine->symbolsLocked.Any());
}

TEST(ScatterMachines, ParcelsPayByCountAndComeBackInEveryFreeSpin) {
  StoppedAt<DorerodaruSlotMachine> machine(MachineType::Dorerodaru);
  // Six tens and six mg make the twelve that count once ten is the selected symbol. The three bo
  // bring the seven free spins.
  machine.Show("10 bo bo bo 10/10 mg mg mg 10/10 mg mg mg 10/03 04 05 06 07");
  machine->selectedFeatureSymbol = "10";
  machine.Settle();
  EXPECT_EQ(machine->minigameHitCreditValue, 500 * 50) << "twelve pay as eleven";
  ASSERT_EQ(machine.FreeSpins(), 7);
  while (machine.FreeSpins() > 0) {
    machine.Draw();
    EXPECT_EQ(machine->GetSymbol(2, 1).ToText(), "mg");
    machine.Settle();
    EXPECT_TRUE(machine->flippingSymbols.Has(2, 1));
  }
  EXPECT_FALSE(machine->symbolsLocked.Any());
}

TEST(ScatterMachines, ArrowsMultiplyTargetsUntilTheFreeSpinsEnd) {
  constexpr const char* kThreeTargets = "05 sc 06 07 08/05 sc 06 07 08/05 sc 06 07 08";
  StoppedAt<DevadivIrovivarivSlotMachine> machine(MachineType::DevadivIrovivariv);
  machine.Play("bo bo bo bo 08/05 07 06 07 08/05 07 06 07 08");
  EXPECT_EQ(machine.FreeSpins(), 10);
  // Four targets pay 40, and the multiplier of 3 already applies to this spin. The count stays at
  // 10 because the spin used up is made good by one gained.
  machine.Play("bo sc mg mg bo/05 sc sc 07 08/05 sc 06 07 08");
  EXPECT_EQ(machine.FreeSpins(), 10);
  EXPECT_EQ(machine->finalCreditPayout, 3 * 40);
  // No mg lands here, yet the multiplier is still 3, so three targets pay 3 * 20.
  machine.Play(kThreeTargets);
  EXPECT_EQ(machine->finalCreditPayout, 3 * 20);
  machine->RetryFreespins();
  EXPECT_EQ(machine->freespinScatterMult, 1);
}

TEST(ScatterMachines, JarsRefillTheRespinsAndAFullGridEndsThem) {
  StoppedAt<VazedudAviveSlotMachine> machine(MachineType::VazedudAvive);
  // Plays one respin at the given stops and returns how many are left.
  const auto respin = [&](std::vector<int> stops) {
    machine.Draw(std::move(stops));
    machine.Settle();
    return machine->GetTokenCount(SpinType::RESPIN);
  };
  machine.Play("mg mg 04 05 06/mg mg 04 05 06/mg mg 04 05 06");
  const Decimal first = machine->currentRespinValue;
  EXPECT_EQ(respin({20, 20, 20, 20, 20}), 2);
  EXPECT_EQ(machine->currentRespinValue, first);
  // Stop 5 on the middle reel brings a new jar, which puts the count back to 3 instead of taking
  // it to 1. Nothing is paid until the respins end.
  EXPECT_EQ(respin({20, 20, 5, 20, 20}), 3);
  EXPECT_EQ(machine->finalCreditPayout, 0);

  machine.Draw();
  machine->AddFeature5();
  machine->RetallyAfterMod();
  machine.Settle();
  // The end pays the sum of the values on the cells plus 1000 * 10 for the full grid, and drops
  // the respins that were left.
  Decimal shown;
  for (const auto& reel : machine->scatterDisplayValues) {
    for (const Decimal& value : reel) shown += value;
  }
  EXPECT_EQ(machine->finalCreditPayout, shown + 1000 * 10);
  EXPECT_TRUE(machine->tokens.empty());
  EXPECT_FALSE(machine->symbolsLocked.Any());
}

// The respins would lie below the free spins, and their end was never shown.
TEST(ScatterMachines, FreeSpinsThatStaffForceComeWithoutTheRespinsOfTheDraw) {
  StoppedAt<VazedudAviveSlotMachine> machine(MachineType::VazedudAvive);
  // On their own these six mg start respins, as in the test above.
  machine.Show("mg mg 04 05 06/mg mg 04 05 06/mg mg 04 05 06");
  machine->AddFreespinScatter();
  machine->RetallyAfterMod();
  machine.Settle();
  EXPECT_EQ(machine.FreeSpins(), 10);
  EXPECT_EQ(machine->GetTokenCount(SpinType::RESPIN), 0);
}

TEST(ScatterMachines, StacksThatWinMergeAndMultiplyTheirLines) {
  // A three by three block multiplies its line by its nine cells. The two by four stack of sevens
  // counts as two blocks, yet its line gets 4 and not 16. The fives of the last grid do not begin
  // on the first reel, so they win no line and are not merged.
  const struct {
    const char* grid;
    int blocks, middleLine;
  } cases[] = {{"05 05 05 02 03/05 05 05 02 03/05 05 05 02 03", 1, 8 * 9},
               {"05 05 05 05 03/05 05 05 05 03/05 05 05 02 03", 2, 25 * 4},
               {"04 05 06 08 03/07 07 07 07 03/07 07 07 07 03", 2, 40 * 4},
               {"04 05 05 08 03/07 05 05 09 03/06 08 09 07 03", 0, 0}};
  for (const auto& [grid, blocks, middleLine] : cases) {
    StoppedAt<VazedudAviveSlotMachine> machine(MachineType::VazedudAvive);
    // With a free spin queued, the Draw inside Show plays that instead of a paid spin.
    machine->InsertToken(SpinType::FREESPIN, 1, 1);
    machine.Show(grid);
    machine->slotWinningSymbols.Clear();  // of the draw that the grid has replaced
    machine->RetallyAfterMod();
    machine.Settle();
    // Each cell holds the number of its block, so the highest number is the count of blocks.
    int last = 0;
    for (const auto& reel : machine->oversizedBlocks) last = std::max(last, std::ranges::max(reel));
    EXPECT_EQ(last, blocks) << grid;
    EXPECT_EQ(machine->lineCreditValues[0], middleLine) << grid;
  }
}
