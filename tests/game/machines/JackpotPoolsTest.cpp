// The machines that keep jackpots on the device.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "core/Random.h"
#include "core/Text.h"
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"
#include "game/machines/jackpots/MustHitByJackpotSlotMachine.h"
#include "runtime/Preferences.h"
#include "tests/game/whole/WholeGame.h"

namespace {

struct PoolsHost : MachineHost {
  DebugSwitches switches;
  std::map<std::string, std::string, std::less<>> texts;
  Decimal selected = 100;

  const DebugSwitches& Debug() const override { return switches; }
  Decimal betLevelSelection() const override { return selected; }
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
    const Strip& strip = machine.reelsData[set * counts.size() + stops.size()];
    auto shown = [&](std::size_t stop) {
      return std::ranges::count_if(std::array{0, 1, 2}, [&](int row) {
        return strip[(stop + row) % strip.size()] == symbol;
      });
    };
    std::size_t stop = 0;
    while (stop < strip.size() && shown(stop) != count) ++stop;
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
    Decimal award, others;
    int emptied;  // its place in the stored list
  } kCases[] = {
      {DuvudidIrarez, NORMAL, 100, {1, 2, 0, 0, 0}, 2500, 1012.5_d, -1},
      {DuvudidIrarez, NORMAL, 100, {1, 2, 0, 0, 1}, 11012.5_d, 1012.5_d, 0},
      {DuvudidIrarez, NORMAL, 80, {1, 2, 0, 0, 1}, 8000, 1010, -1},
      {DuvudidIrarez, FREESPIN, 100, {1, 2, 3, 2, 1}, 626000, 1000, 5},  // not doubled
      {ZivivStack, NORMAL, 100, {0, 2, 3, 0, 0}, 9005, 1005, 1},
      {ZivivStack, NORMAL, 80, {0, 2, 3, 0, 0}, 6400, 1004, -1},
      {ThreeReelJackpot, NORMAL, 100, {3, 2, 0}, 16012.5_d, 1012.5_d, 5},
      {ThreeReelJackpot, NORMAL, 80, {3, 2, 0}, 12000, 1000, -1},
      {ThreeReelJackpot, FREESPIN, 100, {3, 3, 3}, 123500, 1000, 9},
  };
  for (const auto& c : kCases) {
    SCOPED_TRACE(&c - kCases);
    const bool three = c.type == ThreeReelJackpot;
    const char* key = three ? "tr_jp_save" : c.type == ZivivStack ? "pd_st_save" : "sc_jp_save";
    PoolsHost host;
    host.texts[key] = LocalJackpots::WriteAmounts(std::vector<Decimal>(10, 1000));
    auto machine = SlotMachine::CreateMachine(c.type, &host);
    host.switches.debugForceFixed = true;
    host.switches.debugReelStops =
        StopsShowing(*machine, c.spin == FREESPIN, three ? Symbol("jp") : Symbol("sc"), c.counts);
    PlayToken(*machine, c.spin, c.bet);

    Decimal lines;
    for (const Decimal& value : machine->lineCreditValues) lines += value;
    const int doubled = c.type == DuvudidIrarez && c.spin == FREESPIN ? 2 : 1;
    EXPECT_EQ(machine->finalCreditPayout, c.award + lines * doubled);
    const std::vector<Decimal> stored = host.Stored(key);
    ASSERT_EQ(stored.size(), three ? 10u : 6u);
    for (int i = three ? 4 : 0; i < std::ssize(stored); ++i) {
      EXPECT_EQ(stored[i], i == c.emptied ? Decimal() : c.others) << i;
    }
  }
}

TEST(JackpotPools, StacksShowASmallBetWhatTheLeastSufficientOneWins) {
  PoolsHost host;
  host.selected = 20;
  host.texts["sc_jp_save"] = R"(["7"])";
  auto made = SlotMachine::CreateMachine(MachineType::DuvudidIrarez, &host);
  auto& machine = static_cast<LocalJackpotSlotMachine&>(*made);
  machine.spinBetLevel = 200;
  EXPECT_EQ(machine.GetJackpotValue(4), 4 * 2500 + 7);
  EXPECT_EQ(machine.GetJackpotValue(4, true), 4 * 5000 + 7);
  EXPECT_EQ(machine.GetJackpotValue(3), 500);
  EXPECT_EQ(machine.GetJackpotValue(10), -1);
}

TEST(JackpotPools, AKnobMovesTheLeastBetUnlessItIsMalformed) {
  WholeGame game;
  const std::pair<const char*, int> kCases[] = {
      {R"({"J_S": 7})", 140}, {R"({"J_S": "x"})", 100}, {R"({"J_S": null})", 100}, {"[7]", 100}};
  for (const auto& [knob, least] : kCases) {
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
  EXPECT_EQ(host.Stored("mhb_jp_save"), (std::vector<Decimal>{4, 828, 814}));

  machine = SlotMachine::CreateMachine(MachineType::MustHitByJackpot, &host);
  PlayToken(*machine, SpinType::NORMAL, 8);
  machine->sampling = true;
  for (int i = 0; i < 300; ++i) machine->SampleRound(4);
  machine->sampling = false;
  PlayToken(*machine, SpinType::TOURNAMENT, 4);
  EXPECT_EQ(machine->scatterCreditValue, 828);
  const std::vector<Decimal> stored = host.Stored("mhb_jp_save");
  ASSERT_EQ(stored.size(), 6u);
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
    const int drawn = machine.GetResultsSymbolCount("wi");
    machine.RunMachineReelsStopped();
    ASSERT_GE(machine.wildCount, 1);
    ASSERT_EQ(machine.GetResultsSymbolCount("wi"), drawn + machine.wildCount);
    machine.RunMachinePayout();
  }
}

}  // namespace
