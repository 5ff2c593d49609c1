// Girder Skyline. Five towers of girders. Cranes raise the three in the middle while the reels
// turn, and the view draws back to keep them in sight.
#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "game/machine_screens/base/RisingReels.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/GirderSkyline/ExpandingWaysSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

// Keeps the towers on screen in step with midReelsHeight. OnSpinStart sets the change going while
// the reels turn, and the step before the tally waits for its end. RisingReels calls BuildTowers
// through onShown to fit the site to the columns.
class ExpandingWaysReelsHandler : public MachineReelsHandler {
  static constexpr float kFloor = -335, kRoom = 650;  // on the stage
  static constexpr float kRise = 0.7f, kSink = 0.35f;

  RisingReels::Shape ShapeNow() const {
    RisingReels::Shape shape;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      shape.rows[reel] = static_cast<float>(rules_.RowsOnReel(reel));
    }
    const float height = MachineLook::Current().symbolSpacing * std::ranges::max(shape.rows);
    // Only ever shrinks. With a spacing of 100, 4 rows are 400 high and keep scale 1, while 7 rows
    // are 700 high and are drawn at 650 / 700, about 0.93.
    shape.scale = std::min(1.f, kRoom / height);
    // The lift is the middle of the tallest column, so its foot stays on kFloor at any height: 400
    // high gives -335 + 200 = -135.
    shape.lift = kFloor + height * shape.scale / 2;
    return shape;
  }

  void Init() override {
    // The first spin compares its height with this one, which is what ShapeNow draws below.
    shownHeight_ = rules_.midReelsHeight;
    site_ =
        Template::Make("machines/GirderSkyline/Site", reelsManager->Owner()->FindBelow("Border"));
    // site_ is made before this because BuildTowers looks up its towers and signs there.
    rising_.onShown = [this] { BuildTowers(); };
    rising_.Init(*reelsManager, ShapeNow());
  }
  void OnReelsInitialized() override {
    rising_.TakeWinBoxes();
    WinBoxes::Instance()->cheaperDarken = true;  // a shade would lie on the sky too
  }

  void BuildTowers() {
    float ways = 1;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      const Rect column = rising_.Column(reel);
      Object* tower = site_->FindBelow(Str("Tower", reel));
      tower->SetPosition(column.Centre());
      tower->FindBelow("Girders")->SetScale({column.width, column.height, 1});
      tower->FindBelow("Roof")->SetPosition(Vec2{0, column.height / 2});
      // A column caught between two heights counts as the nearest whole one. At 4.4 rows the sign
      // still says 4 and 576 ways, at 4.6 it says 5 and 1125.
      const float rows = std::round(column.height / MachineLook::Current().symbolSpacing);
      // Reel 1 speaks for all three middle reels, which share one height.
      if (reel == 1) Write("Rows", rows);
      ways *= rows;
    }
    Write("Ways", ways);
  }
  void Write(const char* sign, float number) const {
    site_->FindBelow(sign)->Get<Label>()->SetText(Format("{0:n0}", {static_cast<int>(number)}));
  }

  Routine OnSpinStart() override {
    if (rules_.midReelsHeight == shownHeight_) co_return;
    // Taken before shownHeight_ is overwritten, since sound, speed and the sign's flourish all
    // depend on the direction.
    const bool rises = rules_.midReelsHeight > shownHeight_;
    shownHeight_ = rules_.midReelsHeight;
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(rises ? "hoist" : "lower"));
    building_ = rising_.Change(ShapeNow(), rises ? kRise : kSink).Ease(Ease::SineInOut);
    if (!rises) co_return;
    building_.Delay(0.3f).OnComplete(reelsManager.Get(), [this] {
      Object* sign = site_->FindBelow("WaysSign");
      Tween::PunchScale(sign, {0.25f, 0.25f, 0}, 0.6f, 4);
      sign->GetBelow<Particles>()->Play();
    });
  }

  // If the reels stop before the cranes do, the tally waits, so wins are not shown on columns that
  // still move.
  Routine PostspinAnimsBeforTallySymbols() override { co_await Finished(building_); }

  Routine PostspinAnimsAfterTallySymbols() override {
    if (!machine.freespinFeatureTriggered) co_return;
    FreeSpinUI& freeSpins = *FreeSpinUI::Instance();
    freeSpins.isChoosingPrize = freeSpins.pickedPrizeThisSpin = true;
    co_await Seconds(0.6f);
    ControlBars::HideAndLock();
    Ref<Object> choice = Template::Make("machines/GirderSkyline/Choice", freeSpins.Owner());
    // The Ref turns null when ExpandingWaysChoice destroys itself. By then it has called
    // ChooseBonusGame, so the payout that follows finds the choice closed.
    co_await Until([&] { return !choice; });
    freeSpins.isChoosingPrize = false;
  }

  const ExpandingWaysSlotMachine& rules_ = dynamic_cast<ExpandingWaysSlotMachine&>(machine);
  int shownHeight_ = 0;
  RisingReels rising_;
  Tween building_;
  Ref<Object> site_;
};
REGISTER_REELS_HANDLER(ExpandingWays, ExpandingWaysReelsHandler)
