#include "game/ui/windows/ConnectionlessPopupManager.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/logs/D.h"
#include "game/ui/behaviours/Lifetime.h"
#include "game/ui/windows/Monolith.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/WindowLoader.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ConnectionlessPopupManager, Component)

Component* ConnectionlessPopupManager::GetWindow(const std::string& windowName) {
  ConnectionlessPopupManager* manager = Monolith::Instance() ? Instance() : nullptr;
  if (!manager) {
    D::LogClientError("Monolith is missing");
    return nullptr;
  }
  // Also a transient one, for as long as it lives. One that is gone is simply loaded again.
  if (Component* window = DoGetWindow(windowName)) return window;
  auto& known = manager->knownWindows;
  std::erase(known, windowName);
  Component* window = WindowLoader::Load(manager->Owner(), windowName);
  if (!window) {
    D::LogClientError(Str("ConnectionlessPopupManager: It Wasn't possible to load a ", windowName,
                          ". It needs a registered component of that name, and its template, if "
                          "it has one, lies in templates/windows."));
    return nullptr;
  }
  if (!IsTransient(window->Owner())) known.push_back(windowName);
  return window;
}

Component* ConnectionlessPopupManager::DoGetWindow(std::string_view windowName) {
  return Instance() ? WindowLoader::Find(Instance()->Owner(), windowName) : nullptr;
}

Component* ConnectionlessPopupManager::EnableWindowPopup(const std::string& windowName,
                                                         int priority, bool doQueue) {
  Component* window = GetWindow(windowName);
  if (!window) return nullptr;
  if (!doQueue) {
    WindowStack::Open(window->Owner(), WindowStack::Through::Nothing);
  } else if (auto* queue = OtherWindowsManager::Instance()) {
    queue->ShowWindow(window->Owner(), priority);
  }
  return window;
}

void ConnectionlessPopupManager::PutAway(std::string_view windowName) {
  Component* window = DoGetWindow(windowName);
  if (!window) return;
  if (auto* queue = AbstractWindowsManager::Instance()) queue->RemoveFromQueue(window->Owner());
  window->SetActive(false);
}

bool ConnectionlessPopupManager::IsWindowKnown(std::string_view windowName) const {
  return std::find(knownWindows.begin(), knownWindows.end(), windowName) != knownWindows.end();
}

bool ConnectionlessPopupManager::IsTransient(const Object* window) {
  return window->Get<DestroyOnDisable>() || window->Get<DestroyOnLevelWasLoaded>();
}
