#pragma once
// A flip-book of sprites of one atlas, each with its own time. It waits to be played.
//   <Sprite atlas="fuse"/>
//   <SpritesheetAnimation Prefix="spark" Sequence="1, 2, 3" Transitions="0.1"/>
#include <string>
#include <vector>

#include "runtime/scene/Component.h"

class SpritesheetAnimation : public Component {
 public:
  static void Describe(ClassTable<SpritesheetAnimation>& t);
  std::string Prefix;
  std::vector<std::string> Sequence;
  std::vector<float> Transitions;  // seconds; the last serves all further frames
  bool PixelPerfect = false;

  void PlayOnce();  // from the first frame, to rest on the last
  void PlayLoop() { playing_ = Playing::Cycled; }
  void Pause() { playing_ = Playing::No; }
  void StopAtStart() { stopsAtStart_ = true; }
  void Reset() { UpdateFrame(0); }
  void UpdateFrame(int index);

  void OnEnabled() override { Reset(); }
  void OnFrame() override;

 private:
  enum class Playing { No, Once, Cycled } playing_ = Playing::No;
  bool stopsAtStart_ = false;
  int index_ = 0;
  double swappedAt_ = 0;
};
