#pragma once
// Not the scene's queue (OtherWindowsManager.h), but a list of windows that runs by itself: first
// come, first shown.
#include <deque>
#include <vector>

#include "runtime/scene/Component.h"

class WindowsManager : public Component {
 public:
  static WindowsManager* Instance();

  void AddToQueue(Object* window) { queuedWindows.push_back(window); }
  void ShowWindow(Object* window) { AddToQueue(window); }
  void CloseCurrentWindow();
  Object* GetCurrentWindow() const;
  int GetActiveWindowsCount() const;  // among its children

  void OnStart() override;
  void OnFrame() override;

 private:
  std::vector<Ref<Object>> windows;
  std::deque<Ref<Object>> queuedWindows;
  Ref<Object> currentWindow;
};
