/*
 * Checks two ways of showing long lists. The list controller makes its rows a few per frame, keeps
 * them and makes the distant ones invisible; the dynamic grid has objects only for the rows near
 * the view and reuses them while scrolling. In both, the scroll view's range has to agree with the
 * rows, so the tests jump about and compare offsets, counts and what is drawn.
 */
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/ui/lists/CollapsableSection.h"
#include "game/ui/lists/DynamicGrid.h"
#include "game/ui/lists/UIListViewController.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/ScrollView.h"

namespace {

// Writes down the index of each row it is asked to fill, so a row filled twice or out of order
// shows in the string.
class NumberedList : public UIListViewController {
 public:
  void SetupGridItem(int i) override { filled += Str(i, " "); }
  std::string filled;
};
REGISTER_COMPONENT(NumberedList, UIListViewController)

NumberedList* MakeNumberedList() {
  return Template::MakeFromText(R"(<Object><ScrollView size="520 200"/>
      <NumberedList gridRootTransform="#Rows" itemTemplate="ui/ListRow"/>
      <Object name="Rows"><GridLayout cell="0 80" perLine="1"/></Object></Object>)")
      ->Get<NumberedList>();
}

TEST(Lists, AListGrowsFourItemsAFrameGoesOnWhereItStoppedAndDrawsOnlyWhatIsNear) {
  Stage stage;
  NumberedList* list = MakeNumberedList();
  bool loading = false;
  list->OnToggleLoadingUI = [&](bool on) { loading = on; };
  list->curr_total = 10;
  list->UpdateMembersGrid();
  // A second request while the first is still under way must not fill any row again.
  list->UpdateMembersGrid();
  stage.Step();
  EXPECT_EQ(list->filled, "0 1 2 3 4 ");
  EXPECT_TRUE(loading);
  // Switching the list off in the middle of filling has to take the loading sign away too, since
  // no further frame would do it.
  list->SetActive(false);
  EXPECT_FALSE(loading);
  list->SetActive(true);
  list->UpdateMembersGrid();
  stage.Step(3);
  EXPECT_EQ(list->gridRootTransform->Children().size(), 10u);
  EXPECT_FALSE(loading);
  auto drawn = [&](int i) { return list->memberGridItems[i]->Get<Panel>()->Alpha() > 0; };
  // The view is 200 high and a row 80, so rows 0 to 2 are in sight. Distant rows stay as objects
  // and only lose their alpha.
  EXPECT_TRUE(drawn(0) && drawn(2) && !drawn(9));
  // Ten rows are 800 high, so 1000 lies beyond the end. The last 200 units hold half of row 7 and
  // rows 8 and 9.
  list->Get<ScrollView>()->Jump(1000);
  stage.Step();
  EXPECT_TRUE(!drawn(0) && drawn(7) && drawn(9));
  EXPECT_EQ(stage.Complaints(), "");
}

TEST(Lists, WhoeverHearsThatAListIsFilledCanGoToItsLastRow) {
  Stage stage;
  NumberedList* list = MakeNumberedList();
  auto* view = list->Get<ScrollView>();
  list->OnToggleLoadingUI = [](bool) {};
  // The range must already count the new rows when this is called, or the jump would end at the
  // old last row.
  list->OnFinishedUIUpdate = [&](bool) { view->Jump(view->Range()); };
  for (int rows : {8, 15}) {
    list->curr_total = rows;
    list->UpdateMembersGrid();
    stage.Step(10);
    // With 8 rows the range is 640 - 200 = 440, above the limit of 400; with the last row left out
    // it would be 360 and fail.
    EXPECT_GT(view->Range(), 80 * (rows - 3));
    EXPECT_EQ(view->Offset(), view->Range());
  }
}

TEST(Lists, AGridOfAThousandHasRowsOnlyInSightAndUsesThemAgain) {
  Stage stage;
  Object* view = Template::MakeFromText(
      R"(<Object><ScrollView size="360 360"/><Object name="Content" at="-120 0">
      <Object name="Grid"><GridLayout cell="120 120" perLine="3"/>
        <DynamicGrid dynamicObject="sample/Cell"/><SampleGrid/></Object></Object></Object>)");
  auto* grid = view->GetBelow<DynamicGrid>();
  stage.Step(12);
  // A thousand cells, three to a row, need 334 rows, the last with a single cell.
  EXPECT_NEAR(view->Get<ScrollView>()->Length(), 334 * 120, 10);
  view->Get<ScrollView>()->Jump(100 * 120);
  stage.Step(12);
  view->Get<ScrollView>()->Jump(200 * 120);
  stage.Step(12);
  EXPECT_EQ(grid->createdObjs, 0);
  // The view shows three rows; 15 objects are five rows of three. Inactive ones are counted as
  // well, so objects left behind by the two jumps would be noticed.
  EXPECT_EQ(view->GetAllBelow<DynamicGridObject>(Inactive::Include).size(), 15u);
  // Row 200 begins with index 200 * 3 = 600, and the cell shows its index plus one.
  EXPECT_EQ(stage.Read("DG_600/Cell/Number"), "601");
  grid->SetDataInfo({});
  stage.Step(12);
  EXPECT_TRUE(grid->Owner()->Children().empty());
  EXPECT_EQ(view->Get<ScrollView>()->Offset(), 0);
  EXPECT_EQ(stage.Complaints(), "");
}

}  // namespace
