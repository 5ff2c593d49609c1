/*
 * Checks win multipliers, free spins and gathered symbols at two levels. The first tests play a
 * machine without its screens, through StoppedAt, with a written grid or chosen reel stops, and
 * read its fields after each spin. The later ones run a WholeGame: StartFreeSpinsAt enters the
 * machine, forces the stops and starts the free spins, and CollectUntil keeps clearing windows
 * while the test waits for the machine to reach a state. There the fields of the machine are
 * compared with what the bar, the counter or the balance shows.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/presentation/freespins/FreeSpinStatusUI.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "machines/AuroraWolves/RerudUveSlotMachine.h"
#include "machines/AuroraWolves/screens/BonusStarsBar.h"
#include "machines/SaltFlatThrottle/ConstantDrainSlotMachine.h"
#include "machines/UnicornWeather/ZovaZivuSlotMachine.h"
#include "machines/UnicornWeather/screens/ZovaZivuFillBar.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "tests/game/machines/StoppedAt.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

TEST(MultiplierMachines, TheFirebirdClimbsOnlyOnWinsAndStartsAnewOnARetry) {
  constexpr const char *kFive = "bo bo bo bo bo/02 03 04 05 06/07 08 09 02 03",
                       *kWin = "10 10 02 03 04/02 03 04 05 06/07 08 09 02 03",
                       *kLoss = "04 05 06 07 08/02 03 04 05 06/07 08 09 02 03";
  StoppedAt<> machine(MachineType::ZozuvuvUvazuzo);
  machine.Play(kFive);
  ASSERT_EQ(machine.FreeSpins(), 8);
  // Each number is the multiplier that its own spin is paid at, and a win raises it for the next:
  // 1, 2, 3, 5, then 8, where it stays. The loss at 3 leaves 3 for the following win, and the five
  // "bo" at 5 leave 5.
  const std::pair<const char*, int> spins[] = {{kWin, 1},  {kWin, 2}, {kLoss, 3}, {kWin, 3},
                                               {kFive, 5}, {kWin, 5}, {kWin, 8},  {kWin, 8}};
  for (auto [grid, multiplier] : spins) {
    machine.Play(grid);
    EXPECT_EQ(machine->creditWinningsMult, multiplier);
  }
  // Eight free spins were used and the second kFive added eight: 8 - 8 + 8 = 8.
  EXPECT_EQ(machine.FreeSpins(), 8);
  machine->RetryFreespins();
  machine.Play(kWin);
  EXPECT_EQ(machine->creditWinningsMult, 1);
}

TEST(MultiplierMachines, EgyptCountsItsFreeSpinsOnAndItsWildsDouble) {
  StoppedAt<> machine(MachineType::Egypt);
  machine.Play("wi wi 03 wi wi/01 02 04 05 06/01 02 04 05 06/01 02 04 05 06");
  EXPECT_EQ(machine->lineCreditValues[0], 1600);
  machine.Play("bo bo bo 07 bo/01 02 04 05 06/01 02 04 05 06/01 02 04 05 06");
  ASSERT_EQ(machine.FreeSpins(), 10);
  machine.Play("bo bo bo 07 08/01 02 04 05 06/01 02 04 05 06/01 02 04 05 06");
  // This spin used one of the ten and its three "bo" added three: 10 - 1 + 3 = 12. The starting
  // count stays at the first award.
  EXPECT_EQ(machine.FreeSpins(), 12);
  EXPECT_EQ(machine->startingFreespinCount, 10);
  machine.Draw();
  // The second free spin pays double; after the retry the count begins again at 1.
  EXPECT_EQ(machine->creditWinningsMult, 2);
  machine->RetryFreespins();
  machine.Draw();
  EXPECT_EQ(machine->creditWinningsMult, 1);
}

TEST(MultiplierMachines, FiveStarsPlayAtTheirAverageBetAndARetryTakesAllBack) {
  // Records the amount taken back, so that it can be compared with what the free spins paid.
  struct Owing : StoppedAt<ZovaZivuSlotMachine> {
    using StoppedAt::StoppedAt;
    void DeductWinnings(const Decimal& amount) override { takenBack = amount; }
    Decimal takenBack;
  } machine(MachineType::ZovaZivu);
  // The second star on reel 0 must not count, or its bet of 9000 would lift the average. The other
  // five give 501 / 5 = 100.2, which is expected as 101, so the average is rounded up.
  const std::pair<int, int> starsAndBets[] = {{0, 100}, {0, 9000}, {1, 100},
                                              {2, 100}, {3, 100},  {4, 101}};
  for (auto [reel, bet] : starsAndBets) {
    // Checked before each spin: the free spins may come only with the fifth star.
    ASSERT_EQ(machine.FreeSpins(), 0);
    std::vector<int> stops(5, 0);
    stops[reel] = 5;
    machine->InsertToken(SpinType::NORMAL, bet, 1);
    machine.Draw(stops);
    machine.Settle();
  }
  EXPECT_EQ(machine->NextTokenBetLevel(), 101);
  EXPECT_EQ(machine->freespinHitCreditValue, 101 * 30);

  // Plays the five free spins, whose stars are released from the last reel to the first. Each spin
  // turns the middle cell of its reel wild and then unlocks that star. The stops are the same in
  // every run, so the sum depends on the multiplier alone.
  auto playAll = [&](int multiplier) {
    machine->freespinTotalMult = multiplier;
    Decimal paid;
    for (int reel = 4; reel >= 0; --reel) {
      EXPECT_TRUE(machine->freespinStarsLocked[reel]);
      machine.Draw({0, 0, 0, 0, 0});
      machine.Settle();
      EXPECT_EQ(machine->GetSymbol(reel, 1), SlotMachine::SYMBOL_WILD);
      EXPECT_FALSE(machine->freespinStarsLocked[reel]);
      paid += machine->finalCreditPayout;
    }
    return paid;
  };
  const Decimal tripled = playAll(3);
  // With nothing paid, the comparisons below would hold for any multiplier.
  ASSERT_GT(tripled, 0);
  machine->DeductFreeSpinPayout();
  EXPECT_EQ(machine.takenBack, tripled);
  machine->RetryFreespins();
  EXPECT_EQ(playAll(1) * 3, tripled);
  // The first retry gave all five spins again, as playAll needed; a second one gives none.
  machine->RetryFreespins();
  EXPECT_EQ(machine.FreeSpins(), 0);
}

TEST(MultiplierMachines, TheTachometerFollowsThePlayersPace) {
  using Speed = ConstantDrainSlotMachine::PlaySpeed;
  struct Row {
    int spins;
    ConstantDrainSlotMachine::Pace then;
    float meter;
    Speed speed;
  };
  // The spins are drawn at once, and then a single update gets the pace. Ten spins fill the meter;
  // 30 seconds bring it down to 0.396 and 40 seconds to 0, unless it is held. Autospin sets its
  // own value whatever was played before, and turbo goes before autospin.
  const Row rows[] = {{1, {}, 0.056f, Speed::TACH_25},
                      {10, {}, 1, Speed::TURBO},
                      {10, {.seconds = 30}, 0.396f, Speed::TACH_50},
                      {10, {.seconds = 40}, 0, Speed::TACH_25},
                      {10, {.seconds = 40, .isHeld = true}, 1, Speed::TURBO},
                      {10, {.isAutospin = true}, 0.65f, Speed::AUTO},
                      {0, {.isAutospin = true, .isTurbo = true}, 1, Speed::TURBO}};
  for (const Row& row : rows) {
    StoppedAt<ConstantDrainSlotMachine> machine(MachineType::ConstantDrain);
    for (int spin = 0; spin < row.spins; ++spin) machine.Draw({0, 0, 0, 0, 0});
    machine->ProcessSpinTimes(row.then);
    EXPECT_NEAR(machine->playSpeedMeter, row.meter, 0.001f);
    EXPECT_EQ(machine->currentPlaySpeed, row.speed);
  }
}

namespace {

// A great win waits to be collected, and the game asks to be rated after it.
bool CollectUntil(WholeGame& game, const std::function<bool()>& isDone) {
  // The condition is looked at before any tap, so a window that is open when it comes true is left
  // alone.
  for (int seconds = 0; seconds < 90; ++seconds) {
    if (game.WaitUntil(isDone, 1)) return true;
    for (const char* name : {"Collect", "Close"}) {
      if (Object* button = game.Find(name)) game.Tap(button);
    }
  }
  return false;
}

// Spins with the reels stopping there, and starts the free spins that this wins.
void StartFreeSpinsAt(WholeGame& game, const std::string& machine, std::vector<int> stops) {
  // A failed ASSERT leaves only this function, so callers wrap it in ASSERT_NO_FATAL_FAILURE to
  // stop as well.
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  PlayerScore::SetCredits(1'000'000'000'000);
  ASSERT_TRUE(game.EnterMachine(machine) && game.CloseWindows());
  // The switch stays on after the first spin, so the free spins stop at the same places.
  SlotsEngine::Instance()->debug.debugForceFixed = true;
  SlotsEngine::Instance()->debug.debugReelStops = std::move(stops);
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(CollectUntil(game, [] {
    return FreeSpinSlots::Status() == FreeSpinStatus::WaitingForUserToStartFreespins;
  }));
  FreeSpinUI::Instance()->StartFreeSpin();
}

}  // namespace

TEST(MultiplierMachines, TheStarsGoOutOneByOneAndTheBalanceGetsTheWholeTotal) {
  WholeGame game;
  ASSERT_NO_FATAL_FAILURE(StartFreeSpinsAt(game, "ZovaZivu", {4, 6, 5, 6, 4}));
  auto& machine = static_cast<ZovaZivuSlotMachine&>(PlayedMachine());
  machine.freespinTotalMult = 4;
  // Read after the triggering spin, so the difference below holds only what the free spins bring.
  const Decimal before = Player::Instance().credits();
  const auto* bar = Scenes::Find<ZovaZivuFillBar>();
  for (int reel = 4; reel >= 0; --reel) {
    EXPECT_TRUE(bar->IsFilled(reel));
    // The wild reel moves down past this star, below zero after the last one, and the star must be
    // out by then.
    ASSERT_TRUE(CollectUntil(game, [&] { return machine.freespinWildReel < reel; }));
    EXPECT_FALSE(bar->IsFilled(reel));
  }
  ASSERT_TRUE(CollectUntil(game, [] { return FreeSpinSlots::Status() == FreeSpinStatus::Ended; }));
  EXPECT_EQ(Player::Instance().credits() - before, machine.totalFreespinPayout);
  EXPECT_EQ(game.Complaints(), "");
}

TEST(MultiplierMachines, EachLotusIsCountedOnceAsItArrives) {
  WholeGame game;
  ASSERT_NO_FATAL_FAILURE(StartFreeSpinsAt(game, "Egypt", {9, 9, 9, 10, 10}));
  const Label& counter = *Scenes::Find<FreeSpinStatusUIEgypt>()->spinsRemainingLabel;
  // These stops show two in every free spin.
  std::string shown;
  // Each reading takes two characters, a digit and a space, so 16 characters are eight readings. A
  // spin takes one off and its two symbols add one each: 7, then 6 7 8, then 7 8 9, then 8. Adding
  // both at once would skip a number.
  for (std::string last; shown.size() < 16;) {
    ASSERT_TRUE(game.WaitUntil([&] { return counter.Text() != last; }, 60)) << shown;

    last = counter.Text();
    shown += last + " ";
  }
  EXPECT_EQ(shown, "7 6 7 8 7 8 9 8 ");
  EXPECT_EQ(game.Complaints(), "");
}

TEST(MultiplierMachines, TheWolvesBarShowsEveryStarThatTheMachineHasGathered) {
  WholeGame game;
  ASSERT_NO_FATAL_FAILURE(StartFreeSpinsAt(game, "RerudUve", {12, 12, 12, 0, 0}));
  const auto& machine = static_cast<RerudUveSlotMachine&>(PlayedMachine());
  const auto* bar = Scenes::Find<BonusStarsBar>();
  // These stops show three in every free spin, so the last two of the fifth find no place.
  for (int gathered : {3, 6, 9, 12, 13}) {
    // The machine counts the stars before they have all landed on the bar, so the wait is for
    // both.
    ASSERT_TRUE(CollectUntil(game, [&] {
      return machine.accumulatedFreespinSymbols == gathered && !bar->IsExpectingStars();
    }));
    EXPECT_EQ(std::ranges::count_if(bar->stars, [](Object* star) { return star->IsOn(); }),
              gathered);
    game.Step(30);
    TakePicture(Str("RerudUve-stars-", gathered));
  }
  EXPECT_EQ(game.Complaints(), "");
}
