/*
 * Checks when taps on a flyout's items or beside them close it.
 */
#include "runtime/widgets/Button.h"
#include "tests/game/ui/behaviours/Bench.h"

TEST_F(Behaviours, AFlyoutClosesByItsItemsAndByAPressElsewhere) {
  Object* menu = Make(
      R"(<OptionsFlyoutManager FlyoutMenu="#It" FlyOutItems="#Stay #Go" closeFlyoutOnClick="0"/>
      <Object name="Stay"><Button size="99 99"/></Object>
      <Object name="Go" at="200 0"><Button size="99 99"/></Object>)");
  EXPECT_TRUE(stage.Tap("Stay") && menu->IsOn());
  EXPECT_TRUE(stage.Tap("Go") && !menu->IsOn());
  menu->SetActive(true);
  // A drag without movement is a plain press; x = -400 lies left of both buttons, at 0 and 200.
  stage.Drag({-400, 0}, {-400, 0});
  EXPECT_FALSE(menu->IsOn());
}
