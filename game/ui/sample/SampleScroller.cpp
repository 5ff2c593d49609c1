// What keeps the sample screen's strip of symbols spinning.
#include "game/ui/controls/Scroller.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

namespace {

// Names a picture by the last part of its path; SampleScrollerItem puts the folder before it.
struct SampleSymbol : ScrollerIteamData {
  SampleSymbol(const char* sprite) : sprite(sprite) {}
  std::string sprite;
};

class SampleScrollerItem : public ScrollerIteam {
 public:
  void SetUp(const ScrollerIteamData& data) override {
    // The cast relies on the strip having been given SampleSymbol items, as OnStart does.
    Get<Sprite>()->SetPicture("sample/" + static_cast<const SampleSymbol&>(data).sprite);
  }
};

class SampleScroller : public Scroller {
 public:
  void OnStart() override {
    Init();
    ReSet<SampleSymbol>({"wolf", "dragon", "volcano", "mermaid", "ghost", "bee", "crown"}, false);
    Start(Play());
  }

 private:
  Routine Play() {
    // The wait is the loop's step: the first spin starts at once, each later one 4.5 seconds after
    // the one before.
    for (;; co_await Seconds(4.5f)) StartSpin(12, 2.5f);
  }
};

}  // namespace

REGISTER_COMPONENT(SampleScrollerItem, ScrollerIteam)
REGISTER_COMPONENT(SampleScroller, Scroller)
