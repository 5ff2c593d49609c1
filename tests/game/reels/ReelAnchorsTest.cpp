#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Player.h"
#include "game/reels/layout/ReelAnchors.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/app/Stage.h"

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
  auto* side = Object::Make("Side")->Add<AnchorToReel>();
  side->SetTargetReel(3);
  side->anchorPoint = Side::Top;
  stage.Step(2);
  Vec3 reel = reels->GetReel(3)->Owner()->WorldPosition();
  EXPECT_NEAR(cell->Owner()->WorldPosition().x, reel.x, 1);
  EXPECT_NEAR(side->Owner()->WorldPosition().x, reel.x, 1);
  EXPECT_GT(side->Owner()->WorldPosition().y, cell->Owner()->WorldPosition().y);
}
