#pragma once
// Holds a place in the window queue for as long as another object shows. It stands on a window of
// its own.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class WindowQueueOccupier : public Component {
 public:
  static void Describe(ClassTable<WindowQueueOccupier>& t);
  void SetProxyAndEnable(Object* objectToProxy);
  void OnFrame() override;

 private:
  Ref<Object> myProxy;
};
