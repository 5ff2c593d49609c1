// The machines that keep jackpots on the device.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/MachineType.h"
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"
#include "machines/BalloonCanyonDawn/ZarArururoridSlotMachine.h"
#include "machines/BulgingPinataYard/MustHitByJackpotSlotMachine.h"
#include "runtime/Preferences.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Keeps saved texts in a map, so a test can seed a save before it creates a machine, read it back
// after a spin, and hand the same save to a second machine.
struct PoolsHost : MachineHost {
  DebugSwitches switches;
  std::map<std::string, std::string, std::less<>> texts;
  // Tests set this apart from the bet of the spin to tell which of the two a machine reads.
  Decimal selected = 100;

  const DebugSwitches& Debug() const override { return switches; }
  Decimal betLevelSelection() const override { return selected; }
  // Index 3 gives 80 and index 4 gives 100, so the cases played at 80 fall one step short of the
  // pools.
  Decimal getBet(int index) const override { return 20 * (index + 1); }  // pools from 100 on
  std::string GetText(std::string_view key, std::string_view fallback) const override {
    auto found = texts.find(key);
    return found == texts.end() ? std::string(fallback) : found->second;
  }
  void SetText(std::string_view key, std::string_view value) override {
    texts[std::string(key)] = value;
  }
  std::vector<Decimal> Stored(const char* key) { return LocalJackpots::ReadAmounts(texts[key]); }
};

// Drops tokens left by an earlier spin first, since the machine could otherwise play one of those
// instead. The three phases must run in this order: draw, act on the stopped reels, pay.
void PlayToken(SlotMachine& machine, SpinType type, const Decimal& betLevel) {
  machine.tokens.clear();
  machine.InsertToken(type, betLevel, 1);
  machine.RunMachineReelsSpinning();
  machine.RunMachineReelsStopped();
  machine.RunMachinePayout();
}

// Stops at which each reel shows so many of the symbol.
std::vector<int> StopsShowing(const SlotMachine& machine, int set, Symbol symbol,
                              const std::vector<int>& counts) {
  std::vector<int> stops;
  for (int count : counts) {
    // The strips of all sets lie in one list, and the number of stops found so far is also the
    // reel's index. Set 1 with five counts finds its third reel at 1 * 5 + 2 = 7.
    const Strip& strip = machine.reelsData[set * counts.size() + stops.size()];
    auto shown = [&](std::size_t stop) {
      return std::ranges::count_if(std::array{0, 1, 2}, [&](int row) {
        // The window wraps round the end of the strip, so the last stop shows the last symbol and
        // then the first two.
        return strip[(stop + row) % strip.size()] == symbol;
      });
    };
    std::size_t stop = 0;
    while (stop < strip.size() && shown(stop) != count) ++stop;
    // The lowest matching stop is taken. The strip must have a window with that count, because a
    // search without a match ends at strip.size(), which is no position on it.
    stops.push_back(static_cast<int>(stop));
  }
  return stops;
}

TEST(JackpotPools, ACountWinsItsOwnPoolAtABetThatQualifies) {
  using enum MachineType;
  using enum SpinType;
  // Every pool holds 1000 before the spin.
  const struct {
    MachineType type;
    SpinType spin;
    int bet;
    std::vector<int> counts;
    // The award leaves out line wins. Four symbols at 100 win 100 * 100 plus a pool that has
    // already grown by this spin's 12.5, hence 11012.5; at 80 they win 100 * 80 and the pool
    // stays. The other value is what each remaining pool holds afterwards.
    Decimal award, others;
    // -1 where no pool is won.
    int emptied;  // its place in the stored list
  } kCases[] = {
      {DuvudidIrarez, NORMAL, 100, {1, 2, 0, 0, 0}, 2500, 1012.5_d, -1},
      {DuvudidIrarez, NORMAL, 100, {1, 2, 0, 0, 1}, 11012.5_d, 1012.5_d, 0},
      {DuvudidIrarez, NORMAL, 80, {1, 2, 0, 0, 1}, 8000, 1010, -1},
      {DuvudidIrarez, FREESPIN, 100, {1, 2, 3, 2, 1}, 626000, 1000, 5},  // not doubled
      {ZivivStack, NORMAL, 100, {0, 2, 3, 0, 0}, 10606, 1006, 1},
      {ZivivStack, NORMAL, 80, {0, 2, 3, 0, 0}, 7680, 1004.8_d, -1},
      {ThreeReelJackpot, NORMAL, 100, {3, 2, 0}, 16012.5_d, 1012.5_d, 5},
      {ThreeReelJackpot, NORMAL, 80, {3, 2, 0}, 12000, 1000, -1},
      {ThreeReelJackpot, FREESPIN, 100, {3, 3, 3}, 123500, 1000, 9},
  };
  for (const auto& c : kCases) {
    SCOPED_TRACE(&c - kCases);
    const bool three = c.type == ThreeReelJackpot;
    const char* key = three ? "tr_jp_save" : c.type == ZivivStack ? "pd_st_save" : "sc_jp_save";
    PoolsHost host;
    // Ten amounts are enough for each of the machines; the two that keep six pools write back six.
    host.texts[key] = LocalJackpots::WriteAmounts(std::vector<Decimal>(10, 1000));
    auto machine = SlotMachine::CreateMachine(c.type, &host);
    host.switches.debugForceFixed = true;
    // The stops are searched on the machine's own strips, so the machine has to exist first. Free
    // spins use the second set, which the comparison selects as 1.
    host.switches.debugReelStops =
        StopsShowing(*machine, c.spin == FREESPIN, three ? Symbol("jp") : Symbol("sc"), c.counts);
    PlayToken(*machine, c.spin, c.bet);

    Decimal lines;
    // Stops chosen for their jackpot symbols may also complete lines, so whatever the lines paid
    // is added to the expected award instead of being fixed in the table.
    for (const Decimal& value : machine->lineCreditValues) lines += value;
    // The factor applies to the line wins alone; the jackpot of 626000 in the free spin case is
    // already the full amount.
    const int doubled = c.type == DuvudidIrarez && c.spin == FREESPIN ? 2 : 1;
    EXPECT_EQ(machine->finalCreditPayout, c.award + lines * doubled);
    const std::vector<Decimal> stored = host.Stored(key);
    ASSERT_EQ(stored.size(), three ? 10u : 6u);
    // The three-reel machine stores a pool at the index of its symbol count, so five symbols empty
    // place 5 and the check starts at 4. The others start their list with four symbols, so nine
    // symbols empty place 5.
    for (int i = three ? 4 : 0; i < std::ssize(stored); ++i) {
      EXPECT_EQ(stored[i], i == c.emptied ? Decimal() : c.others) << i;
    }
  }
}

TEST(JackpotPools, StacksShowASmallBetWhatTheLeastSufficientOneWins) {
  PoolsHost host;
  host.selected = 20;
  // The first stored amount is the pool for four symbols, which is where the 7 below comes from.
  host.texts["sc_jp_save"] = R"(["7"])";
  auto made = SlotMachine::CreateMachine(MachineType::DuvudidIrarez, &host);
  auto& machine = static_cast<LocalJackpotSlotMachine&>(*made);
  machine.spinBetLevel = 200;
  // The selected 20 is too small for a pool, so the value is worked out at 100: 100 * 100 = 10000,
  // plus the pool of 7.
  EXPECT_EQ(machine.GetJackpotValue(4), 4 * 2500 + 7);
  // With the flag set, the bet of the spin counts instead: 100 * 200 = 20000, plus the pool.
  EXPECT_EQ(machine.GetJackpotValue(4, true), 4 * 5000 + 7);
  // Three symbols have no pool, so there is no least bet to rise to and the selected one is used:
  // 25 * 20 = 500.
  EXPECT_EQ(machine.GetJackpotValue(3), 500);
  EXPECT_EQ(machine.GetJackpotValue(10), -1);
}

TEST(JackpotPools, AKnobMovesTheLeastBetUnlessItIsMalformed) {
  WholeGame game;
  const std::pair<const char*, int> kCases[] = {
      {R"({"J_S": 7})", 140}, {R"({"J_S": "x"})", 100}, {R"({"J_S": null})", 100}, {"[7]", 100}};
  for (const auto& [knob, least] : kCases) {
    // Set before the machine is created, so that the knob is in place whenever the machine reads
    // it.
    Preferences::Set("gameplay", Str(R"({"jmbl": )", knob, "}"));
    PoolsHost host;
    auto machine = SlotMachine::CreateMachine(MachineType::DuvudidIrarez, &host);
    EXPECT_EQ(static_cast<LocalJackpotSlotMachine&>(*machine).MinJackpotBet(), 25 * least) << knob;
  }
}

TEST(JackpotPools, EachBetsMustHitJackpotPaysOnItsOwnSpin) {
  PoolsHost host;
  // Due in two spins at 4; one that is damaged; half a one.
  host.texts["mhb_jp_save"] = R"(["4", "828", "800", "8", "x", "1", "12", "5000"])";
  auto machine = SlotMachine::CreateMachine(MachineType::MustHitByJackpot, &host);
  PlayToken(*machine, SpinType::NORMAL, 4);
  EXPECT_EQ(machine->scatterCreditValue, 0);
  // The save is read in threes: the bet, the amount at which its jackpot is due, and the amount
  // reached. A spin at 4 adds 14, so 800 becomes 814, and the two broken records are gone from
  // what is written back.
  EXPECT_EQ(host.Stored("mhb_jp_save"), (std::vector<Decimal>{4, 828, 814}));

  // A new machine has to take the 814 from the save.
  machine = SlotMachine::CreateMachine(MachineType::MustHitByJackpot, &host);
  // A bet of 8 gets a record of its own and must not bring the jackpot of 4 any closer.
  PlayToken(*machine, SpinType::NORMAL, 8);
  machine->sampling = true;
  // At 14 a round, sampling would pass 828 at once if it touched the stored jackpots.
  for (int i = 0; i < 300; ++i) machine->SampleRound(4);
  machine->sampling = false;
  PlayToken(*machine, SpinType::TOURNAMENT, 4);
  // 814 + 14 reaches 828 exactly, and a tournament spin counts towards it like a paid one.
  EXPECT_EQ(machine->scatterCreditValue, 828);
  const std::vector<Decimal> stored = host.Stored("mhb_jp_save");
  ASSERT_EQ(stored.size(), 6u);
  // Once paid, the amount for bet 4 starts again from 800 with a newly set due amount; the record
  // for bet 8 makes up the other three of the six values.
  EXPECT_EQ(stored[2], 800);
  EXPECT_LE(stored[1], 3502);
}

TEST(JackpotPools, RandomWildsTakeNewCellsAfterTheReelsStop) {
  Random::Rules().Seed(86);
  PoolsHost host;
  host.switches.debugForceFreespin = true;
  auto made = SlotMachine::CreateMachine(MachineType::MustHitByJackpot, &host);
  auto& machine = static_cast<MustHitByJackpotSlotMachine&>(*made);
  for (int spin = 0; spin < 200; ++spin) {
    machine.InsertToken(SpinType::NORMAL, 1, 1);
    machine.RunMachineReelsSpinning();
    // Counted between the two phases, because the extra wilds are added only when the reels stop.
    const int drawn = machine.GetResultsSymbolCount("wi");
    machine.RunMachineReelsStopped();
    ASSERT_GE(machine.wildCount, 1);
    // A wild put on a cell that already held one would raise wildCount but not the number on the
    // board, and the sum would no longer match.
    ASSERT_EQ(machine.GetResultsSymbolCount("wi"), drawn + machine.wildCount);
    machine.RunMachinePayout();
  }
}

// --- jackpot symbols that lock

// The next token, or a paid spin, with a window that the test may edit.
void PlayEdited(SlotMachine& machine, const Decimal& betLevel, const std::function<void()>& edit) {
  // Respins that are waiting go first, so betLevel matters only when a new paid spin begins.
  if (machine.tokens.empty()) machine.InsertToken(SpinType::NORMAL, betLevel, 1);
  machine.RunMachineReelsSpinning();
  edit();
  // The edit bypasses the counts made at the draw. They have to be made again before the stop
  // phase, which decides about locks and respins.
  machine.RetallyAfterMod();
  machine.RunMachineReelsStopped();
  machine.RunMachinePayout();
}

// These from the left of the row, and blanks in all other cells that are free.
void ShowOnly(SlotMachine& machine, int row, const std::vector<Symbol>& symbols) {
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int at = 0; at < machine.numberOfRows; ++at) {
      // Locked cells keep their symbol, so a test can call this during respins without wiping the
      // board it has collected.
      if (machine.symbolsLocked.Has(reel, at)) continue;
      machine.SetSymbol(reel, at, at == row && reel < std::ssize(symbols) ? symbols[reel] : "bl");
    }
  }
}

TEST(JackpotRespins, TheFinalCountIsPaidOnceAtTheBetThatStartedThem) {
  struct Case {
    std::vector<std::vector<Symbol>> spins;  // what lands in each
    // The last value is what remains, without its fraction, in the pool for five symbols, which
    // starts at 1000.
    int bet, pays, poolOfFive;
  };
  // Two symbols pay nothing, and three without a jr pay 25 * 100 at once. With a jr, three respins
  // follow, and new symbols restart the three. Five symbols pay 125 * bet, plus the pool at 100
  // but not at 80.
  const Case cases[] = {
      {{{"jj", "jr"}}, 100, 0, 1012},
      {{{"jj", "jj", "jj"}}, 100, 2500, 1012},
      {{{"jj", "jj", "jr"}, {}, {}, {}}, 100, 2500, 1012},
      {{{"jj", "jj", "jr"}, {}, {}, {"jj", "jj"}, {}, {}, {}}, 100, 12500 + 1012, 0},
      {{{"jj", "jj", "jr"}, {"jj", "jj"}, {}, {}, {}}, 80, 10000, 1010},
  };
  for (const Case& one : cases) {
    PoolsHost host;
    host.texts["at_f2_save"] = R"(["0", "0", "1000"])";
    auto machine = SlotMachine::CreateMachine(MachineType::VideravEdorev, &host);
    // Any prize worked out from the selected bet instead of the spin's own would be far off.
    host.selected = 9999;
    for (const auto& landing : one.spins) {
      const bool isLast = &landing == &one.spins.back();
      // The flag serves as the row: 0 on the first spin, and 1 once cells are locked, so that new
      // symbols land beside the locked ones and not on them.
      PlayEdited(*machine, one.bet,
                 [&] { ShowOnly(*machine, machine->symbolsLocked.Any(), landing); });
      EXPECT_EQ(machine->tokens.empty(), isLast);
      EXPECT_EQ(machine->symbolsLocked.Any(), !isLast);
      // Respins on the way must show no payout, or the count would be paid more than once.
      EXPECT_EQ(machine->finalCreditPayout.Floor(), isLast ? one.pays : 0);
    }
    ASSERT_EQ(host.Stored("at_f2_save").size(), 12u);
    // The list starts with three symbols, so five are at index 2.
    EXPECT_EQ(host.Stored("at_f2_save")[2].Floor(), one.poolOfFive);
  }
}

TEST(JackpotRespins, TheWindowNeverFillsBeyondTheTopJackpot) {
  PoolsHost host;
  auto machine = SlotMachine::CreateMachine(MachineType::VideravEdorev, &host);
  for (int round = 0; round < 200; ++round) {
    PlayEdited(*machine, 20, [&] {
      for (int cell = 0; cell < 15; ++cell) {
        // Fourteen of the fifteen cells are filled, and the blank moves on each round: cell 7 is
        // reel 2, row 1. The respins after it are not edited, so a symbol may try to land in that
        // last cell, yet the prize stays 125000.
        machine->SetSymbol(cell % 5, cell / 5, cell == round % 15 ? Symbol("bl") : Symbol("jr"));
      }
    });
    while (!machine->tokens.empty()) PlayEdited(*machine, 20, [] {});
    ASSERT_EQ(machine->finalCreditPayout, 250 * 500);
  }
}

TEST(JackpotRespins, ABoardOutlastsTheGameUntilItIsPaid) {
  for (MachineType type : {MachineType::VideravEdorev, MachineType::ZarArururorid}) {
    SCOPED_TRACE(EnumName(type));
    PoolsHost host;
    // Keeps each machine alive while the references from open() are in use; the vector may grow,
    // but it moves only the pointers.
    std::vector<std::unique_ptr<SlotMachine>> made;
    auto open = [&]() -> HoldAndRespinSlotMachine& {
      made.push_back(SlotMachine::CreateMachine(type, &host));
      return dynamic_cast<HoldAndRespinSlotMachine&>(*made.back());
    };
    // Plays paid spins until one leaves a respin waiting, then plays one respin, so that the save
    // is made in the middle of a round.
    auto& killed = open();
    while (killed.tokens.empty()) PlayEdited(killed, 100, [] {});
    PlayEdited(killed, 100, [] {});

    auto& resumed = open();
    ASSERT_TRUE(resumed.ResumeRespins());
    EXPECT_EQ(resumed.slotResults, killed.slotResults);
    EXPECT_EQ(resumed.tokens.size(), killed.tokens.size());
    EXPECT_EQ(resumed.RespinTotal(), killed.RespinTotal());
    while (!resumed.tokens.empty()) PlayEdited(resumed, 100, [] {});
    // After the payout the save must not offer the same board again.
    EXPECT_FALSE(open().ResumeRespins());

    for (int number : {0, 3, 999}) {
      // Two leading amounts and two for each cell of the five reels, so 32 with three rows. The
      // length alone must not be enough for a board to be accepted.
      const std::vector<Decimal> damaged(2 + 2 * 5 * killed.numberOfRows, number);
      host.texts[std::string(EnumName(type)) + "_respins"] = LocalJackpots::WriteAmounts(damaged);
      EXPECT_FALSE(open().ResumeRespins()) << number;
    }
  }
}

TEST(JackpotRespins, OnlyTheMiddleRowsCountAndEachPoolIsPaidOnce) {
  PoolsHost host;
  host.texts["bi_ad_save"] = R"(["0","0","0","0","0","0","0","0","0","0","0","998","0"])";
  auto made = SlotMachine::CreateMachine(MachineType::ZarArururorid, &host);
  auto& machine = dynamic_cast<ZarArururoridSlotMachine&>(*made);
  constexpr int kGrand = ZarArururoridSlotMachine::kGrand, kBase = 35 * 4000;
  auto allGrand = [&] {
    for (auto& reel : machine.jackpotIndexes) {
      // A negative entry marks a cell without a jackpot and stays as it is. The others are all put
      // on one pool, which makes the sums below predictable.
      for (int& pool : reel) pool = pool < 0 ? pool : kGrand;
    }
  };
  auto fiveAndOneIn = [&](int row) {
    // Five symbols in the middle row, one in the top row, and one in the row under test. Row 4
    // leaves five that count and starts nothing; row 3 makes six and starts the respins.
    ShowOnly(machine, 2, {"mg", "mg", "mg", "mg", "mg"});
    machine.SetSymbol(4, 0, "mg");
    machine.SetSymbol(0, row, "mg");
    allGrand();
  };
  PlayEdited(machine, 100, [&] { fiveAndOneIn(4); });
  // The paid spin at 100 adds 2 to the stored 998.
  EXPECT_EQ(machine.ShownPrize(0, 2), kBase + 1000);
  machine.spinBetLevel = 10;
  // At 10 the base shrinks with the bet to 14000, and the pool is not part of the prize.
  EXPECT_EQ(machine.ShownPrize(0, 2), kBase / 10);
  EXPECT_TRUE(machine.tokens.empty());
  for (int i = 0; i < 10; ++i) machine.AddGameFeatureSymbol("xp");
  for (int reel = 0; reel < 5; ++reel) EXPECT_NE(machine.GetSymbol(reel, 0), Symbol("xp"));

  PlayEdited(machine, 100, [&] { fiveAndOneIn(3); });
  EXPECT_EQ(machine.GetSymbol(4, 0), Symbol("bl"));
  // Six symbols share one pool, so its 1002, after a second paid spin, is added once: 840000 +
  // 1002.
  EXPECT_EQ(machine.jackpotRunningTotal, 6 * kBase + 1002);
  // During respins the top row counts as well. This seventh symbol brings the respins back to
  // three.
  PlayEdited(machine, 100, [&] { ShowOnly(machine, 0, {"mg"}), allGrand(); });
  for (int left : {3, 2, 1}) {
    EXPECT_EQ(machine.GetTokenCount(SpinType::RESPIN), left);
    EXPECT_EQ(machine.finalCreditPayout, 0);
    PlayEdited(machine, 100, [&] { ShowOnly(machine, 0, {}); });
  }
  EXPECT_EQ(machine.finalCreditPayout, 7 * kBase + 1002);
  EXPECT_EQ(machine.jackpotRunningTotal, machine.finalCreditPayout);
  // The pool is emptied in the save at the payout, even though the machine goes on showing the
  // amount won.
  EXPECT_EQ(host.Stored("bi_ad_save")[kGrand], 0);

  // It shows as it was won until the next paid spin.
  EXPECT_EQ(machine.GetJackpotValue(kGrand), kBase + 1002);
  PlayEdited(machine, 100, [&] { ShowOnly(machine, 0, {}); });
  // The pool has restarted from zero and holds the 2 from this spin.
  EXPECT_EQ(machine.GetJackpotValue(kGrand), kBase + 2);
}

}  // namespace
