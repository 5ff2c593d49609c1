#include "core/Random.h"
#include "core/Text.h"
#include "game/player/LevelCurve.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "runtime/Preferences.h"
#include "tests/game/player/PlayerTest.h"

namespace {

using EconomyTest = PlayerTest;

std::string Ladder(int first = 5) {
  std::string text;
  for (int i = 0; i < std::min(first, Economy::getBetCount()); ++i)
    text += Str(Economy::bets[i], " ");
  return text;
}

TEST_F(EconomyTest, EveryVariantHasItsLadderAndLevelCurve) {
  struct Row {
    const char* variant;
    std::string ladder;  // at level 1
    int count;
    Decimal highest;
    std::vector<Decimal> experience;  // for levels 1, 5, 30, 80 and 400
  };
  const std::string from2500 = "2500 5000 10000 25000 50000 ";
  const std::string from25000 = "25000 50000 100000 250000 500000 ";
  const std::vector<Decimal> table = {100, 1250, 30250, 167250, 1748250};
  const std::vector<Decimal> plain = {2000000, 24000000, 354000000, 2674000000, 34199000000};
  const std::vector<Decimal> doubling = {2000000, 26000000, 356000000, 2676000000, 34201000000};
  const std::vector<Decimal> rich = {20000000, 240000000, 3540000000, 26740000000, 341990000000};
  const Row rows[] = {
      {"Harrowgate", "1 5 10 50 100 ", 5, 100, table},
      {"Mirelane", "1 2 ", 2, 2, table},
      {"Oakhavel", "1 2 ", 2, 2, table},
      {"Quillfen", "1 2 3 5 10 ", 11, 100, table},
      {"Velmora", "1 2 4 10 20 ", 31, 40000000, table},
      {"Drosshal", "1 5 10 50 100 ", 5, 100, table},
      {"Thornquay", "1 ", 1, 1, {50, 250, 25000, 4900000, 4900000}},
      {"Brisvane", "0.25 ", 1, 0.25_d, {}},
      {"Coldrake",
       "150 250 500 1000 2500 ",
       32,
       10000000000,
       {200000, 2600000, 35600000, 267600000, 3420100000}},
      {"Sandmire", "500 ", 1, 500, {}},
      {"Fallowdon", from2500, 31, 100000000000, plain},
      {"Pellwick", from2500, 31, 100000000000, {200000, 3120000, 56960000, 535200000, 6840200000}},
      {"Skarnholt", from2500, 19, 100000000, doubling},
      {"Twinvale", from2500, 19, 100000000, doubling},
      {"Auremont",
       from25000,
       15,
       100000000,
       {2500000, 25000000, 3325000000, 26375000000, 341625000000}},
      {"Lindqvast", from2500, 31, 100000000000, plain},
      {"Hollowmere", from25000, 19, 1000000000, rich},
      {"Ferrowind", from2500, 19, 100000000, {200000, 2600000, 8725000, 23600000, 210100000}},
      {"Emberlis", from25000, 19, 1000000000, rich},
      {"Cindervane", from2500, 31, 100000000000, plain},
      {"Kellamount", from25000, 19, 1000000000, rich},
      {"Larkholm", from25000, 19, 1000000000, rich},
      {"Grellshaw", from25000, 19, 1000000000, rich},
      {"Ambercoft", from2500, 31, 100000000000, doubling},
      {"Marlowgrave",
       from25000,
       31,
       1000000000000,
       {20000000, 260000000, 3560000000, 26760000000, 342010000000}},
  };
  for (const Row& row : rows) {
    SCOPED_TRACE(row.variant);
    SetVariant(row.variant);
    EXPECT_EQ(Ladder(), row.ladder);
    EXPECT_EQ(Economy::getBetCount(), row.count);
    EXPECT_EQ(Economy::bets.back(), row.highest);
    const int levels[] = {1, 5, 30, 80, 400};
    for (std::size_t i = 0; i < row.experience.size(); ++i) {
      Economy::setLevel(levels[i], false);
      EXPECT_EQ(Economy::xpNeeded, row.experience[i]) << "level " << levels[i];
    }
    Economy::setLevel(37, false);
    Decimal experience = Economy::xpNeeded;
    std::vector<Decimal> bets = Economy::bets;
    Economy::setLevel(37, true);  // the set-up undoes all that levels brought
    EXPECT_EQ(Economy::xpNeeded, experience);
    if (row.variant != std::string("Drosshal")) {  // builds its ladder once
      EXPECT_EQ(Economy::bets, bets);
    }
  }
  EXPECT_EQ(complaints, "");
}

TEST_F(EconomyTest, AnEconomyCanCountInCreditPacks) {
  Economy::initEconFor("Dunmarrow");  // the cheapest pack holds 20 million
  EXPECT_EQ(Ladder(), "2500 5000 10000 25000 50000 ");
  EXPECT_EQ(Economy::bets.back(), 100000000000);
  EXPECT_EQ(Economy::initialCredits, 10000000);
  EXPECT_EQ(Economy::bonusWheelValues.front(), 100000000);
  Economy::setLevel(74, false);
  EXPECT_EQ(Economy::xpNeeded, 950000);

  Economy::initEconFor("Generic4M99");
  EXPECT_EQ(Economy::bets.back(), 50000000000);
  Economy::setLevel(5, false);
  EXPECT_EQ(Economy::xpNeeded, 4800000);
}

TEST_F(EconomyTest, SomeVariantsRiseMoreGentlyOnRequest) {
  Economy::SetLevelCurveEcon(2);
  SetVariant("Hollowmere");
  std::string curve;
  for (int level : {1, 2, 7, 9, 10, 994, 995, 1500}) {
    Economy::setLevel(level, false);
    curve += Str(Economy::xpNeeded, " ");
  }
  Economy::SetLevelCurveEcon(1);
  EXPECT_EQ(curve, "5000000 10000000 22500000 22500000 23750000 123750000 125000000 125000000 ");
}

TEST_F(EconomyTest, LevelsOfSomeVariantsBringRewards) {
  SetVariant("Quillfen");
  std::string rewards;
  for (int level : {2, 4, 6, 9, 10, 12, 27, 42}) {
    Economy::setLevel(level, false);
    rewards +=
        Str(level, Economy::incLevelCreditBonus ? "c" : "", Economy::incPeriodicBonus ? "p" : "",
            Economy::doubleXP20Spins ? "x" : "", Economy::doubleCredits ? "d" : "",
            Economy::bonusGame ? "b" : "", Economy::nextPurchase2X ? "n" : "", " ");
  }
  EXPECT_EQ(rewards, "2c 4p 6x 9d 10b 12x 27c 42n ");

  SetVariant("Thornquay");
  Economy::setLevel(17, false);
  EXPECT_EQ(Economy::thornquayReelsModel, std::vector<int>({1, 0, 1, 1, 1, 1, 1, 1}));
  Economy::setLevel(80, false);
  EXPECT_EQ(Str(Economy::rubyPerSpin, " ", Economy::superSpinMult, " ", Economy::getBetCount(), " ",
                Economy::bets.back()),
            "50 10 20 200");

  SetVariant("Brisvane");
  std::string needed;
  for (int level : {1, 2, 3, 4}) {
    Economy::setLevel(level, false);
    needed += Str(Economy::xpNeeded.ToInt(), " ");
  }
  EXPECT_EQ(needed, "100 215 225 820 ");

  SetVariant("Sandmire");
  Economy::setLevel(3, false);
  EXPECT_EQ(Economy::xpNeeded, 2875);
  Economy::setLevel(10, false);
  EXPECT_EQ(Economy::xpNeeded, 36125);
  EXPECT_EQ(Economy::levelRubyBonus, 18062);
  EXPECT_EQ(Economy::maxRubyPerSymbol, 11250);
  Economy::setLevel(30, false);
  EXPECT_EQ(Economy::periodicIntervalSeconds, 12600);
}

TEST_F(EconomyTest, LookingAheadThroughTheLevelsChangesNothing) {
  for (const char* variant : {"Mirelane", "Quillfen", "Harrowgate"}) {
    SetVariant(variant);
    Economy::setLevel(3, false);
    const std::vector<Decimal> ahead = ExperienceOfLevelsUpTo(60);
    ASSERT_EQ(ahead.size(), 58u) << variant;
    for (int level = 3; level <= 60; ++level) {
      Economy::setLevel(level, false);
      EXPECT_EQ(Economy::xpNeeded, ahead[level - 3]) << variant << " " << level;
    }
  }
}

TEST_F(EconomyTest, ARemoteMaximumCutsOrContinuesTheLadder) {
  struct Row {
    const char* variant;
    const char* knobs;
    const char* end;  // the last bets
  };
  for (const Row& row :
       {Row{"Coldrake", R"({"maxbet": 300000})", "100000 250000 500000"},
        Row{"Harrowgate", R"({"maxbet": 1000})", "100 500 1000"},
        Row{"Skarnholt", R"({"maxbet": 300000000})", "100000000 250000000 500000000"},
        Row{"Skarnholt", R"({"maxbet": 50000})", "50000000 75000000 100000000"},
        Row{"Skarnholt", "nonsense", "50000000 75000000 100000000"}}) {
    SCOPED_TRACE(row.knobs);
    Preferences::Set("gameplay", row.knobs);
    SetVariant(row.variant);
    std::size_t count = Economy::bets.size();
    EXPECT_EQ(
        Str(Economy::bets[count - 3], " ", Economy::bets[count - 2], " ", Economy::bets.back()),
        row.end);
  }
}

TEST_F(EconomyTest, BetsFollowTheMachineAndTheBalance) {
  EngineSlots::machinePrice.Replace([] { return Decimal(3); });
  EXPECT_EQ(Economy::getBet(-3), 7500);
  EXPECT_EQ(Economy::getBet(99), 300000000);
  EngineSlots::machinePrice.Restore();

  Player::Instance().SetCredits(50);  // counts as 100
  Economy::recalcPercentageBets();
  std::string bets;
  for (const Decimal& bet : Economy::percentageBets) bets += Str(bet, " ");
  EXPECT_EQ(bets, "1 2 3 4 10 25 45 100 ");  // 1 is the current one
  Player::Instance().SetCredits(123456);
  EXPECT_EQ(PlayerScore::GetBetFromPercentage(0.02_d, 100, 1000000), 2400);
}

TEST_F(EconomyTest, TheBestPrizeOfTheMultiplierWheelIsRare) {
  Random::Rules().Seed(5);
  Economy::constructMultiplierWheel();
  std::map<Decimal, int> drawn;
  for (int i = 0; i < 100000; ++i) {
    Economy::spinMultiplierWheel();
    ++drawn[Economy::multiplierWheel[Economy::multiplierWheelResultIndex]];
  }
  EXPECT_NEAR(drawn[10], 100, 40);        // 10 in 10004
  EXPECT_NEAR(drawn[5], 5258, 300);       // 526
  EXPECT_NEAR(drawn[1.5_d], 26290, 700);  // five times 526
}

}  // namespace
