/*
 * Loads canvas windows by class name, keeps them for reuse and shows the queued ones one at a
 * time. Queue asks for the trigger; once enabled, that calls MonolithTriggerEnabled, which opens
 * the front window or, with an empty queue, closes the trigger. The front entry stays queued while
 * its window is open, and the closing notice removes it and moves on.
 */
#include "game/ui/windows/CanvasWindowManager.h"

#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/ui/windows/CanvasMonolithTrigger.h"
#include "game/ui/windows/CanvasMonolithWindow.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/Monolith.h"
#include "game/ui/windows/WindowLoader.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(CanvasWindowManager, Component)

void CanvasWindowManager::Describe(ClassTable<CanvasWindowManager>& t) {
  t.Call(CanvasMonolithWindow::Canvas_Monolith_Window_Close,
         &CanvasWindowManager::OnCanvasWindowClosed);
}

CanvasWindowManager* CanvasWindowManager::Instance() {
  return Monolith::Instance() ? SceneSingleton::Instance() : nullptr;
}

void CanvasWindowManager::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, CanvasMonolithWindow::Canvas_Monolith_Window_Close);
  Scenes::OnUnloaded().Add(this, [this](const std::string&) { OnSceneUnloaded(); });
}

// --- windows

Component* CanvasWindowManager::Loaded(const std::string& className) const {
  auto found = windows.find(className);
  return found == windows.end() ? nullptr : found->second.Get();
}

Component* CanvasWindowManager::GetWindow(const std::string& className) {
  if (Component* window = Loaded(className)) return window;
  return Remember(className, WindowLoader::Load(Owner(), className));
}

Component* CanvasWindowManager::InjectWindow(const std::string& className,
                                             const std::string& templatePath) {
  if (Component* window = Loaded(className)) return window;
  Object* made = Template::Make(templatePath, Owner());
  return Remember(className, made ? made->Get(ClassInfo::Find(className)) : nullptr);
}

Component* CanvasWindowManager::Remember(const std::string& className, Component* window) {
  // A failed load isn't stored, so the next request tries again.
  if (!window) return nullptr;
  CheckMonolithWindow(window->Owner());
  windows[className] = window;
  return window;
}

void CanvasWindowManager::CheckMonolithWindow(Object* window) {
  window->GetOrAdd<CanvasMonolithWindow>()->InitializeWindow();
}

CanvasMonolithTrigger* CanvasWindowManager::Trigger() {
  if (!trigger_) trigger_ = ConnectionlessPopupManager::GetWindow<CanvasMonolithTrigger>();
  return trigger_;
}

// --- the queue

Component* CanvasWindowManager::Queue(Component* window, int priority, bool next) {
  if (!window) return nullptr;
  auto& queue = uguiWindowQueue;
  Ref<Object> object = window->Owner();
  // The front entry is the one being shown, so `next` goes behind it: C put into [A, B] gives [A,
  // C, B]. A window already queued keeps its place, yet the trigger is still asked for.
  if (!IsQueued(object))
    queue.insert(next && !queue.empty() ? queue.begin() + 1 : queue.end(), object);
  ConnectionlessPopupManager::EnableWindow<CanvasMonolithTrigger>(priority, true);
  return window;
}

bool CanvasWindowManager::IsQueued(const Object* window) const {
  return std::ranges::any_of(uguiWindowQueue,
                             [&](const Ref<Object>& o) { return o.Get() == window; });
}

Object* CanvasWindowManager::GetNextQueuedWindow() const {
  return uguiWindowQueue.empty() ? nullptr : uguiWindowQueue.front().Get();
}

void CanvasWindowManager::ShowWindow() {
  Ref<Object> window = GetNextQueuedWindow();
  if (window) WindowStack::Open(window, WindowStack::Through::Queue);
  // Gone, or closed while it opened without telling: the next one, please.
  if (HasQueuedWindows() && uguiWindowQueue.front().Get() == window.Get() &&
      !(window && window->IsActive())) {
    // Had the window told of its closing, its entry would be gone already and this skipped, so no
    // second one is lost. The call leads back to ShowWindow until a window stays open or the queue
    // is empty.
    OnCanvasWindowClosed();
  }
}

void CanvasWindowManager::MonolithTriggerEnabled() {
  if (HasQueuedWindows())
    ShowWindow();
  else if (Trigger())
    Trigger()->CloseTrigger();
}

// Whichever window has closed, the first one is done.
void CanvasWindowManager::OnCanvasWindowClosed() {
  if (HasQueuedWindows()) uguiWindowQueue.erase(uguiWindowQueue.begin());
  MonolithTriggerEnabled();
}

void CanvasWindowManager::ClearQueueAndDisableCurrentWindow() {
  if (!HasQueuedWindows()) return;
  Ref<Object> window = GetNextQueuedWindow();
  // Cut down to the front entry before that window closes, because its notice would otherwise open
  // the next one. [A, B, C] becomes [A], and the notice then empties it; the clear() below covers
  // a window that sent none.
  uguiWindowQueue.resize(1);
  if (window) window->SetActive(false);
  uguiWindowQueue.clear();
}

// The windows may hold what belonged to that scene.
void CanvasWindowManager::OnSceneUnloaded() {
  if (!HasQueuedWindows()) return;
  // Emptied before the windows are destroyed, so that a closing notice from one of them finds
  // nothing to open.
  uguiWindowQueue.clear();
  windows.clear();
  // Walks a copy, since destroying a child may change the list itself.
  for (Object* window : std::vector<Object*>(Owner()->Children())) window->Destroy();
  if (Trigger()) Trigger()->CloseTrigger();
}
