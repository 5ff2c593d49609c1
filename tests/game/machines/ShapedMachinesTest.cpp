// Machines whose windows are no plain rectangle: towers, decks, mini reels and the rising tide.
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "machines/GirderSkyline/ExpandingWaysSlotMachine.h"
#include "machines/LastDinosaurPicnic/FireMeteorSlotMachine.h"
#include "machines/RainyDoubleDecker/DoubleTroubleSlotMachine.h"
#include "machines/RisingTide/VaveVirizSlotMachine.h"

namespace {

// Owns a machine and hands it out as a T. The cast is unchecked, so the type passed in must be one
// that the factory builds as a T. Draw leaves the stops to chance; a test either replaces the grid
// with Show or checks something that must hold for any draw.
template <class T>
struct Shaped {
  explicit Shaped(MachineType type) : made(SlotMachine::CreateMachine(type)) {}
  T* operator->() { return static_cast<T*>(made.get()); }

  void Draw(SpinType type) {
    made->InsertToken(type, 1, 1);
    made->RunMachineReelsSpinning();
  }
  // Each reel from the top; what isn't given is the reel's own filler, which never pays.
  void Show(const std::vector<std::string_view>& reels) {
    // The fillers differ from reel to reel, so they form no line among themselves. The list needs
    // an entry for each reel, if only an empty string.
    static constexpr Symbol kFillers[] = {"03", "04", "06", "08", "09"};
    for (int reel = 0; reel < made->numberOfReels; ++reel) {
      for (int row = 0; row < made->numberOfRows; ++row) {
        // A code takes two characters and a space, so row 2 starts at character 6. Where the text
        // has ended, the symbol stays empty and the filler takes the cell.
        const std::size_t at = 3 * row;
        const Symbol given =
            at < reels[reel].size() ? Symbol::Parse(reels[reel].substr(at, 2)) : Symbol();
        made->SetSymbol(reel, row, given ? given : kFillers[reel]);
      }
    }
    // Marks left by the random draw would otherwise be counted together with those of the new
    // grid.
    made->slotWinningSymbols = made->scatterWinningSymbols = made->excitedSymbols = {};
    made->RetallyAfterMod();
  }
  void Settle() {
    made->RunMachineReelsStopped();
    made->RunMachinePayout();
  }

  std::unique_ptr<SlotMachine> made;
};

using Plan = ExpandingWaysSlotMachine::BonusGameBundle;

// Stops a paid spin with the free spin scatters planted but does not pay it yet, which is the
// moment when a plan can be chosen.
Shaped<ExpandingWaysSlotMachine> TriggeredSkyline() {
  Shaped<ExpandingWaysSlotMachine> skyline(MachineType::ExpandingWays);
  skyline.Draw(SpinType::NORMAL);
  skyline->AddFreespinScatter();
  skyline->RetallyAfterMod();
  skyline->RunMachineReelsStopped();
  return skyline;
}

}  // namespace

TEST(ShapedMachines, AChosenPlanIsQueuedOnceAndCanBeRetried) {
  const struct {
    Plan plan;
    int spins, rows;
  } kCases[] = {{Plan::FIVE_TALL_15_SPINS, 15, 5},
                {Plan::SIX_TALL_10_SPINS, 10, 6},
                {Plan::SEVEN_TALL_5_SPINS, 5, 7}};
  for (const auto& [plan, spins, rows] : kCases) {
    auto skyline = TriggeredSkyline();
    skyline->ChooseBonusGame(plan);
    // The second choice must change nothing: the spins and rows checked below are those of the
    // first plan.
    skyline->ChooseBonusGame(Plan::MYSTERY);
    skyline->RunMachinePayout();
    ASSERT_EQ(skyline->GetTokenCount(SpinType::FREESPIN), spins);
    while (!skyline->tokens.empty()) {
      skyline->RunMachineReelsSpinning();
      EXPECT_EQ(skyline->RowsOnReel(2), rows);
      skyline.Settle();
    }
    // The retry queues the same plan again without asking for a new choice.
    skyline->RetryFreespins();
    EXPECT_EQ(skyline->GetTokenCount(SpinType::FREESPIN), spins);
  }
}

TEST(ShapedMachines, WithoutAnAnswerThePlanIsTheMystery) {
  auto skyline = TriggeredSkyline();
  // No plan was chosen, so the payout has to settle on one itself. Its number of spins is read
  // from Chosen because it is not known beforehand.
  skyline->RunMachinePayout();
  EXPECT_GE(skyline->bonusGameChoice, 3);
  EXPECT_EQ(skyline->GetTokenCount(SpinType::FREESPIN), skyline->Chosen().spins);
}

TEST(ShapedMachines, TowersPayOnlyTheRowsThatShow) {
  Shaped<ExpandingWaysSlotMachine> skyline(MachineType::ExpandingWays);
  skyline.Draw(SpinType::TOURNAMENT);  // before any other spin: four rows
  // Only four rows show, so the fifth entries, a 05, a wild and another 05, must not add to the
  // pay.
  skyline.Show({"05 07 05 05", "05 wi 09 03 05", "08 05 04 06 wi", "08 08 08 08 05", ""});
  skyline.Settle();
  EXPECT_EQ(skyline->finalCreditPayout, 20);
}

TEST(ShapedMachines, NothingIsPlantedOutOfSight) {
  for (MachineType type : {MachineType::ExpandingWays, MachineType::VaveViriz}) {
    Shaped<SlotMachine> machine(type);
    for (int spin = 0; spin < 2000; ++spin) {
      machine.Draw(SpinType::NORMAL);
      // A copy from before anything is planted, to compare the hidden rows with afterwards.
      const SymbolGrid drawn = machine->slotResults;
      machine->RunJackpotSystem();
      machine->AddGameFeatureSymbol(SlotMachine::SYMBOL_XP);
      machine->AddFreespinScatter();
      for (int reel = 0; reel < machine->numberOfReels; ++reel) {
        // Starts at the first row below the window of this reel, whose height may differ from that
        // of its neighbours.
        for (int row = machine->VisibleRows(reel); row < machine->numberOfRows; ++row) {
          ASSERT_EQ(machine->slotResults[reel][row], drawn[reel][row])
              << EnumName(type) << " reel " << reel << " row " << row;
        }
      }
    }
  }
}

TEST(ShapedMachines, ALowTideAnticipatesByTheRowsThatShow) {
  Shaped<VaveVirizSlotMachine> tide(MachineType::VaveViriz);
  tide->sampling = true;  // the price is that of the spin
  tide.Draw(SpinType::TOURNAMENT);
  tide.Show({"10 10 10", "10 10 10", "", "", ""});
  EXPECT_EQ(tide->reelSpinModifiers[2].effect, ReelSpinEffect::LINE_ANTICIPATE);
  // There are now four tens on each of the two reels, more than before, but they lie from row 3
  // down, out of sight at low tide, so the third reel is not slowed.
  tide.Show({"-- -- -- 10 10 10 10", "-- -- -- 10 10 10 10", "", "", ""});
  EXPECT_EQ(tide->reelSpinModifiers[2].effect, ReelSpinEffect::NONE);
}

TEST(ShapedMachines, EachDeckTriggersByItself) {
  // Rows 0 to 2 are the upper deck and the rows from 3 the lower one. On a normal spin, bo symbols
  // spread over both decks trigger nothing, three on one deck give 10 spins, and three on each
  // give 20. In the bonus and in free spins the decks count together. The fourth reel takes 5 when
  // both decks wait for their third symbol, 3 when one does, and 1 when none does.
  const struct {
    SpinType type;
    std::string_view second, third, fourth;
    int spins, marked;
    float fourthReelTime;
  } kCases[] = {
      {SpinType::NORMAL, "bo", "-- -- -- bo", "bo", 0, 0, 1},
      {SpinType::NORMAL, "bo -- -- bo", "bo -- -- bo", "bo", 10, 3, 5},
      {SpinType::NORMAL, "-- -- -- bo", "-- -- -- -- bo", "-- -- -- bo", 10, 3, 3},
      {SpinType::NORMAL, "bo -- -- bo", "bo -- -- bo", "bo -- -- bo", 20, 6, 5},
      {SpinType::BONUS, "bo", "-- -- -- bo", "bo", 10, 3, 1},
      {SpinType::FREESPIN, "bo", "-- -- -- bo", "bo", 5, 3, 1},
  };
  for (const auto& c : kCases) {
    Shaped<DoubleTroubleSlotMachine> bus(MachineType::DoubleTrouble);
    bus.Draw(c.type);
    bus.Show({"", c.second, c.third, c.fourth, ""});
    EXPECT_EQ(bus->freespinsGained, c.spins);
    EXPECT_EQ(bus->freespinFeatureTriggered, c.spins >= 10);
    EXPECT_EQ(bus->scatterWinningSymbols.Count(), c.marked);
    EXPECT_EQ(bus->reelSpinModifiers[3].timeMultiplier, c.fourthReelTime);
  }
}

TEST(ShapedMachines, MiniReelsPayTheNarrowestFamily) {
  // A line pays as the closest family that all its symbols share: on reel 1 three 37 pay 12, while
  // 17, 27 and 37 together pay 3. Each reel has its own pays, so 1b 2b 1b is worth 2 on reel 1 and
  // 3 on reel 3. A wi fits in with its neighbours, as in 37 wi 37 for 45, but cannot join 17 to 1b
  // on reel 2.
  const struct {
    int reel;
    std::array<Symbol, 3> line;
    int pay;
  } kCases[] = {
      {1, {"37", "37", "37"}, 12}, {1, {"17", "27", "37"}, 3},  {1, {"1b", "2b", "1b"}, 2},
      {1, {"be", "be", "be"}, 1},  {1, {"17", "17", "1b"}, 0},  {1, {"1b", "2b", "17"}, 0},
      {2, {"7b", "wi", "17"}, 5},  {2, {"7b", "7b", "7b"}, 7},  {2, {"1b", "7b", "1b"}, 3},
      {2, {"1b", "wi", "7b"}, 3},  {2, {"17", "27", "7b"}, 5},  {2, {"37", "wi", "37"}, 45},
      {2, {"bl", "wi", "bl"}, 0},  {2, {"7b", "1b", "17"}, 0},  {2, {"17", "wi", "1b"}, 0},
      {3, {"17", "27", "1b"}, 2},  {3, {"1b", "17", "2b"}, 2},  {3, {"1b", "2b", "1b"}, 3},
      {3, {"17", "27", "37"}, 5},  {3, {"37", "37", "37"}, 55},
  };
  Shaped<FireMeteorSlotMachine> picnic(MachineType::FireMeteor);
  for (const auto& [reel, line, pay] : kCases) {
    const FireMeteorBonus9Line& bonus = picnic->BonusOfReel(reel);
    EXPECT_EQ(bonus.payoutData.Pay(bonus.Match(line), 3), pay)
        << line[0].ToText() << line[1].ToText() << line[2].ToText();
  }
}

TEST(ShapedMachines, ThreeMeteorsPayEachItsOwnMiniReel) {
  Shaped<FireMeteorSlotMachine> picnic(MachineType::FireMeteor);
  for (int spin = 0; spin < 20; ++spin) {
    picnic.Draw(SpinType::NORMAL);
    picnic.Show({"", "mg mg", "", "", ""});
    // Two meteors are one short. The next Show adds the third to the same spin.
    EXPECT_EQ(picnic->minigameHitCreditValue, 0);
    picnic.Show({"", "mg mg", "-- -- mg", "", ""});
    picnic.Settle();
    const auto& cells = picnic->bonusReels;
    // Two meteors on one reel need separate mini reels, or the sum below would count one result
    // twice.
    ASSERT_NE(cells[1][0], cells[1][1]);
    EXPECT_EQ(picnic->finalCreditPayout, cells[1][0]->finalCreditPayout +
                                             cells[1][1]->finalCreditPayout +
                                             cells[2][2]->finalCreditPayout);
  }
}
