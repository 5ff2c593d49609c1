/*
 * Plays free spins from the forced trigger through the start window and the spins to the result
 * and back to rest, on real machines and on two made up here. Open seeds the random generators,
 * loads a machine and takes the engine, reels and free spin objects, so it has to come before the
 * other helpers. Trigger then starts one forced spin, and the waits let the scene run until a
 * status or rest is reached. The tests tap windows by name or call FreeSpinUI directly, and
 * compare credits, spin tokens and overlays. Replaced hooks and registered machines are shared by
 * the whole process, so they are put back at the end.
 */
#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/player/PlayerSlots.h"
#include "game/presentation/chest/ChestPickerUI.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/presentation/freespins/FreeSpinResults.h"
#include "game/presentation/freespins/FreeSpinTrigger.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/effects/FlyToTarget.h"
#include "game/reels/flights/FlyingExperience.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "machines/Dragonkeep/KnightSlotMachine.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Object.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Panel.h"
#include "tests/game/player/PlayerTest.h"
#include "tests/game/reels/ForceWin.h"

namespace {

using Status = FreeSpinStatus;

class FreeSpinsTest : public PlayerTest {
 protected:
  // A level's window would wait for its tap in front of the free spins.
  FreeSpinsTest() {
    BonusSlots::HandleLevelUpRewards.Replace([](int) { return std::optional<LevelUpReward>(); });
  }
  // The hook is static and would stay replaced for the fixtures that run later in the same
  // process.
  ~FreeSpinsTest() override { BonusSlots::HandleLevelUpRewards.Restore(); }

  // Equal seeds make the draws repeat from run to run, and the billion credits keep the bets
  // affordable. The reels and free spin objects are fetched only once the scene is open. A failed
  // ASSERT here returns from Open alone; the calling test goes on.
  void Open(MachineType type) {
    Random::Rules().Seed(7);
    Random::Looks().Seed(7);
    Restart().AddCredits(1000000000, "test");
    engine = SlotsEngine::Instance();
    engine->SetMachine(type);
    stage.OpenScene("Generic_Game");
    reels = ReelsManager::Instance();
    freeSpins = FreeSpinUI::Instance();
    ASSERT_TRUE(stage.WaitUntil([&] { return reels->IsInitialized(); }, 2)) << stage.Complaints();
  }
  // The flag is up only during the press, so it forces this one spin and not the later ones, the
  // free spins among them.
  void Trigger() {
    engine->debug.debugForceFreespin = true;
    reels->SpinButtonPressed();
    engine->debug.debugForceFreespin = false;
  }
  // No single condition will do: under a result window the status is Ended rather than Disabled,
  // and the display may still be showing after the reels have stopped.
  bool IsAtRest() const {
    return engine->IsIdle() && reels->GetSpinState() == ReelsSpinState::Idle &&
           freeSpins->status() == Status::Disabled && !freeSpins->IsShowing();
  }
  // The status must hold at the moment it is looked at; one that comes and goes between two looks
  // is missed. False means that the time ran out.
  bool WaitFor(Status status, float seconds = 20) {
    return stage.WaitUntil([&] { return freeSpins->status() == status; }, seconds);
  }

  // Declared before the references, so it is destroyed after them.
  Stage stage;
  Ref<SlotsEngine> engine;
  Ref<ReelsManager> reels;
  Ref<FreeSpinUI> freeSpins;
};

TEST_F(FreeSpinsTest, TheCommonWindowsTellTheCountAndTheResult) {
  using enum MachineType;
  for (MachineType type : {Stacked, RerudUve, Knight, Age1, Age2, Age3, Age4, WaysOne, ZadideRor,
                           LockingWins, VaveViriz, DuvudidIrarez, ZivivStack}) {
    SCOPED_TRACE(EnumName(type));
    Open(type);
    SlotMachine& machine = *engine->rules();
    // A machine that can't trigger free spins by its symbols is passed over once it has opened, so
    // opening is all that is tested of it.
    if (machine.freespinSymbolsToTrigger == 0 || !machine.IsSymbolAvailable("bo")) continue;
    Decimal before = Player::Instance().credits();
    Trigger();
    if (freeSpins->hasPrizeSelection()) {
      ASSERT_TRUE(WaitFor(Status::WaitingForUserChoice));
      // The chest ignores a tap that comes too soon after it appears.
      stage.Wait(1.1f);
      ASSERT_TRUE(stage.Tap("Chest"));
    }
    ASSERT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins, 60));
    // With a price of 100 and a trigger win of 30 this is -70. If the free spins then pay 500, the
    // balance must end 430 above where it began, which also shows that they cost nothing
    // themselves.
    Decimal won = Player::Instance().credits() - before;  // less the price
    stage.Wait(0.5f);
    int granted = machine.GetTokenCount(SpinType::FREESPIN);
    EXPECT_GT(granted, 0);
    EXPECT_NE(stage.Read("StartBar/Content/Text").find(Str(granted)), std::string::npos);
    ASSERT_TRUE(stage.Tap("Start")) << stage.Complaints();
    ASSERT_TRUE(WaitFor(Status::Ended, 1500));
    EXPECT_EQ(Player::Instance().credits() - before, won + machine.totalFreespinPayout);

    stage.Wait(4);
    EXPECT_EQ(stage.Read("Results/Content/Amount"),
              FormatNumber(machine.totalFreespinPayout, Game::numberFormatInt));
    EXPECT_FALSE(engine->IsIdle());  // no spin under the result
    ASSERT_TRUE(stage.Tap("Continue"));
    EXPECT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 3));
    EXPECT_EQ(engine->GetOverlayCount(), 0);
    std::string complaints = stage.Complaints();
    for (std::string_view complaint : Split(complaints, '\n')) {
      // Empty pieces from the split and lines that mention the server are let through; any other
      // complaint fails the test and is printed by itself.
      EXPECT_TRUE(complaint.empty() || complaint.find("server") != complaint.npos) << complaint;
    }
  }
}

// No spin is played. The state of a free spin is set by hand, with a total of 777 that the bar
// hasn't shown yet. The landing star and experience symbol must leave the bar at 0; only
// UpdateFreeSpinsText may bring up the total.
TEST_F(FreeSpinsTest, WhatFliesFromTheReelsKeepsTheirTotalForTheCelebration) {
  Open(MachineType::Knight);
  freeSpins->SpinHUDSetActive(true);
  PlayedMachine().spinType = SpinType::FREESPIN;
  PlayedMachine().totalFreespinPayout = 777;
  WinBoxes::Instance()->CreateFlyingStarEffect({.reel = 1, .target = {400, -400}});
  FlyingExpSymbolHandler::Instance()->CreateFlyingEffect(0, 2);
  stage.Wait(3);
  EXPECT_EQ(stage.Read("StatusBar/Total"), "0");
  freeSpins->UpdateFreeSpinsText();
  stage.Wait(3);
  EXPECT_EQ(stage.Read("StatusBar/Total"), "777");
}

TEST_F(FreeSpinsTest, TheirWindowWaitsForWhateverHoldsTheNextSpin) {
  Open(MachineType::Stacked);
  Trigger();
  // Added while the triggering spin still runs, so it is in place before the window could open.
  // RemoveOverlay finds it by the same text.
  engine->AddOverlay("a show of the machine's own");
  ASSERT_TRUE(WaitFor(Status::WaitingToShowFreeSpinStart));
  // Long against the two seconds within which the window has to come once the overlay is gone.
  stage.Wait(6);
  EXPECT_EQ(freeSpins->status(), Status::WaitingToShowFreeSpinStart);
  engine->RemoveOverlay("a show of the machine's own");
  EXPECT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins, 2));
}

TEST_F(FreeSpinsTest, ARespinThatWasWonWithThemGoesFirst) {
  for (bool onAutospin : {false, true}) {
    SCOPED_TRACE(onAutospin);
    Open(MachineType::CasinoDeluxe);
    SlotMachine& machine = *engine->rules();
    Trigger();
    auto areGranted = [&] { return machine.GetTokenCount(SpinType::FREESPIN) > 0; };
    // Waits for the grant rather than for a status, because the respin has to be queued beside the
    // free spins before their window comes.
    ASSERT_TRUE(stage.WaitUntil(areGranted, 20));
    const int granted = machine.GetTokenCount(SpinType::FREESPIN);
    machine.InsertToken(SpinType::RESPIN, machine.spinBetLevel, 1);
    if (onAutospin) engine->SetState(SlotsEngineState::AUTOSPIN);

    ASSERT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins, 60));
    // The last spin played was the respin, and it used its own token: the count of free spins is
    // still what was granted.
    EXPECT_EQ(machine.spinType, SpinType::RESPIN);
    EXPECT_EQ(machine.GetTokenCount(SpinType::FREESPIN), granted);
    stage.Wait(3);
    EXPECT_EQ(machine.spinType, SpinType::RESPIN);  // START is the player's
    ASSERT_TRUE(stage.Tap("Start")) << stage.Complaints();
    ASSERT_TRUE(WaitFor(Status::Ended, 1500));
    EXPECT_EQ(machine.startingFreespinCount, granted);  // to be played again
  }
}

// Pays some bets, whatever the reels show, and can be told to give more free spins.
struct GenerousMachine : SlotMachine {
  // Static because the engine creates the machine, so a test can set the number without having the
  // instance.
  static inline int bets = 0;
  void InitMachineData() override { LoadMachineData("Stacked"); }
  void AddFreespinScatter() override {  // on free spins, too
    // Puts the trigger symbol in row 1 of the first reels, just as many as the machine asks for.
    for (int reel = 0; reel < freespinSymbolsToTrigger; ++reel) SetSymbol(reel, 1, SYMBOL_FREESPIN);
  }
  void SetFinalPayout() override {
    SlotMachine::SetFinalPayout();
    // Comes after the base class has worked out its payout, so it is added on top: with bets at 2
    // and a price of 100, 200 more than the lines pay.
    finalCreditPayout += bets * currentPlayPrice();
  }
};

TEST_F(FreeSpinsTest, LinesAreSeenBeforeTheWindowAndMoreSpinsAreToldAfterABigWin) {
  constexpr MachineType kUnused = MachineType::TumbleDeleted;
  // The name has to be registered before Open sets the machine. The empty class at the end of the
  // test takes the registration back.
  RegisterMachine(EnumName(kUnused), MachineClassOf<GenerousMachine>());
  Open(kUnused);
  const Ref<Panel> darkness = Scenes::Find<FreeSpinTrigger>()->darkness;
  GenerousMachine::bets = 2;
  Trigger();
  // The darkness has to come up fully and clear again while the status is still waiting; only then
  // may the start window follow.
  ASSERT_TRUE(stage.WaitUntil([&] { return darkness->Alpha() == 1; }, 20));
  ASSERT_TRUE(stage.WaitUntil([&] { return darkness->Alpha() == 0; }, 3));
  EXPECT_GT(engine->machine()->finalCreditPayout, 0);
  EXPECT_EQ(freeSpins->status(), Status::WaitingToShowFreeSpinStart);
  ASSERT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins, 6));

  // Thirty bets on top of the lines bring on the big win effect. The forcing flag stays up this
  // time, so that the free spin wins more free spins as well.
  GenerousMachine::bets = 30;
  engine->debug.debugForceFreespin = true;
  freeSpins->StartFreeSpin();
  ASSERT_TRUE(stage.WaitUntil([&] { return reels->playingBigWinEffect; }, 30));
  EXPECT_GT(engine->machine()->freespinsGained, 0);
  auto isTold = [&] { return stage.Find("FreeSpins/Message") != nullptr; };
  // The wait ends at the message or at the end of the effect, whichever is first. If it ended with
  // the effect still playing, the message came too early, and that is the one case that fails
  // here. The next check then gives the message two seconds to appear.
  EXPECT_FALSE(stage.WaitUntil([&] { return isTold() || !reels->playingBigWinEffect; }, 60) &&
               reels->playingBigWinEffect);
  EXPECT_TRUE(stage.WaitUntil(isTold, 2));
  RegisterMachine(EnumName(kUnused), {});
}

// Fails once in the step that is named.
struct FaultyMachine : SlotMachine {
  // Holds the name of the step that is to fail; the test sets it just before the spin.
  static inline std::string failing;
  static void Pass(const char* step) {
    // The exchange empties the name while throwing, so the replay gets through the same step. The
    // exception carries the step's name, which the test looks for among the complaints.
    if (failing == step) throw std::runtime_error(std::exchange(failing, ""));
  }
  void InitMachineData() override { LoadMachineData("Stacked"); }
  void SetNearHit() override { Pass("draw"); }
  // Throws after the base class has done its work, while the payout below throws before, so
  // failures on both sides of that work are covered.
  void ActuateResults() override { SlotMachine::ActuateResults(), Pass("results"); }
  void SetFinalPayout() override { Pass("payout"), SlotMachine::SetFinalPayout(); }
};

TEST_F(FreeSpinsTest, AMachineThatFailsComesToRestAndPlaysTheSpinAnew) {
  constexpr MachineType kUnused = MachineType::TumbleDeleted;
  RegisterMachine(EnumName(kUnused), MachineClassOf<FaultyMachine>());
  Open(kUnused);
  Player& player = Player::Instance();
  for (const char* step : {"draw", "results", "payout"}) {
    SCOPED_TRACE(step);
    // The balance once the price is paid: 1000 with a price of 100 gives 900. It must be 900 after
    // the failure and 900 plus the win after the replay, so the price is taken only once. Level-up
    // credits are left out on both sides, as a new level in between would upset the sum.
    Decimal paid = player.credits() - player.total_level_up - PlayedMachine().currentPlayPrice();
    FaultyMachine::failing = step;
    Trigger();
    // Lets the spin get under way, so that the rest before it isn't taken for the rest after it.
    stage.Wait(1);
    ASSERT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 30));
    EXPECT_TRUE(Contains(stage.Complaints(), step));
    EXPECT_EQ(player.credits() - player.total_level_up, paid);

    // Makes the replay a paying one. The fixed outcome is switched off again below, before the
    // next step's spin is drawn.
    ASSERT_TRUE(ForceWin(1, 2));
    ASSERT_TRUE(stage.Tap("Controls/Spin"));
    stage.Wait(1);
    ASSERT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 30));
    engine->debug.debugForceFixed = false;
    EXPECT_GT(PlayedMachine().finalCreditPayout, 0);
    EXPECT_EQ(player.credits() - player.total_level_up, paid + PlayedMachine().finalCreditPayout);
  }
  RegisterMachine(EnumName(kUnused), {});
}

TEST_F(FreeSpinsTest, TapsAtAnyMomentLeaveNothingBehind) {
  for (int round = 0; round < 10; ++round) {
    SCOPED_TRACE(round);
    // Five rounds run on each machine without reopening it, so whatever one round leaves behind
    // meets the next.
    if (round == 0) Open(MachineType::Stacked);
    if (round == 5) Open(MachineType::LockingWins);  // with respins on the way
    Trigger();
    // The taps are drawn from the generator for looks, which leaves the sequence of the one for
    // rules alone.
    Random& dice = Random::Looks();
    // The condition acts as well as looks: at each check, each of the four inputs has a chance of
    // 1 in 60, and otherwise nothing is pressed.
    bool finished = stage.WaitUntil(
        [&] {
          switch (dice.Next(60)) {
            case 0:
              // At rest the button would start a new spin and the round would not end.
              if (!IsAtRest()) reels->SpinButtonPressed();
              break;
            case 1:
              if (!IsAtRest()) reels->SpinButtonPressedFromWeb();
              break;
            case 2:
              freeSpins->OnStartFreeSpinPressed();
              break;
            case 3:
              stage.Tap("Continue");
              break;
            default:
              break;
          }
          return IsAtRest();
        },
        600);
    ASSERT_TRUE(finished) << static_cast<int>(freeSpins->status()) << " "
                          << engine->GetOverlayName(0);
    EXPECT_EQ(engine->GetOverlayCount(), 0);
    EXPECT_EQ(engine->machine()->NextToken(), SpinType::NONE);
    EXPECT_FALSE(stage.Find("StartBar"));
    EXPECT_TRUE(stage.WaitUntil([&] { return !stage.Find("Results"); }, 2));  // it fades
  }
}

TEST_F(FreeSpinsTest, AutospinWaitsForThePlayerAndGoesOnAfterwards) {
  Open(MachineType::Stacked);
  engine->debug.debugForceFreespin = true;
  engine->PlayerToggleAutospinButton(true);
  engine->debug.debugForceFreespin = false;
  ASSERT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins, 60));
  // Autospin must not open the free spins by itself, however long the window stands.
  stage.Wait(10);
  ASSERT_EQ(freeSpins->status(), Status::WaitingForUserToStartFreespins);
  stage.Press("Space");
  ASSERT_TRUE(WaitFor(Status::Ended, 1500));
  stage.Wait(10);
  // The result waits for the player too: ten seconds on, the last spin is still a free one. Only
  // after the second key press does a normal spin show that autospin has resumed.
  ASSERT_EQ(engine->machine()->spinType, SpinType::FREESPIN);
  stage.Press("Space");
  EXPECT_TRUE(stage.WaitUntil([&] { return engine->machine()->spinType == SpinType::NORMAL; }, 3));
}

// While the sale is on, the same free spins can be had once more in place of what they won.
TEST_F(FreeSpinsTest, PlayingThemAgainGivesTheirWinningsBackOnce) {
  FreeSpinResultSlots::IsRespinOffered.Replace([] { return true; });
  FreeSpinResultSlots::IsRespinSaleActive.Replace([] { return true; });
  Open(MachineType::Stacked);
  SlotMachine& machine = *engine->rules();
  Trigger();
  ASSERT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins, 60));
  // Taken after the triggering spin has been paid, so the later difference is the free spins'
  // payout alone.
  Decimal before = Player::Instance().credits();
  int granted = machine.GetTokenCount(SpinType::FREESPIN);
  freeSpins->StartFreeSpin();
  ASSERT_TRUE(WaitFor(Status::Ended, 1500));
  stage.Wait(1);
  EXPECT_EQ(Player::Instance().credits(), before + machine.totalFreespinPayout);
  // All that the player has is what they won, and a quarter of that went to a friend.
  static Decimal given;
  // If the set won 800, the gift is 200 and the balance is set to 600. With the 200 that the hook
  // returns, the player has just the 800 that playing again takes back, so the balance ends at 0.
  given = machine.totalFreespinPayout / 4;
  ASSERT_GT(given, 0);
  FreeSpinResultSlots::RetryDonation.Replace([] { Player::Instance().AddCredits(given, "test"); });
  Player::Instance().SetCredits(given * 3);
  before = 0;
  ASSERT_TRUE(stage.Tap("Respin"));
  // The tap is handled within the call, so the hook can go at once and the balance be checked
  // right away.
  FreeSpinResultSlots::RetryDonation.Restore();
  EXPECT_EQ(Player::Instance().credits(), before);

  ASSERT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins, 10));
  EXPECT_EQ(machine.GetTokenCount(SpinType::FREESPIN), granted);
  freeSpins->StartFreeSpin();
  ASSERT_TRUE(WaitFor(Status::Ended, 1500));
  stage.Wait(1);
  // The offer holds for one replay; the second result has no button for it.
  EXPECT_FALSE(stage.Find("Respin"));
  EXPECT_EQ(Player::Instance().credits(), before + machine.totalFreespinPayout);
  ASSERT_TRUE(stage.Tap("Continue"));
  EXPECT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 3));
  FreeSpinResultSlots::IsRespinOffered.Restore();
  FreeSpinResultSlots::IsRespinSaleActive.Restore();
}

// A feature may close all windows, or the player leave, with the result still up.
TEST_F(FreeSpinsTest, ALaterSetCanBePlayedAgainToo) {
  FreeSpinResultSlots::IsRespinOffered.Replace([] { return true; });
  FreeSpinResultSlots::IsRespinSaleActive.Replace([] { return true; });
  Open(MachineType::Stacked);
  // The first set is closed without a replay and the second is replayed. A count of 1 at the end
  // shows that the button was there the second time, which matters because the taps themselves
  // aren't checked.
  for (const char* button : {"Continue", "Respin"}) {
    Trigger();
    EXPECT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins, 60));
    freeSpins->StartFreeSpin();
    EXPECT_TRUE(WaitFor(Status::Ended, 1500));
    stage.Wait(4);
    stage.Tap(button);
    stage.Wait(3);
  }
  EXPECT_EQ(engine->machine()->freespinRetryCount, 1);
  FreeSpinResultSlots::IsRespinOffered.Restore();
  FreeSpinResultSlots::IsRespinSaleActive.Restore();
}

TEST_F(FreeSpinsTest, SymbolsThatWinMoreOfThemSendStarsToTheirCount) {
  Open(MachineType::Stacked);
  SlotMachine& machine = *engine->rules();
  // Fills reel 3 with "05", "05" and "bo", so a single symbol can send a star.
  for (int row = 0; row < 3; ++row)
    machine.SetSymbol(3, row, row == 2 ? Symbol("bo") : Symbol("05"));
  machine.freespinsGained = 5;
  for (SpinType type : {SpinType::NORMAL, SpinType::FREESPIN}) {
    machine.spinType = type;
    reels->currentmachineReelsHandler()->OnReelSettled(*reels->GetReel(3));
  }
  // The reel settled once for each spin type, yet only one star may be flying.
  EXPECT_EQ(stage.Find("Flights")->GetAllBelow<FlyToTarget>().size(), 1);
  WinBoxes::Instance()->HideAll(true);  // as the end of the spin does, while it flies
  EXPECT_TRUE(stage.WaitUntil([&] { return stage.Find("FreeSpins/Message"); }, 2));
  stage.Wait(0.6f);
  EXPECT_EQ(stage.Read("FreeSpins/Message/Text"), "+5");
  stage.Wait(1.5f);
  // Switched-off objects are searched as well, so the star has to be gone and not merely hidden.
  EXPECT_FALSE(stage.Find("Flights")->GetBelow<FlyToTarget>(Inactive::Include));
}

struct OwnResultsHandler : MachineReelsHandler {
  // True means that the machine shows the result itself. The free spins then stay up until
  // FinishedUIResult is called.
  bool ShowOwnFreeSpinResults(const Decimal&) override { return true; }
};

TEST_F(FreeSpinsTest, TheirLightGoesOutAfterAResultOfTheMachinesOwn) {
  auto own =
      ReplaceReelsHandler(MachineType::Stacked, []() -> std::unique_ptr<MachineReelsHandler> {
        return std::make_unique<OwnResultsHandler>();
      });
  Open(MachineType::Stacked);
  // The handler was made during Open, so the former factory, which the first call returned, can go
  // back at once.
  ReplaceReelsHandler(MachineType::Stacked, own);
  Trigger();
  ASSERT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins, 60));
  freeSpins->StartFreeSpin();
  ASSERT_TRUE(WaitFor(Status::Ended, 1500));
  EXPECT_TRUE(freeSpins->IsShowing());
  freeSpins->FinishedUIResult();
  EXPECT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 5));
}

TEST_F(FreeSpinsTest, AResultThatAnotherClosesIsTakenAllTheSame) {
  Open(MachineType::Stacked);
  Trigger();
  ASSERT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins, 60));
  freeSpins->StartFreeSpin();
  ASSERT_TRUE(WaitFor(Status::Ended, 1500));
  stage.Wait(1);
  // Closes the window without its button, so rest must follow from the closing itself.
  freeSpins->freeSpinResults->SetActive(false);
  EXPECT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 3));
}

TEST_F(FreeSpinsTest, TheChestShowsWhatWasDrawnAndLetsThemStartHoweverItCloses) {
  Open(MachineType::Knight);
  // The cast is valid only because Open has just set the Knight machine.
  auto& knight = static_cast<KnightSlotMachine&>(*engine->machine());
  for (std::string way : {"by itself", "skipped", "by the keys", "from outside"}) {
    SCOPED_TRACE(way);
    Trigger();
    ASSERT_TRUE(WaitFor(Status::WaitingForUserChoice));
    stage.Wait(0.5f);
    stage.Tap("Chest");  // too early
    stage.Wait(3);
    EXPECT_FALSE(stage.Find("Contents/Spins"));
    EXPECT_EQ(AbstractWindowsManager::Instance()->GetActiveWindowsCount(), 1);
    if (way == "by the keys") {
      stage.Press("Space");
    } else {
      ASSERT_TRUE(stage.Tap("Chest"));
    }
    stage.Wait(1);
    const int multiplier = knight.freegameMult;
    EXPECT_GE(multiplier, 2);
    EXPECT_EQ(stage.Read("Spins/Lag/Amount"), "+7");
    EXPECT_EQ(stage.Read("Times/Lag/Amount"), Str(multiplier));
    EXPECT_FALSE(stage.Find("Contents/Coins"));
    if (way == "skipped") stage.Tap("ChestPicker/Corner/Skip");
    if (way == "by the keys") stage.Press("Space");
    if (way == "from outside") freeSpins->Panel<ChestPickerUI>()->SetActive(false);
    // Left alone, the chest has 3.6 seconds to close; skipped, closed by key or switched off, it
    // must be gone almost at once.
    stage.Wait(way == "by itself" ? 3.6f : 0.2f);
    EXPECT_FALSE(stage.Find("Chest"));
    // Compares in both directions: switching it off from outside must leave a complaint that names
    // it, and the other ways must not.
    EXPECT_EQ(stage.Complaints().find("ChestPickerUI") != std::string::npos, way == "from outside");

    ASSERT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins));
    stage.Wait(0.5f);
    ASSERT_TRUE(stage.Tap("Start"));
    ASSERT_TRUE(WaitFor(Status::Ended, 300));
    // The multiplier shown in the chest has to last through all the free spins.
    EXPECT_EQ(knight.freegameMult, multiplier);
    stage.Wait(4);
    ASSERT_TRUE(stage.Tap("Continue"));
    ASSERT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 5));
    stage.Wait(2);
  }
}

TEST_F(FreeSpinsTest, AStartWindowThatClosesItselfStartsThem) {
  Open(MachineType::Stacked);
  Trigger();
  ASSERT_TRUE(WaitFor(Status::WaitingForUserToStartFreespins, 60));
  // Nothing here calls StartFreeSpin; the window's own closing has to do it. After "Deactivate" it
  // must hold for at least 1.9 seconds, and the spins must be running at most three seconds later.
  Object* window = Template::MakeFromText("<Object><DisableMossaloonFreeStartWhenTold/></Object>");
  window->Call("Deactivate");
  stage.Wait(1.9f);
  EXPECT_EQ(freeSpins->status(), Status::WaitingForUserToStartFreespins);
  EXPECT_TRUE(WaitFor(Status::InProgress, 3));
  EXPECT_FALSE(window->IsOn());
}

}  // namespace
