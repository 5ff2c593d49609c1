/*
 * Tests the adventure, a chain of challenges played on machines and joined by a map, from its bare
 * arithmetic up to whole journeys through the game. The first tests need little or no game; the
 * restart and kill tests run several games on one save file; the fixture then opens the lobby,
 * walks to the map, plays a machine and comes back for the reward. Many journeys shorten a
 * challenge by overwriting its first task, which has to happen after the challenge is set and
 * before its machine is entered. Debug switches of the slots engine keep chance out where a test
 * needs a certain spin.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "game/goals/adventure/map/MapChallengeItem.h"
#include "game/goals/adventure/map/MapController.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/staff/StaffPage.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/Preferences.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

using Journey = AdventureModeManager;

TEST(AdventureEconomy, EachFamilyGrowsByItselfAndDrainsRepeatTheRewardBefore) {
  using enum AdventureType;
  using enum AdventureSubType;
  // The second SPIN entry grows by 1.06 over the first, 25 to 26.5 and 0.0005 to 0.00053, though
  // its type differs. The DRAIN task after it repeats 0.00053, while the DRAIN boss has a reward
  // of its own. FIXEDSPIN starts apart from SPIN, at 10.
  const std::vector<AdventureChallengeDefinition> set = {
      {1, NEW_MACHINE, SPIN}, {2, TASK, SPIN},     {3, TASK, DRAIN},
      {4, BOSS, DRAIN},       {5, REWARD, SOURCE}, {6, TASK, FIXEDSPIN}};
  EXPECT_EQ(AdventureModeEconomy::GetGoals(set),
            (std::vector{25.f, 26.5f, .17f, 2.9f, 60.f, 10.f}));
  const float expected[] = {0.0005f, 0.00053f, 0.00053f, 0.05f, 0.05f, 0.0002f};
  const std::vector<float> rewards = AdventureModeEconomy::GetRewards(set);
  for (int i = 0; i < 6; ++i) EXPECT_FLOAT_EQ(rewards[i], expected[i]) << i;
}

TEST(AdventureEconomy, GoalsAreRoundNumbers) {
  // Never below 1; small goals go to the nearest whole number, and from ten on to the nearest
  // five: 12.4 gives 10, 12.5 gives 15.
  for (auto [goal, round] : {std::pair{0.4_d, 1}, {7.5_d, 8}, {12.4_d, 10}, {12.5_d, 15}}) {
    EXPECT_EQ(AdventureChallenge::SpeicalRoundSpinGoal(goal), round) << goal.ToText();
  }
  // Drain goals are rounded to millions, with one million as the least.
  EXPECT_EQ(AdventureChallenge::SpecialRoundDrainGoal(16'150'000), 16'000'000);
  EXPECT_EQ(AdventureChallenge::SpecialRoundDrainGoal(5), 1'000'000);
}

TEST(AdventureVersions, OnlyANewerOrAnIncomparableOneIsAnUpdate) {
  Stage stage;
  EXPECT_EQ(Journey::CompareVersions("241", "240"), 1);
  // Parts are compared as numbers: 9 is less than 10, though as text "2.9" would come after
  // "2.10".
  EXPECT_EQ(Journey::CompareVersions("2.9", "2.10"), -1);
  EXPECT_EQ(Journey::CompareVersions("1.0.0", "1.0.0"), 0);
  // Checked before the last comparison, because that one does complain: "241" and "1.0" differ in
  // their number of parts, and the first then counts as newer.
  EXPECT_EQ(stage.Complaints(), "");
  EXPECT_EQ(Journey::CompareVersions("241", "1.0"), 1);
  EXPECT_NE(stage.Complaints(), "");
}

TEST(AdventureVersions, ARestartKeepsProgressAndAnUpdateCompletesIt) {
  const std::string save = Str(testing::TempDir(), "adventure-", getpid(), ".db");
  // Each call is one run of the game on the same save. What check changes is flushed before the
  // game is destroyed, so the next call finds it.
  auto inANewStart = [&](auto check) {
    WholeGame game({.save = save});
    ASSERT_TRUE(game.EnterLobby());
    check(*Journey::Instance());
    ASSERT_TRUE(Preferences::Flush());
  };
  inANewStart([](Journey& journey) {
    journey.SetChallengeLevel(3);
    const std::string machine = journey.currentChallenge()->unlock;
    // Not counted, since no challenge machine is loaded yet. After LoadChallengeMachine the 2
    // counts, and the next start finds a progression of 2, not 502.
    journey.UpdateChallengeProgession(machine, 500);  // not entered from the map
    journey.LoadChallengeMachine(machine);
    journey.UpdateChallengeProgession(machine, 2);
  });
  inANewStart([](Journey& journey) {
    EXPECT_FALSE(Journey::MachineRunning());
    EXPECT_EQ(journey.currentChallenge()->challengeId, 3);
    EXPECT_EQ(journey.currentChallenge()->machines[0].progression, 2);
    // Makes the stored version older than the current one, so the next start sees an update and
    // completes the challenge that was under way.
    Preferences::Set("AdventureModeVersion", "0");
  });
  inANewStart([](Journey& journey) {
    EXPECT_TRUE(journey.currentChallenge()->IsCompleted());
    journey.CollectReward();
  });
  inANewStart([](Journey& journey) {
    EXPECT_EQ(Journey::CurrentChallengeId(), 4);
    EXPECT_FALSE(journey.currentChallenge()->HasStarted());
  });
  std::remove(save.c_str());
}

TEST(AdventureAfterAKill, TheRewardIsPaidOnce) {
  const std::string saves = Str(testing::TempDir(), "adventure-kill-", getpid());
  // Both die before this process has threads, which a child would wait for in vain.
  for (bool wasCollected : {false, true}) {
    // The child plays up to the reward window, takes the reward or leaves it, and writes its
    // preferences. SIGKILL then ends it with no destructors and no exit handlers, so nothing is
    // saved on the way out and the child does not run on into the other tests.
    const pid_t child = fork();
    if (child == 0) {
      WholeGame game({.save = Str(saves, wasCollected)});
      if (game.EnterLobby()) game.CloseWindows();
      Player::Instance().SetCredits(50'000'000);
      Player::Instance().SaveState(true);
      Journey::Instance()->CompleteCurrentChallenge();
      game.WaitUntil([&] { return game.Find("ChallengeRewardPopup"); }, 30);
      game.WaitForTheCurtain();
      if (wasCollected) game.Tap("ChallengeRewardPopup/Buttons/First");
      game.Step();
      Preferences::Flush();
      raise(SIGKILL);
    }
    // Waits for the child to end, so its save file is at rest. The exit status is not looked at; a
    // child that got nowhere shows in the checks below.
    ASSERT_EQ(waitpid(child, nullptr, 0), child);
  }
  for (bool wasCollected : {false, true}) {
    const std::string save = Str(saves, wasCollected);
    {
      WholeGame game({.save = save});
      ASSERT_TRUE(game.EnterLobby());
      // An uncollected reward leaves the player at challenge 1 with the reward still due; a
      // collected one has moved on to 2. CollectReward then has to pay in the first case and do
      // nothing in the second, so both end at 2 with 50,000,000 plus one reward.
      EXPECT_EQ(Journey::CurrentChallengeId(), wasCollected ? 2 : 1);
      Journey::Instance()->CollectReward();
      EXPECT_EQ(Journey::CurrentChallengeId(), 2);
      EXPECT_GT(Journey::TotalAdventureFreeCredits(), 0);
      EXPECT_EQ(Player::Instance().credits(), 50'000'000 + Journey::TotalAdventureFreeCredits());
    }
    std::remove(save.c_str());
  }
}

// Starts every journey in the lobby with its windows closed and the player at level 13, where the
// adventure is open. The helpers wait for the scene and then for the curtain, since a tap before
// that may not reach its button.
class AdventureJourney : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    ASSERT_TRUE(game.CloseWindows());
    ASSERT_TRUE(Journey::FeatureEnabled());
    game.SetLevel(13);
  }
  static Journey& journey() { return *Journey::Instance(); }
  // Looks the current challenge up on each call, so it follows SetChallengeLevel. There must be
  // one: after the last reward currentChallenge() is null.
  static AdventureChallenge& challenge() { return *journey().currentChallenge(); }

  bool ReachMap() {
    return game.WaitUntil([] { return Scenes::IsLoaded("AdventureMap_Scene"); }, 30) &&
           game.WaitForTheCurtain();
  }
  bool OpenMapAt(int id) {
    journey().SetChallengeLevel(id);
    journey().OpenMapScene();
    return ReachMap();
  }
  // Passes over items of other challenges and those that cannot be tapped; false means that no
  // item of this id took the tap.
  bool TapChallenge(int id) {
    for (auto* button : Scenes::FindAll<MapChallengeItem>()) {
      if (button->challengeId() != id || !game.Tap(button->Owner())) continue;
      game.Wait(1);
      return true;
    }
    return false;
  }
  bool Play(const char* card) {
    return TapChallenge(challenge().challengeId) && game.Tap(Str(card, "/Play")) &&
           game.WaitUntil(WholeGame::InMachine, 30) && game.WaitForTheCurtain();
  }
  // Spins whenever the button can be reached, also after the goal, and answers what windows come.
  bool PlayUntilTheMap() {
    // At most 600 rounds of half a second, or 300 seconds. When Spin is out of reach, a window may
    // be in the way and is closed. If the rounds run out, ReachMap gives the map one last chance
    // and reports the result.
    for (int i = 0; i < 600 && !GameLevelLoadLogic::InAdventureMap(); ++i) {
      if (!game.Tap("Controls/Spin")) game.CloseWindows();
      game.Tap("Continue");  // after free spins
      game.Wait(0.5f);
    }
    return ReachMap();
  }

  WholeGame game;
};

// Spins until the goal is reached, free ones included.
int SpinsToReach(const AdventureChallenge::AdventureMachine& task, SlotMachine& machine,
                 const Decimal& price, int most) {
  // Rounded up, so the stake is never below the price: 1000 at a base of 300 gives level 4, a
  // stake of 1200.
  const Decimal betLevel = (price / machine.betBaseMult()).Ceiling();
  Decimal reached;
  int spins = 0;
  // Tokens still in the machine are always played out, even past the goal or the limit, so the
  // next try does not inherit free spins. The count can therefore exceed most.
  for (; (reached < task.goal && spins < most) || !machine.tokens.empty(); ++spins) {
    if (machine.tokens.empty()) machine.InsertToken(SpinType::NORMAL, betLevel, 1);
    machine.RunMachineReelsSpinning();
    machine.RunMachineReelsStopped();
    machine.RunMachinePayout();
    // Read after the payout, when the spin's win is settled.
    reached += task.GetTaskProgress(machine);
  }
  return spins;
}

// At the bet of a player who has just come to the adventure, and some
// four seconds a spin: no goal takes an hour, and none pays less than a few bets.
TEST_F(AdventureJourney, EveryGoalIsReachedInFairTime) {
  // 900 spins at four seconds each make 3600 seconds, the hour named above.
  constexpr int kTries = 5, kMostSpins = 900;
  const Decimal bet = Game::base199CreditPackSize() / 40;
  // A fixed seed makes the sampled spins repeat from run to run.
  Random::Rules().Seed(17);
  for (const AdventureChallengeDefinition& definition : journey().Challenges()) {
    journey().SetChallengeLevel(definition.challengeID);
    EXPECT_GT(challenge().RewardAmountChallenge(), bet * 3) << definition.challengeID;
    for (const auto& task : challenge().machines) {
      // Measured in time rather than in spins, so there is nothing to sample.
      if (task.goalType == AdventureGoal::FREE_TIME) continue;
      auto machine =
          SlotMachine::CreateMachine(LevelManager::getLevelDefinition(task.name)->machineType);
      machine->sampling = true;
      std::vector<int> spins;
      while (spins.size() < kTries) {
        spins.push_back(SpinsToReach(task, *machine, bet, kMostSpins));
      }
      std::ranges::sort(spins);
      // The middle of five sorted tries, index 2: up to two unlucky runs may pass the limit
      // without failing the goal.
      EXPECT_LT(spins[kTries / 2], kMostSpins)
          << definition.challengeID << " " << task.name << " " << EnumName(task.goalType);
    }
  }
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(AdventureJourney, LeadsFromTheLobbyThroughAMachineToTheReward) {
  ASSERT_TRUE(game.Tap("AdventureCard"));
  ASSERT_TRUE(ReachMap());
  ASSERT_TRUE(TapChallenge(2));
  // The current challenge is 1, so a tap on 2 must open nothing.
  EXPECT_FALSE(game.Find("MapMachinesPopup"));
  auto& task = challenge().machines[0];
  // Only the machine's name is kept; progression and the rest fall back to their defaults. With a
  // goal of four, the single spin below has to read 25%.
  task = {.name = task.name, .goalType = AdventureGoal::SPIN_X_TIMES, .goal = 4};
  ASSERT_TRUE(Play("Card1"));
  EXPECT_TRUE(Journey::MachineRunning());
  EXPECT_FALSE(FeatureLocker::IsGameFeatureUnlocked(GameFeature::PROGRESSIVE_JACKPOT));
  ASSERT_TRUE(game.CloseWindows());
  SlotsEngine::Instance()->debug.debugForceFixed = true;  // no feature comes between
  SlotsEngine::Instance()->debug.debugReelStops = {0, 0, 0, 0, 0};
  ASSERT_TRUE(game.Spin());
  game.Wait(2);
  EXPECT_EQ(game.Read("AdventurePanel/Bar/Text"), "25%");
  EXPECT_GT(challenge().GetTotalSpent(), 0);

  ASSERT_TRUE(PlayUntilTheMap());
  SlotsEngine::Instance()->debug.debugForceFixed = false;
  EXPECT_FALSE(Journey::MachineRunning());
  EXPECT_TRUE(FeatureLocker::IsGameFeatureUnlocked(GameFeature::PROGRESSIVE_JACKPOT));
  // Worked out before the tap, while challenge() is still the one to be paid; collecting moves on
  // to the next.
  const Decimal after = Player::Instance().credits() + challenge().RewardAmountChallenge();
  ASSERT_TRUE(game.Tap("ChallengeRewardPopup/Buttons/First"));
  // A second tap on the same button must not pay again.
  game.Tap("ChallengeRewardPopup/Buttons/First");
  game.Wait(5);
  EXPECT_EQ(Player::Instance().credits(), after);
  EXPECT_EQ(Journey::CurrentChallengeId(), 2);

  game.Press("Escape");
  EXPECT_TRUE(game.WaitUntil(WholeGame::InLobby) && game.WaitForTheCurtain());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(AdventureJourney, AWinCountsForTheGoalAsSoonAsItIsPaid) {
  ASSERT_TRUE(OpenMapAt(1));
  auto& task = challenge().machines[0];
  // A goal far out of reach, so the win cannot finish the challenge and the whole of it stays
  // readable as progression.
  task = {.name = task.name, .goalType = AdventureGoal::WIN_X, .goal = 1'000'000'000'000};
  ASSERT_TRUE(Play("Card1") && game.CloseWindows() && ForceWin(15, 1000));
  // The balance once the stake is taken. With 1000 credits and a price of 100 that is 900; if the
  // balance then rises to 1400, the win was 500 and the progression has to be 500 at that moment.
  const Decimal before = Player::Instance().credits() - PlayedMachine().currentPlayPrice();
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([&] { return Player::Instance().credits() > before; }, 30));
  EXPECT_EQ(task.progression, Player::Instance().credits() - before);
}

TEST_F(AdventureJourney, FreeTimeGoesOnWhereItWasLeftAndOnThatMachineAlone) {
  ASSERT_TRUE(OpenMapAt(9));
  ASSERT_EQ(challenge().subType, AdventureSubType::SOURCE);
  // Every machine of the challenge gets the short time, since the player may choose among them.
  for (auto& task : challenge().machines) task.goal = 12;
  ASSERT_TRUE(Play("Card2"));
  ASSERT_TRUE(game.CloseWindows());
  SlotsEngine::Instance()->debug.debugForceFixed = true;
  SlotsEngine::Instance()->debug.debugReelStops = {0, 0, 0, 0, 0};
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game.Spin());
  game.Wait(1);
  game.Press("Escape");
  ASSERT_TRUE(ReachMap());
  EXPECT_TRUE(challenge().HasStarted());
  EXPECT_FALSE(challenge().IsCompleted());

  ASSERT_TRUE(TapChallenge(9));
  // Time has begun to run on the second machine, so the first can no longer be chosen.
  EXPECT_FALSE(game.Find("Card1/Play")->Get<Button>()->IsUsable());
  game.Press("Escape");
  game.Wait(1);
  ASSERT_TRUE(Play("Card2"));
  ASSERT_TRUE(PlayUntilTheMap());
  SlotsEngine::Instance()->debug.debugForceFixed = false;
  EXPECT_TRUE(game.Find("ChallengeRewardPopup"));
  // Spins in free time cost nothing, so the balance may grow by wins but not fall below its start.
  EXPECT_GE(Player::Instance().credits(), before);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(AdventureJourney, NoBetIsTakenAfterTheGoal) {
  ASSERT_TRUE(OpenMapAt(1));
  auto& task = challenge().machines[0];
  task = {.name = task.name, .goalType = AdventureGoal::SPIN_X_TIMES, .goal = 1};
  ASSERT_TRUE(Play("Card1"));
  ASSERT_TRUE(game.CloseWindows());
  const Decimal before = Player::Instance().properties.paid_spins;
  // Auto spin would go on by itself, and PlayUntilTheMap keeps tapping Spin as well; still only
  // one paid spin may be booked.
  Game::StartAutoSpin();
  ASSERT_TRUE(game.WaitUntil([] { return !SlotsEngine::Instance()->IsIdle(); }));
  ASSERT_TRUE(PlayUntilTheMap());
  EXPECT_EQ(Player::Instance().properties.paid_spins, before + 1);
  EXPECT_TRUE(game.Find("ChallengeRewardPopup"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(AdventureJourney, AGoalReachedInFreeSpinsWaitsForTheirEnd) {
  ASSERT_TRUE(OpenMapAt(1));
  auto& task = challenge().machines[0];
  task = {.name = task.name, .goalType = AdventureGoal::SPIN_X_TIMES, .goal = 3};
  ASSERT_TRUE(Play("Card1") && game.CloseWindows());
  SlotsEngine::Instance()->debug.debugForceFreespin = true;
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil(
      [] { return FreeSpinSlots::Status() == FreeSpinStatus::WaitingForUserToStartFreespins; },
      60));
  // Switched off before the free spins begin, so that it does not force further ones during them.
  SlotsEngine::Instance()->debug.debugForceFreespin = false;
  game.Wait(2);
  FreeSpinSlots::OnStartFreeSpinPressed();
  // The triggering spin counts one of three, so the goal is met while free spins run. They have to
  // go on to the end with the machine still held by the adventure.
  ASSERT_TRUE(game.WaitUntil([] { return challenge().IsCompleted(); }, 90));
  game.Wait(3);
  EXPECT_FALSE(game.Find("AdventurePanel/Done"));  // the panel is out of sight
  ASSERT_EQ(FreeSpinSlots::Status(), FreeSpinStatus::InProgress);
  game.Press("Escape");  // no way out of free spins
  // Waits for the last token, up to 300 seconds. Leaving early, by Escape or because of the goal,
  // would fail the check inside.
  for (int i = 0; i < 300 && PlayedMachine().NextToken() != SpinType::NONE; ++i) {
    game.Wait(1);
    ASSERT_TRUE(Journey::MachineRunning());
  }
  ASSERT_TRUE(game.WaitUntil([&] { return game.Tap("Continue"); }, 60));
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("AdventurePanel/Done"); }, 30));
  game.Wait(1);
  TakePicture("Adventure-GoalAfterFreeSpins");
  ASSERT_TRUE(PlayUntilTheMap());
  EXPECT_TRUE(game.Find("ChallengeRewardPopup"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(AdventureJourney, AfterGreatLossesTheWayBackPassesTheOfferToRecoupThem) {
  ASSERT_TRUE(OpenMapAt(1) && Play("Card1") && game.CloseWindows());
  // Added after the machine is entered, as the losses belong to the session at that machine. Three
  // packs are enough to bring the offer, and closing it must still lead to the map.
  SlotsEngine::Instance()->totalMachineSessionLosses += Game::base199CreditPackSize() * 3;
  ASSERT_TRUE(game.Tap("AdventureBack"));
  game.Wait(2);
  ASSERT_TRUE(game.Find("RecoupYourLossesPopup"));
  game.Press("Escape");
  EXPECT_TRUE(ReachMap());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(AdventureJourney, TheMapsLayersFollowThePointerEachByItsOwnWay) {
  ASSERT_TRUE(OpenMapAt(1));
  const auto* grid = Scenes::Find<MapGrid>();
  // The upper right corner moves every layer by its full reach to the positive side on both axes,
  // the lower left by as much to the negative; each layer has its own reach, 16, 12 or 7. The wait
  // lets them settle.
  for (auto [corner, side] : {std::pair{Vec2{1280, 0}, 1}, {Vec2{0, 720}, -1}}) {
    Pointer::Move(corner);
    game.Wait(2);
    TakePicture(Str("Adventure-Lean", side));
    for (auto [layer, reach] :
         {std::pair{grid->mapGroup, 16}, {grid->pathGroup, 12}, {grid->challengesGroup, 7}}) {
      EXPECT_NEAR(layer->Position().x, side * reach, 0.1);
      EXPECT_NEAR(layer->Position().y, side * reach, 0.1);
    }
  }
}

TEST_F(AdventureJourney, StaffMoveAlongItAndLengthenIt) {
  CompanyDevices::ReturnType(true);
  // Taken before the steps, which lengthen the set themselves.
  const int count = static_cast<int>(journey().Challenges().size());
  const auto& rows = StaffPage::Find("DebugOptions_Adventure")->Options();
  // Each label is pressed in turn from challenge 1. A jump stops at the ends: +100 lands on count
  // + 1, just past the last challenge, and -100 on 1. Adding a level puts a real challenge at
  // count + 1, so "+" can then go one further. Completing does not advance the id; collecting the
  // reward does.
  const std::pair<const char*, int> steps[] = {
      {"+10", 11},         {"-", 10},
      {"+100", count + 1}, {"Add Level to Challenge Set", count + 1},
      {"+", count + 2},    {"Reset Challenge Set", count + 2},
      {"-100", 1},         {"Complete Current Challenge", 1}};
  for (auto [label, id] : steps) {
    std::ranges::find(rows, label, &StaffOption::label)->press();
    ASSERT_TRUE(ReachMap()) << label;
    game.Wait(0.5f);
    EXPECT_EQ(Journey::CurrentChallengeId(), id) << label;
  }
  EXPECT_TRUE(game.Find("ChallengeRewardPopup"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(AdventureJourney, TheLastRewardEndsIt) {
  journey().SetChallengeLevel(static_cast<int>(journey().Challenges().size()));
  journey().CompleteCurrentChallenge();
  ASSERT_TRUE(ReachMap());
  ASSERT_TRUE(game.Tap("ChallengeRewardPopup/Buttons/First"));
  game.Wait(5);
  // With no next challenge there is neither a current one nor a stored one, so a restart has
  // nothing to resume.
  EXPECT_FALSE(journey().currentChallenge());
  EXPECT_FALSE(Preferences::Has("AdventureCurrentChallenge"));
  ASSERT_TRUE(game.Tap("AdventureModeCompletePopup/Buttons/First"));
  ASSERT_TRUE(game.WaitUntil(WholeGame::InLobby) && game.WaitForTheCurtain());
  EXPECT_FALSE(LobbySlots::IsAdventureFinished());  // its card still has new challenges to tell of
  journey().UpdateTotalChallengeCount();
  EXPECT_TRUE(LobbySlots::IsAdventureFinished());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(AdventureJourney, AMachineOpensWhenItsChallengeIsReached) {
  auto isLock = [](const AdventureChallengeDefinition& definition) {
    return LevelManager::getLevelDefinition(definition.machines[0].name)->adventureLock;
  };
  // The first challenge whose machine is locked until the adventure reaches it. One step before it
  // the lock holds, and at its own id it opens.
  const auto& opener = *std::ranges::find_if(journey().Challenges(), isLock);
  const std::string machine = opener.machines[0].name;
  journey().SetChallengeLevel(opener.challengeID - 1);
  EXPECT_TRUE(LobbySlots::IsAdventureLocked(machine));
  // At level 5 the window speaks of the missing player level, at 13 of the machine itself.
  for (auto [level, window] :
       {std::pair{5, "AdventureModeLevelLockPopup"}, {13, "AdventureLockedMachinePopup"}}) {
    game.SetLevel(level);
    LobbySlots::ExplainAdventureLock(machine);
    game.Wait(1);
    EXPECT_TRUE(game.Find(window)) << window;
    game.Press("Escape");
    game.Wait(1);
    EXPECT_FALSE(game.Find(window)) << window;
  }
  journey().SetChallengeLevel(opener.challengeID);
  EXPECT_FALSE(LobbySlots::IsAdventureLocked(machine));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(AdventureJourney, ItAndTheMachinesOpenInTheLobbyAsTheServerRaisesThePlayer) {
  game.SetLevel(1);
  // The lobby is left and entered again so that its cards are built for level 1.
  ASSERT_TRUE(game.EnterMachine("Knight") && game.EnterLobby() && game.CloseWindows());
  const auto& machines = MachineStateManager_03::Instance()->MachineButtons();
  auto locked = [&] {
    return std::ranges::count_if(machines, [](const auto& entry) {
      return entry.second->currentState == MachineButtonState::lockedLevel;
    });
  };
  EXPECT_GT(locked(), 0);
  EXPECT_TRUE(game.Find("AdventureCard/Lock"));
  // Raises the level from server data while the lobby is open; locks must go without a new entry.
  Player::Instance().UpdateData(Json::MakeMap({{"level", 90}, {"override_user_data", true}}));
  game.Wait(1);
  EXPECT_EQ(locked(), 0);
  EXPECT_FALSE(game.Find("AdventureCard/Lock"));

  Player::Instance().SetLevel(1);  // as the staff may
  // Setting the level directly is followed by the notification by hand, and the lobby looks at its
  // locks again, downwards too.
  NotificationCenter::PostNotification(nullptr, kLevelUp);
  game.Wait(1);
  EXPECT_GT(locked(), 0);
  EXPECT_TRUE(game.Find("AdventureCard/Lock"));
}

TEST_F(AdventureJourney, TheStoredChallengeComesBackWholeAndADamagedOneNotAtAll) {
  // Both numbers exceed 32 bits and must come back exactly, apart from the half in the progress,
  // which is dropped: 987,654,321,987.5 reads as 987,654,321,987.
  challenge().machines[0].goal = 1'234'567'890'123;
  challenge().UpdateProgress(challenge().unlock, 987'654'321'987.5_d);
  const std::string stored = challenge().ToJson().WritePretty();
  auto read = AdventureChallenge::FromJson(Json::Parse(stored));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->machines[0].goal, 1'234'567'890'123);
  EXPECT_EQ(read->machines[0].progression, 987'654'321'987);
  // The first text breaks off after 60 characters and is no complete JSON; the second is well
  // formed but names a machine that does not exist. Both are refused as a whole.
  for (const std::string& damaged : {stored.substr(0, 60), Replace(stored, read->unlock, "Gone")}) {
    EXPECT_FALSE(AdventureChallenge::FromJson(Json::Parse(damaged)));
  }
}

TEST_F(AdventureJourney, EveryRegionLooksTheSameOnReturnAndLeavesChanceAlone) {
  ASSERT_TRUE(OpenMapAt(4));
  auto* map = Scenes::Find<MapController>();
  auto layout = [] {
    std::vector<std::string> things;
    for (auto* item : Scenes::FindAll<MapItem>()) {
      things.push_back(Str(item->Name(), item->Owner()->Position().x, item->Owner()->Position().y));
    }
    // Sorted, so that only names and places are compared and not the order in which the items are
    // found.
    std::ranges::sort(things);
    return things;
  };
  const auto first = layout();
  ASSERT_GT(first.size(), 30u);
  for (int id : {12, 20, 28, 36, 44, 52, 60, 4}) {
    // A copy of the generator that decides the game's chances. If building a region drew even one
    // number from the shared one, the two would differ at the next draw.
    Random untouched = Random::Rules();
    map->CenterOnChallenge(id);
    map->GridShown();
    EXPECT_EQ(Random::Rules().Next(), untouched.Next());
    game.Wait(1);
  }
  // The tour ends at 4, where it began, so the region has been left and built anew and must match
  // the first layout item by item.
  EXPECT_EQ(layout(), first);
  EXPECT_EQ(game.Complaints(), "");
}

}  // namespace
