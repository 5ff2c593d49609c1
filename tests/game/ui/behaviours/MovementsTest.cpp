/*
 * Checks components whose result depends on time: a spun strip of items, a flip book of sprites,
 * and components that speak when shown. Each test builds its object from markup, lets stage time
 * pass, and then compares resting places, sprite names or complaints.
 */
#include "game/ui/controls/Scroller.h"
#include "game/ui/textures/SpritesheetAnimation.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/ui/behaviours/Bench.h"

namespace {

struct StripNumber : ScrollerIteamData {
  StripNumber(int value) : value(value) {}
  int value;
};
struct StripItem : ScrollerIteam {
  void SetUp(const ScrollerIteamData& data) override {
    // The cast is unchecked and holds because the strip is filled through ReSet<StripNumber>.
    shows = static_cast<const StripNumber&>(data).value;
  }
  // An item that got no record would add -1 to the collected text.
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
      // Seven steps bring seven wraps, and the three records are dealt in turn from 2 on,
      // whichever way the strip runs.
      EXPECT_EQ(wrapped, "2012012");
      for (int i = 0; i < 5; ++i) {
        // A vertical strip grows downwards, so its y is negated to compare with 0, 100, 200 and so
        // on.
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
  // After 0.15 s the loop has left its first frame of 0.1 s, so resting on frame 1 takes a real
  // return.
  stage.Wait(0.15f);
  book->StopAtStart();
  stage.Wait(1);
  EXPECT_EQ(it->Get<Sprite>()->SpriteName(), "confetti-1");
}

TEST_F(Behaviours, SomeSpeakOnlyAtTheirMoment) {
  const struct {
    const char *inside, *whileShown;
  } cases[] = {
      {R"(<PlaySoundOnActivate sound="none/first" delay="0.1"/>)", "none/first"},
      {R"(<PlaySoundOnActivate sound="none/late" delay="1"/>)", ""},
      {R"(<PlaySoundOnActivate sound="none/next" dontPlayOnFirstEnable="true"/>)", ""},
      {R"(<Sprite picture="ui/coin"/><SetSpriteToGameColorThemeSuffix baseSpriteName="star"/>)",
       ""},
      {R"(<Sprite picture="ui/coin"/><SetSpriteToGameColorThemeSuffix baseSpriteName="none"/>)",
       "not found in atlas ui"},
      {R"(<ExecutionOrderTester onDisabled="false"/>)", "OnEnabled It"},
      {"<GameBackgroundSwitcher/>", ""}};
  for (const auto& [inside, whileShown] : cases) {
    Object* it = Make(inside);
    // Half a second lies between the delays of 0.1 and 1: the first sound has played, the late one
    // is still pending when the object is hidden, and the second wait runs past its time.
    stage.Wait(0.5f);
    it->SetActive(false);
    stage.Wait(1);
    std::string said = stage.Complaints();
    EXPECT_TRUE(*whileShown ? Contains(said, whileShown) : said.empty()) << inside << said;
  }
}
