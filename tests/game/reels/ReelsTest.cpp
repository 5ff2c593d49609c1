/*
 * Plays slot machines on a simulated stage and checks that the reels stop in order, show what the
 * machine has drawn and come back to rest. The fixture's Open seeds the dice, loads the scene and
 * hangs a log on the notification bus. Tests then press the spin button through the reels manager,
 * let the stage run until engine and reels are idle, and compare the log with a text such as
 * "12345.". Engine, reels and log are set by Open, so it has to run before they are used, and a
 * second call replaces them.
 */
#include <gmock/gmock.h>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypeAnticipation.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/reel/Reel2DSymbolsStrip.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/player/PlayerTest.h"

namespace {

using ::testing::ElementsAre;
using ::testing::FloatNear;
using ::testing::Pointwise;

// Writes down what the reels tell.
class ReelsLog : public Component {
 public:
  // The observers below subscribe with a notice alone, and this table says which method it calls.
  // A further notice needs an entry in both places.
  static void Describe(ClassTable<ReelsLog>& t) {
    t.Call(kEngineReelStopping, &ReelsLog::OnReel).Call(kSpinEnded, &ReelsLog::OnEnd);
  }
  void OnCreated() override {
    NotificationCenter::AddObserver(this, kEngineReelStopping);
    NotificationCenter::AddObserver(this, kSpinEnded);
  }
  // Reel numbers count from 1 and are joined without a separator, so five reels stopping from left
  // to right give "12345".
  void OnReel(const Notification& notice) {
    text += std::to_string(notice.Get(kEngineReelStopping));
  }
  // The full stop closes a spin, so a spin with one free spin after it reads "12345.12345.".
  void OnEnd() { text += "."; }
  std::string text;
};
REGISTER_COMPONENT(ReelsLog, Component)

// A machine whose own show is broken.
struct BrokenHandler : MachineReelsHandler {
  // Waits a frame before it throws, so that the failure comes out of a routine already under way.
  // The plain methods below throw straight into their caller, which covers the other way to fail.
  static Routine Fail() {
    co_await NextFrame();
    throw std::runtime_error("broken");
  }
  Routine DoWindUpSpecialAnimations() override { return Fail(); }
  Routine OnSpinStart() override { return Fail(); }
  void OnReelStop(int) override { throw std::runtime_error("broken"); }
  void OnReelSettled(Reel&) override { throw std::runtime_error("broken"); }
  Routine PostspinAnimsBeforTallySymbols() override { return Fail(); }
  Routine OnSpinEndedBeforeBigWin() override { return Fail(); }
  Routine OnSpinEndedAfterWinLine() override { return Fail(); }
};

class ReelsTest : public PlayerTest {
 protected:
  void Open(MachineType type) {
    ProgressiveJackpotSlots::IsInitialized.Replace([] { return false; });  // it would throw dice
    // A level's window would wait for its tap.
    BonusSlots::HandleLevelUpRewards.Replace([](int) { return std::optional<LevelUpReward>(); });
    // Fixed seeds make the draws repeat from run to run. They are set before the restart and the
    // loading of the scene, so that anything drawn there repeats as well.
    Random::Rules().Seed(11);
    Random::Looks().Seed(11);
    Restart();
    engine = SlotsEngine::Instance();
    // One scene serves every machine type, so the type has to be chosen before the scene is
    // opened.
    engine->SetMachine(type);
    stage.OpenScene("Generic_Game");
    reels = ReelsManager::Instance();
    // Made before the wait for the reels, so that a spin which starts by itself is written down
    // from its first stop. Each Open makes a new log with empty text.
    log = Object::Make("Log")->Add<ReelsLog>();
    ASSERT_TRUE(stage.WaitUntil([&] { return reels->IsInitialized(); }, 2)) << stage.Complaints();
  }
  // Free spins wait for the player, before and after.
  bool IsAtRest() const {
    // Asking has a side effect: while free spins are pending, each call presses the spin button.
    // Waiting for this to become true therefore also plays the free spins to their end.
    if (FreeSpinSlots::Status() != FreeSpinStatus::Disabled) reels->SpinButtonPressedFromWeb();
    return FreeSpinSlots::Status() == FreeSpinStatus::Disabled && engine->IsIdle() &&
           reels->GetSpinState() == ReelsSpinState::Idle;
  }
  // Names the engine's state and its first overlay, to explain in a failure message why a wait ran
  // out.
  std::string WhatHolds() const {
    return " " + EnumName(engine->state()) + " " + engine->GetOverlayName(0);
  }
  // What stands on the reels is what the machine has drawn.
  void ExpectResultShows() {
    // Each reel is walked to its own height, so machines with reels of unequal height are covered
    // too. A drawn "04" must show the sprite "04", while the blank "bl" must show no sprite name.
    SlotMachine& machine = *engine->rules();
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.ReelHeight(reel); ++row) {
        const Symbol drawn = machine.GetSymbol(reel, row);
        // The mine's cart, which drops wilds, stands only in its own scenery.
        if (drawn == "wi" && machine.type == MachineType::DavuZivo) continue;
        EXPECT_EQ(reels->GetSymbolObject(reel, row)->SpriteName(),
                  drawn == "bl" ? "" : drawn.ToText());
      }
    }
  }

  Stage stage;
  Ref<SlotsEngine> engine;
  Ref<ReelsManager> reels;
  Ref<ReelsLog> log;
};

TEST_F(ReelsTest, ASpinRunsFromPressToRest) {
  Open(MachineType::Stacked);
  Player::Instance().SetLevel(20);  // beyond the locked machines, whose opening waits for a tap
  MultiplierWheelSlots::Exists.Replace([] { return false; });  // and so does that offer
  Player::Instance().SetCredits(100'000'000);
  for (int spin = 0; spin < 50; ++spin) {
    log->text.clear();
    reels->SpinButtonPressed();
    // The press has to take hold at once, without a frame in between. Otherwise the wait below
    // could be met by the rest before the spin.
    ASSERT_FALSE(IsAtRest());
    ASSERT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 300)) << spin << WhatHolds();
    // Taking out each "12345." leaves nothing when the stops came in order. A spin that told
    // "1245." would remain and fail.
    EXPECT_EQ(Replace(log->text, "12345.", ""), "");  // once for each free spin that followed
    EXPECT_EQ(engine->GetOverlayCount(), 0);
    ExpectResultShows();
  }
}

TEST_F(ReelsTest, ASecondPressStopsAllReelsAtOnce) {
  Open(MachineType::RerudUve);
  for (int wait : {0, 5, 20, 45, 80}) {  // in the wind-up, in full spin, among the stops
    log->text.clear();
    reels->SpinButtonPressed();
    stage.Step(wait);
    reels->SpinButtonPressed();
    // Only the beginning is compared, because the closing full stop may or may not have come by
    // then. Even a stop by hand has to tell the reels in order.
    EXPECT_TRUE(stage.WaitUntil([&] { return log->text.starts_with("12345"); }, 1)) << wait;
    // If this press started another spin, the log would hold more than the single "12345."
    // expected below.
    reels->SpinButtonPressed();  // changes nothing more
    ASSERT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 10)) << wait;
    EXPECT_EQ(log->text, "12345.");
    ExpectResultShows();
  }
}

TEST_F(ReelsTest, LockedReelsStandStill) {
  Open(MachineType::Stacked);
  SlotMachine& machine = *engine->rules();
  for (auto [locked, expected] : {std::pair{1, "2345."}, std::pair{2, "1345."},
                                  std::pair{0, "."}}) {  // the last: all of them
    // Locks all reels in the last case and clears the lock of the round before in the others. For
    // locked = 2 only index 1 is then set, and "1345." is expected.
    machine.reelsLocked.fill(locked == 0);
    if (locked > 0) machine.reelsLocked[locked - 1] = true;
    log->text.clear();
    reels->SpinButtonPressed();
    // The log is asked first, so the wait cannot end on the rest from before the press. With all
    // reels locked, the lone full stop is the only sign that a spin took place.
    ASSERT_TRUE(stage.WaitUntil([&] { return !log->text.empty() && IsAtRest(); }, 30)) << expected;
    EXPECT_EQ(log->text, expected);
  }
}

TEST_F(ReelsTest, ANudgeMovesWholeSymbols) {
  Open(MachineType::Stacked);
  for (int steps : {1, -2}) {
    Reel* reel = reels->GetReel(2);
    Vec3 rest = reel->GetSymbolObject(0)->Owner()->WorldPosition();
    // Set by hand, because the nudge is asked of the reel itself and not of the manager.
    reels->ChangeSpinState(ReelsSpinState::Nudging);
    reel->Nudge(steps, 0);
    stage.Wait(0.45f);
    float moved = reel->GetSymbolObject(0)->Owner()->WorldPosition().y - rest.y;
    // The product is positive only if both have the same sign: one step raises the symbol, minus
    // two lower it. The measurement has to fall within the movement, since at the end the object
    // is back at its old place.
    EXPECT_GT(moved * static_cast<float>(steps), 0);
    EXPECT_TRUE(stage.WaitUntil([&] { return reel->GetReelState() == ReelState::idle; }, 2));
    EXPECT_EQ(reel->GetSymbolObject(0)->Owner()->WorldPosition(), rest);
    ExpectResultShows();
  }
}

TEST_F(ReelsTest, EffectsArePlayedByNameAndAMissingOneIsNamed) {
  Open(MachineType::Stacked);
  ReelFXRoot* effects = reels->reelFX();
  effects->Play("ReelFXTypeAnticipation", 3);
  EXPECT_TRUE(effects->GetReelFX<ReelFXTypeAnticipation>(3)->isPlaying());
  effects->Stop("ReelFXTypeAnticipation", 3);
  EXPECT_FALSE(effects->GetReelFX<ReelFXTypeAnticipation>(3)->isPlaying());
  // A name that no effect bears must not end the game; it turns up among the complaints instead.
  effects->Play("ReelFXTypeOfAnotherMachine", 3);
  EXPECT_NE(stage.Complaints().find("ReelFXTypeOfAnotherMachine"), std::string::npos);
}

TEST_F(ReelsTest, AMachineWhoseShowFailsPlaysOn) {
  // The swap hands back the factory that was in place. It is restored right after Open, when the
  // broken handler has already been made, so that later tests get the machine's own.
  auto own = ReplaceReelsHandler(
      MachineType::Stacked,
      []() -> std::unique_ptr<MachineReelsHandler> { return std::make_unique<BrokenHandler>(); });
  Open(MachineType::Stacked);
  ReplaceReelsHandler(MachineType::Stacked, own);
  for (int spin = 0; spin < 3; ++spin) {
    log->text.clear();
    reels->SpinButtonPressed();
    ASSERT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 60)) << spin;
    EXPECT_EQ(log->text, "12345.");
  }
  EXPECT_NE(stage.Complaints().find("broken"), std::string::npos);
}

// Two machines stack their symbols, one dims most of them in respins.
TEST_F(ReelsTest, SymbolsFollowTheMachinesOwnRules) {
  Open(MachineType::Stacked);
  Reel* reel = reels->GetReel(0);
  float spacing = MachineLook::Current().symbolSpacing;
  auto heights = [&] {  // from the top, in cells
    std::vector<float> all;
    // Dividing by the spacing gives heights in cells, whatever the look of the machine; row 1 is
    // the middle, at 0.
    for (int row = -1; row <= 3; ++row)
      all.push_back(reel->GetSymbolLocalPosition(row).y / spacing);
    return all;
  };
  // The type is changed under a reel that is already built, so the layout has to follow the
  // current type.
  engine->machine()->type = MachineType::VuzidaRivar;
  reel->UpdateNextSymbolStripSprites();
  EXPECT_THAT(heights(), Pointwise(FloatNear(1e-3f), {1.2f, 0.6f, 0.f, -0.6f, -1.2f}));
  engine->machine()->type = MachineType::RovuzuduvIvoza2;
  const char* symbols[] = {"01", "04", "02", "04", "04"};  // "04" is half as high
  for (int row = -1; row <= 3; ++row) reel->SetSymbol(symbols[row + 1], row);
  reel->GetSymbolStrip()->StackSymbols();
  // Neighbours touch, so their centres lie half the sum of their heights apart. Above the middle
  // "02" that is 0.75 to "04" and again 0.75 to "01", which makes 1.5. Below it comes 0.75, then
  // 0.5 between two half-high symbols, which makes -1.25.
  EXPECT_THAT(heights(), Pointwise(FloatNear(1e-3f), {1.5f, 0.75f, 0.f, -0.75f, -1.25f}));

  Open(MachineType::Brassfell);
  reel = reels->GetReel(0);
  engine->machine()->spinType = SpinType::RESPIN;
  for (auto [symbol, light] : {std::pair{"02", 0.3f}, std::pair{"mg", 1.f}}) {
    reel->SetSymbol(symbol, 0);
    EXPECT_EQ(reel->GetSymbolObject(0)->sprite->colour.r, light) << symbol;
  }
}

TEST_F(ReelsTest, APaidSpinThatWasLeftIsPlayedOnReturn) {
  Open(MachineType::Stacked);
  engine->PayForToken();
  Decimal paid = Player::Instance().credits();
  Open(MachineType::Stacked);  // the token is kept on the device
  EXPECT_TRUE(stage.WaitUntil([&] { return log->text == "12345." && IsAtRest(); }, 30))
      << log->text;
  // The spin may win, so the balance may grow. Paying a second time without a win would bring it
  // below the amount noted.
  EXPECT_GE(Player::Instance().credits(), paid);
}

TEST_F(ReelsTest, AMachineWithoutAnEntryKnowsItsMeasures) {
  Open(MachineType::Stacked);
  EXPECT_GT(MachineLook::Of(LevelDefinition(), *engine->machine()).symbolScale, 0);
}

TEST_F(ReelsTest, EveryMachineFitsItsWindow) {
  for (MachineType type : MachineTypes()) {
    SCOPED_TRACE(EnumName(type));
    Open(type);
    reels->SpinButtonPressed();
    if (type == MachineType::Racetrack) {  // its rules come up, and a big win would wait for them
      stage.Wait(5);
      stage.Tap("Rules/Go");
    }
    EXPECT_TRUE(stage.WaitUntil([&] { return IsAtRest(); }, 300)) << WhatHolds();
    ExpectResultShows();
    EXPECT_EQ(stage.Complaints(), "") << EnumName(type);
  }
}

TEST_F(ReelsTest, SuspenseIsHeardWhileAllWaitForItsReel) {
  Open(MachineType::Stacked);
  engine->debug.alwaysAnticipate = true;  // from the third reel on
  Player::Instance().SetCredits(100'000'000);
  reels->SpinButtonPressed();
  std::vector<int> frames(5);
  // Runs as the condition of the wait and counts how often the loop is heard, sorted by the reel
  // due to stop next.
  auto listen = [&] {
    const std::optional<SoundHandle>& suspense = SlotsSoundManager::reels().spinLongerLoop;
    if (suspense && suspense->IsHeard()) ++frames.at(reels->GetNextReelToStop());
    return reels->GetSpinState() == ReelsSpinState::EndOfSpin && reels->GetReelsSpinning() == 0;
  };
  ASSERT_TRUE(stage.WaitUntil(listen, 60));
  using ::testing::Gt;
  // Indices 2 to 4 are the third to fifth reels. The first two must stop without the loop.
  EXPECT_THAT(frames, ElementsAre(0, 0, Gt(30), Gt(30), Gt(30)));
}

// Needs neither stage nor machine, as the table of sounds is read directly.
TEST(SlotsSoundsTest, EveryStandardSoundIsThere) {
  const SlotsSounds& sounds = SlotsSoundManager::slotsSounds();
  // The groups hold nothing but clips and lists of them; a few that code names at odd places:
  for (const SoundClip& clip :
       {sounds.rewards.getWild, sounds.rewards.getStar, sounds.reels.spinLongerAnticipationLoop,
        sounds.reels.spinLongerAnticipation, sounds.reels.nudge, sounds.wins.flashingWinSound,
        sounds.controls.betRaised, sounds.controls.betLowered}) {
    EXPECT_TRUE(Sound::Exists(clip)) << clip;
  }
}

}  // namespace
