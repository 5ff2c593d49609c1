/*
 * Covers two machines, the sweet shop and the apple garden. Rules are checked on bare machines:
 * PlayMiddleRow runs one spin with a given middle row, and the test then reads tokens, prizes or
 * the saved text. For the sweet shop, SweetShopDevice stands in as the host and holds that text.
 * Two tests play the picker in a WholeGame, because they concern what the player taps and sees.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/player/PlayerScore.h"
#include "machines/FirstAppleGarden/AdamEveSlotMachine.h"
#include "machines/ToffeeShopWindow/RuzorOrorirMachine.h"
#include "machines/ToffeeShopWindow/screens/RuzorOrorirPickerGame.h"
#include "machines/ToffeeShopWindow/screens/RuzorOrorirTopUI.h"
#include "runtime/scene/Scenes.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Keeps one saved text in memory and makes a machine that reads and writes it. The text is filled
// before the machine is made, and since it is declared first it is also destroyed last. Other keys
// get the fallback, and writes to them are dropped.
struct SweetShopDevice : MachineHost {
  explicit SweetShopDevice(std::string text) : stored(std::move(text)) {
    made = SlotMachine::CreateMachine(MachineType::RuzorOrorir, this);
  }
  std::string GetText(std::string_view key, std::string_view fallback) const override {
    return key == "ru_or_save" ? stored : std::string(fallback);
  }
  void SetText(std::string_view key, std::string_view value) override {
    if (key == "ru_or_save") stored = value;
  }
  RuzorOrorirMachine& machine() { return static_cast<RuzorOrorirMachine&>(*made); }

  std::string stored;
  std::unique_ptr<SlotMachine> made;
};

// Plays the next spin with this middle row, and plain symbols above and below it.
void PlayMiddleRow(SlotMachine& machine, const std::array<Symbol, 5>& middle) {
  // Spinning draws a grid of its own, so the wanted symbols are put in after it. The tally must be
  // redone before the stop and the payout, or they would go by the drawn grid.
  machine.RunMachineReelsSpinning();
  for (int reel = 0; reel < 5; ++reel) {
    for (int row = 0; row < 3; ++row)
      machine.SetSymbol(reel, row, row == 1 ? middle[reel] : Symbol("04"));
  }
  machine.RetallyAfterMod();
  machine.RunMachineReelsStopped();
  machine.RunMachinePayout();
}

TEST(SweetShop, BonusSymbolsCountFromTheLeft) {
  // The first row shows four "bo" but its run from the left is three, which gives 10. The last row
  // has four as well, yet a run of two gives nothing.
  const std::pair<std::array<Symbol, 5>, int> kCases[] = {{{"bo", "bo", "bo", "03", "bo"}, 10},
                                                          {{"bo", "bo", "bo", "bo", "bo"}, 20},
                                                          {{"bo", "bo", "03", "bo", "bo"}, 0}};
  for (const auto& [row, spins] : kCases) {
    SweetShopDevice device("");
    device.machine().InsertToken(SpinType::NORMAL, 1, 1);
    PlayMiddleRow(device.machine(), row);
    EXPECT_EQ(device.machine().GetTokenCount(SpinType::FREESPIN), spins);
  }
}

TEST(SweetShop, AJackpotFollowsTheSpinsBetAndOnlyALargeOneEmptiesThePool) {
  for (const int bet : {100, 250000}) {
    SweetShopDevice device(R"(["7","7","7","7","3"])");
    auto& machine = device.machine();
    machine.InsertToken(SpinType::NORMAL, bet, 1);
    machine.AddMinigameScatter();
    PlayMiddleRow(machine, {"03", "05", "03", "05", "03"});
    const int won = machine.WinKJackpotIndex();
    // The spin's share goes in before the prize is paid. At bet 100 the price is 8,800 and each
    // pool grows from 7 to 51; at 250,000 it is 22,000,000 and the pool becomes 110,007.
    const Decimal price = 88 * bet, pool = 7 + price * 0.005_d;
    const Decimal base = price * std::array{10, 20, 75, 250}[won];
    EXPECT_EQ(machine.minigameHitCreditValue, bet == 100 ? base : base + pool);
    // Four pools and then the count of wilds, which goes from 3 to 0 with a jackpot. After the
    // large bet the won pool is 0 too, while the small bet is paid the base alone and leaves its
    // pool as it was.
    std::vector<Decimal> expected{pool, pool, pool, pool, 0};
    if (bet != 100) expected[won] = 0;
    EXPECT_EQ(LocalJackpots::ReadAmounts(device.stored), expected);
  }
}

TEST(SweetShop, ReadsItsWildsAndSamplingLeavesThemAlone) {
  // The fifth entry is the count of wilds. A list that is too short, one with bad entries and a
  // text that is no list at all read as 0.
  const std::pair<const char*, int> kCases[] = {{R"(["1","2","3","4","12"])", 12},
                                                {R"(["1","2","3","4"])", 0},
                                                {R"(["x","2","3","4","-5"])", 0},
                                                {"rubbish", 0}};
  for (const auto& [text, wilds] : kCases) {
    SweetShopDevice device(text);
    device.machine().sampling = true;
    for (int i = 0; i < 200; ++i) device.machine().SampleRound(1);
    EXPECT_EQ(device.machine().wildsSinceJackpot(), wilds) << text;
    // The text must come back exactly as it was, even a damaged one, so sampling may not tidy it
    // up either.
    EXPECT_EQ(device.stored, text);
  }
}

TEST(SweetShop, ThePaidJackpotIsTheFirstToShowThreeTimes) {
  // Each of the four jackpots gets its turn 100 times.
  for (int round = 0; round < 400; ++round) {
    const std::vector<int> poses = RuzorOrorirPickerGame::SetWinPoses(round % 4);
    // Taps the sweets in order until one jackpot has been seen three times; `tap` is then the
    // index of the deciding sweet. With two of each it could come as late as index 8, so the limit
    // of 7 is a rule of its own.
    int seen[4] = {}, tap = 0;
    while (++seen[poses.at(tap)] < 3) ++tap;
    ASSERT_EQ(poses[tap], round % 4);
    ASSERT_TRUE(tap >= 3 && tap <= 7);
    for (int jackpot = 0; jackpot < 4; ++jackpot) ASSERT_EQ(std::ranges::count(poses, jackpot), 3);
  }
}

TEST(SweetShop, ThePickerComesTwiceAndEmptiesThePot) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  PlayerScore::SetCredits(10'000'000'000);
  ASSERT_TRUE(game.EnterMachine("RuzorOrorir") && game.CloseWindows());
  auto& engine = *SlotsEngine::Instance();
  // The second round shows that the first left the machine ready to play and to open the picker
  // again.
  for (int round = 0; round < 2; ++round) {
    engine.debug.debugForceMinigame = true;
    engine.debug.debugForceLoss = true;
    ASSERT_TRUE(game.Tap("Controls/Spin"));
    ASSERT_TRUE(game.WaitUntil([&] { return engine.HasOverlay("RuzorOrorirPickerGame"); }, 30));
    game.Wait(1);
    // Opens the covers from the first onwards until the prize appears, as the number of taps
    // differs from game to game.
    for (int sweet = 1; !game.Find("Tray/Won"); ++sweet) {
      TakePicture("SweetShop-picking");
      ASSERT_TRUE(game.Tap(Str("Sweet ", FormatNumber(sweet, "00"), "/Cover")));
      game.Wait(0.5f);
    }
    TakePicture("SweetShop-won");
    game.Wait(20);
    ASSERT_TRUE(game.CloseWindows() && game.WaitUntil([&] { return engine.IsIdle(); }, 30));
    EXPECT_EQ(static_cast<RuzorOrorirMachine&>(PlayedMachine()).wildsSinceJackpot(), 0);
  }
  EXPECT_EQ(game.Complaints(), "");
}

TEST(SweetShop, TheBarKeepsThePrizeUntilThePickIsOver) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  ASSERT_TRUE(game.EnterMachine("RuzorOrorir") && game.CloseWindows());
  auto& engine = *SlotsEngine::Instance();
  auto& machine = static_cast<RuzorOrorirMachine&>(PlayedMachine());
  auto& bar = *Scenes::Find<RuzorOrorirTopUI>();
  machine.InsertToken(SpinType::NORMAL, 250000, 1);  // large enough to empty a pool
  engine.debug.debugForceMinigame = true;
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([&] { return engine.HasOverlay("RuzorOrorirPickerGame"); }, 30));
  // The prize is already settled when the picker opens; the taps only reveal it.
  const int won = machine.WinKJackpotIndex();
  // The share of this one spin is 110,000. The machine has emptied the pool by now, so the share
  // is added to its present value to get what the bar must still show.
  const Decimal pool = 250000 * 88 * 0.005_d;
  EXPECT_EQ(bar.GroupOf(won)->GetPayout(),
            FormatNumber(machine.GetJackpotValue(won) + pool, "#,##0"));
}

TEST(AppleGarden, WildsEarnOneRespinAndWalkTowardsEachOther) {
  const auto machine = SlotMachine::CreateMachine(MachineType::AdamEve);
  machine->InsertToken(SpinType::NORMAL, 1, 1);
  PlayMiddleRow(*machine, {"03", "wi", "03", "wo", "03"});
  ASSERT_EQ(machine->tokens.size(), 1u);
  ASSERT_EQ(machine->NextToken(), SpinType::RESPIN);
  // The walk happens as the respin starts: "wi" goes from reel 1 to reel 2, and "wo" stays on reel
  // 3. When the reels stop they meet, which gives the free spins instead of another respin.
  machine->RunMachineReelsSpinning();
  EXPECT_EQ(machine->GetSymbol(2, 1), Symbol("wi"));
  EXPECT_EQ(machine->GetSymbol(3, 1), Symbol("wo"));  // waits where both want one cell
  machine->RunMachineReelsStopped();
  EXPECT_EQ(machine->GetTokenCount(SpinType::FREESPIN), 15);
  EXPECT_EQ(machine->GetTokenCount(SpinType::RESPIN), 0);
}

TEST(AppleGarden, TheyMeetWithinReachAndNeverOnTheFirstReel) {
  // The order of the two matters: three reels apart they meet with "wo" on the left but not with
  // "wi" on the left. Neighbours on the first two reels don't meet either. The last row shows that
  // other symbols earn nothing during a respin.
  const std::pair<std::array<Symbol, 5>, SpinType> kCases[] = {
      {{"03", "wi", "03", "wo", "03"}, SpinType::FREESPIN},
      {{"03", "wo", "03", "03", "wi"}, SpinType::FREESPIN},
      {{"03", "wi", "03", "03", "wo"}, SpinType::RESPIN},
      {{"wi", "wo", "03", "03", "03"}, SpinType::RESPIN},
      {{"bo", "bo", "bo", "sc", "mg"}, SpinType::NONE}};
  for (const auto& [row, next] : kCases) {
    const auto machine = SlotMachine::CreateMachine(MachineType::AdamEve);
    machine->InsertToken(SpinType::RESPIN, 1, 1);
    PlayMiddleRow(*machine, row);
    EXPECT_EQ(machine->NextToken(), next);
  }
}

}  // namespace
