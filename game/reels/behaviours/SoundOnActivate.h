#pragma once
// The base of sounds that come with an object. One that is hidden before its delay is over stays
// silent.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class SoundOnActivate : public Component {
 public:
  static void Describe(ClassTable<SoundOnActivate>& t);
  float delay = 0;
  bool dontPlayOnFirstEnable = false;

  virtual void Activated() = 0;
  void OnEnabled() override;
  void OnDisabled() override { CancelCalls(); }

 private:
  bool firstEnable = true;
};
