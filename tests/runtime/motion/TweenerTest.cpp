/*
 * Lets tweeners run for a set time and compares the tweened value with where it should stand by
 * then. Slide builds the usual subject, a move from 0 to 100 that takes one second, so x is 60
 * after 0.6 seconds. Callbacks add to diary when a tweener ends, which shows how often that
 * happened as well as whether it did. The last two tests build their trees from template text
 * instead and read what a Lamp in the tree has heard.
 */
#include "runtime/motion/TweenAlpha.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Template.h"
#include "tests/runtime/motion/MotionTest.h"

namespace {

class TweenerTest : public MotionTest {
 protected:
  // The object is switched off first, because a tweener starts to play as it is enabled. The
  // target, restart and the callback are thus in place before it moves.
  TweenPosition* Slide(bool restart = false) {
    object->SetActive(false);
    auto* slide = object->Add<TweenPosition>();
    slide->to = {100, 0};
    slide->restart = restart;
    slide->onFinished.Add(lamp, [this] { diary += "finished "; });
    object->SetActive(true);
    return slide;
  }
  float X() const { return object->Position().x; }
};

TEST_F(TweenerTest, PlaysWhenEnabledAndReturnsFromWhereItStands) {
  TweenPosition* slide = Slide();
  Run(0.6f);
  EXPECT_NEAR(X(), 60, 0.1f);
  // Turns round at 60, so x is 30 after another 0.3 seconds; the way back doesn't begin at 100
  // unless Reset puts it there.
  slide->PlayBackward();
  Run(0.3f);
  EXPECT_NEAR(X(), 30, 0.1f);
  slide->Reset();  // to the start of the way back
  EXPECT_EQ(X(), 100);
  Run(1);
  EXPECT_EQ(X(), 0);
  // One entry only: the way forward was left at 60 and never finished.
  EXPECT_EQ(diary, "finished ");
  EXPECT_FALSE(slide->IsOn());
  slide->Toggle();
  Run(0.5f);
  slide->Toggle();
  Run(0.25f);
  EXPECT_NEAR(X(), 25, 0.1f);
}

TEST_F(TweenerTest, RestartsWithItsObjectOnlyWhenAsked) {
  TweenPosition* slide = Slide();
  Run(1.5f);
  object->SetActive(false);
  object->SetActive(true);
  Run(0.5f);
  EXPECT_EQ(X(), 100);
  slide->Destroy();
  Slide(true);
  Run(1.5f);
  EXPECT_EQ(X(), 100);
  object->SetActive(false);
  object->SetActive(true);
  EXPECT_EQ(X(), 0);
  Run(0.5f);
  EXPECT_NEAR(X(), 50, 0.1f);
  Run(0.5f);
  EXPECT_EQ(diary, "finished finished finished ");
  object->Get<TweenPosition>()->PlayBackward();  // as a window closes
  Run(1);
  object->SetActive(false);
  object->SetActive(true);
  // The way back ended at 0, yet x climbs to 25 here: a restart plays forward whatever the last
  // direction was.
  Run(0.25f);
  EXPECT_NEAR(X(), 25, 0.1f);
}

TEST_F(TweenerTest, LoopsAndPingPongsAfterItsDelay) {
  TweenPosition* slide = Slide();
  slide->style = TweenStyle::PingPong;
  slide->delay = 0.5f;
  Run(0.5f);
  EXPECT_NEAR(X(), 0, 0.01f);
  // One second forward and 0.25 back gives 75. The delay isn't waited for again at the turn.
  Run(1.25f);
  EXPECT_NEAR(X(), 75, 0.1f);
  Run(0.75f + 0.25f);
  EXPECT_NEAR(X(), 25, 0.1f);
  slide->style = TweenStyle::Loop;
  Run(1);
  EXPECT_NEAR(X(), 25, 0.1f);
  EXPECT_EQ(diary, "");
}

TEST_F(TweenerTest, BeginUsesTheTweenerThatIsThere) {
  auto* other = object->Add<TweenScale>();
  other->group = 3;
  other->SetEnabled(false);
  // The tweener that is there has group 3, so this call, which names no group, has to add another.
  TweenScale* grow = TweenScale::Begin(object, 0.5f, {2, 2, 2});
  EXPECT_NE(grow, other);
  grow->OnceFinished(lamp, [&] { diary += "grown "; });
  Run(0.25f);
  EXPECT_NEAR(object->Scale().x, 1.5f, 0.01f);
  Run(0.25f);
  // With a duration of 0 the scale is set within the call, before any time passes.
  EXPECT_EQ(TweenScale::Begin(object, 0, {1, 1, 1}), grow);
  EXPECT_EQ(object->Scale().x, 1);
  Run(0.1f);
  EXPECT_EQ(diary, "grown ");
  EXPECT_FALSE(grow->IsOn());
}

TEST_F(TweenerTest, AGroupPlaysTogetherAndReportsItsLast) {
  Object* made = Template::MakeFromText(R"(
    <Object name="Toast"><Lamp/>
      <TweenGroup group="2" onFinished="Ring"/>
      <TweenScale enabled="false" group="1" to="5"/>
      <TweenPosition enabled="false" group="2" to="10 0" duration="0.1"/>
      <Object name="Text"><TweenScale enabled="false" group="2" to="3" duration="0.3"/></Object>
    </Object>)");
  auto* heard = &made->Get<Lamp>()->heard;
  made->Call("PlayForward");
  Run(0.1f);
  EXPECT_EQ(made->Position().x, 10);
  EXPECT_EQ(*heard, "");
  // Starts the group again at 0.1 seconds, which moves the end of its longest tweener from 0.3 to
  // 0.4. Nothing is heard at 0.35, and a single ring at 0.4.
  made->Call("PlayForward");
  Run(0.25f);
  EXPECT_EQ(*heard, "");
  Run(0.05f);
  EXPECT_EQ(*heard, "ring ");
  EXPECT_EQ(made->Scale().x, 1);
}

TEST_F(TweenerTest, TemplatesWriteThemShort) {
  Object* made = Template::MakeFromText(R"(
    <Object name="Sign">
      <Lamp/>
      <TweenAlpha from="0" to="0.5" duration="0.2" ease="QuadIn" onFinished="Ring"/>
      <TweenColour to="#ff0000" duration="0.2"/>
      <TweenValue field="Lamp.level" to="7" duration="0.2" ease="0 0, 0.5 2, 1 1"/>
      <TweenRotation to="0 0 90" duration="0.2"/>
    </Object>)");
  Run(0.2f);
  auto* sign = made->Get<Lamp>();
  EXPECT_FLOAT_EQ(sign->alpha, 0.5f);
  EXPECT_EQ(sign->colour, (Colour{1, 0, 0, 1}));
  EXPECT_EQ(sign->level, 7);
  EXPECT_EQ(made->Turn().z, 90);
  EXPECT_EQ(sign->heard, "ring ");
  EXPECT_EQ(complaints, "");
}

}  // namespace
