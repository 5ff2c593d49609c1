#pragma once
// A line is full from end to end: its name bursts over the reels. It is a window, so that it waits
// for its turn, but it lets every tap through and closes by itself.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Particles;

class FiveOfAKind : public Component {
 public:
  static void Describe(ClassTable<FiveOfAKind>& t);

  Ref<Particles> blast;  // one of its particles is the name
  Ref<Particles> sparks;
  float delay = 0.6f;

  void Blast();
  void OnEnabled() override { Start(Show()); }
  void OnDisabled() override;

 private:
  Routine Show();
};
