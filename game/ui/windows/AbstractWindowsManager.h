#pragma once
// What shows windows one after the other. The scene's manager is found by this type, for those who
// only want it to stop or ask whether it is busy.
#include <string>

#include "runtime/scene/Component.h"

class AbstractWindowsManager : public Component {
 public:
  static AbstractWindowsManager* Instance();  // none where the scene has none

  virtual void AddToQueue(Object* /*window*/) {}
  virtual void AddToQueue(Object* /*window*/, int /*priority*/) {}
  virtual void RemoveFromQueue(Object* /*window*/) {}
  virtual void ClearQueueAndDisableCurrentWindow() {}

  virtual std::string DebugGetCurrentWindowName() const = 0;
  virtual int GetActiveWindowsCount() const = 0;
  virtual int GetQueuedWindowsCount() const = 0;
  virtual std::string DebugGetQueuedWindowsList() const = 0;
};
