/*
 * Shows queued windows one at a time. On each frame OnFrame drops empty references from the head,
 * switches on a first window that isn't the current one, and closes the current one once it is no
 * longer on. The next window opens a frame later.
 */
#include "game/shelf/windows/WindowsManager.h"

#include <algorithm>

#include "core/Log.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(WindowsManager, Component)

WindowsManager* WindowsManager::Instance() {
  static Ref<WindowsManager> mInstance;
  if (!mInstance) mInstance = Scenes::Find<WindowsManager>();
  return mInstance;
}

void WindowsManager::OnStart() {
  windows.assign(Owner()->Children().begin(), Owner()->Children().end());
}

void WindowsManager::OnFrame() {
  while (!queuedWindows.empty() && !queuedWindows.front()) queuedWindows.pop_front();
  if (Object* first = GetCurrentWindow(); first && first != currentWindow) {
    currentWindow = first;
    first->SetActive(true);
  }
  if (!currentWindow || currentWindow->IsOn()) return;
  Log::Info("CURRENT WINDOW DEACTIVATED. CLOSING IT.");
  CloseCurrentWindow();
}

void WindowsManager::CloseCurrentWindow() {
  if (Object* first = GetCurrentWindow()) first->SetActive(false);
  if (!queuedWindows.empty()) queuedWindows.pop_front();
  // OnFrame opens only a window that differs from this one, so clearing it lets the same window,
  // queued twice in a row, show again.
  currentWindow = nullptr;
}

Object* WindowsManager::GetCurrentWindow() const {
  return queuedWindows.empty() ? nullptr : queuedWindows.front().Get();
}

int WindowsManager::GetActiveWindowsCount() const {
  return static_cast<int>(std::ranges::count_if(
      windows, [](const Object* window) { return window && window->IsOn(); }));
}
