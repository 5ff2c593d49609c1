#include "game/ui/grids/UICenterOnTarget.h"
#include "game/ui/relays/AnimatorCallBack.h"
#include "runtime/widgets/Button.h"
#include "tests/game/ui/behaviours/Bench.h"

static std::string Boxes(int count) {
  std::string boxes;
  for (int i = 0; i < count; ++i)
    boxes += Str(R"(<Object name="Box)", i, R"("><TapArea size="100 60"/></Object>)");
  return boxes;
}

TEST_F(Behaviours, AViewSpringsToItsTarget) {
  Object* it = Make(R"(<ScrollView size="300 100" direction="Horizontal"/>
      <Object name="Row"><GridLayout/><UICenterOnTarget/>)" +
                    Boxes(6) + "</Object>");
  stage.Step(2);
  auto* centring = it->GetBelow<UICenterOnTarget>();
  centring->Recenter(stage.Find("Box3"));
  stage.Wait(2);
  EXPECT_NEAR(stage.Find("Box3")->WorldPosition().x, 0, 0.5f);
  EXPECT_EQ(centring->GetClosestToCenter(), stage.Find("Box3"));
}

TEST_F(Behaviours, AFlyoutClosesByItsItemsAndByAPressElsewhere) {
  Object* menu = Make(
      R"(<OptionsFlyoutManager FlyoutMenu="#It" FlyOutItems="#Stay #Go" closeFlyoutOnClick="0"/>
      <Object name="Stay"><Button size="99 99"/></Object>
      <Object name="Go" at="200 0"><Button size="99 99"/></Object>)");
  EXPECT_TRUE(stage.Tap("Stay") && menu->IsOn());
  EXPECT_TRUE(stage.Tap("Go") && !menu->IsOn());
  menu->SetActive(true);
  stage.Drag({-400, 0}, {-400, 0});
  EXPECT_FALSE(menu->IsOn());
}

TEST_F(Behaviours, AClipsMomentCallsAllWhoWaitForIt) {
  auto* moments = Make(R"(<AnimatorCallBack OnCompleteCount="1"/>)")->Get<AnimatorCallBack>();
  std::string heard;
  moments->SetOnCompletet(0, moments, [&] { heard += "a"; });
  moments->SetOnCompletet(0, moments, [&] { heard += "b"; });
  moments->SetOnCompletet(1, moments, [&] { heard += "beyond the count"; });
  moments->PlayOnCompletet(0);
  moments->PlayOnCompletet(1);
  EXPECT_EQ(heard, "ab");
}
