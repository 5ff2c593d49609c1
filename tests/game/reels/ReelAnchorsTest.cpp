#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/player/Player.h"
#include "game/reels/layout/ReelAnchors.h"
#include "game/reels/layout/ReelViewport.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/SceneView.h"

// Effects stand where the symbols do.
TEST(ReelAnchors, FollowTheReels) {
  Stage stage;
  Player::Instance().Load();
  SlotsEngine::Instance()->SetMachine(MachineType::Knight);
  stage.OpenScene("Generic_Game");
  ReelsManager* reels = ReelsManager::Instance();
  ASSERT_TRUE(stage.WaitUntil([&] { return reels->IsInitialized(); }));

  auto* cell = Object::Make("Cell")->Add<AnchorToSymbolPosition2D>();
  cell->SetParams(3, 2);  // the row in the middle
  Object* side = Template::MakeFromText(R"(<Object><AnchorToReel anchorPoint="Top"/></Object>)",
                                        reels->GetReel(3)->Owner());
  stage.Step(2);
  Vec3 reel = reels->GetReel(3)->Owner()->WorldPosition();
  EXPECT_NEAR(cell->Owner()->WorldPosition().x, reel.x, 1);
  EXPECT_NEAR(side->WorldPosition().x, reel.x, 1);
  EXPECT_GT(side->WorldPosition().y, cell->Owner()->WorldPosition().y);

  // The corners of the window, which leaves some room beside the symbols.
  Vec3 low = reels->GetReel(0)->GetAnchorPoint(Side::BottomLeft);
  Vec3 high = reels->GetReel(4)->GetAnchorPoint(Side::TopRight);
  auto corner = [](const char* name) {
    return TransformPositionManager::Instance()->GetPosition(name)->WorldPosition();
  };
  EXPECT_NEAR(corner("TopLeft").x, low.x, 40);
  EXPECT_NEAR(corner("TopLeft").y, high.y, 2);
  EXPECT_NEAR(corner("BottomRight").x, high.x, 40);
  EXPECT_NEAR(corner("BottomRight").y, low.y, 2);
  auto* middle = Object::Make("Middle")->Add<PositionToReelDifference>();
  stage.Step(2);
  EXPECT_NEAR(middle->Owner()->WorldPosition().y, (low.y + high.y) / 2, 2);

  // What comes after the reels fits them all the same.
  Object* late = Template::MakeFromText(R"(<Object><ScaleWidthToMatchReelGridWidth/></Object>)");
  Object* column =
      Template::MakeFromText("<Object><StretchToReel/></Object>", reels->GetReel(1)->Owner());
  stage.Step(2);
  EXPECT_NEAR(late->Scale().y, high.y - low.y, 2);
  EXPECT_NEAR(column->Scale().y, high.y - low.y, 2);
  EXPECT_FLOAT_EQ(column->Scale().x, MachineLook::Current().gridColumnWidth);
}

TEST(ReelsCamera, ShowsWhatLiesBetweenItsMarkersAsLargeAsTheFrame) {
  Stage stage;
  Template::MakeFromText(R"(<Object name="Screen">
    <Object tag="ViewportTopLeft" at="-480 270"/><Object tag="ViewportBottomRight" at="480 -270"/>
    <Object tag="ReelFrame"><ScaleBasedOnAspectRatio/></Object>
    <Object name="Eye"><Camera layers="Reels"/><ViewportMatchReelFrame/><UIViewport/>
      <ReelViewportFindTopLeftAndBottomRight/></Object></Object>)");
  stage.Step(3);
  View view = stage.Find("Eye")->Get<Camera>()->CurrentView();
  EXPECT_NEAR(view.viewport.x, 0.25, 1e-4);
  EXPECT_NEAR(view.viewport.height, 0.5, 1e-4);
  EXPECT_NEAR(view.Scale(), 1.2 * View{SceneView::Size()}.Scale(), 1e-4);
}
