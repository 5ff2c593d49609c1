// The lobby as a player meets it.
#include <gtest/gtest.h>

#include <deque>

#include "core/DateTime.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/GameNames.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/content/MachineLoader.h"
#include "game/lobby/flow/MachineStatsCluster.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/net/LoadRemoteAsset.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/ui/cameras/CameraManager.h"
#include "game/ui/windows/BackButtonController.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Music.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/net/LocalServer.h"

namespace {

// Each test starts with a loaded player and no scene opened by the fixture. The row is built while
// the lobby opens, so what changes the catalogue, the player or the handlers belongs before Open,
// or needs a refresh after it.
class LobbyTest : public testing::Test {
 protected:
  LobbyTest() { Player::Instance().Load(); }
  // The scene is there before its row is, and the manager may not exist yet, so both are waited
  // for. A failed ASSERT leaves only this method, not the test that called it.
  void Open() {
    stage_.OpenScene("Generic_MainMenu");
    ASSERT_TRUE(stage_.WaitUntil([] {
      auto* lobby = MachineStateManager_03::Instance();
      return lobby && lobby->IsComplete();
    }));
    stage_.Wait(1);
  }
  // The curtain can still be up when the new scene is already active, so the name of the scene
  // does not tell that the transition is over.
  void WaitForTheCurtain() {
    ASSERT_TRUE(stage_.WaitUntil([] { return !TransitionUI::Instance()->IsActivated(); }));
    stage_.Wait(1);
  }
  static MachineDisplayRoot_03* Machine(const char* name) {
    return MachineStateManager_03::Instance()->GetAMachineForLevel(name);
  }
  // Only for a card that has its poster, so one in view: the steps down the tree take for granted
  // that each child is there.
  static bool Shows(MachineDisplayRoot_03* machine, const char* element) {
    return machine->Poster()->Child("Elements")->Child(element)->IsOn();
  }

  // Copies of the first machine, up to so many.
  void Multiply(std::size_t count) {
    LevelManager* catalogue = LevelManager::Instance();
    // Each copy is numbered by the copies made so far, itself included: with 11 levels listed and
    // a count of 13, Stacked1 and Stacked2 are added. A count already reached adds none.
    while (LevelManager::cachedLevels.size() < count) {
      LevelDefinition& copy = copies_.emplace_back(*catalogue->GetLevelDefinition("Stacked"));
      copy.levelName += Str(copies_.size());
      LevelManager::cachedLevels.push_back(&copy);
    }
    catalogue->ClearCachedLevels();
  }
  static std::vector<std::string> WhollyInView() {
    std::vector<std::string> names;
    for (const Object* card : MachineButtonSliderController::Instance()->InOrder()) {
      // Positions count from the middle of the view, so a card is wholly inside while its centre
      // is less than 820 to either side. At the start of a long row that makes six cards.
      if (std::abs(card->WorldPosition().x) < 820) names.push_back(card->Name());
    }
    return names;
  }

  // The catalogue holds pointers to these. A deque leaves its elements in place as it grows at the
  // end, where a vector would move them. Standing before stage_, it is also destroyed after it.
  std::deque<LevelDefinition> copies_;
  Stage stage_;
};

TEST_F(LobbyTest, ATapOpensAMachineAndTheWayBackLeadsToTheNext) {
  Open();
  ASSERT_TRUE(stage_.Tap("MachineDisplayRoot_RerudUve"));
  stage_.Step(10);
  EXPECT_TRUE(TransitionUI::Instance()->IsActivated());
  ASSERT_TRUE(stage_.WaitUntil([] { return Scenes::ActiveName() == "Generic_Game"; }));
  EXPECT_EQ(LevelManager::currentLevelName(), "RerudUve");
  WaitForTheCurtain();

  ASSERT_TRUE(stage_.Tap("Paytable"));
  stage_.Wait(1);
  EXPECT_EQ(stage_.Read("FullScreenHelpInstantiator/Title"), "AURORA WOLVES");
  ASSERT_TRUE(stage_.Tap("FullScreenHelpInstantiator/Close"));
  stage_.Wait(1);

  ASSERT_TRUE(stage_.Tap("Home/Back"));
  ASSERT_TRUE(stage_.WaitUntil([] { return Scenes::ActiveName() == "Generic_MainMenu"; }));
  WaitForTheCurtain();
  // Another machine can be entered only if the way back has cleared the transition, as the
  // catalogue refuses a choice while one is under way.
  ASSERT_TRUE(stage_.Tap("MachineDisplayRoot_Stacked"));
  EXPECT_TRUE(stage_.WaitUntil([] { return Scenes::ActiveName() == "Generic_Game"; }));
}

TEST_F(LobbyTest, ALockedMachineSaysWhatItTakes) {
  Open();
  MachineDisplayRoot_03* machine = Machine("Age4");
  ASSERT_EQ(machine->currentState, MachineButtonState::lockedLevel);
  ASSERT_TRUE(stage_.Tap("MachineDisplayRoot_Age4"));
  stage_.Step(30);
  EXPECT_EQ(stage_.Read("c_popOutYellowBanner/Banner/Text"), "OPENS AT LEVEL 4");
  EXPECT_EQ(Scenes::ActiveName(), "Generic_MainMenu");

  // The level is set directly, so the test asks for the check of the buttons itself. The same
  // card, still held in machine, has to change.
  Player::Instance().SetLevel(4);
  MachineStateManager_03::Instance()->OnCheckMachineButtonStates();
  stage_.Step(30);
  EXPECT_EQ(machine->currentState, MachineButtonState::available);
  EXPECT_FALSE(Shows(machine, "c_leftLockSquare"));
}

TEST_F(LobbyTest, InOneEditionANewLevelCelebratesItsMachineAndLeadsThere) {
  Open();
  Player::Instance().SetLevel(4);
  MachineSlots::ShowNewlyUnlocked(4);
  CanopexGames::currentGame = CanopexGames::GameNames::Ambercoft;
  MachineSlots::ShowNewlyUnlocked(7);  // opens none
  stage_.Wait(1);
  // One check covers both calls above: level 4 outside the one edition, and level 7 inside it.
  EXPECT_EQ(stage_.Find("MachineUnlockedShowNextWindow"), nullptr);
  MachineSlots::ShowNewlyUnlocked(4);
  CanopexGames::currentGame = CanopexGames::GameNames::Skarnholt;
  stage_.Step(5);
  EXPECT_FALSE(stage_.Find("MachineUnlockedShowNextWindow/Close"));
  stage_.Wait(2);
  EXPECT_EQ(stage_.Read("MachineUnlockedShowNextWindow/Next/Ahead/NextLevel"), "LEVEL 19");
  ASSERT_TRUE(stage_.Tap("MachineUnlockedShowNextWindow/Play"));
  ASSERT_TRUE(stage_.WaitUntil([] { return Scenes::ActiveName() == "Generic_Game"; }));
  EXPECT_EQ(LevelManager::currentLevelName(), "Age4");
}

TEST_F(LobbyTest, TheInfoPageOpensNoLockedMachine) {
  Open();
  ASSERT_TRUE(stage_.Tap(Machine("Age4")->Poster()->FindBelow("b_infoButton")));
  stage_.Wait(1);
  EXPECT_NE(LevelManager::currentLevelName(), "Age4");
  ASSERT_TRUE(stage_.Tap("Stats/Play"));
  stage_.Wait(2);
  EXPECT_EQ(Scenes::ActiveName(), "Generic_MainMenu");
  EXPECT_TRUE(stage_.Find("c_popOutYellowBanner/Banner"));

  // The same button on the page of an open machine does lead in, so the refusal above came from
  // the lock.
  TransitionUI::ShowTransitionInfo("Stacked");
  stage_.Wait(1);
  ASSERT_TRUE(stage_.Tap("Stats/Play"));
  EXPECT_TRUE(stage_.WaitUntil([] { return Scenes::ActiveName() == "Generic_Game"; }));
}

TEST_F(LobbyTest, TheInfoPageTellsOfItsMachineAndTheBackKeyClosesOnlyThat) {
  Open();
  BackButtonController::Instance();
  LobbySlots::HasReleaseEvent.Replace(
      [](const std::string& machine) { return machine == "Knight"; });
  for (auto [machine, hasEvent] : {std::pair{"Knight", true}, {"Stacked", false}}) {
    // The flag is set against the event, so Knight shows the event without a jackpot and Stacked
    // the reverse. It is true again before the checks, so the page has to settle its sections
    // during ShowTransitionInfo.
    LevelManager::getLevelDefinition(machine)->progressiveJackPot = !hasEvent;
    TransitionUI::ShowTransitionInfo(machine);
    LevelManager::getLevelDefinition(machine)->progressiveJackPot = true;
    stage_.Wait(1);
    const MachineStatsCluster* stats = TransitionUI::Instance()->machineStatsCluster;
    EXPECT_EQ(stats->logo->Picture(), MachineFolder(machine) + "/logo");
    EXPECT_EQ(stats->ReleaseEventSection->IsActive(), hasEvent);
    EXPECT_EQ(stats->HintSection->IsActive(), !hasEvent);
    EXPECT_EQ(stats->jackpotObject->IsActive(), !hasEvent);
    EXPECT_FALSE(stats->jackpotObject->Children().empty());  // the panel goes with it

    stage_.Press("Escape");
    stage_.Wait(1);
    EXPECT_FALSE(stats->Owner()->IsActive());
    // An empty stack means that the one key press closed the page and opened nothing of the lobby
    // in its place.
    EXPECT_TRUE(WindowStack::FromTop().empty());
  }
  stage_.Press("Escape");  // it is the lobby's again
  stage_.Wait(1);
  EXPECT_FALSE(WindowStack::FromTop().empty());
}

TEST_F(LobbyTest, ReelsCanBeSpunAMomentAfterTheTap) {
  Open();
  ASSERT_TRUE(stage_.Tap("MachineDisplayRoot_RerudUve"));
  auto canSpin = [&] {
    Object* spin = stage_.Find("Controls/Spin");
    // Being in the scene is not enough: the button counts once there is a place where a tap
    // reaches it.
    return spin && SceneView::PlaceToTap(spin);
  };
  EXPECT_TRUE(stage_.WaitUntil(canSpin, 0.55f));  // while the curtain rises
  ASSERT_TRUE(stage_.Tap("Controls/Spin"));
  EXPECT_TRUE(stage_.WaitUntil([] { return !SlotsEngine::Instance()->IsIdle(); }, 0.1f));
}

TEST_F(LobbyTest, TheLogoFliesFromThePosterThatWasTapped) {
  Open();
  const Object* onPoster = Machine("Stacked")->Poster()->Child("Logo");
  ASSERT_TRUE(stage_.Tap(Machine("Stacked")->Owner()));
  ASSERT_TRUE(stage_.WaitUntil([] { return TransitionUI::Instance()->IsActivated(); }));
  const MachineStatsCluster* stats = TransitionUI::Instance()->machineStatsCluster;
  const Object* flying = stats->tweenedLogo->Owner();
  EXPECT_FALSE(stats->machineLogoRoot->IsActive());
  // The curtain is noticed a little after the tap, when the logo may already have moved, hence the
  // margin of 45. The landing in the middle is held to 1.
  EXPECT_NEAR(flying->WorldPosition().y, onPoster->WorldPosition().y, 45);
  stage_.Wait(0.5f);
  EXPECT_NEAR(flying->WorldPosition().x, 0, 1);
}

TEST_F(LobbyTest, AHundredMachinesArePagedThroughAndOnlyThoseInViewHavePosters) {
  Multiply(100);
  Open();
  auto* row = MachineButtonSliderController::Instance();
  std::vector<std::string> seen = WhollyInView();
  ASSERT_EQ(seen.size(), 6u);
  EXPECT_FALSE(row->InOrder().back()->Child("Poster"));
  // The loop ends when the arrow can no longer be tapped, at the end of the row.
  while (stage_.Tap("Right/Arrow")) {
    stage_.Wait(1);
    for (const std::string& name : WhollyInView()) {
      EXPECT_TRUE(stage_.Find(name + "/Poster")) << name;
      // Pages may share cards, so a name is added once; otherwise the 100 below would count visits
      // and not machines.
      if (std::ranges::count(seen, name) == 0) seen.push_back(name);
    }
  }
  EXPECT_EQ(seen.size(), 100u);  // the adventure has a card, the video jackpot no poster

  row->draggablePanel->Jump(4321);  // as by the scroll bar
  stage_.Wait(1);
  // The row does not stay between cells: it settles on whole ones, here 121 back from 4321.
  EXPECT_EQ(row->draggablePanel->Offset(), 4200);

  row->draggablePanel->Jump(0);
  const Vec2 arrow = stage_.Find("Right/Arrow")->WorldPosition().XY();
  // A drag from the arrow to itself over 60 frames is a press that is held.
  stage_.Drag(arrow, arrow, 60);  // held for a second: 3, 4, 5 and 6 machines
  stage_.Wait(2);
  // The row started from zero, so it has gone 3 + 4 + 5 + 6 = 18 cells, each repeat of the held
  // arrow going one machine farther than the last.
  EXPECT_EQ(row->draggablePanel->Offset(), 18 * row->gridObject->cell.x);
}

TEST_F(LobbyTest, TheRowStandsAtTheLastMachineOrAtTheOneThatIsAskedFor) {
  // Counted from the size of the catalogue, so that the copies up to Stacked90 exist however many
  // machines the game has.
  Multiply(LevelManager::Instance()->AllMachines().size() + 90);
  Player::Instance().SetExperience(1);
  LevelManager::Instance()->SetCurrentLevel("Stacked70", true);
  Open();
  // The whole name is compared, so Stacked50 in view does not pass for Stacked5.
  auto isInView = [](const char* name) {
    return std::ranges::count(WhollyInView(), Str("MachineDisplayRoot_", name)) == 1;
  };
  EXPECT_TRUE(isInView("Stacked70"));
  EXPECT_FALSE(Machine("Stacked30")->Owner()->Child("Poster"));  // no ride past the others

  // By its whole name, though a longer one comes first.
  Player::Instance().properties.favorite_machines = {"Stacked50"};
  MachineButtonSliderController::Instance()->RefreshSlider();
  MachineStateManager_03::Instance()->OverrideCenterOnMachine("Stacked5");
  MachineStateManager_03::Instance()->RunCenterOnMachine();
  stage_.Wait(2);
  EXPECT_TRUE(isInView("Stacked5"));

  LobbyCameraManager::Instance()->SetCameraActive(false);
  // The favourite Stacked50 stands near the front, so it is in view when the row is at its left
  // end. This request, made with the camera off, has to win over the later one for Stacked80 once
  // the camera is back.
  MachineButtonSliderController::Instance()->centerOnLeftMachine();
  MachineButtonSliderController::Instance()->centerOnMachine(Machine("Stacked80")->Owner());
  stage_.Wait(1);
  LobbyCameraManager::Instance()->SetCameraActive(true);
  stage_.Wait(2);
  EXPECT_TRUE(isInView("Stacked50"));
}

TEST_F(LobbyTest, TheRowGoesWithTheLastMachineUntilThePlayerTurnsIt) {
  Multiply(LevelManager::Instance()->AllMachines().size() + 90);
  Player::Instance().SetExperience(1);
  LevelManager::Instance()->SetCurrentLevel("Stacked70", true);
  Open();
  stage_.Wait(2);
  auto* row = MachineButtonSliderController::Instance()->draggablePanel.Get();
  // Static, so that the handler needs no capture and holds no reference to a local of the test.
  static std::string event;
  LobbySlots::HasReleaseEvent.Replace([](const std::string& name) { return name == event; });
  auto setEvent = [&](const char* machine) {
    event = machine;
    MachineStateManager_03::Instance()->OnCheckMachineButtonStates();
    stage_.Wait(3);
  };
  const float before = row->Offset();
  setEvent("Stacked70");  // which now stands at the front
  // The event moves the card to the front, so a row that follows it ends at a smaller offset.
  EXPECT_LT(row->Offset(), before);
  EXPECT_EQ(std::ranges::count(WhollyInView(), "MachineDisplayRoot_Stacked70"), 1);

  // A shift that the lobby did not make itself counts as the player's turn. After it the row must
  // stay put, even though the end of the event changes the place of Stacked70 again.
  row->Jump(row->Offset() + 3 * MachineButtonSliderController::Instance()->gridObject->cell.x);
  const float turned = row->Offset();
  setEvent("");
  EXPECT_EQ(row->Offset(), turned);
}

TEST_F(LobbyTest, ARefreshWhileTheRowIsBuiltIsNotLost) {
  Multiply(100);
  // Open is not used because it waits for the whole row. The refresh has to fall in the time when
  // Age4 has its card but the row is not yet complete.
  stage_.OpenScene("Generic_MainMenu");
  ASSERT_TRUE(stage_.WaitUntil([] {
    return Machine("Age4") && Machine("Age4")->currentState == MachineButtonState::lockedLevel;
  }));
  ASSERT_FALSE(MachineStateManager_03::Instance()->IsComplete());
  Player::Instance().SetLevel(99);
  MachineStateManager_03::Instance()->OnCheckMachineButtonStates();
  stage_.Wait(1);
  EXPECT_EQ(Machine("Age4")->currentState, MachineButtonState::available);
}

TEST_F(LobbyTest, CardsOfFeaturesComeFirstButAFinishedAdventureLast) {
  // Added before Open, because the row asks for the cards of features while it is built.
  LobbySlots::AddFeatureButtons.Add([](Object* row) { Object::Make("0_Jackpot", row); });
  Open();
  auto* row = MachineButtonSliderController::Instance();
  EXPECT_EQ(row->InOrder()[0]->Name(), "0_Jackpot");
  EXPECT_EQ(row->InOrder()[1]->Name(), "1_AdventureModeMachineButton");
  LobbySlots::IsAdventureFinished.Replace([] { return true; });
  row->RefreshSlider();
  stage_.Step();
  EXPECT_EQ(row->InOrder().back()->Name(), "1_AdventureModeMachineButton");
}

TEST_F(LobbyTest, ATournamentCostsItsPriceOnlyWhenItIsEntered) {
  Open();
  Ref<Object> list = stage_.Make("frames/FullScreen");
  CameraManager::Instance()->DisableCamerasExcept(list->Get<Camera>(), 0, list);
  Decimal before = Player::Instance().credits();
  LevelManager::Instance()->transitionStarted = true;  // the catalogue refuses
  MachineStateManager_03::Instance()->LaunchTournamentSlot("Stacked", 500);
  stage_.Wait(1);
  // A refused launch must leave no trace, neither in the credits, nor in the mode, nor in the
  // cameras.
  EXPECT_EQ(Player::Instance().credits(), before);
  EXPECT_FALSE(Game::tournamentMode);
  EXPECT_FALSE(CameraManager::MainCamera()->IsEnabled());  // the list stays

  LevelManager::Instance()->transitionStarted = false;
  // Two launches before a single frame has passed, as from a double tap: of 10,000 credits 9,500
  // must be left, not 9,000.
  for (int taps = 0; taps < 2; ++taps)
    MachineStateManager_03::Instance()->LaunchTournamentSlot("Stacked", 500);
  stage_.Step(5);
  EXPECT_EQ(Player::Instance().credits(), before - 500);
  EXPECT_TRUE(Game::tournamentMode);
  EXPECT_EQ(Game::tournamentSpins, 40);
  EXPECT_EQ(Game::getTournamentPayout(0), 12500);
  EXPECT_TRUE(CameraManager::MainCamera()->IsEnabled());
}

TEST_F(LobbyTest, ADownloadShowsWhileItRunsAndWaitsAgainWhenItFails) {
  LevelManager::Instance()->GetLevelDefinition("Stacked")->downloadOnly = true;
  Open();
  MachineStateManager_03::Instance()->DownloadMachineByName("Stacked");  // no server answers
  MachineDisplayRoot_03* machine = Machine("Stacked");
  // The progress is posted by hand, as no server is there to cause any. The 0.456 is rounded to 46
  // per cent, where cutting it off would give 45.
  NotificationCenter::PostNotification(
      nullptr, kAssetLoadingProgress,
      {{"machineName", std::string("Stacked")}, {"progress", 0.456f}});
  EXPECT_EQ(stage_.Read("c_downloadProgress/Bar/Text"), "46%");

  ASSERT_TRUE(PlayUntil([] { return !MachineLoader::IsLoading("Stacked"); }));
  stage_.Wait(1);
  // The failure brings up this popup, which has to be away before the button on the card can be
  // tapped.
  Scenes::Find<NoConnectionPopup>()->SetActive(false);
  MachineStateManager_03::Instance()->OnCheckMachineButtonStates();
  stage_.Wait(1);
  EXPECT_FALSE(Shows(machine, "c_downloadProgress"));
  ASSERT_TRUE(stage_.Tap("b_downloadButton"));
  EXPECT_TRUE(MachineLoader::IsLoading("Stacked"));
}

TEST_F(LobbyTest, PostersAndPopupsTellWhatIsSpecial) {
  auto level = [](const char* name) { return LevelManager::Instance()->GetLevelDefinition(name); };
  SystemClock::Freeze(DateTime(2030, 3, 9));
  level("Stacked")->releaseDate = "3/10/2030";
  level("Knight")->releaseDate = "3/8/2030";
  level("RerudUve")->vipReqLevel = 2;
  LevelManager::Instance()->ClearCachedLevels();
  PosterSlots::CollectionLevel.Replace(
      [](const std::string& name) { return name == "Knight" ? 4 : 1; });
  Open();
  auto shows = [](const char* machine, const char* part) {
    return Machine(machine)->Poster()->FindBelow(part)->IsActive();
  };
  EXPECT_TRUE(shows("Knight", "Diamond2") && !shows("Knight", "Diamond3") &&
              !shows("Knight", "Star1"));
  EXPECT_TRUE(shows("RerudUve", "Star2") && !shows("RerudUve", "Star3"));

  ASSERT_TRUE(stage_.Tap("MachineDisplayRoot_Stacked"));
  stage_.Wait(1);
  // From midnight to midnight is a whole day, which the timer writes as 24 hours and not as zero.
  EXPECT_EQ(stage_.Read("MachineComingSoonWindow/Timer/Left"), "24:00:00");
  SystemClock::Freeze(DateTime(2030, 3, 9) + TimeSpan::Seconds(5));
  // The timer follows the frozen clock and not the frames: 31 of them pass, yet only the five
  // seconds are taken off, which leaves 23:59:55.
  stage_.Step(31);
  EXPECT_EQ(stage_.Read("MachineComingSoonWindow/Timer/Left"), "23:59:55");
  ASSERT_TRUE(stage_.Tap("MachineComingSoonWindow/Close"));
  stage_.Wait(1);

  static std::string offered;
  LobbySlots::OfferVipMachine.Replace(
      [](const std::string& name, const Decimal&) { offered = name; });
  ASSERT_TRUE(stage_.Tap("MachineDisplayRoot_RerudUve"));
  stage_.Wait(1);
  ASSERT_TRUE(stage_.Tap("VipLockedMachine/Buttons/First"));
  EXPECT_EQ(offered, "RerudUve");

  Machine("Knight")->MarkToDestroy();
  stage_.Wait(1);
  EXPECT_FALSE(stage_.Find("MachineDisplayRoot_Knight"));
  EXPECT_EQ(stage_.Complaints(), "");
}

TEST_F(LobbyTest, AMachineWithoutArtIsPlayedAllTheSame) {
  // One more than the catalogue has makes Stacked1, a name that no machine of the game bears; the
  // choice has to succeed all the same.
  Multiply(LevelManager::Instance()->AllMachines().size() + 1);
  EXPECT_TRUE(LevelManager::Instance()->SetCurrentLevel("Stacked1", true));
}

// The lobby lies below the sounds of the reels, and its music is theirs.
TEST_F(LobbyTest, MusicPlaysFromTheStart) {
  stage_.OpenScene("Generic_Bootstrap");
  stage_.Wait(0.5f);
  EXPECT_EQ(Music::CurrentPlaylist(), "lobby");
  // Another piece when the player comes back, and that of the place meanwhile.
  const std::string first(Music::Current());
  // A list of one piece, so that what has to play is known.
  Music::SetPlaylist("store", {"music/free-spins"});
  Object* store = Template::MakeFromText(R"(<Object><PlaceMusic place="store"/></Object>)");
  stage_.Step();
  EXPECT_EQ(Music::Current(), "music/free-spins");
  store->SetActive(false);
  EXPECT_EQ(Music::CurrentPlaylist(), "lobby");
  EXPECT_NE(Music::Current(), first);
}

// Each step adds a condition and takes none away, so the state expected next has to outrank those
// before it: level lock, VIP lock, VIP unlocked, league, adventure and at last the release date.
TEST(MachineStates, ReleaseDatesComeBeforeFeaturesAndFeaturesBeforeLocks) {
  Player::Instance().Load();
  LevelDefinition level;
  level.unlockLevel = 50;
  auto state = [&] { return MachineStateManager_03::StateOf(level); };
  EXPECT_EQ(state(), MachineButtonState::lockedLevel);
  level.vipReqLevel = 2;
  EXPECT_EQ(state(), MachineButtonState::lockedVipLevel);
  Player::Instance().properties.vip_unlocked_machines.push_back(level.levelName);
  EXPECT_EQ(state(), MachineButtonState::vipLevelAvailable);
  LobbySlots::IsLeagueExclusive.Replace([](const std::string&) { return true; });
  EXPECT_EQ(state(), MachineButtonState::leagueExclusiveNormal);
  LobbySlots::IsAdventureLocked.Replace([](const std::string&) { return true; });
  EXPECT_EQ(state(), MachineButtonState::adventureLocked);
  level.releaseDate = "3/10/2030";
  SystemClock::Freeze(DateTime(2030, 3, 9));
  // The text of the date takes effect through this call. The second date below needs no further
  // one, as only the clock has moved.
  level.SetupTimeDate();
  EXPECT_EQ(state(), MachineButtonState::comingSoon);
  SystemClock::Freeze(DateTime(2030, 3, 11));
  EXPECT_EQ(state(), MachineButtonState::newmachine);
}

}  // namespace
