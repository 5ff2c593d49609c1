#pragma once
// Opens popups by their class. Each is loaded once and kept, and comes back as it was left:
//
//   ConnectionlessPopupManager::EnableWindow<SettingsWindow>(1, true);
//   auto* popup = ConnectionlessPopupManager::GetWindow<ComingSoonPopup>();   to fill it in first
//
// A class needs REGISTER_COMPONENT and, for a look of its own, templates/windows/CLASS.xml; without
// one it gets a notice (see frames/WindowFrame.h). A window that destroys itself when it closes
// is loaded anew each time.
#include <string>
#include <string_view>
#include <vector>

#include "game/app/singletons/SceneSingleton.h"
#include "game/app/singletons/Singletons.h"

class ConnectionlessPopupManager : public SceneSingleton<ConnectionlessPopupManager> {
 public:
  // Into the queue of windows, or at once beside it. None when the window can't be had.
  template <class T>
  static T* EnableWindow(int priority, bool doQueue) {
    return dynamic_cast<T*>(EnableWindowPopup(WindowName<T>(), priority, doQueue));
  }
  static Component* EnableWindow(const std::string& windowName, int priority, bool doQueue) {
    return EnableWindowPopup(windowName, priority, doQueue);
  }
  static Component* EnableWindowPopup(const std::string& windowName, int priority, bool doQueue);

  // Without showing it.
  template <class T>
  static T* GetWindow() {
    return dynamic_cast<T*>(GetWindow(WindowName<T>()));
  }
  static Component* GetWindow(const std::string& windowName);
  static Component* DoGetWindow(std::string_view windowName);  // loads nothing

  // Closes it. One that still waits for its turn doesn't come any more.
  template <class T>
  static void PutAway() {
    PutAway(WindowName<T>());
  }
  static void PutAway(std::string_view windowName);

  template <class T>
  static std::string WindowName() {
    return Singletons::TypeName(typeid(T));
  }
  bool IsWindowKnown(std::string_view windowName) const;
  static bool IsTransient(const Object* window);

 private:
  std::vector<std::string> knownWindows;  // loaded ones that stay
};
