#include "game/shelf/places/Grids.h"
#include "game/shelf/places/UICenterOnTarget.h"
#include "game/ui/layout/SavedLayouts.h"
#include "game/ui/layout/UIRoot.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/ui/behaviours/Bench.h"

static std::string Boxes(int count) {
  std::string boxes;
  for (int i = 0; i < count; ++i)
    boxes += Str(R"(<Object name="Box)", i, R"("><TapArea size="100 60"/></Object>)");
  return boxes;
}

TEST_F(Behaviours, GridsPlaceTheirChildren) {
  const std::tuple<const char*, int, const char*> cases[] = {
      {R"(<UIGridPlus maxPerLine="2" center="Both"/>)", 5,
       "-100 200; 100 200; -100 0; 100 0; -100 -200"},
      {"<UICenterableGrid/>", 3, "0 0; -200 0; 200 0"},
      {"<UICenterableGrid/>", 4, "100 0; -100 0; 300 0; -300 0"},
      {R"(<UICenterableGrid maxPerLine="3"/>)", 5, "0 0; -200 0; 200 0; 0 -200; -200 -200"},
      {"<UICenterableTable/>", 3, "-100 -30; 0 -30; 100 -30"},
      {R"(<UICenterableTable columns="2" padding="5 5" centerOption="Both" direction="Up"/>)", 3,
       "-55 -35; 55 -35; -55 35"},
      {R"(<GridLayout centre="Horizontal"/><UIGridMaxLimit maxChildren="2"/>)", 4,
       "-100 0; 100 0"}};
  for (const auto& [grid, count, places] : cases) {
    Object* it = Make(grid + Boxes(count));
    stage.Step(2);
    EXPECT_EQ(PlacesOf(it), places) << grid;
  }
}

TEST_F(Behaviours, WhatAppearsLaterStandsLater) {
  Object* it = Make(R"(<UIGridPlus sortByVisibility="true"/><Object name="Late" active="false"/>)" +
                    Boxes(2));
  stage.Step();
  it->Child("Late")->SetActive(true);
  it->Get<UIGridPlus>()->Reposition();
  EXPECT_EQ(it->Child("Late")->Position().x, 400);
}

TEST_F(Behaviours, ASavedLayoutFollowsTheWindowAlsoAfterItWasHidden) {
  Make("<UISavedLayoutsManager/>");
  Object* it = Make(R"(<UISavedLayoutTransform landscape="10 0" portrait="20 0 | 0 | 2"/>)");
  it->SetActive(false);
  stage.Resize(600, 900);
  stage.Step();
  it->SetActive(true);
  EXPECT_EQ(it->Position().x, 20);
  EXPECT_EQ(it->Scale().x, 2);
  stage.Resize(700, 700);
  stage.Step();
  EXPECT_EQ(it->Position().x, 10);

  Object* root = Make("<UIRoot/><UISavedLayoutUIRoot/>");
  stage.Resize(1024, 768);
  stage.Step();
  EXPECT_NEAR(root->Get<UIRoot>()->activeHeight(), 540, 1);
  stage.Resize(1280, 720);
  root->Get<UISavedLayoutUIRoot>()->AdjustSize(0.1f);
  EXPECT_NEAR(root->Get<UIRoot>()->activeHeight(), 528, 1);
}

TEST_F(Behaviours, GridsPivotsAndSwitchesTurnWithTheWindow) {
  Make("<UISavedLayoutsManager/>");
  Object* grid = Make(R"(<GridLayout/><UISavedLayoutUIGrid repositionOnLayoutChange="true"
      landscape="Horizontal | 0 | 100 | 50" portrait="Vertical | 0 | 100 | 50"/>)" +
                      Boxes(2));
  Object* it = Make(R"(<TapArea/><UISavedLayoutTransformPivot portrait="0 1"/>
      <UISavedLayoutSetActive target="#Wide" landscape="true"/><Object name="Wide"/>)");
  stage.Step(2);
  EXPECT_EQ(PlacesOf(grid), "0 0; 100 0");
  EXPECT_TRUE(it->Child("Wide")->IsOn());
  stage.Resize(600, 900);
  stage.Step(2);
  EXPECT_EQ(PlacesOf(grid), "0 0; 0 -50");
  EXPECT_FALSE(it->Child("Wide")->IsOn());
  EXPECT_EQ(it->Get<Widget>()->pivot, (Vec2{0, 1}));
}

TEST_F(Behaviours, AButtonThatCannotBeUsedGreysItsCompanions) {
  Object* it = Make(R"(<TapArea/><UIButtonAdvanced otherComponents="#Sign" usable="false"/>
      <Object name="Sign"><Sprite picture="ui/star" colour="#ff0000"/></Object>)");
  const Colour& shown = it->Child("Sign")->Get<Sprite>()->colour;
  stage.Step();
  EXPECT_FLOAT_EQ(shown.g, 0.5f);
  it->Get<Button>()->SetUsable(true);
  stage.Wait(0.25f);
  EXPECT_EQ(shown, (Colour{1, 0, 0, 1}));
}

TEST_F(Behaviours, AViewCentresOnWhatItsOrientationNames) {
  Make("<UISavedLayoutsManager/>");
  Object* it = Make(R"(<ScrollView size="100 100" direction="Horizontal"/>
      <Object><GridLayout cell="100 0"/><UICenterOnTarget/>
        <UISavedLayoutSetCenterOnTarget landscape="#B" portrait="#C"/>
        <Object><TapArea size="100 100"/></Object><Object name="B"><TapArea size="100 100"/></Object>
        <Object name="C"><TapArea size="100 100"/></Object></Object>)");
  stage.Wait(2);
  EXPECT_NEAR(it->FindBelow("B")->WorldPosition().x, 0, 1);
  stage.Resize(720, 1280);
  stage.Wait(2);
  EXPECT_NEAR(it->FindBelow("C")->WorldPosition().x, 0, 1);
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
