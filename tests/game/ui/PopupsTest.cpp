#include "game/app/bus/NotificationCenter.h"
#include "game/ui/features/FeatureCreeper.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/BackButtonController.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QuitConfirmPopup.h"
#include "game/ui/windows/SettingsWindow.h"
#include "game/ui/windows/SoundStateManager.h"
#include "runtime/app/Stage.h"
#include "runtime/input/Keys.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Sound.h"
#include "tests/game/player/PlayerTest.h"

namespace {

class PopupsTest : public testing::Test {
 protected:
  PopupsTest() { stage.Make("windows/WindowLayers"); }
  static std::string Shown() { return OtherWindowsManager::Instance()->GetActiveWindowNames(); }
  Stage stage;
};

TEST_F(PopupsTest, SoundAndMusicStayOff) {
  ConnectionlessPopupManager::EnableWindow<SettingsWindow>(1, true);
  stage.Wait(0.5f);
  ASSERT_TRUE(stage.Tap("Music/Box"));
  stage.Step(2);
  EXPECT_FALSE(SoundStateManager::isMusicEnabled());
  EXPECT_EQ(Sound::Volume(SoundVolume::Music), 0);
  EXPECT_EQ(Sound::Volume(SoundVolume::All), 1);
  // As after a restart.
  Sound::SetVolume(SoundVolume::Music, 1);
  SoundStateManager::Apply();
  EXPECT_EQ(Sound::Volume(SoundVolume::Music), 0);
  ASSERT_TRUE(stage.Tap("Sound/Box"));
  stage.Step(2);
  EXPECT_EQ(Sound::Volume(SoundVolume::All), 0);
  EXPECT_EQ(stage.Complaints(), "");
}

TEST_F(PopupsTest, TheBackKeyLeadsOneStepBackAndAtLastToTheQuestionWhetherToQuit) {
  Object::Make("Home")->Add<QuitConfirmButton>();
  BackButtonController::Instance();
  ConnectionlessPopupManager::EnableWindow<SettingsWindow>(1, true);
  stage.Wait(0.5f);
  stage.Press("Escape");
  stage.Wait(0.5f);
  EXPECT_EQ(Shown(), "");
  stage.Press("Escape");
  stage.Wait(0.5f);
  EXPECT_EQ(Shown(), "QuitConfirmPopup");
  stage.Press("Escape");
  stage.Wait(0.5f);
  EXPECT_EQ(Shown(), "");
}

TEST_F(PopupsTest, ARetryThatFailsAtOnceIsAskedAgain) {
  int tries = 0, givenUp = 0;
  std::function<void(bool)> retry = [&](bool again) {
    if (!again) ++givenUp;
    if (!again) return;
    ++tries;
    NoConnectionPopup::ShowPopup("Test", "No network", retry);
  };
  NoConnectionPopup::ShowPopup("Test", "No network", retry);
  for (int i = 1; i <= 2; ++i) {
    stage.Wait(0.5f);
    ASSERT_TRUE(stage.Tap("NoConnectionPopup/Buttons/First"));
    stage.Step(2);
    EXPECT_EQ(tries, i);
  }
  stage.Wait(0.5f);
  EXPECT_EQ(Shown(), "NoConnectionPopup");
  ASSERT_TRUE(stage.Tap("NoConnectionPopup/Close"));
  stage.Step(2);
  EXPECT_EQ(givenUp, 1);
}

class FeaturesTest : public PlayerTest {
 protected:
  FeaturesTest() {
    Player::Instance().SetLevel(1);
    Player::Instance().total_purchased = 0;
  }
  static void Configure(LockedFeature feature) {
    feature.featureNameEnum = FeatureNames::CLUBS;
    FeatureLocker::Instance()->SetFeatureList({feature});
  }
  static bool IsOpen() { return FeatureLocker::IsFeatureUnlocked(FeatureNames::CLUBS); }
};

TEST_F(FeaturesTest, LevelPurchaseAndPlatformDecide) {
  EXPECT_TRUE(FeatureLocker::IsFeatureUnlocked(FeatureNames::NONE));
  EXPECT_GT(FeatureLocker::Instance()->FeatureList().size(), 20u);  // the game's own
  Configure({.unlockLevel = 5});
  EXPECT_FALSE(IsOpen());
  EXPECT_TRUE(FeatureLocker::FeatureCanBeShown(FeatureNames::CLUBS));
  EXPECT_FALSE(FeatureLocker::IsFeatureUnlocked("LEAGUES"));  // not configured
  Player::Instance().SetLevel(5);
  EXPECT_TRUE(IsOpen());
  Configure({.unlockLevel = 1, .purchaseRequired = true});
  EXPECT_FALSE(IsOpen());
  Player::Instance().total_purchased = 2;
  EXPECT_TRUE(IsOpen());
  Configure({.unlockLevel = 50, .persistPreviouslyUnlocked = true});
  EXPECT_TRUE(IsOpen());  // as it was before
  Configure({.lockedPlatformList = {"android"}});
  EXPECT_FALSE(IsOpen() || FeatureLocker::FeatureCanBeShown(FeatureNames::CLUBS));
}

TEST_F(FeaturesTest, ObjectsShowOnceTheirFeatureOpens) {
  Configure({.unlockLevel = 3});
  Object* button = Object::Make("Clubs");
  button->Add<FeatureCreeper>()->featureName = "CLUBS";
  Object* lock = Object::Make("Lock");
  auto* creeper = lock->Add<FeatureCreeper>();
  creeper->featureName = "CLUBS";
  creeper->hidesInstead = true;
  Frame::Step(2);
  EXPECT_TRUE(!button->IsOn() && lock->IsOn());
  Player::Instance().SetLevel(3);
  NotificationCenter::PostNotification(nullptr, "OnLevelUp");
  EXPECT_TRUE(button->IsOn() && !lock->IsOn());
}

}  // namespace
