/*
 * Puts four machines into chosen states through StoppedAt and checks what they make of them:
 * clusters, slowed reels, magic symbols, wheel wedges and a race. Draw only starts a spin, Show
 * also replaces the grid and tallies it again, and Settle stops the reels and pays. A check
 * between Draw and Settle therefore sees the state before the stop is handled.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "machines/HalfPipeAfternoon/VuzaReroSlotMachine.h"
#include "machines/PotionStrengthDial/VolatilitySliderSlotMachine.h"
#include "machines/SambaMaskMosaic/Rado5SlotMachine.h"
#include "machines/TortoiseCountyRace/RacetrackSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

namespace {

TEST(RacesAndClusters, ClustersPayFromSixCellsThatTouchAtTheirSides) {
  // The first board has two full rows of tens, but five touching cells are too few. On the second,
  // one ten below the top row makes six. The two groups of six on the third meet only at a corner,
  // so they pay 100 each.
  const struct {
    const char* rows;
    int pay;
  } kBoards[] = {
      {"10 10 10 10 10/01 02 03 04 05/10 10 10 10 10/01 02 03 04 05/02 03 04 05 06", 0},
      {"10 10 10 10 10/10 02 03 04 05/02 03 04 05 06/01 02 03 04 05/02 03 04 05 06", 100},
      {"10 10 10 01 02/10 10 10 03 04/01 02 03 10 10/02 03 04 10 10/01 02 03 10 10", 200},
      {"10 10 10 10 10/10 10 10 10 10/10 10 10 10 10/10 10 10 10 10/10 10 10 10 10", 25000}};
  for (const auto& [rows, pay] : kBoards) {
    StoppedAt<Rado5SlotMachine> machine(MachineType::Rado5);
    machine.Play(rows);
    EXPECT_EQ(machine->finalCreditPayout, pay) << rows;
  }
}

TEST(RacesAndClusters, AClusterThatFormsSlowsTheNextReel) {
  StoppedAt<Rado5SlotMachine> machine(MachineType::Rado5);
  machine.Show("10 10 01 02 03/10 10 02 03 04/10 10 03 04 05/10 10 04 05 06/10 10 05 06 07");
  EXPECT_EQ(machine->reelSpinModifiers[1].timeMultiplier, 1);
  // Reels 0 and 1 already hold ten touching tens. One reel of five rows could not reach six, so
  // reel 1 keeps its normal time.
  EXPECT_EQ(machine->reelSpinModifiers[2].timeMultiplier, 3);
  EXPECT_EQ(machine->potentialWinningSymbols[1].Count(), 10);
}

TEST(RacesAndClusters, MagicSymbolsShowWhatTheyAreWhenTheReelsStand) {
  StoppedAt<VolatilitySliderSlotMachine> machine(MachineType::VolatilitySlider);
  machine.Draw({32, 32, 32, 32, 32});
  EXPECT_EQ(machine->GetSymbol(2, 1), Symbol("ms"));
  machine.Settle();
  EXPECT_EQ(machine->GetSymbol(2, 1), machine->currentMagicSymbol);
  EXPECT_EQ(machine->GetSymbol(2, -1), machine->currentMagicSymbol);
  EXPECT_EQ(machine->fullWinningLines.size(), 50u);

  machine->SetVolatilityLevel(9);  // not the strips of the free spins
  machine.Draw();
  EXPECT_EQ(machine->currentReelData, 4);
}

TEST(RacesAndClusters, AnUpgradedReelWinsItsWedgeOfTheSecondWheel) {
  StoppedAt<VuzaReroSlotMachine> machine(MachineType::VuzaRero);
  machine.Show("bo bo 05 bo 01/01 03 05 07 01/01 03 05 07 01/01 03 05 07 01");
  machine->wheelStop = {5, 12};
  machine.Settle();
  EXPECT_EQ(machine->finalCreditPayout, (6 + 22 + 9) * 50);
  EXPECT_EQ(machine.FreeSpins(), 0);
  EXPECT_EQ(machine->WedgeAt(-1, -27), 18);
}

TEST(RacesAndClusters, ADeadHeatIsThePlayersAndTheNextSpinStartsAnew) {
  StoppedAt<RacetrackSlotMachine> machine(MachineType::Racetrack);
  machine->playerPosition = machine->opponentPosition = 179;
  machine.Draw();
  EXPECT_FALSE(machine->playerWins);
  machine.Settle();
  EXPECT_TRUE(machine->playerWins && !machine->opponentWins);
  machine.Draw();
  // The position is 1 and not beyond 179, so this draw has set up a new race before moving.
  EXPECT_EQ(machine->playerPosition, 1);
}

}  // namespace
