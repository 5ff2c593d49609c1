#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/ui/lists/DynamicGrid.h"
#include "game/ui/lists/ScrollHelpers.h"
#include "game/ui/lists/UIListViewController.h"
#include "runtime/app/Stage.h"
#include "runtime/input/Keys.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TextInput.h"

namespace {

class NumberedList : public UIListViewController {
 public:
  void SetupGridItem(int i) override { filled += Str(i, " "); }
  std::string filled;
};
REGISTER_COMPONENT(NumberedList, UIListViewController)

TEST(Lists, AListGrowsFourItemsAFrameGoesOnWhereItStoppedAndDrawsOnlyWhatIsNear) {
  Stage stage;
  auto* list = Template::MakeFromText(R"(<Object><ScrollView size="520 200"/>
      <NumberedList gridRootTransform="#Rows" itemTemplate="ui/ListRow"/>
      <Object name="Rows"><GridLayout cell="0 80" perLine="1"/></Object></Object>)")
                   ->Get<NumberedList>();
  bool loading = false;
  list->OnToggleLoadingUI = [&](bool on) { loading = on; };
  list->curr_total = 10;
  list->UpdateMembersGrid();
  list->UpdateMembersGrid();
  stage.Step();
  EXPECT_EQ(list->filled, "0 1 2 3 4 ");
  EXPECT_TRUE(loading);
  list->SetActive(false);
  EXPECT_FALSE(loading);
  list->SetActive(true);
  list->UpdateMembersGrid();
  stage.Step(3);
  EXPECT_EQ(list->gridRootTransform->Children().size(), 10u);
  EXPECT_FALSE(loading);
  auto drawn = [&](int i) { return list->memberGridItems[i]->Get<Panel>()->Alpha() > 0; };
  EXPECT_TRUE(drawn(0) && drawn(2) && !drawn(9));
  list->Get<ScrollView>()->Jump(1000);
  stage.Step();
  EXPECT_TRUE(!drawn(0) && drawn(7) && drawn(9));
  EXPECT_EQ(stage.Complaints(), "");
}

TEST(Lists, AGridOfAThousandHasRowsOnlyInSightAndUsesThemAgain) {
  Stage stage;
  Object* view = Template::MakeFromText(
      R"(<Object><ScrollView size="360 360"/><Object name="Content" at="-120 0">
      <Object name="Grid"><GridLayout cell="120 120" perLine="3"/>
        <DynamicGrid dynamicObject="sample/Cell"/><SampleGrid/></Object></Object></Object>)");
  auto* grid = view->GetBelow<DynamicGrid>();
  stage.Step(12);
  EXPECT_NEAR(view->Get<ScrollView>()->Length(), 334 * 120, 10);
  view->Get<ScrollView>()->Jump(100 * 120);
  stage.Step(12);
  view->Get<ScrollView>()->Jump(200 * 120);
  stage.Step(12);
  EXPECT_EQ(grid->createdObjs, 0);
  EXPECT_EQ(view->GetAllBelow<DynamicGridObject>(Inactive::Include).size(), 15u);
  EXPECT_EQ(stage.Read("DG_600/Cell/Number"), "601");
  grid->SetDataInfo({});
  stage.Step(12);
  EXPECT_TRUE(grid->Owner()->Children().empty());
  EXPECT_EQ(view->Get<ScrollView>()->Offset(), 0);
  EXPECT_EQ(stage.Complaints(), "");
}

TEST(Lists, ArrowsStepByWholeStepsAndPagesSnapWithinTheirRange) {
  Stage stage;
  Object* strip = Template::MakeFromText(R"(<Object name="Strip">
      <ScrollView size="600 200" direction="Horizontal"/><DragPanelScrollArrows draggablePanel="#Strip"/>
      <Object><Object><Sprite picture="ui/coin" size="4000 100"/></Object></Object></Object>)");
  auto* view = strip->Get<ScrollView>();
  for (auto [arrow, end] : {std::pair{"ScrollRight", 500}, {"ScrollLeft", 0}}) {
    view->Jump(250);
    strip->Call(arrow);
    stage.Wait(1);
    EXPECT_EQ(view->Offset(), end) << arrow;
  }
  strip->Add<DragPanelSnap>();
  stage.Wait(1);
  EXPECT_EQ(view->Offset(), 320);
  for (auto [from, end] : {std::pair{2400.f, 1920}, {100.f, 640}, {930.f, 960}}) {
    view->Jump(from);
    stage.Drag({0, 0}, {-60, 0});
    stage.Wait(2);
    EXPECT_EQ(view->Offset(), end) << from;
  }
}

TEST(Canvas, InputsFilterButtonsTintFlyoutsCloseAndFadesWaitAnew) {
  Stage stage;
  Object* all = Template::MakeFromText(R"(<Object>
      <Object name="Name" base="ui/Input"><InputFieldPlus WhiteSpace="false" Punctuation="false" Additional="-"/></Object>
      <Object name="Tinted" at="0 300"><CanvasMultiGraphicsButton excludeText="true"/>
        <Object name="Mark"><Sprite picture="ui/coin"/></Object><Object name="Words"><Label/></Object></Object>
      <Object name="Flyout"><EventSystemFlyoutCloser/></Object>
      <Object name="Fading"><Panel alpha="0.3"/><CanvasFadeCanvasGroup delay="0.5" duration="0.1"/></Object></Object>)");
  stage.Wait(0.3f);
  all->Child("Fading")->Call("Execute");
  all->Child("Tinted")->Get<Button>()->SetUsable(false);
  all->GetBelow<TextInput>()->Focus();
  Keys::Type("Å-s a!+9");
  stage.Wait(0.4f);
  EXPECT_EQ(all->GetBelow<TextInput>()->Text(), "Å-sa9");
  EXPECT_NEAR(all->FindBelow("Mark")->Get<Sprite>()->colour.r, 0.6f, 0.01f);
  EXPECT_EQ(all->FindBelow("Words")->Get<Label>()->colour.r, 1);
  EXPECT_EQ(all->Child("Fading")->Get<Panel>()->Alpha(), 0.3f);
  stage.Wait(2.4f);
  EXPECT_EQ(all->Child("Fading")->Get<Panel>()->Alpha(), 1);
  EXPECT_TRUE(stage.Find("Flyout"));
  stage.Wait(0.2f);
  EXPECT_FALSE(stage.Find("Flyout"));
}

}  // namespace
