#pragma once
// Shows the scene's windows one at a time. A feature hands over a window that is switched off, with
// a priority; the lowest is shown first, and the next one comes when the shown one switches itself
// off. Behind it the scene darkens and takes no taps.
//
//   OtherWindowsManager::Instance()->ShowWindow(wheel, QConsts::MultiplierWheel);
//
// kShowOtherWindowFocus tells that a window has taken the screen, kCloseOtherWindowFocus that
// none is left. Scenes get their manager by <Object base="windows/WindowLayers"/>.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/QueuedWindow.h"

class Tweener;

class OtherWindowsManager : public AbstractWindowsManager {
 public:
  static void Describe(ClassTable<OtherWindowsManager>& t);
  static OtherWindowsManager* Instance();  // none, and an error, where the scene has none

  static constexpr int DefaultPriorityIndex = 128;
  struct WindowAttributes {
    Ref<Object> windowObject;
    int priorityIndex = DefaultPriorityIndex;
    bool isHeld = false;
    long askedAt = -1;  // the frame of the tap that has asked for it
    std::string ToText() const;
  };

  // A window that is shown or waiting already stays where it is.
  void ShowWindow(Object* window) { AddToQueue(window); }
  void ShowWindow(Object* window, int priority) { AddToQueue(window, priority); }
  void ShowImmediate(Object* window);  // beside the queue
  void AddToQueue(Object* window) override;
  void AddToQueue(Object* window, int priority) override;
  void RemoveFromQueue(Object* window) override;
  void ClearQueueAndDisableCurrentWindow() override;
  void SetBlocked(bool blocked);  // nothing new is shown meanwhile
  void HoldWaiting(bool hold);    // but what is asked for meanwhile

  Object* CurrentActiveWindow() const;
  Object* GetNextQueuedWindow() const;
  static bool IsComing(const Component* window);  // it shows, or waits for its turn
  bool HasJustClosedOne() const;  // what waits behind it has opened two frames later
  int GetActiveWindowsCount() const override { return CurrentActiveWindow() ? 1 : 0; }
  int GetQueuedWindowsCount() const override { return static_cast<int>(queuedWindows.size()); }
  std::string GetActiveWindowNames() const { return DebugGetCurrentWindowName(); }
  std::string GetQueuedWindowNames() const { return DebugGetQueuedWindowsList(); }
  std::string DebugGetCurrentWindowName() const override;
  std::string DebugGetQueuedWindowsList() const override;
  const std::string& GetLog() const { return logList; }  // filled on the staff's devices

  Tweener* backgroundFullAlpha() const;
  Tweener* backgroundBannerAlpha() const;

  void OnCreated() override;
  void OnDestroyed() override;

  // The layers behind windows, and what catches the taps between them and the window.
  Ref<Object> backgroundFull, backgroundBanner, backgroundGame, backgroundVignette,
      backgroundVignetteDark, backgroundClickStop;

 private:
  void Enqueue(Object* window, int priority);
  void StartPass() { Start(QueuePass()); }
  Routine QueuePass();
  void Show(Object* window, bool isAskedFor);
  void OnWindowEnabled(QueuedWindow* window);
  void OnWindowDisabled(QueuedWindow* window);

  void ShowBackground(WindowDarkenType type);
  void FadeAndDisableActiveBackgrounds();
  static Routine FadeOut(Ref<Object> layer);
  static Routine PlayOut(Ref<Object> vignette);
  void SetClickStop(bool on);
  void SetFullScreen(bool fullScreen, bool hideReels);
  void AddLog(const std::string& step);

  struct Layer {
    WindowDarkenType type;
    Ref<Object> object;
    float alpha;  // 0: it has an animation of its own
    RoutineHandle leaving = {};
  };
  std::vector<Layer> backgrounds;
  std::vector<WindowAttributes> queuedWindows;
  Ref<QueuedWindow> CurrentActiveQueuedWindow;
  bool blocked_ = false;
  long lastClosed_ = -1;  // in this frame
  std::string logList;
};

inline constexpr Notice<std::string> kShowOtherWindowFocus{"OnShowOtherWindowFocus", "poster"};
inline constexpr Notice<std::string> kCloseOtherWindowFocus{"OnCloseOtherWindowFocus", "poster"};
