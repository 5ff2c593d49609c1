/*
 * Checks that wheels stop where they were told to and that rings of lights show the right pattern
 * at the right moment. The wheel tests read the stop from the wedges' direction in the world and
 * not from the wheel's own numbers. The light tests turn a ring into a string, one character per
 * light, and compare it after given waits. Those waits add up, so changing one shifts the checks
 * after it.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "core/Random.h"
#include "game/ui/wheels/CircleLightEffects.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/wheels/SpinWheel.h"
#include "game/ui/wheels/SpinnableWheel.h"
#include "game/ui/wheels/UIRadialGrid.h"
#include "game/ui/wheels/WheelWedgeData.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

namespace {

// As the player reads it: the wedge that points most nearly up.
int WedgeAtPointer(Object* wheel) {
  // Hidden wedges are included because a test switches the whole wheel off and on while it turns.
  auto wedges = wheel->GetAllBelow<WheelWedgeData>(Inactive::Include);
  // A wedge points along its x axis; the y part of that axis in the world is largest, at most 1,
  // when it points straight up. The index in the list is the number of the wedge.
  auto top =
      std::ranges::max_element(wedges, {}, [](auto* wedge) { return wedge->Owner()->World().x.y; });
  return static_cast<int>(top - wedges.begin());
}

// The lights get a Panel because patterns may dim them by alpha as well as switch them off; Lit
// looks at both.
Object* Ring(int lights) {
  Object* ring = Object::Make("Ring");
  while (lights-- > 0) Object::Make("Light", ring)->Add<Panel>();
  return ring;
}

std::string Lit(const Object* ring) {
  std::string lit;
  for (Object* light : ring->Children())
    lit += light->IsOn() && light->Get<Panel>()->Alpha() > 0.01f ? 'x' : '.';
  return lit;
}

TEST(Wheels, AWheelStopsOnTheDrawnWedgeWhateverHappensMeanwhile) {
  Stage stage(320, 180);
  // A fixed seed makes the disturbances the same in every run.
  Random random(5);
  Object* frame = stage.Make("wheels/Wheel");
  auto* wheel = frame->GetBelow<SpinnableWheel>();
  std::vector<int> stops;
  wheel->onSpinComplete.Add(wheel, [&] { stops.push_back(WedgeAtPointer(frame)); });
  for (int drawn = 0; drawn < 12; ++drawn) {
    stops.clear();
    wheel->clockwise = drawn % 2;
    ASSERT_TRUE(wheel->Spin(drawn, 12));  // also while the last one settles
    // The limit of 600 frames makes a wheel that never stops fail the test and not hang it.
    for (int frames = 0; stops.empty() && frames < 600; ++frames, stage.Step()) {
      // In about one frame of ten something interferes: another spin, a reset of the angle, or the
      // wheel going off or on. None of it may change the stop or report it twice.
      int mischief = random.Next(30);
      if (mischief == 0) wheel->Spin(random.Next(12), 12);
      if (mischief == 1) wheel->ResetAngleto(random.Range(0, 360));
      if (mischief == 2) frame->SetActive(!frame->IsOn());
    }
    // Only every third round lets the wheel come to rest; after the others the next spin begins
    // straight away.
    if (drawn % 3 == 0) stage.Wait(1);
    EXPECT_EQ(stops, std::vector{drawn});
    EXPECT_EQ(WedgeAtPointer(frame), drawn);
  }
  EXPECT_EQ(stage.Complaints(), "");
}

TEST(Wheels, ASpinReportsItsStagesInTime) {
  Stage stage(320, 180);
  auto* wheel = Object::Make("Wheel")->Add<SpinnableWheel>();
  std::vector<double> times;
  const double began = Time::Now();
  for (Event* event : {&wheel->onSpinStart, &wheel->onWindupComplete, &wheel->onSpinComplete,
                       &wheel->onPunchComplete}) {
    // Rounding to quarter seconds takes out the length of a frame, so the times can be compared
    // exactly.
    event->Add(wheel, [&] { times.push_back(std::round((Time::Now() - began) * 4) / 4); });
  }
  wheel->Spin(3, 7);
  stage.Wait(7);
  EXPECT_EQ(times, (std::vector<double>{0, 1, 6, 6.5}));
  // Wedge 3 of 7 is three steps of 360 / 7 degrees, about 154.3.
  EXPECT_FLOAT_EQ(wheel->Owner()->Turn().z, 360.f / 7 * 3);
}

TEST(Wheels, TheBonusWheelStopsOnItsWedgeInBothDirectionsAndVersions) {
  Stage stage(320, 180);
  Object* frame = stage.Make("wheels/BonusWheel");
  auto* wheel = frame->Get<SpinWheel>();
  WedgeGrade grade;
  std::vector<BonusWedge> wedges(20, {250000, &grade});
  std::vector<int> stops;
  wheel->onSpinComplete.Add(wheel, [&] { stops.push_back(WedgeAtPointer(frame)); });
  for (int drawn = 0; drawn < 20; ++drawn) {
    stops.clear();
    wheel->reverseSpinDirection = drawn % 2;
    // The first ten rounds use version 1 and the rest version 2. Filling again must replace the
    // wedges, so there are still 20 and not 40.
    wheel->Fill(drawn < 10 ? 1 : 2, wedges);
    ASSERT_EQ(wheel->grid->Owner()->Children().size(), 20u);
    ASSERT_TRUE(wheel->Spin(drawn));
    for (int second = 0; second < 7; ++second) {
      stage.Wait(1);
      // For seven seconds a second spin is refused and a reset must do nothing; the stop is
      // checked after 8.2 seconds in all.
      EXPECT_FALSE(wheel->Spin(19 - drawn));
      wheel->ResetWheelRotation();
    }
    stage.Wait(1.2f);
    EXPECT_EQ(stops, std::vector{drawn});
    EXPECT_EQ(WedgeAtPointer(frame), drawn);
    // The wedge shown for the win has to stand upright as well, whatever the wheel's angle.
    EXPECT_NEAR(stage.Find("Win/Wedge")->World().x.y, 1, 1e-3);
  }
  EXPECT_TRUE(grade.textMaterial);
  EXPECT_EQ(wheel->wedgeObjs[3]->richLabel->Text(), "250,000");
  EXPECT_EQ(stage.Complaints(), "");
}

TEST(Wheels, DigitsShrinkAfterTheFirstComma) {
  EXPECT_EQ(
      WheelWedgeData::FormatLabel("2,05"),
      "2,<voffset=0.03em><size=92%>0</size></voffset><voffset=0.05em><size=85%>5</size></voffset>");
  Stage stage(320, 180);
  auto* label = Object::Make("Text")->Add<Label>();
  // Without a comma nothing shrinks, and the label counts just the three digits.
  label->SetText(WheelWedgeData::FormatLabel("950"));
  EXPECT_EQ(label->CountLetters(), 3);
}

TEST(Wheels, ARadialGridCanLeaveOutWhatIsHidden) {
  Stage stage(320, 180);
  Object* ring = Ring(5);
  auto* grid = ring->Add<UIRadialGrid>();
  grid->perfectCircle = true;
  grid->includeInactive = false;
  for (int hidden : {0, 3}) ring->Children()[hidden]->SetActive(false);
  grid->Reposition();
  // Three of the five are left, so a step is 360 / 3 = 120 degrees. The first visible one stands
  // at one step and not at 0.
  for (auto [child, turn] : {std::pair{1, 120}, {2, 240}, {4, 360}})
    EXPECT_EQ(ring->Children()[child]->Turn().z, turn);
}

TEST(Lights, BulbsFillForASpinAndChaseAndBlinkAtRest) {
  Stage stage(320, 180);
  Object* ring = Ring(10);
  auto* bulbs = ring->Add<LightEffects>();
  bulbs->ChangeState(LightEffects::STATE::ACTION);
  // Read at 0.55, 2.55, 3.55 and 6.55 seconds: the bulbs come on one after the other, stay, and go
  // out in the same order.
  for (auto [wait, lit] : {std::pair{0.55f, "xxx......."},
                           {2.f, "xxxxxxxxxx"},
                           {1.f, "..xxxxxxxx"},
                           {3.f, ".........."}}) {
    stage.Wait(wait);
    EXPECT_EQ(Lit(ring), lit);
  }
  bulbs->ChangeState(LightEffects::STATE::IDLE);
  // The first pattern at rest is a single bulb running round, which has reached the ninth place by
  // now.
  stage.Wait(0.87f);
  EXPECT_EQ(Lit(ring), "........x.");
  bulbs->ChangeState(LightEffects::STATE::IDLE);  // goes on with the other pattern
  stage.Wait(1.5f);
  EXPECT_EQ(Lit(ring), "x.x.x.x.x.");
  // No bulb misses its turn.
  for (int turn = 0; turn < 8; ++turn) {
    stage.Wait(0.2f);
    // Every 0.2 s the lit and the dark half change places; a skipped change would put all later
    // turns out of step.
    EXPECT_EQ(Lit(ring), turn % 2 ? "x.x.x.x.x." : ".x.x.x.x.x");
  }
  bulbs->ChangeState(LightEffects::STATE::REWARD);
  stage.Wait(2);
  EXPECT_EQ(Lit(ring), "..........");
}

TEST(Lights, ARingThatSleepsBeginsWhenItWakes) {
  Stage stage(320, 180);
  Object* ring = Ring(10);
  auto* bulbs = ring->Add<LightEffects>();
  for (const char* lit : {"x.x.x.x.x.", ".........."}) {  // the second time it isn't asked
    ring->SetActive(false);
    // The request comes while the ring is off and has to be kept until it wakes. In the second
    // round nothing is asked, and the old pattern must not come back.
    if (lit[0] == 'x') bulbs->Idle1();
    ring->SetActive(true);
    stage.Wait(0.5f);
    EXPECT_EQ(Lit(ring), lit);
  }
}

TEST(Lights, ACirclePlaysItsListOfPatterns) {
  using enum CircleLightEffectsMode;
  Stage stage(320, 180);
  Object* ring = Ring(7);
  auto* circle = ring->Add<CircleLightEffects>();
  // The lit lights are spread by whole steps, rounded down: 7 / 2 = 3 gives places 0 and 3, 7 / 3
  // = 2 gives 0, 2 and 4.
  for (auto [mode, lit] :
       {std::pair{RoundSingle, "x......"}, {RoundTwo, "x..x..."}, {RoundThree, "x.x.x.."}}) {
    circle->AddActions(false, {{mode, 1}});
    stage.Step(2);
    EXPECT_EQ(Lit(ring), lit);
  }
  circle->AddActions(false, {{RoundCross, 5}, {EvenSkip, 3}});
  stage.Wait(1.4f);
  EXPECT_FALSE(circle->IsPlaying);
  // When a list is finished the last picture stays.
  EXPECT_EQ(Lit(ring), ".x.x.x.");

  circle->AddActions(false, {{RoundSingle, 1}, {EvenSkip, -1}, {RoundTwo, 1}});
  stage.Wait(5);
  EXPECT_TRUE(circle->IsPlaying);
  // The first pattern is done and gone from the list. The one with -1 has no end, so it is still
  // there and keeps the third waiting.
  EXPECT_EQ(circle->actionList.size(), 2u);

  circle->AddActions(true, {{RoundTwo, 0}});  // nothing, again and again, must not hang
  stage.Wait(1);
  EXPECT_EQ(Lit(ring), ".......");
}

}  // namespace
