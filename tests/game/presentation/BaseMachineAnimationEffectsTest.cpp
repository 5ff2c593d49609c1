/*
 * Checks when a machine's border screen starts to hear of play and where it moves. Screens are
 * added to objects, a frame is stepped so that they start, and then notices or positions are
 * examined.
 */
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/places/TransformPositionManager.h"
#include "runtime/scene/Describe.h"
#include "tests/game/app/AppTest.h"

namespace {

// Writes down the calls it receives in order, so one comparison shows both what arrived and what
// did not.
class BorderScreen : public BaseMachineReelsBorderAnimationEffects {
 public:
  void Init() override { text += "init "; }
  void OnSpinEnded(const Notification&) override { text += "ended "; }
  void OnEngineReelStopping(const Notification& notice) override {
    text += std::to_string(notice.Get(kEngineReelStopping)) + " ";
  }
  std::string text;
};
REGISTER_COMPONENT(BorderScreen, BaseMachineReelsBorderAnimationEffects)

class BaseMachineAnimationEffectsTest : public AppTest {};

TEST_F(BaseMachineAnimationEffectsTest, AScreenHearsOfPlayOnlyAfterItsInit) {
  auto* screen = Object::Make("Screen")->Add<BorderScreen>();
  NotificationCenter::PostNotification(nullptr, kEngineReelStopping, 1);
  NotificationCenter::PostNotification(nullptr, kSpinStarted);
  // The screen is initialised in this step. The stop of reel 1 and the start of the spin came
  // earlier and leave no trace in the text.
  Frame::Step();  // without a border it stays where it is
  NotificationCenter::PostNotification(nullptr, kSpinEnded);
  NotificationCenter::PostNotification(nullptr, kEngineReelStopping, 2);
  EXPECT_EQ(screen->text, "init ended 2 ");
}

TEST_F(BaseMachineAnimationEffectsTest, ScreensGoToTheBorderOfTheReels) {
  Object* border = Object::Make("Border");
  border->SetPosition(Vec2{100, 0});
  border->SetLayer(Layer("Reels"));
  // The border has to be registered before the step in which the screens look for it.
  TransformPositionManager::Instance()->RegisterPosition("reels_border", border);

  auto* stays = Object::Make("Stays")->Add<BorderScreen>();
  auto* goes = Object::Make("Goes")->Add<BorderScreen>();
  Object* part = Object::Make("Part", goes->Owner());
  // The offset is kept under the new parent: 100 + 5 gives 105. The other screen keeps world
  // position 0 although its parent stands at 100.
  goes->localPosition = {5, 6, 0};
  Frame::Step();
  EXPECT_EQ(stays->Owner()->Parent(), border);
  EXPECT_EQ(stays->Owner()->WorldPosition(), Vec3());
  EXPECT_EQ(goes->Owner()->WorldPosition(), (Vec3{105, 6, 0}));
  // The layer reaches the screen's children as well.
  EXPECT_EQ(part->Layer(), Layer("Reels"));
}

}  // namespace
