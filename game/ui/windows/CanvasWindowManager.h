#pragma once
// A run of windows that takes a single place in the scene's queue: they are shown one after the
// other, in the order in which they were asked for, and only then do the others go on.
//
//   CanvasWindowManager::Instance()->ShowCanvasMonolith<ProfileWindow>(128);
//
// Templates are found as for popups by class (ConnectionlessPopupManager.h).
#include <map>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/app/singletons/Singletons.h"

class CanvasMonolithTrigger;

class CanvasWindowManager : public SceneSingleton<CanvasWindowManager> {
 public:
  static void Describe(ClassTable<CanvasWindowManager>& t);
  static CanvasWindowManager* Instance();  // makes the persistent root when needed

  // None when the window can't be had; nothing is queued then.
  template <class T>
  T* ShowCanvasMonolith(int priority) {
    return dynamic_cast<T*>(Queue(GetWindow(Name<T>()), priority, false));
  }
  Component* ShowCanvasMonolith(const std::string& className, int priority) {
    return Queue(GetWindow(className), priority, false);
  }
  template <class T>
  T* ShowCanvasMonolithNext(int priority) {  // right behind the one that is shown
    return dynamic_cast<T*>(Queue(GetWindow(Name<T>()), priority, true));
  }
  template <class T>
  T* GetWindow() {  // without showing it
    return dynamic_cast<T*>(GetWindow(Name<T>()));
  }
  template <class T>
  T* InjectWindow(const std::string& templatePath) {  // from a template that lies elsewhere
    return dynamic_cast<T*>(InjectWindow(Name<T>(), templatePath));
  }
  template <class T>
  bool IsWindowLoaded() const {
    return Loaded(Name<T>()) != nullptr;
  }

  Object* CurrentActiveWindow() const { return GetNextQueuedWindow(); }
  Object* GetNextQueuedWindow() const;  // the first of the list, shown or not
  bool HasQueuedWindows() const { return !uguiWindowQueue.empty(); }
  bool IsQueued(const Object* window) const;  // or shown
  void ShowWindow();
  void MonolithTriggerEnabled();
  void OnCanvasWindowClosed();
  void ClearQueueAndDisableCurrentWindow();
  static void CheckMonolithWindow(Object* window);
  CanvasMonolithTrigger* Trigger();

  void InitSceneSingleton() override;

 private:
  template <class T>
  static std::string Name() {
    return Singletons::TypeName(typeid(T));
  }
  Component* Loaded(const std::string& className) const;
  Component* GetWindow(const std::string& className);
  Component* InjectWindow(const std::string& className, const std::string& templatePath);
  Component* Remember(const std::string& className, Component* window);
  Component* Queue(Component* window, int priority, bool next);
  void OnSceneUnloaded();

  std::vector<Ref<Object>> uguiWindowQueue;  // the first one is shown
  std::map<std::string, Ref<Component>> windows;
  Ref<CanvasMonolithTrigger> trigger_;
};
