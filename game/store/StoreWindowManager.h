#pragma once
// Shows the store's windows one at a time, in place of its front, and holds the scene's popups back
// meanwhile. A window closes by switching itself off; the back key calls its operation "Back" if it
// has one. With nothing left to show, the store closes.
#include <deque>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class StoreWindowManager : public Component {
 public:
  static void Describe(ClassTable<StoreWindowManager>& t);
  static StoreWindowManager* Instance();  // makes the store

  Ref<Object> background;  // darkens the hall behind a window

  void Add(Object* window);
  void AddAtBeginig(Object* window);  // the one that shows comes back after it
  // Those that never had their turn are told by their operation "OnDropped".
  void CloseAndClearWindows();
  Object* GetCurrentWindow() const;
  Object* GetNextWindow() const;
  bool HasWindowInQueue(std::string_view windowName) const;
  int GetQueuedWindowCount() const { return static_cast<int>(queuedWindows.size()); }

  void OnCreated() override;
  void OnFrame() override;

 private:
  void CloseCurrentWindow();
  void Finish();
  void FadeInBackground();
  void FadeOutBackground();

  std::deque<Ref<Object>> queuedWindows;
  bool firstHasShown_ = false;
};
