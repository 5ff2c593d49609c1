/*
 * Checks where interface objects end up: guests that look for a named mount point, seats that hide
 * or close up, anchors at the side of a container and anchors that follow a target. Each test puts
 * a small scene together, lets a Stage run some frames and then reads parents and positions. Seats
 * and anchors are read only after a step, so the steps between a change and its check are part of
 * the test.
 */
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/ui/layout/ScreenPlace.h"
#include "game/ui/layout/UIAnchor.h"
#include "game/ui/layout/WorldToScreenSpaceAnchor.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Widget.h"

// The seat becomes the id the guest looks for, so a guest can be made before the point that is to
// take it.
static Object* MakeGuest(std::string_view seat) {
  return Template::MakeFromText(Str(R"(<Object name="Guest"><TapArea size="50 50"/>
      <UIAttachToMountPoint resetPos="true" idToAttachTo=")",
                                    seat, R"("/></Object>)"));
}

TEST(MountPoints, WhoeverComesFirstWaitsAndTheFirstPointKeepsItsId) {
  Stage stage;
  constexpr auto kShelf = R"(<Object name="Shelf" at="30 0"><UIMountPoint id="Shelf"/></Object>)";
  int attached = 0;
  Object* early = MakeGuest("Shelf");
  UIAttachToMountPoint::attachToMountSuccess.Add(early, [&](Object*) { ++attached; });
  stage.Step(2);
  Object* shelf = Template::MakeFromText(kShelf);
  // Both shelves claim the same id. The waiting guest must go to the first and report success
  // once, not once for each point.
  Object* second = Template::MakeFromText(kShelf);
  stage.Step(2);
  EXPECT_EQ(early->Parent(), shelf);
  EXPECT_EQ(early->WorldPosition().x, 30);
  EXPECT_EQ(attached, 1);

  second->DestroyNow();
  // No frame passes between making the guest and reading its parent: when the point is already
  // there, attaching doesn't wait for a step.
  EXPECT_EQ(MakeGuest("Shelf")->Parent(), shelf);
  shelf->DestroyNow();
  // The other shelf was destroyed above, so nothing holds the id any more and the guest stays
  // without a parent.
  EXPECT_EQ(MakeGuest("Shelf")->Parent(), nullptr);
}

TEST(ScreenPlace, TheFirstSeatThatShowsHidesTheRestAndRowsCloseUp) {
  Stage stage;
  Template::MakeFromText(R"(<Object name="Screen">
    <Object name="One"><ScreenPlace size="100 100" rule="FirstThatShows" seats="A, B"/></Object>
    <Object name="Row" at="0 300">
      <ScreenPlace size="320 100" rule="FromRight" seats="A, B" seatSize="100 100" gap="10"/></Object>
  </Object>)");
  auto seen = [] { return SceneView::WidgetAt(SceneView::Size() / 2)->Owner(); };
  // A seat's id is the name of the object with the ScreenPlace, a slash and the seat.
  Object* first = MakeGuest("One/A");
  Object* second = MakeGuest("One/B");
  Object* inner = MakeGuest("Row/B");
  stage.Step();
  EXPECT_EQ(seen(), first);
  // Alone in the row, B has the rightmost place: half of 320 less half a seat, 160 - 50 = 110.
  // When A arrives it takes that place, and B moves on by a seat and a gap: 110 - 100 - 10 = 0.
  EXPECT_EQ(inner->WorldPosition().x, 110);

  // A guest with no alpha counts as not showing, though it still occupies its seat.
  first->Get<Widget>()->SetAlpha(0);
  MakeGuest("Row/A");
  stage.Step();
  EXPECT_EQ(seen(), second);
  EXPECT_EQ(inner->WorldPosition().x, 0);
}

TEST(UIAnchor, StandsAtTheSideOfItsContainer) {
  struct Case {
    const char* fields;
    Vec2 at;
  };
  // Box is 200 by 100 around (100, 0), so its right side is at 200 and a tenth of its width more
  // gives 220. Given both, the panel's clip wins over the widget: it reaches from 100 to 110, with
  // its middle at 105 and its top at 10. The limits in the last case cut off a corner that lies
  // far outside them.
  for (const Case& c : std::vector<Case>{
           {R"(side="TopLeft" pixelOffset="20 -20")", {-930, 510}},
           {R"(side="Right" widgetContainer="#Box" relativeOffset="0.1 0")", {220, 0}},
           {R"(side="Top" widgetContainer="#Box" pixelOffset="0 5")", {100, 60}},
           {R"(side="Top" widgetContainer="#Box" panelContainer="#Box")", {105, 10}},
           {R"(side="BottomRight" transformObject="#Box")", {101, -1}},
           {R"(side="Top" widgetContainer="#Box" pixelOffset="1.25 0" pixelPerfect="true")",
            {102, 50}},
           {R"(side="TopLeft" limited="true" minimum="-300 0" maximum="0 200")", {-300, 200}}}) {
    Stage stage;
    Template::MakeFromText(Str(R"(<Object name="Screen"><Object name="Box" at="100 0">
        <TapArea size="200 100"/><Panel clips="true" clip="0 0 10 10"/></Object>
        <Object name="Held"><UIAnchor )",
                               c.fields, "/></Object></Object>"));
    stage.Step();
    EXPECT_NEAR(stage.Find("Held")->Position().x, c.at.x, 0.01) << c.fields;
    EXPECT_NEAR(stage.Find("Held")->Position().y, c.at.y, 0.01) << c.fields;
    EXPECT_EQ(stage.Complaints(), "");
  }
}

TEST(WorldToScreenSpaceAnchor, PlacesOnceUnlessItFollowsOrRepeats) {
  Stage stage;
  Object* target = Object::Make("Target");
  auto make = [&](bool doOnce, bool repeat) {
    auto* anchor = Object::Make("Anchor")->Add<WorldToScreenSpaceAnchor>();
    // The fields are set after Add, so the anchor has to read them at its first frame and not when
    // it is created.
    anchor->anchorTo = target, anchor->doOnce = doOnce, anchor->repeat = repeat;
    return anchor->Owner();
  };
  Object *once = make(true, false), *follows = make(false, false), *repeats = make(true, true);
  stage.Step(2);
  target->SetPosition(Vec2{90, 0});
  stage.Step(2);
  EXPECT_NEAR(follows->Position().x, 90, 0.01);
  EXPECT_NEAR(repeats->Position().x, 0, 0.01);
  // Two frames were too short for the repeating anchor to look again; this wait is long enough for
  // its next turn, while the one without repeat stays at 0.
  stage.Wait(0.6f);
  EXPECT_NEAR(repeats->Position().x, 90, 0.01);
  EXPECT_NEAR(once->Position().x, 0, 0.01);
}
