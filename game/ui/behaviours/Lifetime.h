#pragma once
// When objects end.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

// Its object is gone for good once it is switched off.
class DestroyOnDisable : public Component {
 public:
  bool IsSpent() const { return spent_; }  // it goes at the end of this frame
  void OnDisabled() override;

 private:
  bool spent_ = false;
};

// Ends with the next scene load, though it may lie on an object that survives.
class DestroyOnLevelWasLoaded : public Component {
 public:
  void OnCreated() override;
};

class DestroySelfWhenTold2 : public Component {
 public:
  static void Describe(ClassTable<DestroySelfWhenTold2>& t);
  float delay = 0;
  void DestroySelf() { Owner()->Destroy(delay); }
  void DestroySelfNoDelay() { Owner()->Destroy(); }
};
