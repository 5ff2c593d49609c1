/*
 * Lays out a reels view whose reels may each show a different number of rows, fractions included
 * while it moves. Init stores the shape, TakeWinBoxes groups the boxes by reel, and Change blends
 * the stored shape towards another. Each of them leads to Show, which works out the layout from
 * shape_ afresh, so no error builds up from frame to frame. Window, Column and Shift supply its
 * measures.
 */
#include "game/machine_screens/base/RisingReels.h"

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/layout/ScaleWidthToMatchReelGridWidth.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/reel/ReelDrum.h"
#include "game/reels/view/LinesManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"

void RisingReels::Init(ReelsManager& reels, const Shape& shape) {
  reels_ = &reels;
  shape_ = shape;
  crown_ = reels.Owner()->FindBelow("Crown");
  // Read before the first Show moves the crown, since later positions are worked out from this
  // height.
  crownHeight_ = crown_->Position().y;
  columns_ = reels.Owner()->FindBelow("Columns");
  Show();
  reels.Start(ShowAgain());
}

// The cabinet fits itself to all rows when it starts.
Routine RisingReels::ShowAgain() {
  co_await NextFrame();
  Show();
}

// A box keeps to the place where it was made, so those of a reel are moved together.
void RisingReels::TakeWinBoxes() {
  for (int reel = 0; reel < PlayedMachine().numberOfReels; ++reel) {
    for (int row = 0; row < PlayedMachine().numberOfRows; ++row) {
      Object* box = WinBoxes::Instance()->GetWinBoxHighlighter(reel, row)->Owner();
      if (row == 0) boxes_[reel] = Object::Make(Str("Boxes", reel), box->Parent());
      box->SetParent(boxes_[reel]);
    }
    // The boxes were made with the reel at this shift; Show moves their group by the difference
    // from it, so the group starts at zero.
    boxesMadeAt_[reel] = Shift(reel);
  }
  Show();
}

Tween RisingReels::Change(const Shape& to, float seconds) {
  // Two running changes would both write shape_. As the new one starts from the shape reached so
  // far, an interrupted change goes on without a jump.
  change_.Kill();
  return change_ = Tween::Value(reels_.Get(), 0, 1, seconds, [this, from = shape_, to](float t) {
           for (int reel = 0; reel < kMaxReels; ++reel) {
             shape_.rows[reel] = std::lerp(from.rows[reel], to.rows[reel], t);
           }
           shape_.scale = std::lerp(from.scale, to.scale, t);
           shape_.lift = std::lerp(from.lift, to.lift, t);
           Show();
         });
}

Vec2 RisingReels::Window() const {
  const MachineLook& look = MachineLook::Current();
  // The tallest reel sets the height: 3, 4 and 5 rows at a spacing of 100 give 500.
  return {look.WindowSize(PlayedMachine()).x, look.symbolSpacing * std::ranges::max(shape_.rows)};
}

Rect RisingReels::Column(int reel) const {
  const MachineLook& look = MachineLook::Current();
  const float height = look.symbolSpacing * shape_.rows[reel];
  // Puts the column's foot on the window's floor: 300 high in a window of 500, its centre is at
  // -100, so it reaches from -250 to 50.
  return Rect::Around({reels_->GetReel(reel)->Owner()->Position().x, (height - Window().y) / 2},
                      {look.gridColumnWidth, height});
}

float RisingReels::Shift(int reel) const {
  const Rect column = Column(reel);
  // Brings the top of the machine's full window to the top of the column. With a full height of
  // 500 and that same column, the shift is -100 + (300 - 500) / 2 = -200, and 250 - 200 is again
  // 50.
  return column.Centre().y +
         (column.height - MachineLook::Current().WindowSize(PlayedMachine()).y) / 2;
}

void RisingReels::Show() {
  Object* all = reels_->Owner();
  all->SetScale(shape_.scale);
  all->SetPosition(Vec2{0, shape_.lift});
  crown_->SetScale(1 / shape_.scale);
  // Undoes the lift and scale of the parent: for a height of 400, a lift of 40 and a scale of 0.9
  // this gives 400, and 40 + 0.9 * 400 is 400 again.
  crown_->SetPosition(Vec2{0, (crownHeight_ - shape_.lift) / shape_.scale});
  for (auto* cover : all->GetAllBelow<ScaleWidthToMatchReelGridWidth>(Inactive::Include)) {
    cover->Owner()->SetScale(Vec3(Window(), 1));
  }
  TransformPositionManager::Instance()
      ->GetPosition("ReelViewportAdapter")
      ->SetScale(Vec3{1, Window().y / MachineLook::Current().WindowSize(PlayedMachine()).y, 1});

  for (Reel* reel : reels_->reels()) {
    const int number = reel->reelNumber;
    const Rect column = Column(number);
    const float shift = Shift(number);
    // Clip and drum are placed relative to the reel's object, so its shift is taken off again:
    // -100 + 200 = 100.
    const Vec2 middle{0, column.Centre().y - shift};
    reel->Owner()->SetPosition(Vec2{column.Centre().x, shift});
    reel->SetClip(Rect::Around(middle, {column.width, column.height}));
    reel->Owner()->GetBelow<ReelDrum>(Inactive::Include)->Owner()->SetPosition(middle);
    for (const char* name : {"Column", "Lane"}) {
      Object* ground = columns_->FindBelow(Str(name, number));
      if (!ground) continue;
      ground->SetPosition(column.Centre());
      ground->SetScale({ground->Scale().x, column.height, 1});
    }
    // The groups are empty until TakeWinBoxes has run, and Init calls Show before that.
    if (boxes_[number]) boxes_[number]->SetPosition(Vec2{0, shift - boxesMadeAt_[number]});
  }
  if (reels_->IsInitialized()) {
    reels_->SetSymbolPositionManagerPositions();
    LinesManager::Instance()->ResetLinesPosition();
  }
  if (onShown) onShown();
}
