#pragma once
// Shows one of two looks of a thing.
#include "runtime/scene/Component.h"

class OnOffSwitcher : public Component {
 public:
  static void Describe(ClassTable<OnOffSwitcher>& t);
  bool defaultOn = false;
  Ref<Object> onGo, offGo;

  void Setup(bool on);
  void OnCreated() override { Setup(defaultOn); }
};
