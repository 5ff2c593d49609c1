#pragma once
// For machines that play a number of their rows which changes: shows so many on each reel, all
// standing on one floor. Grounds, cabinet, shades, win boxes and lines follow; the crown stays.
//
//   Init:                rising_.Init(*reelsManager, shape);
//   OnReelsInitialized:  rising_.TakeWinBoxes();
//   in a spin:           co_await Finished(rising_.Change(taller, 0.3f));
#include <functional>

#include "game/engine/machine/Grid.h"
#include "runtime/motion/Tween.h"

class ReelsManager;

class RisingReels {
 public:
  struct Shape {
    PerReel<float> rows{};
    float scale = 1;  // of all
    float lift = 0;   // of the window's middle, in units of the stage
  };

  void Init(ReelsManager& reels, const Shape& shape);
  void TakeWinBoxes();
  Tween Change(const Shape& to, float seconds);

  Vec2 Window() const;          // before it is scaled; its middle is that of the reels view
  Rect Column(int reel) const;  // in that window
  std::function<void()> onShown;

 private:
  void Show();
  Routine ShowAgain();
  float Shift(int reel) const;  // of the reel's object

  Ref<ReelsManager> reels_;
  Shape shape_;
  Tween change_;
  Ref<Object> crown_, columns_;
  float crownHeight_ = 0;
  PerReel<Ref<Object>> boxes_;
  PerReel<float> boxesMadeAt_{};
};
