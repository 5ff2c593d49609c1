#pragma once
// A clip on its way over the objects below one. What the clip names and isn't there is said in the
// log when the run is made; the rest plays.
#include <memory>
#include <vector>

#include "runtime/motion/Clip.h"
#include "runtime/motion/MovingField.h"
#include "runtime/scene/Event.h"

class ClipRun {
 public:
  ClipRun(const Clip& clip, Object* root);

  const Clip& Played() const { return clip_; }
  float Time() const { return time_; }
  bool IsThrough() const;  // never when it loops

  // Shows the moment and makes no calls.
  void GoTo(float time);
  // Goes on and makes the calls that lie between. One of them may send this run elsewhere or drop
  // its owner's hold on it, so keep a hold while it runs.
  void Advance(float seconds);

 private:
  struct Key {
    float time;
    Ease ease;
    MovingField::Numbers numbers;
    const std::string* text;
  };
  struct Track {
    MovingField field;
    std::vector<Key> keys;
    const Key* shown = nullptr;  // the last text that was set
  };
  void Show();
  bool MakeCalls(float from, float to);  // after `from`, up to `to`

  const Clip& clip_;
  std::vector<Track> tracks_;
  std::vector<Event> calls_;
  float time_ = 0;
  bool fresh_ = true;  // the calls at 0 are still to be made
  unsigned jumps_ = 0;
};
