#include <gtest/gtest.h>

#include <cmath>

#include "core/Text.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/ui/cameras/CameraManager.h"
#include "game/ui/cameras/CameraOperator.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/BackButtonController.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QueuedWindowProxy.h"
#include "game/ui/windows/SettingsWindow.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Pin.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"

namespace {

class PlainNotice : public Component {};
REGISTER_COMPONENT(PlainNotice, Component)

class FramesTest : public testing::Test {
 protected:
  FramesTest() { stage.Make("windows/WindowLayers"); }
  WindowFrame* Open(const char* frame) {
    Object* window = stage.Make(Str("frames/", frame));
    OtherWindowsManager::Instance()->ShowWindow(window);
    stage.Wait(1);
    return window->Get<WindowFrame>();
  }
  Stage stage;
};

TEST_F(FramesTest, AWaitingWindowTakesNoChoiceButCanBeLeftAndComesBackReady) {
  WindowFrame* offer = Open("Offer");
  int bought = 0, dismissed = 0;
  offer->Show("SALE", "", {{"$1", [&] { ++bought, offer->Wait(); }, false}}, [&] { ++dismissed; });
  for (int i = 0; i < 2; ++i) stage.Tap("Offer/Buttons/First"), stage.Step(2);
  EXPECT_EQ(bought, 1);
  ASSERT_TRUE(stage.Tap("Offer/Close"));
  stage.Step();
  EXPECT_TRUE(dismissed == 1 && !offer->IsActive() && !offer->IsWaiting());
  stage.Wait(0.5f);
  EXPECT_EQ(stage.Complaints(), "");
}

TEST_F(FramesTest, EnterPressesTheOneGreenButtonAndNeverOneThatBuys) {
  int answers = 0;
  auto enterIn = [&](const char* frame, const char* caption, std::function<void()> work) {
    WindowFrame* window = Open(frame);
    window->Show("", "", {{caption, std::move(work)}, {"LATER"}});
    stage.Step();
    stage.Press("Return");
    window->Close();
    stage.Wait(0.5f);
    return std::exchange(answers, 0);
  };
  EXPECT_EQ(enterIn("Notice", "OK", [&] { ++answers; }), 1);
  EXPECT_EQ(enterIn("Offer", "$1.99", [&] { ++answers; }), 0);
  EXPECT_EQ(stage.Complaints(), "");
  // Nor where a window hides a purchase behind its plain button.
  enterIn("Notice", "MORE", [&] { ++answers, PurchaseProxy::Purchase("coins"); });
  EXPECT_TRUE(Contains(stage.Complaints(), "No key may buy coins"));
}

TEST_F(FramesTest, AWindowThatComesUnaskedSellsNothingAtATapThatWasMeantForAnother) {
  int bought = 0;
  WindowFrame* offer = stage.Make("frames/Offer")->Get<WindowFrame>();
  offer->Show("SALE", "", {{"$1", [&] { ++bought; }, false}});
  auto* button = stage.Make("ui/Button")->Get<Button>();
  auto open = [&] { OtherWindowsManager::Instance()->ShowWindow(offer->Owner()); };
  // How many of ten taps in a row buy, from when it opens; all but the first take a tenth of a
  // second.
  auto tapAlong = [&] {
    bought = 0;
    stage.WaitUntil([&] { return offer->IsActive(); });
    for (int i = 0; i < 10; ++i) stage.Tap("Offer/Buttons/First"), stage.Wait(0.1f - 2 / 60.f);
    return bought;
  };
  open();
  EXPECT_EQ(tapAlong(), 2) << "unasked";
  ConnectionlessPopupManager::EnableWindow<SettingsWindow>(1, false);
  stage.Wait(2);
  ConnectionlessPopupManager::PutAway<SettingsWindow>();
  EXPECT_EQ(tapAlong(), 2) << "it comes to the front again";
  offer->Close();
  stage.Wait(1);
  button->onClick.Add(offer, open);
  stage.Tap(button->Owner());
  EXPECT_GE(tapAlong(), 9) << "asked for";
  offer->Close();
  stage.Wait(1);
  // A tap on the window before it asks for nothing.
  ConnectionlessPopupManager::EnableWindow<PlainNotice>(1, true)->Get<WindowFrame>()->SetChoices(
      {{"COLLECT", open}});
  stage.Wait(0.5f);
  stage.Tap("PlainNotice/Buttons/First");
  EXPECT_EQ(tapAlong(), 2) << "in the place of another";
  EXPECT_EQ(stage.Complaints(), "");
}

TEST_F(FramesTest, InATallWindowANoticeGrowsAndStaysWhole) {
  WindowFrame* notice = Open("Notice");
  auto seenAt = [&](int width, int height) {
    stage.Resize(width, height);
    stage.Step(2);
    const Rect button = Widget::Bounds(notice->Owner()->Child("Close"), nullptr);
    EXPECT_LE(button.Right(), SceneView::Visible().Right());
    return notice->Owner()->Scale().x;
  };
  EXPECT_EQ(seenAt(1280, 720), 1);
  EXPECT_GT(seenAt(720, 1280), 1.4f);
  notice->Owner()->SetPosition(Vec2{300, 0});  // over something at the side
  EXPECT_EQ(seenAt(1920, 1080), 1);
  EXPECT_EQ(notice->Owner()->Position().x, 300);
  EXPECT_GT(seenAt(800, 1280), 1.4f);
}

// As the choice of a face, which lies in the page of the profile, which lies in the player's card.
TEST_F(FramesTest, AWindowInAnotherGrowsNoFurther) {
  stage.Resize(720, 1280);
  WindowFrame* notice = Open("Notice");
  Object* inner = Template::Make("frames/Notice", notice->Owner());
  WindowStack::Open(inner, WindowStack::Through::Nothing);
  stage.Wait(1);
  EXPECT_NEAR(inner->WorldScale().x, notice->Owner()->WorldScale().x, 0.001f);
}

// A template whose words stand out beside its box says so by its `reach`.
TEST_F(FramesTest, InATallWindowNoWindowGrowsBeyondTheEdge) {
  stage.Resize(720, 1280);
  stage.Step();
  constexpr float kWholeScreen = 3000;  // a button that takes taps anywhere
  for (const std::string& path : Template::List("")) {
    Object* made = Template::MakeLoose(path);
    for (const auto* frame : made->GetAllBelow<WindowFrame>(Inactive::Include)) {
      if (frame->Get<Pin>()) continue;  // it fills the screen
      const Object* window = frame->Owner();
      for (Widget* part : window->GetAllBelow<Widget>(Inactive::Include)) {
        const Object* owner = part->Owner();
        if (!(owner->Get<Label>() || owner->Get<Button>()) || owner->GetAbove<ScrollView>() ||
            part->Size().x > kWholeScreen) {
          continue;
        }
        for (float x : {part->Area().x, part->Area().Right()}) {
          const float place = window->ToLocal(owner->ToWorld(Vec2{x, 0})).x * frame->Growth();
          EXPECT_LE(std::abs(place), SceneView::Visible().width / 2)
              << path << " " << owner->Name();
        }
      }
    }
    made->DestroyNow();
  }
}

TEST_F(FramesTest, TabsFillTheListOrSayThatItIsEmpty) {
  WindowFrame* list = Open("List");
  std::string chosen;
  for (int round = 0; round < 2; ++round) {
    list->SetTabs({"ALL", "NONE"}, [&](int tab) {
      chosen += Str(tab);
      list->ShowRows(tab == 0 ? 50 : 0, {});
    });
    stage.Step(2);
    EXPECT_TRUE(stage.Find("Row") && !stage.Find("Nothing"));
    ASSERT_TRUE(stage.Tap("Tab2"));
    stage.Step(2);
    EXPECT_TRUE(!stage.Find("Row") && stage.Find("Nothing"));
  }
  EXPECT_EQ(chosen, "0101");
}

TEST_F(FramesTest, TheLatestWindowLiesOnTopAndTheBackKeyClosesThemFromThere) {
  BackButtonController::Instance();
  auto* settings = ConnectionlessPopupManager::GetWindow<SettingsWindow>();  // loaded first
  auto* notice = CanvasWindowManager::Instance()->ShowCanvasMonolith<PlainNotice>(1);
  stage.Wait(0.5f);
  ConnectionlessPopupManager::EnableWindow<SettingsWindow>(1, false);
  stage.Wait(0.5f);
  EXPECT_FALSE(stage.Tap("PlainNotice/Close"));
  stage.Press("Escape");
  stage.Step(2);
  EXPECT_TRUE(!settings->IsActive() && notice->IsActive());
  stage.Press("Escape");
  stage.Step(2);
  EXPECT_EQ(OtherWindowsManager::Instance()->GetActiveWindowsCount(), 0);
}

TEST_F(FramesTest, ATransientWindowIsTheSameUntilItHasClosed) {
  auto* first = ConnectionlessPopupManager::GetWindow<PlainNotice>();
  first->Owner()->Add("DestroyOnDisable");
  EXPECT_EQ(ConnectionlessPopupManager::EnableWindow<PlainNotice>(1, false), first);
  first->SetActive(false);
  Ref<PlainNotice> second = ConnectionlessPopupManager::EnableWindow<PlainNotice>(1, true);
  stage.Step(3);
  EXPECT_TRUE(second && second->IsActive());
}

TEST_F(FramesTest, TheSceneComesBackWhenTheLastFullScreenWindowClosesInEitherOrder) {
  for (int first : {0, 1}) {
    CameraOperator* windows[2];
    for (auto& window : windows) {
      window = stage.Make("frames/FullScreen")->Get<CameraOperator>();
      window->TurnOn();
      EXPECT_FALSE(window->TurnOff());  // still opening
      stage.Wait(0.5f);
    }
    Camera* scene = CameraManager::MainCamera();
    EXPECT_FALSE(scene->IsEnabled() || windows[0]->Get<Camera>()->IsEnabled());
    EXPECT_TRUE(windows[first]->TurnOff());
    stage.Wait(0.5f);
    EXPECT_FALSE(scene->IsEnabled());

    // A popup comes up before it all the same.
    WindowFrame* notice = Open("Notice");
    EXPECT_TRUE(stage.Tap(notice->Owner()->Child("Close")));
    stage.Wait(0.5f);
    EXPECT_TRUE(stage.Tap(windows[1 - first]->Owner()->Child("Close")));
    stage.Step();
    EXPECT_TRUE(scene->IsEnabled());
  }
  EXPECT_EQ(stage.Complaints(), "");
}

TEST_F(FramesTest, AFullScreenWindowThatClosedBelowAnotherIsSeenWhenItComesBack) {
  Object *store = stage.Make("frames/FullScreen"), *profile = stage.Make("frames/FullScreen");
  for (auto [window, step] :
       {std::pair{store, "TurnOn"}, {profile, "TurnOn"}, {store, "TurnOff"}, {store, "TurnOn"}}) {
    window->Call(step);
    stage.Wait(0.5f);
  }
  EXPECT_TRUE(store->Get<Camera>()->IsEnabled());
  for (Object* window : {store, profile}) {
    EXPECT_TRUE(stage.Tap(window->Child("Close")));
    stage.Wait(0.5f);
  }
  EXPECT_TRUE(CameraManager::MainCamera()->IsEnabled());
}

TEST_F(FramesTest, AProxyHoldsTheQueueWhileItsConditionLastsAndNotBeyondAnError) {
  std::string story;
  bool fails = false;
  QueuedWindowProxy::GenerateAndQueueProxy(
      "Test",
      {[&] { story += "in "; }, [&] { return fails ? throw std::runtime_error("gone") : true; },
       [&] { story += "out"; }, 5});
  WindowFrame* notice = Open("Notice");
  EXPECT_FALSE(notice->IsActive());
  fails = true;
  stage.Step(2);
  EXPECT_TRUE(notice->IsActive());
  EXPECT_EQ(story, "in out");
  EXPECT_TRUE(Contains(stage.Complaints(), "gone"));
}

TEST_F(FramesTest, ACanvasThatSleptThroughTheEndOfAWindowTakesTapsAgain) {
  Object* canvas = Template::MakeFromText(
      R"(<Object name="Leagues"><CanvasRaycastController/><Button size="99 99"/></Object>)");
  WindowFrame* notice = Open("Notice");
  canvas->SetActive(false);
  notice->Close();
  stage.Wait(0.5f);
  canvas->SetActive(true);
  EXPECT_TRUE(stage.Tap(canvas));
}

}  // namespace
