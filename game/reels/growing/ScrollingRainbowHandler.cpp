/*
 * Each time it is enabled, it spaces the rows to the reel, puts wildOut one spacing up, and a
 * frame end later sends all the wilds down together. Entries with the same index belong together
 * across dropdowns, scales and the grid's children, so the latter two need at least as many as
 * dropdowns; at() throws otherwise.
 */
#include "game/reels/effects/ReelMeasures.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/GridLayout.h"

// Wilds drop into the rows of a reel, from one that waits above its middle.
class ScrollingRainbowHandler : public Component {
 public:
  static void Describe(ClassTable<ScrollingRainbowHandler>& t) {
    using Rainbow = ScrollingRainbowHandler;
    t.Field("grid", &Rainbow::grid).Field("wildOut", &Rainbow::wildOut);
    t.Field("dropdowns", &Rainbow::dropdowns).Field("scales", &Rainbow::scales);
  }

  void OnEnabled() override {
    SetUp();
    Start(Drop());
  }

 private:
  void SetUp() {
    float spacing = ReelMeasures::Now().spacing;
    wildOut->SetPosition(Vec2{0, spacing});
    grid->cell.y = spacing;
    grid->Arrange();
  }

  Routine Drop() {
    co_await EndOfFrame();
    float scale = ReelMeasures::Now().symbolScale;
    for (std::size_t i = 0; i < dropdowns.size(); ++i) {
      // The target is the row's local height, which Arrange has set before, and it must be in
      // place before Restart sets the tween going.
      dropdowns[i]->to = {0, grid->Owner()->Children().at(i)->Position().y, 0};
      scales.at(i)->SetScale({scale, scale, 1});
      dropdowns[i]->Restart(true);
    }
  }

  Ref<GridLayout> grid;  // its objects mark the rows
  Ref<Object> wildOut;
  std::vector<Ref<TweenPosition>> dropdowns;
  std::vector<Ref<Object>> scales;
};
REGISTER_COMPONENT(ScrollingRainbowHandler, Component)
