// Machines that carry something from one paid spin to the next: locks, losses, stickers, purchases.
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "machines/ClingingKoalas/ZovuvaVivividaSlotMachine.h"
#include "machines/GildedPaddyBuffalo/RerivoDavudovSlotMachine.h"
#include "machines/StormGrassBison/ZovevezIziruraSlotMachine.h"
#include "machines/ThreeSuitcaseAirport/ProgressiveFreeSpinsSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

namespace {

// One that can be opened again, with what it has stored.
template <class Machine>
struct Revisited : StoppedAt<Machine> {
  using StoppedAt<Machine>::StoppedAt;
  // The key is ignored, so one text stands for everything the machine saves.
  std::string GetText(std::string_view, std::string_view) const override { return stored; }
  void SetText(std::string_view, std::string_view text) override { stored = text; }
  // The text is put in place before the new machine is created with this object as its host. The
  // type is read from the old machine, which the assignment then destroys.
  void Open(std::string text) {
    stored = std::move(text);
    this->made = SlotMachine::CreateMachine(this->made->type, this);
  }
  std::string stored;
};

using Airport = ProgressiveFreeSpinsSlotMachine;

}  // namespace

TEST(KeepingMachines, ThreeKoalaDropsGiveThreeRespinsAndOneRetry) {
  StoppedAt<ZovuvaVivividaSlotMachine> machine(MachineType::ZovuvaVivivida);
  machine.Play("07 00 01 02 bo/07 01 02 03 04/bo 02 03 04 07");
  EXPECT_EQ(machine->symbolsLocked.Count(), 3);
  // The window holds three 07 and two bo, and 07 is counted five times once the spin has settled.
  EXPECT_EQ(machine->GetResultsSymbolCount("07"), 5);
  EXPECT_EQ(machine->numWildSymbols, 1);
  const CellSet clinging = machine->symbolsLocked;

  // Plays respins until another kind of token, or none, is next, and returns how many there were.
  // The locks are compared before each one, so a lock that is lost or gained midway shows up.
  auto playOut = [&] {
    int respins = 0;
    for (; machine->NextToken() == SpinType::RESPIN; ++respins) {
      EXPECT_EQ(machine->symbolsLocked, clinging);
      machine.Draw({4, 0, 0, 0, 0});  // no pair
      machine.Settle();
    }
    return respins;
  };
  EXPECT_EQ(playOut(), 3);
  EXPECT_FALSE(machine->symbolsLocked.Any());
  // The first retry brings back the three respins with the same locked cells; the second gives
  // nothing, so the loop in playOut does not run.
  for (int expected : {3, 0}) {
    machine->RetryFreespins();
    EXPECT_EQ(playOut(), expected);
  }
}

TEST(KeepingMachines, TheBisonPaysBackFromTheFifthLossAtOneBet) {
  constexpr const char* kLoss = "02 03 04 05 06/02 03 04 05 06/02 03 04 05 06";
  StoppedAt<ZovevezIziruraSlotMachine> machine(MachineType::ZovevezIzirura);
  // Four losses pay nothing; the fifth and the sixth pay 150 each.
  for (int paid : {0, 0, 0, 0, 150, 150}) {
    machine.Play(kLoss);
    EXPECT_EQ(machine->finalCreditPayout, paid);
  }
  machine->InsertToken(SpinType::NORMAL, 2, 1);
  machine.Play(kLoss);
  // Six losses at the first bet do not carry over: the count begins again at 1 with the new bet.
  EXPECT_EQ(machine->numMisses, 1);

  machine->InsertToken(SpinType::FREESPIN, 2, 1);
  machine.Play("02 wi 04 05 06/02 03 04 wi 06/02 03 04 05 06");
  EXPECT_EQ(machine->creditWinningsMult, 9);
  // The free spin with two wilds ends the run of losses.
  EXPECT_EQ(machine->numMisses, 0);
}

TEST(KeepingMachines, OneSuitcaseOfTheSpinsOwnBetIsEmptied) {
  Revisited<Airport> machine(MachineType::ProgressiveFreeSpins);
  // Records of four: a bet and its three sticker counts. Bet 2 has 5 for Mega, and bet 1 has 9 of
  // each kind.
  machine.Open(R"(["1","9","9","9","2","1","2","5"])");
  machine->InsertToken(SpinType::NORMAL, 2, 1);  // while 1 is selected
  machine.Draw();
  machine->AddFreespinScatter();
  // The scatter was added after the draw, so the counts must be made again before the spin
  // settles.
  machine->RetallyAfterMod();
  machine->wheelPosition = 5;
  // Removes the stickers that came with the draw, so that the one set here is the only one that
  // counts.
  machine->freeSpinStickers = {};
  machine->freeSpinStickers[Airport::Mega] = {Airport::Mega, 0, 5};  // below its reel
  machine.Settle();
  // 20 spins to begin with, 5 stickers saved for bet 2, and the one that has just landed.
  EXPECT_EQ(machine.FreeSpins(), 20 + 5 + 1);
  machine.Draw();
  EXPECT_EQ(machine->creditWinningsMult, 3);

  machine.Open(machine.stored);
  // Back to the bare 20, while Major at the same bet and Mega at bet 1, with 20 + 9, keep their
  // stickers.
  EXPECT_EQ(machine->GetFreespinCount(Airport::Mega, 2), 20);
  EXPECT_EQ(machine->GetFreespinCount(Airport::Major, 2), 14);
  EXPECT_EQ(machine->GetFreespinCountForCurrentBet(Airport::Mega), 29);
}

TEST(KeepingMachines, SuitcasesSurviveSamplingAndDropDamage) {
  Revisited<Airport> machine(MachineType::ProgressiveFreeSpins);
  const std::string saved = R"(["1","3","0","0"])";
  machine.Open(saved);
  machine->sampling = true;
  for (int i = 0; i < 3000; ++i) machine->SampleRound(1);
  machine->sampling = false;
  EXPECT_EQ(machine.stored, saved);
  EXPECT_EQ(machine->StickersAt(Airport::Mini, 1), 3);

  // Text cut off, a record too short, a count too large, and a bad second record. The last shows
  // that one broken record discards the intact one before it.
  for (const char* damaged : {"[", R"(["1","3"])", R"(["1","3","0","99999999999999"])",
                              R"(["1","3","0","0","x","1","1","1"])"}) {
    machine.Open(damaged);
    EXPECT_EQ(machine->StickersAt(Airport::Mini, 1), 0) << damaged;
  }
}

TEST(KeepingMachines, GoldenBuffaloesComeWithBoughtSpinsAndPayAsBuffaloes) {
  Revisited<RerivoDavudovSlotMachine> machine(MachineType::RerivoDavudov);
  machine.Open(R"(["2","1"])");
  EXPECT_EQ(machine->enhancedSpinsPrice(), 200);
  machine.Play("sc sc sc 01 01/02 10 03 01 01/02 04 03 01 01/02 04 03 01 01");
  // A bought spin draws from set 1, and a free spin from set 2.
  EXPECT_EQ(machine->currentReelData, 1);
  EXPECT_EQ(machine->finalCreditPayout, 80);
  EXPECT_EQ(machine->GetResultsSymbolCount("sc"), 3);

  machine->InsertToken(SpinType::FREESPIN, 1, 1);
  machine.Play("bo bo 05 01 01/02 10 03 01 01/02 04 03 01 01/02 04 03 01 01");
  EXPECT_EQ(machine->currentReelData, 2);
  EXPECT_EQ(machine.FreeSpins(), 3);
  machine.Open(machine.stored);
  // The paid spin used one of the two bought spins, the free spin none.
  EXPECT_EQ(machine->enhancedSpinsRemaining, 1);
}
