#include "game/ui/controls/Scroller.h"
#include "game/ui/textures/SpritesheetAnimation.h"
#include "game/ui/tweens/TweenMovers.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/ui/behaviours/Bench.h"

TEST_F(Behaviours, TweensPlayAgainAtEveryShowing) {
  for (const char* reset :
       {"OnDisableResetTweens", "OnDisableResetTweensAdvanced", "ResetUITweensAfterDisable"}) {
    Object* it =
        Make(Str("<", reset, R"(/><Object name="Part"><TweenPosition to="100 0"/></Object>)"));
    for (int showing = 0; showing < 2; ++showing, ShowAnew(it)) {
      stage.Wait(0.5f);
      EXPECT_NEAR(it->Child("Part")->Position().x, 50, 4) << reset;
      stage.Wait(1);
    }
  }
}

TEST_F(Behaviours, ATapSendsAPopupBackEarlyAndOnlyOnce) {
  Object* it = Make(R"(<ReversePlayTweensAfterDelay/><TweenScale from="0" duration="0.2"/>
                       <TweenPosition to="100 0" duration="0.2" group="1"/>)");
  stage.Wait(0.5f);
  it->Send("OnClick");
  stage.Wait(0.3f);
  EXPECT_FALSE(it->IsOn());
  EXPECT_EQ(it->Position().x, 100);  // another group
  it->SetActive(true);
  stage.Wait(1.4f);
  EXPECT_EQ(it->Scale().x, 1);
  stage.Wait(0.4f);
  EXPECT_FALSE(it->IsOn());
}

TEST_F(Behaviours, AMoverThatIsHiddenOnItsWayStaysAtItsStart) {
  Object* it = Make(R"(<TweenMoveTo points="100 0; 100 100"/>)");
  stage.Wait(0.75f);
  EXPECT_NEAR(it->Position().y, 50, 5);
  it->SetActive(false);
  stage.Step(5);
  EXPECT_EQ(it->Position(), Vec3());
}

TEST_F(Behaviours, ASliderRunsEvenlyAndKeepsASliver) {
  Object* it = Make("<ProgressBar/><TweenSlider/>");
  int told = 0;
  it->Get<TweenSlider>()->OnTweenComplete = [&] { ++told; };
  it->Get<TweenSlider>()->AnimateSlider(1, 0, 1);
  stage.Wait(0.5f);
  EXPECT_NEAR(it->Get<ProgressBar>()->Value(), 0.5f, 0.04f);
  stage.Wait(1);
  EXPECT_EQ(it->Get<ProgressBar>()->Value(), 0.01f);
  EXPECT_EQ(told, 1);
}

namespace {

struct StripNumber : ScrollerIteamData {
  StripNumber(int value) : value(value) {}
  int value;
};
struct StripItem : ScrollerIteam {
  void SetUp(const ScrollerIteamData& data) override {
    shows = static_cast<const StripNumber&>(data).value;
  }
  int shows = -1;
};

}  // namespace
REGISTER_COMPONENT(StripItem, ScrollerIteam)

TEST_F(Behaviours, AStripEndsOnWholeStepsAndHandsOutItsRecordsInACircle) {
  for (bool horizontal : {true, false}) {
    for (bool invert : {false, true}) {
      Object* it = Make(Str(R"(<GridLayout cell="100 100" perLine=")", horizontal ? 0 : 1,
                            R"("/><Scroller isWindStart="true" isWindEnd="true"/>)"));
      auto* scroller = it->Get<Scroller>();
      for (int i = 0; i < 5; ++i)
        scroller->ScrollingItems.push_back(Object::Make("Item", it)->Add<StripItem>());
      std::string wrapped;
      scroller->Init(
          [&](ScrollerIteam* item) { wrapped += Str(static_cast<StripItem*>(item)->shows); },
          horizontal);
      scroller->ReSet<StripNumber>({0, 1, 2}, invert, 30, 20);
      scroller->StartSpin(7, 1);
      ASSERT_TRUE(stage.WaitUntil([&] { return !scroller->isScrolling; }));
      EXPECT_EQ(wrapped, "2012012");
      for (int i = 0; i < 5; ++i) {
        Vec3 at = scroller->ScrollingItemsList[i]->Owner()->Position();
        EXPECT_NEAR(horizontal ? at.x : -at.y, 100 * i, 0.1f) << horizontal << invert;
      }
    }
  }
}

TEST_F(Behaviours, AFlipBookRestsOnItsLastFrameOrItsFirst) {
  Object* it = Make(R"(<Sprite picture="ui/coin"/>
      <SpritesheetAnimation Prefix="confetti-" Sequence="1, 2, 3" Transitions="0.1"/>)");
  auto* book = it->Get<SpritesheetAnimation>();
  book->PlayOnce();
  stage.Wait(1);
  EXPECT_EQ(it->Get<Sprite>()->SpriteName(), "confetti-3");
  book->PlayLoop();
  stage.Wait(0.15f);
  book->StopAtStart();
  stage.Wait(1);
  EXPECT_EQ(it->Get<Sprite>()->SpriteName(), "confetti-1");
}

TEST_F(Behaviours, ASwayTurnsBackAtItsEndsAndACabinStaysUpright) {
  Object* it = Make(R"(<sway left="0 0 -10" right="0 0 10" speed="20"/>
      <Object name="Cabin" at="0 90"><KeepWorldNormal target="#Cabin"/></Object>)");
  stage.Wait(0.5f);
  EXPECT_NEAR(it->Turn().z, 10, 0.5f);
  stage.Wait(1);
  EXPECT_NEAR(it->Turn().z, -10, 0.5f);
  EXPECT_NEAR(it->Child("Cabin")->World().x.y, 0, 1e-4f);
}
