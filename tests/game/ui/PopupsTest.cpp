/*
 * Checks popups as the player meets them: switches in the settings, the back key, the question
 * after a lost connection, buttons that open windows, and features that open with level or
 * purchase. Windows go through the queue of OtherWindowsManager, which needs the window layers, so
 * the fixture makes these first. After a window is asked for, the tests wait half a second before
 * they tap. Player, feature list and sound are shared by the whole program, and the tests set what
 * they rely on.
 */
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/features/FeatureCreeper.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/BackButtonController.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QuitConfirmPopup.h"
#include "game/ui/windows/SettingsWindow.h"
#include "game/ui/windows/SoundStateManager.h"
#include "runtime/app/Stage.h"
#include "runtime/input/Keys.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Sound.h"
#include "tests/game/player/PlayerTest.h"

namespace {

// The stage is a member and therefore exists before the constructor's body puts the layers on it.
// Shown gives an empty string when no window is active.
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
  EXPECT_EQ(Sound::Volume(SoundVolume::Effects), 1);
  // As after a restart.
  Sound::SetVolume(SoundVolume::Music, 1);
  // The volume was turned up behind the manager's back; Apply must bring it down again from the
  // remembered switch.
  SoundStateManager::Apply();
  EXPECT_EQ(Sound::Volume(SoundVolume::Music), 0);
  // Music goes on while sound goes off, which shows that neither switch moves the other's volume.
  ASSERT_TRUE(stage.Tap("Music/Box"));
  ASSERT_TRUE(stage.Tap("Sound/Box"));
  stage.Step(2);
  EXPECT_EQ(Sound::Volume(SoundVolume::Effects), 0);
  EXPECT_EQ(Sound::Volume(SoundVolume::Music), 1);
  EXPECT_EQ(stage.Complaints(), "");
}

TEST_F(PopupsTest, TheBackKeyLeadsOneStepBackAndAtLastToTheQuestionWhetherToQuit) {
  Object::Make("Home")->Add<QuitConfirmButton>();
  BackButtonController::Instance();
  ConnectionlessPopupManager::EnableWindow<SettingsWindow>(1, true);
  stage.Wait(0.5f);
  // The first press closes the settings. Only the second, with nothing left to close, asks whether
  // to quit, and the third takes that question back.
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
  // It has to be a std::function with a name, because the lambda hands itself to the next popup.
  // That popup is asked for while the answer to the last one is still being given, so closing the
  // old one must not take the new question or its callback along.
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
  // Closing without a retry answers false, which ends the chain.
  ASSERT_TRUE(stage.Tap("NoConnectionPopup/Close"));
  stage.Step(2);
  EXPECT_EQ(givenUp, 1);
}

// Collects answers that come as notifications, as origin=event. Describe ties the notification's
// name to Hear, and OnCreated subscribes.
class AnswerListener : public Component {
 public:
  static void Describe(ClassTable<AnswerListener>& t) {
    t.Call(kNoConnectionPopupEvent, &AnswerListener::Hear);
  }
  void OnCreated() override { NotificationCenter::AddObserver(this, kNoConnectionPopupEvent); }
  void Hear(const Notification& n) {
    heard += Str(n.data.Get<std::string>("origin"), "=", n.data.Get<int>("event"));
  }
  std::string heard;
};
REGISTER_COMPONENT(AnswerListener, Component)

TEST_F(PopupsTest, AnAnswerGoesToWhoAskedAndNotToOneWhoLeftOrComesNext) {
  auto* listener = Object::Make("Listener")->Add<AnswerListener>();
  NoConnectionPopup::ShowPopup("Left", "", [](bool) { ADD_FAILURE() << "it went with its scene"; });
  stage.Wait(0.5f);
  // Closing the windows drops the first question together with its callback; calling it later
  // would fail the test.
  SceneSlots::CloseWindows();
  // Without a callback the answer is sent as a notification that carries the origin; the first
  // button gives 1.
  NoConnectionPopup::ShowPopup("machine:Knight");
  stage.Wait(0.5f);
  ASSERT_TRUE(stage.Tap("NoConnectionPopup/Buttons/First"));
  stage.Step(2);
  NoConnectionPopup::ShowPopup("Next");
  stage.Wait(0.5f);
  // Exactly one entry: neither the popup that was closed nor the one that came next has added an
  // answer.
  EXPECT_EQ(listener->heard, "machine:Knight=1");
}

TEST_F(PopupsTest, AButtonsPopupGoesFirstAtOnceOrNotAtAll) {
  const std::pair<const char*, const char*> cases[] = {
      {R"(windowType="SettingsWindow")", "later"},
      {R"(windowType="SettingsWindow" queueTheWindow="false")", "now"},
      {R"(windowType="SettingsWindow" onlyWhenNoActiveWindows="true")", "never"},
      {R"(windowType="BonusCollect")", "never"},
      {R"(windowType="DailyGoalsPopup")", "never"}};
  // Fetched beforehand, so the loop can ask whether the window is active even in the cases where
  // it never opens.
  auto* settings = ConnectionlessPopupManager::GetWindow<SettingsWindow>();
  for (const auto& [fields, expected] : cases) {
    // Another popup is already waiting in each round. A plain button goes ahead of it at the next
    // frame, one that doesn't queue opens at once, and one that wants no other window gives up.
    NoConnectionPopup::ShowPopup("Waits");
    Template::MakeFromText(Str("<Object><ConnectionlessPopupButton ", fields, "/></Object>"))
        ->Call("OnClick");
    // Read before any frame runs; this alone tells "now" from "later".
    bool now = settings->IsActive();
    stage.Step(2);
    EXPECT_STREQ(now ? "now" : settings->IsActive() ? "later" : "never", expected) << fields;
    settings->Close();
    SceneSlots::CloseWindows();
  }
  EXPECT_EQ(stage.Complaints(), "");
}

// Level and purchases belong to the one Player, so they are put back before each test. Configure
// replaces the whole feature list with a single entry for CLUBS.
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
  // Has to come before the first Configure, which throws this list away.
  EXPECT_GT(FeatureLocker::Instance()->FeatureList().size(), 20u);  // the game's own
  Configure({.unlockLevel = 5});
  EXPECT_FALSE(IsOpen());
  // A feature locked by level may still be shown, unlike one locked by platform, which is hidden
  // as well.
  EXPECT_TRUE(FeatureLocker::FeatureCanBeShown(FeatureNames::CLUBS));
  EXPECT_FALSE(FeatureLocker::IsFeatureUnlocked("LEAGUES"));  // not configured
  Player::Instance().SetLevel(5);
  EXPECT_TRUE(IsOpen());
  // The level is 5 by now and enough, so only the purchase is missing.
  Configure({.unlockLevel = 1, .purchaseRequired = true});
  EXPECT_FALSE(IsOpen());
  Player::Instance().total_purchased = 2;
  EXPECT_TRUE(IsOpen());
  // Level 50 is far off, but the feature was open a moment ago, and that is remembered across the
  // new list.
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
  // The button is switched off at this point and must still hear the notification. Both objects
  // change during the call, with no frame between.
  NotificationCenter::PostNotification(nullptr, kLevelUp);
  EXPECT_TRUE(button->IsOn() && !lock->IsOn());
}

}  // namespace
