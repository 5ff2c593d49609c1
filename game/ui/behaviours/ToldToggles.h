#pragma once
// Switch objects when a button, a clip or another feature says so.
#include <string_view>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

// Like CallLater, but at once where there is no delay.
void CallAfter(Component* component, std::string_view operation, float delay);

class EnableWhenTold : public Component {
 public:
  static void Describe(ClassTable<EnableWhenTold>& t);
  Ref<Object> target;
  float delay = 0;

  void EnableTarget() { CallAfter(this, "Activate", delay); }
  void Activate();
  void Deactivate();  // an activation that is on its way still comes
};

// Plays every tweener at and below its object from the start.
class TweenRestarter : public Component {
 public:
  static void Describe(ClassTable<TweenRestarter>& t);
  void ResetAndPlay();
};
