#pragma once
// Plays all tweeners of one group together, on its target and below:
//   <TweenGroup target="#Window" group="2" onFinished="#Window.Hide"/>
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class TweenGroup : public Component {
 public:
  static void Describe(ClassTable<TweenGroup>& t);

  Ref<Object> target;  // its own object when there is none
  int group = 0;
  bool includeChildren = true;
  Event onFinished;  // when the last of them is through

  // From the start of that direction. An inactive target is switched on first.
  void Play(bool forward);
  void PlayForward() { Play(true); }
  void PlayBackward() { Play(false); }

 private:
  int waiting_ = 0, round_ = 0;
};
