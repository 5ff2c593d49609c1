#include <gtest/gtest.h>

#include <array>
#include <map>
#include <stdexcept>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/LocalJackpots.h"
#include "game/engine/machine/MachineSampler.h"
#include "game/engine/machine/MachineType.h"
#include "tests/game/engine/machine/TestMachine.h"

namespace {

struct TestHost : MachineHost {
  OutcomeBias bias;
  DebugSwitches switches;
  Decimal balance = 1000000;
  Decimal jackpot = 500;
  std::map<std::string, std::string, std::less<>> texts;
  std::map<std::string, int, std::less<>> numbers;
  int daysSincePurchase = 100;
  Decimal lowestBet = 1;

  OutcomeBias TakeBias() override { return bias; }
  void ReturnBias(const OutcomeBias& back) override { bias = back; }
  const DebugSwitches& Debug() const override { return switches; }
  Decimal getBet(int) const override { return lowestBet; }
  Decimal credits() const override { return balance; }
  Decimal initialCredits() const override { return 10000; }
  int DaysSinceLastPurchase() const override { return daysSincePurchase; }
  bool IsJackpotAvailable(const Decimal&) const override { return true; }
  Decimal ClaimJackpot(JackpotTier) override { return jackpot; }
  std::string GetText(std::string_view key, std::string_view fallback) const override {
    auto found = texts.find(key);
    return found == texts.end() ? std::string(fallback) : found->second;
  }
  void SetText(std::string_view key, std::string_view value) override {
    texts[std::string(key)] = value;
  }
  int GetInt(std::string_view key, int fallback) const override {
    auto found = numbers.find(key);
    return found == numbers.end() ? fallback : found->second;
  }
  void SetInt(std::string_view key, int value) override { numbers[std::string(key)] = value; }
};

TEST(SlotMachine, ALinePaysItsLongestRunFromTheLeft) {
  static constexpr struct {
    std::string_view line;
    int pay, length;
  } kCases[] = {
      {"02 02 02 02 02", 50, 5},    // a full line
      {"02 02 wi 02 07", 20, 4},    // a wild stands in
      {"wi wi 09 08 08", 6, 3},     // leading wilds take the symbol they meet
      {"wi wi wi wi wi", 2000, 5},  // or pay as wilds
      {"wi wi wi bo 02", 50, 3},    // nothing but line symbols goes on
      {"wi 05 05 07 05", 30, 3},    // a key for one wild goes before the plain one
      {"wi wi 05 07 05", 10, 3},    // none for two
      {"06 07 06 02 02", 3, 3},     // a family
      {"06 06 06 02 02", 7, 3},     // and the symbol itself
      {"03 03 02 02 02", 2, 2},     // two of a kind
      {"sc 02 02 02 02", 0, 0},     // starts nothing
      {"08 08 08 08 08", 0, 0},     // pays nothing, marks nothing
  };
  TestMachine machine;
  for (const auto& c : kCases) {
    machine.Show({"02 03 04 02 03", c.line, "03 04 02 03 04"});
    EXPECT_EQ(machine.CalcPayout(), c.pay) << c.line;
    EXPECT_EQ(machine.slotWinningSymbols.Count(), c.length) << c.line;
    EXPECT_EQ(machine.fullWinningLines.size(), c.length == 5 ? 1u : 0u) << c.line;
  }
  machine.spinLineLevel = 1;  // lines that weren't bought pay nothing
  machine.Show({"02 02 02 02 02", "03 04 02 03 04", "02 02 02 02 02"});
  EXPECT_EQ(machine.CalcPayout(), 0);
}

TEST(SlotMachine, WildsAloneMayBeWorthMore) {
  TestMachine machine;
  machine.lineRules.leadingWilds = 3;
  machine.Show({"02 03 04 02 03", "wi wi wi 10 10", "03 04 02 03 04"});
  EXPECT_EQ(machine.CalcPayout(), 50);
  EXPECT_EQ(machine.slotWinningSymbols.Count(), 3);
}

TEST(SlotMachine, WaysMultiplyOverTheReels) {
  TestMachine machine(R"({"reels": 5, "rows": 3, "ways": true,
      "strips": [["05 06", "05 wi", "05 06", "05 06", "05 06"]],
      "pays": {"05": [1, 10, 40, 100], "06": [0, 7, 0, 0], "wi": [0, 0, 0, 0]}})");
  machine.Show({"05 05 06 06 06", "05 wi 06 06 06", "06 06 05 06 06"});
  // "05": 2 x 2 x 1 ways over three reels; "06": 1 x 2 x 2 x 3 x 3 over all five, which pay
  // nothing.
  EXPECT_EQ(machine.lineCreditValues[0], 40);
  EXPECT_EQ(machine.CalcPayout(), 40);
  EXPECT_EQ(machine.waysWinningSymbols[0].Count(), 5);
  EXPECT_EQ(machine.fullWinningLines, std::vector<int>{1});
}

TEST(SlotMachine, TheLastTokenIsPlayedFirst) {
  TestMachine machine;
  machine.InsertToken(SpinType::BONUS, 5, 2);
  machine.spinBetLevel = 7;
  machine.Show({"bo 03 04 02 03", "02 bo 03 05 02", "03 04 bo 03 04"});
  EXPECT_TRUE(machine.freespinFeatureTriggered);
  EXPECT_EQ(machine.freespinHitCreditValue, 2 * 7 * 3);
  machine.ActuateResults();
  EXPECT_EQ(machine.startingFreespinCount, 10);
  EXPECT_EQ(machine.NextToken(), SpinType::FREESPIN);
  EXPECT_EQ(machine.NextTokenBetLevel(), 7);

  machine.spinType = SpinType::FREESPIN;  // the same again adds spins to the same set
  machine.Show({"bo 03 04 02 03", "02 bo 03 05 02", "03 04 bo 03 04"});
  machine.ActuateResults();
  EXPECT_FALSE(machine.freespinFeatureTriggered);
  EXPECT_EQ(machine.GetTokenCount(SpinType::FREESPIN), 20);
  EXPECT_EQ(machine.GetTokenCount(SpinType::BONUS), 2);

  machine.RetryFreespins();
  machine.RetryFreespins();
  EXPECT_EQ(machine.GetTokenCount(SpinType::FREESPIN), 30);
}

TEST(SlotMachine, ARespinSequenceIsJudgedByItsSum) {
  TestMachine machine;
  machine.InsertToken(SpinType::RESPIN, 1, 1);
  machine.Show({"02 03 04 02 03", "02 02 02 10 07", "03 04 02 03 04"});  // 5
  machine.SetFinalPayout();
  machine.SetBigWin();
  EXPECT_FALSE(machine.bigWin);
  machine.tokens.clear();
  machine.spinType = SpinType::RESPIN;
  machine.Show({"02 03 04 02 03", "06 06 06 10 10", "03 04 02 03 04"});  // 7 more: four bets of 3
  machine.SetFinalPayout();
  machine.SetBigWin();
  EXPECT_TRUE(machine.bigWin);
  EXPECT_EQ(machine.lastWin, 12);
  EXPECT_EQ(machine.GetBigWinNumber(false), 1);
  EXPECT_EQ(machine.GetBigWinNumber(true), 0);
}

TEST(SlotMachine, APlayerWithoutCreditsIsRescued) {
  Random::Rules().Seed(3);
  TestHost host;
  host.balance = 0;
  host.bias.isActive = true;
  host.bias.earlySessionSpins = 20;
  TestMachine machine(TestMachine::kData, &host);
  for (int i = 0; i < 20; ++i) {
    machine.tokens.clear();
    machine.InsertToken(SpinType::NORMAL, 1, 1);
    machine.RunMachineReelsSpinning();
    EXPECT_GE(machine.CalcPayout(), 3);  // the lowest price
    EXPECT_EQ(machine.lastSpinControl, "TARGET_RANGE");
  }
  EXPECT_EQ(host.bias.earlySessionSpins, 0);

  // Switched off, it counts down all the same.
  host.bias = {.earlySessionSpins = 5, .boostedSpins = 2};
  machine.tokens.clear();
  machine.InsertToken(SpinType::NORMAL, 1, 1);
  machine.RunMachineReelsSpinning();
  EXPECT_EQ(machine.lastSpinControl, "NATURAL");
  EXPECT_EQ(host.bias.earlySessionSpins, 4);
  EXPECT_EQ(host.bias.boostedSpins, 1);
}

TEST(SlotMachine, ForcedLossesEndEvenWhereNoneIsPossible) {
  TestHost host;
  host.bias.isActive = true;
  host.switches.debugForceLoss = true;
  TestMachine machine(R"({"reels": 2, "rows": 1, "lines": ["00"], "strips": [["05", "05"]],
                          "pays": {"05": [1]}})",
                      &host);
  Log::Quiet(true);
  machine.InsertToken(SpinType::NORMAL, 1, 1);
  machine.RunMachineReelsSpinning();
  Log::Quiet(false);
  EXPECT_EQ(machine.CalcPayout(), 1);
}

TEST(SlotMachine, FreeSpinNearMissesGoToPlayersWhoCannotSpinOnceADay) {
  TestHost host;
  host.balance = 0;
  TestMachine machine(TestMachine::kData, &host);
  EXPECT_TRUE(machine.IsNearMissFreeSpinEligible());
  EXPECT_EQ(machine.LifeTimeNearMissTriggers(), 1);
  machine.SetLastTriggerTime_NearMissFreeSpins(host.UtcNow().ToText());
  EXPECT_FALSE(machine.IsNearMissFreeSpinEligible());
  EXPECT_NE(machine.Debug_GetNearMissFreeSpinStatus().find("in 24"), std::string::npos);
  machine.SetLastTriggerTime_NearMissFreeSpins("no date");
  EXPECT_TRUE(machine.IsNearMissFreeSpinEligible());
  host.daysSincePurchase = 3;
  EXPECT_FALSE(machine.IsNearMissFreeSpinEligible());
  host.daysSincePurchase = 100;
  host.balance = 3;
  EXPECT_FALSE(machine.IsNearMissFreeSpinEligible());

  for (int i = 0; i < 50; ++i) {  // whatever the step of its walk
    machine.Show({"02 03 04 02 03", "02 05 02 10 07", "03 04 02 03 04"});
    machine.SetFreespinNearMiss();
    EXPECT_EQ(machine.numFreespinSymbols, 2);
  }
}

TEST(SlotMachine, ANearMissCoversNoWin) {
  TestHost host;
  host.balance = 0;
  TestMachine machine(
      Replace(TestMachine::kData, R"("freeSpins": {)", R"("freeSpins": {"nearMisses": true, )"),
      &host);
  const std::pair<const char*, int> kMiddleRows[] = {
      {"mg 05 mg 06 mg", 0}, {"sc 05 sc 06 sc", 0}, {"03 05 04 06 08", 2}};
  for (const auto& [middle, planted] : kMiddleRows) {
    machine.SetLastTriggerTime_NearMissFreeSpins("");
    machine.Show({"02 04 03 05 09", middle, "03 02 05 10 04"});
    machine.AddNearMisses();
    EXPECT_EQ(machine.numFreespinSymbols, planted) << middle;
  }
}

TEST(SlotMachine, EditsOfTheGridKeepTheirWord) {
  // Families would join what the other edits keep apart.
  TestMachine machine(Replace(TestMachine::kData, R"("06": "ab", "07": "ab")", ""));
  for (int i = 0; i < 200; ++i) {
    const auto show = [&] { machine.Show({"02 wi 02 02 02", "wi 03 wi bo 03", "04 06 wi 04 mg"}); };
    show();
    machine.SetLoss();
    machine.RetallyAfterMod();
    EXPECT_EQ(machine.CalcPayout(), 0);
    EXPECT_EQ(machine.numWildSymbols + machine.numFreespinSymbols + machine.numMinigameSymbols, 0);

    show();
    machine.SetMaxLineLength(3);
    machine.RetallyAfterMod();
    for (const Line& rows : machine.lineWinningSymbols) EXPECT_LT(rows[3], 0);

    show();
    machine.SetLineNearMiss();
    machine.RetallyAfterMod();
    for (const Line& rows : machine.lineWinningSymbols) EXPECT_LT(rows[2], 0);

    machine.AddLineWin(4, 0, 2, 0.5f);  // "02" to "04"
    machine.RetallyAfterMod();
    EXPECT_GE(machine.CalcPayout(), 20);

    show();
    machine.AddFreespinScatter();
    machine.AddMinigameScatter();
    EXPECT_EQ(machine.numMinigameSymbols, machine.GetResultsSymbolCount("mg"));
    EXPECT_GE(machine.numMinigameSymbols, 3);
  }
}

TEST(SlotMachine, AWonJackpotIsWrittenOnALineAndPaid) {
  TestHost host;
  host.switches.debugForceJackpot = true;
  host.switches.debugForceJackpotLevel = "EPIC";
  TestMachine machine(TestMachine::kData, &host);
  machine.Show({"02 02 02 02 02", "02 02 02 02 02", "02 02 02 02 02"});
  machine.RunJackpotSystem();
  EXPECT_TRUE(machine.jackpotHit);
  EXPECT_EQ(machine.GetResultsSymbolCount("js"), 4);
  EXPECT_EQ(machine.slotResults[2][machine.slotResults[2][0] == Symbol("je")   ? 0
                                   : machine.slotResults[2][1] == Symbol("je") ? 1
                                                                               : 2],
            Symbol("je"));
  EXPECT_EQ(machine.CalcPayout(), 500 + 2 * 50);  // the two lines that are left
  EXPECT_EQ(machine.reelSpinModifiers[4].effect, ReelSpinEffect::JACKPOT);
}

TEST(SlotMachine, ReelsSlowDownWhileMuchIsInReach) {
  TestMachine machine;
  machine.reelSpinModifiers[2].lineWinThreshold[0] = 3;
  machine.reelSpinModifiers[2].lineWinMult[0] = 2;
  machine.reelSpinModifiers[2].lineWinThreshold[1] = 16;
  machine.reelSpinModifiers[2].lineWinMult[1] = 4;
  machine.Show({"03 04 02 03 04", "02 02 07 10 07", "07 04 02 03 04"});
  machine.CalcReelSpinModifiers();  // 50 is 16.7 bets
  EXPECT_EQ(machine.reelSpinModifiers[2].timeMultiplier, 4);
  machine.Show({"03 04 02 03 04", "02 03 02 02 02", "07 04 02 03 04"});
  machine.CalcReelSpinModifiers();
  EXPECT_EQ(machine.reelSpinModifiers[2].effect, ReelSpinEffect::NONE);

  // Two on the first four reels keep the fifth in play, one on the first three doesn't.
  machine.Show({"03 bo 02 bo bo", "02 02 07 10 07", "07 04 02 03 04"});
  machine.ExciteTrigger("bo", 3);
  EXPECT_EQ(machine.excitedSymbols.Count(), 3);
  machine.Show({"03 bo 02 03 bo", "02 02 07 10 07", "07 04 02 03 04"});
  machine.ExciteTrigger("bo", 3);
  EXPECT_EQ(machine.excitedSymbols.Count(), 1);
}

TEST(LocalJackpots, GatherAtBigBetsAndOutliveTheMachine) {
  TestHost host;
  host.lowestBet = 10;
  {
    TestMachine machine(TestMachine::kData, &host);
    LocalJackpots pools(machine);
    pools.Init(Json::Parse(
        R"({"key": "pools", "minBetTier": 0, "base": [5, 100], "contribution": [0.1, 0.01]})"));
    machine.spinBetLevel = 10;  // 30 a spin
    pools.MakeJackpotContrib();
    machine.spinBetLevel = 9;  // feeds nothing, wins the base alone and leaves the pool
    pools.MakeJackpotContrib();
    EXPECT_EQ(pools.GetJackpotAward(0), 5 * 27);
    pools.ResetJackpot(0);
    machine.sampling = true;
    machine.spinBetLevel = 10;
    pools.MakeJackpotContrib();
    pools.ResetJackpot(0);
    machine.sampling = false;
    pools.SaveJackpot();
  }
  EXPECT_EQ(host.texts["pools"], R"(["3.0","0.30"])");
  TestMachine machine(TestMachine::kData, &host);
  LocalJackpots pools(machine);
  pools.Init(Json::Parse(R"({"key": "pools", "minBetTier": 0, "base": [5, 100, 0]})"));
  machine.spinBetLevel = 10;
  EXPECT_EQ(pools.GetJackpotAward(0), 150 + 3);
  EXPECT_EQ(pools.GetJackpotAward(0, 1), 150);
  EXPECT_EQ(pools.GetJackpotValue(2), 0);
  EXPECT_EQ(pools.GetJackpotValue(3), 0);
  pools.ResetJackpot(0);
  EXPECT_EQ(pools.GetJackpotAward(0), 150);
  host.texts["pools"] = "no list";
  pools.LoadJackpot();
  EXPECT_EQ(pools.GetJackpotAward(1), 3000.3_d);
}

TEST(LocalJackpots, FollowTheirSettings) {
  // One spin at 27, below the least bet of 30; pool 4 is won. What it paid, and shows afterwards.
  static constexpr struct {
    std::string_view settings;
    int award, shown;
    std::string_view stored;
  } kCases[] = {
      {R"("minBetTier": 0)", 54, 106, R"(["100","0"])"},
      {R"("minBetTier": 0, "everyBetFeeds": true)", 54, 133, R"(["127","27"])"},
      {R"("fixedBet": 1000)", 3100, 2000, R"(["0","1000"])"},
      {R"("lagging": true)", 181, 133, R"(["0","27"])"},
  };
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.settings);
    TestHost host;
    host.lowestBet = 10;
    host.texts["pools"] = R"(["100", "damaged", "7"])";
    TestMachine machine(TestMachine::kData, &host);
    LocalJackpots pools(machine);
    pools.Init(Json::Parse(Str(
        R"({"key": "pools", "first": 4, "base": [2, 8], "contribution": 1, )", c.settings, "}")));
    machine.spinBetLevel = 9;
    pools.MakeJackpotContrib();
    EXPECT_EQ(pools.GetJackpotAward(3), 0);
    EXPECT_EQ(pools.GetJackpotAward(4), c.award);
    pools.ResetJackpot(4);
    EXPECT_EQ(pools.GetJackpotValue(4), c.shown);
    pools.SaveJackpot();
    EXPECT_EQ(host.texts["pools"], c.stored);
  }
}

TEST(MachineData, NamesWhatIsWrongInAFile) {
  static constexpr struct {
    std::string_view json, complaint;
  } kCases[] = {
      {R"({"reels": 12, "rows": 3})", "reels"},
      {R"({"reels": 2, "rows": 1, "wild": ["wi"]})", "unknown key wild"},
      {R"({"reels": 2, "rows": 1, "lines": ["01"]})", "leaves the window"},
      {R"({"reels": 2, "rows": 1, "strips": [["05"]]})", "1 strips for 2 reels"},
      {R"({"reels": 1, "rows": 1, "strips": [["05 5"]]})", "bad symbol"},
      {R"({"reels": 1, "rows": 1, "strips": [["05"]]})", "05 stands on a strip and has no pays"},
  };
  for (const auto& c : kCases) {
    try {
      MachineData::Read(Json::Parse(c.json), "test");
      ADD_FAILURE() << c.json;
    } catch (const std::runtime_error& error) {
      EXPECT_NE(std::string(error.what()).find(c.complaint), std::string::npos) << error.what();
    }
  }
}

TEST(RandomSet, DrawsByWeightUntilItIsEmpty) {
  Random::Rules().Seed(1);
  RandomSet set({{0, 0}, {1, 1}, {2, 2}});
  std::array<int, 3> drawn{};
  for (int i = 0; i < 3000; ++i) {
    const int first = set.roll();
    ++drawn[static_cast<std::size_t>(first)];
    EXPECT_EQ(set.roll(), 3 - first);
    EXPECT_EQ(set.roll(), 0);
    EXPECT_EQ(set.roll(), 0);
    EXPECT_EQ(set.count(), 0);
    set.reset();
  }
  EXPECT_EQ(drawn[0], 0);
  EXPECT_NEAR(drawn[2], 2000, 100);
  EXPECT_EQ(set.stream(2).size(), 2u);
}

TEST(MachineSampler, TheSameSeedGivesTheSameSpins) {
  const SampleOrder order{.type = MachineType::Stacked, .spins = 50001, .seed = 9};
  const SampleStats once = SampleMachine(order);
  const SampleStats again = SampleMachine(order);
  EXPECT_EQ(once.mg.spins, 50001);
  EXPECT_EQ(once.spend, 50001 * 30);
  EXPECT_EQ(once.TotalWin(), again.TotalWin());
}

}  // namespace
