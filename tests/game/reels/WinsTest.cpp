/*
 * Forces wins of a chosen size on the machine's screen and follows them through boxes, lines,
 * celebrations, coins and balance until the next spin can start. Most tests open a machine through
 * the fixture, call ForceWin with a lower and an upper bound, tap the spin button and wait for a
 * certain moment. They then compare what the labels read with the machine's payout and the
 * player's credits. The engine and the reels come from Open, which has to run first, and ForceWin
 * has to come before the spin it is meant for. Functions that a test replaces are shared by the
 * whole program, so they are restored within the test.
 */
#include <algorithm>
#include <set>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/ZuzEdara.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/celebrations/WinEffectMega.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/reels/effects/FlyToTarget.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypeAnticipation.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/symbolfx/SharedScene.h"
#include "game/reels/view/LineMaker.h"
#include "game/reels/view/LinesManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/ui/coins/CoinStackManager.h"
#include "game/ui/coins/CoinStacks3D.h"
#include "game/ui/layout/UIRoot.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/player/PlayerTest.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/Pictures.h"

namespace {

// Counts the messages that a flying object sends to its target on arrival. The message is found by
// its name, so the text in the table has to match what the sender uses.
struct ArrivalCounter : Component {
  static void Describe(ClassTable<ArrivalCounter>& t) {
    t.Call("DestinationReached", &ArrivalCounter::DestinationReached);
  }
  void DestinationReached() { ++arrived; }
  int arrived = 0;
};
REGISTER_COMPONENT(ArrivalCounter, Component)

// Plays on the machine's screen, with spins that pay what is asked for.
class WinsTest : public PlayerTest {
 protected:
  void Open(MachineType type) {
    Random::Rules().Seed(5);
    Random::Looks().Seed(5);
    // Comes before the player and the engine are fetched, so that credits and machine type are set
    // on the new game and not on the one before.
    Restart();
    Player::Instance().SetCredits(1'000'000'000);
    engine = SlotsEngine::Instance();
    engine->SetMachine(type);
    stage.OpenScene("Generic_Game");
    reels = ReelsManager::Instance();
    ASSERT_TRUE(stage.WaitUntil([&] { return reels->IsInitialized(); }, 3)) << stage.Complaints();
  }

  bool IsAtRest() const {
    return engine->IsIdle() && reels->GetSpinState() == ReelsSpinState::Idle;
  }
  // Returns only when the spin has taken hold. A wait for rest that follows can then not be met by
  // the rest before the tap.
  void Spin() {
    stage.Tap("Spin");
    ASSERT_TRUE(stage.WaitUntil([&] { return !IsAtRest(); }, 1));
  }
  // Walks the largest grid there is, not the machine's own, so a box lit outside the machine's
  // reels is counted as well.
  int LitBoxes() const {
    int count = 0;
    for (int reel = 0; reel < kMaxReels; ++reel) {
      for (int row = 0; row < kMaxRows; ++row)
        count += WinBoxes::Instance()->IsWinboxShowing(reel, row);
    }
    return count;
  }
  int Lines() const {
    int count = 0;
    for (LineMaker* line : LinesManager::Instance()->lines()) count += line->IsActive();
    return count;
  }

  Stage stage;
  Ref<SlotsEngine> engine;
  Ref<ReelsManager> reels;
};

TEST_F(WinsTest, WinsShowTogetherThenInTurnUntilTheNextSpin) {
  Open(MachineType::Stacked);
  ASSERT_TRUE(ForceWin(1, 3));
  Spin();
  EXPECT_EQ(LitBoxes(), 0);
  ASSERT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 20));
  auto& cycler = *ReelWinCycler::Instance();
  SlotMachine& machine = *engine->rules();
  // A line wins if its credit value is above zero, so this is the number of paying lines, taken
  // from the machine and not from the screen.
  int wins = static_cast<int>(std::ranges::count_if(
      machine.lineCreditValues, [](const Decimal& value) { return value.Sign() > 0; }));
  ASSERT_GT(wins, 0);
  EXPECT_EQ(cycler.ReelWinPropCount(), wins);
  // They light up from left to right.
  EXPECT_TRUE(
      stage.WaitUntil([&] { return LitBoxes() == machine.slotWinningSymbols.Count(); }, 0.5f));
  // In the first phase all winning lines stand together; further down they come one by one.
  EXPECT_EQ(Lines(), wins);
  EXPECT_TRUE(WinBoxes::Instance()->darkened());

  ASSERT_TRUE(stage.WaitUntil([&] { return !cycler.showingAllWins(); }, 4));
  std::set<int> shown;
  // One round more than there are wins, so the cycle has to come back to its start. With two wins
  // the rounds give lines a, b, a, and the set still holds two.
  for (int i = 0; i < wins + 1; ++i) {
    EXPECT_EQ(Lines(), 1);
    shown.insert(cycler.currentCyclingWin()->lineNumber);
    // The time of one turn, as the speed divides the duration.
    stage.Wait(cycler.cycleTimeDuration / cycler.cycleSpeed);
  }
  EXPECT_EQ(static_cast<int>(shown.size()), wins);

  Spin();
  stage.Wait(0.3f);
  // None of the three counts can be negative, so a sum of 0 means that each of them is 0.
  EXPECT_EQ(LitBoxes() + Lines() + cycler.ReelWinPropCount(), 0);
  EXPECT_FALSE(WinBoxes::Instance()->darkened());
  EXPECT_EQ(stage.Complaints(), "");
}

// A ruby's frame stands alone, and goes before any line is shown.
TEST_F(WinsTest, TheShadeGoesWithTheLastFrameUnlessTheNextFollows) {
  Open(MachineType::Stacked);
  WinBoxes& boxes = *WinBoxes::Instance();
  for (bool isLast : {false, true}) {
    boxes.AddWinBox({.reel = 3, .row = 1});
    boxes.HideOnlyCyclingWins(true);
    stage.Wait(0.15f);
    // The shade outlasts its frame for a moment. A box added within that time keeps it, and
    // without one it is gone half a second later.
    EXPECT_TRUE(boxes.darkened());
    if (!isLast) boxes.AddWinBox({.reel = 0, .row = 1});
    stage.Wait(0.5f);
    EXPECT_EQ(boxes.darkened(), !isLast);
  }
}

// From a sound to the greatest celebration, left alone or hurried: the next spin can always start,
// and the balance shows what was won.
TEST_F(WinsTest, EveryWinLeadsBackToRest) {
  Open(MachineType::Stacked);
  // Each case gives the bounds of the win, the window that must open and what to tap to hurry it.
  // An empty window name means that no celebration is due, and an empty hurry that it is left
  // alone.
  struct {
    Decimal low, high;
    const char* window;
    const char* hurry;
    float seconds;  // until the celebration is over
  } cases[] = {{0.1_d, 1, "", "", 0},
               {2, 4, "", "", 0},
               {4, 8, "BigWinEffect4", "", 7},
               {4, 8, "BigWinEffect4", "Anywhere", 4},
               {8, 12, "BigWinEffect2", "", 9},
               {12, 40, "BigWinEffect", "", 16},
               {12, 40, "BigWinEffect", "Collect", 3}};
  for (const auto& c : cases) {
    SCOPED_TRACE(Str(c.window, c.hurry));
    ASSERT_TRUE(ForceWin(c.low, c.high));
    // Noted before the tap, because the spin takes its price at once.
    Decimal before = Player::Instance().credits();
    Spin();
    Decimal price = engine->machine()->currentPlayPrice();
    auto window = [&] { return std::string(c.window).empty() ? nullptr : stage.Find(c.window); };
    if (*c.window) {
      ASSERT_TRUE(stage.WaitUntil([&] { return window() != nullptr; }, 20)) << stage.Complaints();
      // This overlay keeps the engine from resting, and so from starting a spin, while the
      // celebration runs.
      EXPECT_TRUE(engine->HasOverlay("ReelsManager.PlayWinEffects"));
      stage.Wait(1.5f);
      // The label below the reels must not give away the sum while the window is still counting up
      // to it.
      EXPECT_NE(stage.Read("Win/Amount"),
                FormatNumber(engine->machine()->finalCreditPayout, Game::numberFormatInt));
      // The greatest has none; the others have them each time that they show.
      EXPECT_EQ(!Scenes::Find<Coin3D>(), c.window == std::string("BigWinEffect"));
      if (*c.hurry) {
        EXPECT_TRUE(stage.Tap(c.hurry));
      }
      // The limit is what sets the hurried cases apart: the same win gets 7 seconds when left
      // alone and 4 after a tap, the greatest 16 and 3.
      EXPECT_TRUE(stage.WaitUntil([&] { return !window(); }, c.seconds));
      // The next window may open now, and nothing must show through it.
      const auto* effect = Scenes::Find<WinEffectMega>();
      // Either the effect is gone, or it is still there but fully transparent.
      EXPECT_TRUE(!effect || effect->Get<Panel>()->Alpha() == 0);
      // What it has counted up stands below the reels at once.
      const auto* win = stage.Find("Win/Amount")->Get<Label>();
      EXPECT_TRUE(stage.WaitUntil([&] { return win->Alpha() > 0; }, 5));
      EXPECT_EQ(win->Text(),
                FormatNumber(engine->machine()->finalCreditPayout, Game::numberFormatInt));
      // The coins of the greatest are still to come, and the balance waits for them.
      if (c.window == std::string("BigWinEffect")) {
        EXPECT_EQ(stage.Read("Balance/Number"),
                  FormatNumber(before - price, Game::numberFormatInt));
      }
    }
    ASSERT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 20)) << engine->GetOverlayName(0);
    EXPECT_FALSE(reels->playingBigWinEffect);
    // With 1000 credits before, a price of 30 and a payout of 100, the player must hold 1070. This
    // is the account itself; the number on the screen may lag behind it and is checked after a
    // further wait.
    EXPECT_EQ(Player::Instance().credits(), before - price + engine->machine()->finalCreditPayout);
    stage.Wait(5);
    EXPECT_EQ(stage.Read("Balance/Number"),
              FormatNumber(Player::Instance().credits(), Game::numberFormatInt));
    EXPECT_EQ(stage.Read("Win/Amount"),
              FormatNumber(engine->machine()->finalCreditPayout, Game::numberFormatInt));
  }
  EXPECT_EQ(stage.Complaints(), "");
}

TEST_F(WinsTest, WhoTapsAtOnceStillReadsTheHeadlineAndTheWholeWin) {
  Open(MachineType::Stacked);
  ASSERT_TRUE(ForceWin(4, 8));
  Spin();
  ASSERT_TRUE(stage.WaitUntil([&] { return stage.Find("BigWinEffect4"); }, 20));
  // The tap comes almost as soon as the window exists, before its headline has had time to appear.
  stage.Step(3);
  ASSERT_TRUE(stage.Tap("Anywhere"));
  int seen = 0;
  EXPECT_TRUE(stage.WaitUntil(
      [&] {
        // The headline may not exist yet, so it is tested before its label is read.
        const Object* headline = stage.Find("BigWin/Headline/Text");
        const bool isWhole = headline && headline->Get<Label>()->Alpha() == 1 &&
                             stage.Find("BigWin")->Get<Panel>()->Alpha() == 1;
        // Adds one for each check at which headline and window are fully opaque and the amount is
        // the final one.
        seen += isWhole &&
                stage.Read("BigWin/Amount/Number") ==
                    FormatNumber(engine->machine()->finalCreditPayout, Game::numberFormatInt);
        return !stage.Find("BigWinEffect4");
      },
      4));
  // Being right for an instant is not enough; it has to stay readable over more than sixty checks.
  EXPECT_GT(seen, 60);
}

TEST_F(WinsTest, TheHeadlineOfEachBigWinLetsItsSymbolsBeSeenFirst) {
  Open(MachineType::Stacked);
  // Asked for once, yet both spins below must bring the same celebration.
  ASSERT_TRUE(ForceWin(4, 8));
  // The second round finds out whether the first left the headline visible.
  for (int win = 1; win <= 2; ++win) {
    Spin();
    ASSERT_TRUE(stage.WaitUntil([&] { return stage.Find("BigWinEffect4"); }, 20));
    stage.Wait(0.5f);
    EXPECT_EQ(stage.Find("BigWin/Headline/Text")->Get<Label>()->Alpha(), 0) << win;
    ASSERT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 10));
  }
}

TEST_F(WinsTest, ASpinThatBeginsDuringTheCountShowsTheWholeAmount) {
  Open(MachineType::Stacked);
  ASSERT_TRUE(ForceWin(1, 3));
  Spin();
  // Anything but "0" means that the count has begun.
  ASSERT_TRUE(stage.WaitUntil([&] { return stage.Read("Win/Amount") != "0"; }, 20));
  const std::string won = FormatNumber(engine->machine()->finalCreditPayout, Game::numberFormatInt);
  // Makes sure that the count is still running; otherwise the check after the notice would prove
  // nothing.
  ASSERT_NE(stage.Read("Win/Amount"), won);
  // The notice is posted without a real spin and no frame passes before the label is read, so the
  // display has to finish its count within this call.
  NotificationCenter::PostNotification(nullptr, kSpinStarted);
  EXPECT_EQ(stage.Read("Win/Amount"), won);
}

// Whoever empties the queue of windows throws out a celebration that never opened.
TEST_F(WinsTest, ACelebrationThatNeverOpensHoldsNothing) {
  Open(MachineType::Stacked);
  ASSERT_TRUE(ForceWin(8, 12));
  auto* queue = OtherWindowsManager::Instance();
  // The celebration can now join the queue but not open.
  queue->SetBlocked(true);
  Spin();
  ASSERT_TRUE(stage.WaitUntil([&] { return queue->GetQueuedWindowsCount() > 0; }, 20));
  stage.Wait(2);
  // While it waits in the queue it still holds up the game, as it should.
  EXPECT_FALSE(IsAtRest());
  // Emptied before the queue is released; in the other order the waiting window could open after
  // all.
  queue->ClearQueueAndDisableCurrentWindow();
  queue->SetBlocked(false);
  EXPECT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 5)) << engine->GetOverlayName(0);
}

TEST_F(WinsTest, NoSpinRunsUnderTheMultiplierWheel) {
  Open(MachineType::Stacked);
  // The three replacements together make the wheel exist, be on offer and come up as the next
  // window after the celebration.
  MultiplierWheelSlots::Exists.Replace([] { return true; });
  MultiplierWheelSlots::IsAvailable.Replace([](const Decimal&) { return true; });
  MultiplierWheelSlots::IsNextWindow.Replace([] { return true; });
  ASSERT_TRUE(ForceWin(8, 12));
  // Autospin starts this spin and would start the next by itself, so only the wheel can hold it
  // back.
  engine->PlayerToggleAutospinButton(true);
  ASSERT_TRUE(stage.WaitUntil([&] { return reels->playingBigWinEffect; }, 20));
  // The win is already part of the credits at this moment, which matters for the sum at the end.
  Decimal before = Player::Instance().credits(), win = engine->machine()->finalCreditPayout;
  stage.Wait(20);
  MultiplierWheelSlots::Exists.Restore();
  MultiplierWheelSlots::IsAvailable.Restore();
  MultiplierWheelSlots::IsNextWindow.Restore();
  // Any spin within those twenty seconds would have taken its price and changed the balance.
  EXPECT_EQ(Player::Instance().credits(), before);

  // Switched off before the wheel closes, or a new spin would alter the sums below.
  engine->PlayerToggleAutospinButton(false);
  // A reference, so the assignment below changes the game's own amount.
  Decimal& stake = Game::ZuzEdara::last_awarded_amount;
  stake = win - 1000;  // a donation took its share
  WinEffects::Instance()->HandleMultiplierClosed(win * 3);
  // Only the increase is added. With a win of 5000 the amount stands at 4000; tripling brings
  // 10000 more and makes 14000, which is 15000 less the 1000 given away.
  EXPECT_EQ(stake, win * 3 - 1000);
  WinEffects::Instance()->OnBigWinComplete();
  stage.Wait(3);
  EXPECT_TRUE(IsAtRest());
  // The win itself was credited before, so closing the wheel with three times the win adds two
  // more.
  EXPECT_EQ(Player::Instance().credits(), before + win * 2);
  EXPECT_EQ(stage.Read("Win/Amount"), FormatNumber(win * 3, Game::numberFormatInt));
}

TEST_F(WinsTest, StacksOfCoinsGrowWithTheWinAndTheBalanceWaitsForThem) {
  Open(MachineType::Stacked);
  auto coins = [&] { return std::ssize(stage.Find("Coins/PileA")->GetAllBelow<FallingCoin>()); };
  // Of a win of fewer than six bets only a part counts, and at least a quarter.
  ASSERT_EQ(engine->machine()->currentPlayPrice(), 30000000);
  for (auto [win, least, most] :
       {std::tuple{1000, 25, 25}, {108000000, 31, 31}, {900000000, 39, 47}}) {
    WinEffects::Instance()->PlayCoinStackAnimation(win, false);
    EXPECT_TRUE(coins() >= least && coins() <= most) << win << ": " << coins();
  }
  // Clears the pile, since coins left from above would meet the wait for new ones at once.
  WinEffects::CashOutStacks();
  stage.Wait(1.5f);
  ASSERT_EQ(coins(), 0);

  // True when the number on the screen has caught up with the player's account.
  auto isShown = [&] {
    return stage.Read("Balance/Number") ==
           FormatNumber(Player::Instance().credits(), Game::numberFormatInt);
  };
  ASSERT_TRUE(ForceWin(1, 2));
  Spin();
  ASSERT_TRUE(stage.WaitUntil([&] { return coins() > 0; }, 20));
  stage.Wait(1);
  // The coins are on the pile and the account has its win, but the number on the screen must not
  // tell yet.
  EXPECT_FALSE(isShown());
  EXPECT_TRUE(stage.WaitUntil(isShown, 6));
  EXPECT_EQ(coins(), 0);
}

TEST_F(WinsTest, AWinThatWasCountedUpIsNotCountedAgain) {
  Open(MachineType::Stacked);
  WinValueDisplay::ShowCounted(5000);
  WinValueDisplay::Show(WinLabelType::PRIMARY, 5000);  // the machine tells it, too
  stage.Wait(0.1f);
  // A count that started anew would still be below the full sum after a tenth of a second.
  EXPECT_EQ(stage.Read("Win/Amount"), "5,000");
}

TEST_F(WinsTest, APrizeIsShownAsAWinOfItsOwn) {
  Open(MachineType::RerudUve);
  engine->debug.debugForceMinigame = true;
  // Thresholds this high keep the prize from counting as a big win, so it has to show and count
  // its own amount.
  engine->machine()->bigWinSmallFactor = engine->machine()->bigWinMediumFactor =
      engine->machine()->bigWinLargeFactor = 100000;
  Spin();
  ASSERT_TRUE(stage.WaitUntil([&] { return stage.Find("Prize/Counted/Amount") != nullptr; }, 20));
  stage.Wait(1.5f);
  TakePicture("Prize");
  EXPECT_EQ(stage.Read("Prize/Counted/Amount"),
            FormatNumber(engine->machine()->minigameCreditValue, Game::numberFormatInt));
  EXPECT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 30));
  // By the time the game rests, the prize has to be off the screen.
  EXPECT_FALSE(stage.Find("Prize/Counted/Amount"));
}

TEST_F(WinsTest, APrizeThatIsCelebratedIsOnlyAnnounced) {
  Open(MachineType::RerudUve);
  engine->debug.debugForceMinigame = true;
  // The opposite of the test above: with a threshold this low the prize becomes a big win. The
  // celebration then does the counting, and the prize is only announced.
  engine->machine()->bigWinSmallFactor = 1;
  Spin();
  ASSERT_TRUE(stage.WaitUntil([&] { return stage.Find("Prize/Announced") != nullptr; }, 20));
  EXPECT_FALSE(stage.Find("Prize/Counted"));
  EXPECT_TRUE(stage.WaitUntil([] { return ReelsManager::Instance()->playingBigWinEffect; }, 5));
}

TEST_F(WinsTest, ANewStarOfTheCollectionSlidesOutAfterItsSpin) {
  Open(MachineType::Stacked);
  auto isOut = [&] { return stage.Find("CollectionSlideout/Slide") != nullptr; };
  stage.Wait(1);
  // Merely entering the machine must not bring the slide-out.
  EXPECT_FALSE(isOut());
  // From here on the collection reports level 0, so the forced win can bring a star that is new to
  // it.
  BigWinCollectionSlots::GetCollectionLevel.Replace([] { return 0; });
  ASSERT_TRUE(ForceWin(1, 3));
  Spin();
  EXPECT_TRUE(stage.WaitUntil(isOut, 20));
  EXPECT_TRUE(stage.WaitUntil([&] { return !isOut(); }, 5.5f));
  Spin();
  // The level still reads 0, yet the star must not be announced a second time.
  EXPECT_FALSE(stage.WaitUntil(isOut, 10));
  BigWinCollectionSlots::GetCollectionLevel.Restore();
}

TEST_F(WinsTest, ANewStarWaitsForTheLastRespin) {
  Open(MachineType::ZovozidAruzide);
  stage.Wait(1);
  BigWinCollectionSlots::GetCollectionLevel.Replace([] { return 0; });
  engine->debug.debugForceFixed = true;
  // Fixes where the three reels stop, so that the respins come for certain.
  engine->debug.debugReelStops = {0, 6, 1};  // a valve between two sevens
  Spin();
  bool respins = false;
  EXPECT_TRUE(stage.WaitUntil(
      [&] {
        // Gathered over the whole wait, because the type of the spin may have changed again by the
        // time the slide-out appears.
        respins |= engine->machine()->spinType == SpinType::RESPIN;
        return stage.Find("CollectionSlideout/Slide") != nullptr;
      },
      90));
  EXPECT_TRUE(respins);
  // The star may only come once the last respin is over and the machine rests.
  EXPECT_TRUE(IsAtRest());
  BigWinCollectionSlots::GetCollectionLevel.Restore();
}

TEST_F(WinsTest, LockedBoxesStandStillWhileTheirReelBounces) {
  Open(MachineType::LockingWins);
  WinBoxes& boxes = *WinBoxes::Instance();
  // Two boxes on the same reel, one locked and one merely lit, so that a single bounce shows the
  // difference.
  boxes.LockSymbol(0, 0, true, true, true);
  boxes.Prehighlight(0, 1);
  auto height = [&](int row) { return boxes.GetWinBoxHighlighter(0, row)->Owner()->Position().y; };
  float locked = height(0), lit = height(1);
  boxes.SetBouncePosition(0, 20);
  // The locked box must not move at all, while the lit one follows its reel by the full 20.
  EXPECT_EQ(height(0), locked);
  EXPECT_FLOAT_EQ(height(1), lit + 20);
}

TEST_F(WinsTest, WhatALockHoldsIsNotSeenMovingWithItsReel) {
  Open(MachineType::VideravEdorev);
  // A reference to the live machine, so each look at the type of the spin below is up to date.
  const SlotMachine& machine = *engine->rules();
  engine->debug.debugForceFreespin = true;
  Spin();
  // The type alone is not enough, as it also holds while the reels stand still between respins.
  auto isRespinning = [&] {
    return machine.spinType == SpinType::RESPIN && reels->GetReelsSpinning() > 0;
  };
  ASSERT_TRUE(stage.WaitUntil(isRespinning, 60));
  int held = 0, seen = 0;
  // Looks at every cell after each step and ends as soon as the reels stop.
  for (stage.Step(2); isRespinning(); stage.Step()) {
    for (int cell = 0; cell < machine.numberOfReels * machine.numberOfRows; ++cell) {
      // Turns a running number into a place: with three rows, cell 7 is reel 2, row 1.
      const int reel = cell / machine.numberOfRows, row = cell % machine.numberOfRows;
      if (!WinBoxes::Instance()->GetWinBoxHighlighter(reel, row)->locked()) continue;
      ++held;
      // The lock draws the symbol it holds, so the one moving along beneath it has to be switched
      // off.
      seen += reels->GetSymbolObject(reel, row)->sprite->IsEnabled();
    }
  }
  // Guards the check below, which would also pass if no locked cell had ever been met.
  EXPECT_GT(held, 100);
  EXPECT_EQ(seen, 0);
}

TEST_F(WinsTest, WinningAndHeldSymbolsAreWhole) {
  Open(MachineType::LockingWins);
  WinBoxes& boxes = *WinBoxes::Instance();
  auto depth = [&](int row) {
    Object* box = boxes.GetWinBoxHighlighter(0, row)->Owner();
    // Nothing is lit at this point, so the search has to include views that are inactive.
    return box->GetBelow<SharedSceneView>(Inactive::Include)->depth;
  };
  for (int row = 1; row < engine->rules()->numberOfRows; ++row) {
    EXPECT_GT(depth(row - 1), depth(row)) << "covers the word at the foot of the one above";
  }
  boxes.LockSymbol(0, 0, true, true, true);
  Object* ground = stage.Find("WinBox (0, 0)/Lock/Ground");
  ASSERT_TRUE(ground) << "the reel is seen running behind it";
  const Vec2 size = ground->Get<Sprite>()->size;
  // A ground smaller than the cell would leave a gap at its edges.
  EXPECT_GE(size.x, MachineLook::Current().CellWidth());
  EXPECT_GE(size.y, MachineLook::Current().CellHeight());
}

TEST_F(WinsTest, EffectsCoverTheRowsInPlay) {
  Open(MachineType::VaveViriz);  // with three of its seven rows
  reels->reelFX()->Play("ReelFXTypeAnticipation", 2);
  auto* effect = reels->reelFX()->GetReelFX<ReelFXTypeAnticipation>(2);
  Object* fitted = effect->scaleToReelHeightRoot;
  // With three rows in play, row 1 is the middle, and the effect has to be centred on it.
  EXPECT_NEAR(fitted->WorldPosition().y, reels->GetSymbolObject(2, 1)->Owner()->WorldPosition().y,
              1);
  // Scale times drawn height is the height on the screen, which must come to three cells.
  EXPECT_FLOAT_EQ(fitted->Scale().y * ReelFXType::kDrawnFor.y,
                  3 * MachineLook::Current().symbolSpacing);
  // Stopping with reel -1 has to reach the effect that was started on reel 2.
  reels->reelFX()->Stop("ReelFXTypeAnticipation", -1);
  EXPECT_FALSE(effect->isPlaying());
}

TEST_F(WinsTest, LinesAndFlightsFindTheSymbolsWhenABannerShrinksTheScreen) {
  Open(MachineType::Stacked);
  // Changes the scale of the screen after the machine was laid out, so places worked out earlier
  // would now be off.
  Scenes::Find<UIRoot>()->manualHeight = 1189;
  ASSERT_TRUE(ForceWin(1, 3));
  Spin();
  ASSERT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 20));
  stage.Wait(1);
  TakePicture("Under a banner");
  const ReelWinProperties& win = *ReelWinCycler::Instance()->currentCyclingWin();
  // Line numbers count from 1, the list from 0.
  LineMaker* line = LinesManager::Instance()->lines()[win.lineNumber - 1];
  for (auto [reel, row] : win.reelSymbolPos) {
    Vec2 symbol = reels->GetSymbolObject(reel, row)->Owner()->WorldPosition().XY();
    // This manager counts rows from 1 but reels from 0, hence the shift of the row alone.
    Vec3 place = SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, reel, row + 1);
    EXPECT_LT((place.XY() - symbol).Length(), 1);
    // The line has a point before the first reel, so reel 0 is at index 1. The points are local to
    // the line and have to be turned into world places before they are compared.
    EXPECT_LT((line->Owner()->ToWorld(line->linePoints[reel + 1]).XY() - symbol).Length(), 1);
  }
}

TEST_F(WinsTest, ScatterWinsTakeTheirTurnsAndJackpotsComeAsTheyStand) {
  Open(MachineType::Stacked);
  SlotMachine& machine = *engine->rules();
  int reel = 0;
  for (const char* symbol : {"sc", "je", "mg", "js", "je"}) {
    machine.slotResults[reel][0] = Symbol::Parse(symbol);
    // The reel moves on only here, after the symbol was written, so both statements mean the same
    // cell.
    machine.scatterWinningSymbols.Set(reel++, 0, true);
  }
  // Posted by hand, so the wins are built from the symbols set above and not from a spin.
  NotificationCenter::PostNotification(nullptr, kSlotsEnginePostspin);
  stage.Step(5);
  std::string shown;
  // The loop ends when no win is found at the index.
  for (int i = 0; auto* win = ReelWinCycler::Instance()->GetReelWinPropertyByIndex(i); ++i) {
    for (SymbolCoordinates cell : win->reelSymbolPos) shown += Str(cell.column);
    shown += " ";
  }
  // The two "je" on reels 1 and 4 share the first turn. After them come "js" on reel 3, "mg" on
  // reel 2 and "sc" on reel 0, each alone.
  EXPECT_EQ(shown, "14 3 2 0 ");
}

TEST_F(WinsTest, ABlinkThatIsCutOffLeavesNoCellBlank) {
  Open(MachineType::Stacked);
  ReelSymbol* symbol = reels->GetSymbolObject(1, 1);
  symbol->BlinkSymbol();
  // Cuts the blink off in its dark phase, when the sprite would stay off if nobody turned it on
  // again.
  ASSERT_TRUE(stage.WaitUntil([&] { return !symbol->sprite->IsEnabled(); }, 1));
  reels->StopAllBlinks();
  // The wait must run out: the symbol may neither stay dark nor go dark again within two seconds.
  EXPECT_FALSE(stage.WaitUntil([&] { return !symbol->sprite->IsEnabled(); }, 2));
}

TEST_F(WinsTest, TheWayOutIsOpenInMidSpin) {
  Open(MachineType::Stacked);
  Spin();
  stage.Wait(0.5f);
  EXPECT_TRUE(stage.Tap("Home/Back"));
  // The reels manager goes with its scene.
  EXPECT_TRUE(stage.WaitUntil([] { return !ReelsManager::Instance(); }, 3));
  EXPECT_TRUE(engine->IsIdle());
  // The engine outlives the scene, so an overlay left behind by the broken-off spin would still
  // hold it.
  EXPECT_EQ(engine->GetOverlayCount(), 0);
}

// A star that flies to its bar: there in time, and heard there.
TEST_F(WinsTest, WhatFliesTellsWhoAwaitsIt) {
  Object* bar = Object::Make("Bar");
  bar->SetPosition(Vec2{500, 300});
  auto* counter = bar->Add<ArrivalCounter>();
  auto* star = Object::Make("Star")->Add<FlyToTarget>();
  star->time = 0.5f;
  star->Fly({{0, 0}, {200, 400}, bar->WorldPosition()}, bar);
  stage.Wait(0.25f);
  EXPECT_EQ(counter->arrived, 0);
  stage.Wait(0.3f);
  // Checked at 0.25 and again at 0.55 seconds of a flight that takes half a second.
  EXPECT_EQ(counter->arrived, 1);
  EXPECT_EQ(star->Owner()->Position().XY(), (Vec2{500, 300}));
  EXPECT_FALSE(star->IsActive());

  // The star switches itself off on arrival, so it has to be switched on again for a second
  // flight.
  star->SetActive(true);
  star->Fly({{0, 0}, bar->WorldPosition()}, bar);
  stage.Wait(0.2f);
  star->SetActive(false);  // never arrives
  stage.Wait(1);
  // Switching it off in mid-flight cancels the arrival, so the count stays at one.
  EXPECT_EQ(counter->arrived, 1);
}

// What a feature does when its win is shown may add and hide wins.
TEST_F(WinsTest, WinsMayChangeWhileTheyAreShown) {
  Open(MachineType::Stacked);
  auto& cycler = *ReelWinCycler::Instance();
  auto addMore = [&] {
    for (int i = 0; i < 9; ++i) cycler.AddWinProperty({.reelSymbolPos = {{i % 5, 0}}});
  };
  cycler.AddWinProperty({.reelSymbolPos = {{0, 0}}});
  // Showing and hiding this win each add nine more, so the list grows while the cycler is at work
  // on it.
  cycler.AddWinProperty({.reelSymbolPos = {{1, 0}}, .showAction = addMore, .hideAction = addMore});
  cycler.ShowWinnings();
  stage.Wait(3.5f);
  // Two wins of the start and nine from showing the second one, whose action must run once only.
  EXPECT_EQ(cycler.ReelWinPropCount(), 11);
  cycler.HideWinnings();
  // Hiding removes the eleven that were there but must keep the nine that its own action has just
  // added.
  EXPECT_EQ(cycler.ReelWinPropCount(), 9);
}

TEST_F(WinsTest, ATapActsOnReleaseAndAHoldStartsAutospin) {
  Open(MachineType::RerudUve);
  auto& button = *ButtonAutoSpin::Instance();
  button.OnPress(true);
  stage.Wait(1.9f);
  // A press alone starts nothing, because it may still become a hold.
  EXPECT_TRUE(engine->IsIdle());
  button.OnPress(false);
  EXPECT_TRUE(engine->HasState(SlotsEngineState::SPINNING));
  EXPECT_FALSE(button.autoSpinActive());
  ASSERT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 60));

  button.OnPress(true);
  stage.Wait(2.1f);
  // The border between tap and hold lies between 1.9 and 2.1 seconds, and autospin begins without
  // waiting for the release.
  EXPECT_TRUE(button.autoSpinActive());  // while it is still held
  button.OnPress(false);
  // The release that ends a hold must not count as a tap, which would switch autospin off again.
  EXPECT_TRUE(button.autoSpinActive());
  EXPECT_TRUE(engine->HasState(SlotsEngineState::AUTOSPIN));
  stage.Wait(20);
  EXPECT_TRUE(button.autoSpinActive());
  // The tap is saved for a normal spin, so that it does not fall into a free spin or a respin.
  ASSERT_TRUE(stage.WaitUntil([&] { return engine->machine()->spinType == SpinType::NORMAL; }, 60));
  button.OnPress(true);
  button.OnPress(false);
  EXPECT_FALSE(button.autoSpinActive());
  // Ending autospin lets the spin under way run out; after it no other may start.
  EXPECT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 60));
}

}  // namespace
