#pragma once
// Small banners that show for a few seconds, one at a time and beside the queue of windows, without
// keeping anybody from playing.
//
//   ToastNotificationManager::ShowMessage("RESUMING SAVED SPIN...", 1);
//
// A toast is a notification: its name is its kind, its data what the kind's view shows. A view is
// a class with an operation Setup(notification) and a template toasts/CLASS on toasts/Toast.
#include <any>
#include <string>
#include <string_view>
#include <vector>

#include "game/app/bus/Notification.h"
#include "game/app/singletons/SceneSingleton.h"
#include "runtime/scene/Signal.h"

class ToastNotificationManager : public SceneSingleton<ToastNotificationManager> {
 public:
  static constexpr const char* SIMPLE_MESSAGE = "simple_message";
  static constexpr const char* DAILY_GOAL = "dailygoal";
  static constexpr const char* ACHIEVEMENT = "achievement";
  static constexpr const char* CLUB_POINTS = "club_points";
  static constexpr int PRIORITY_FIRST = 1, PRIORITY_MIDDLE = 50, PRIORITY_LAST = 100;
  static constexpr int PRIORITY_SHIFTUP = -10, PRIORITY_SHIFTBACK = 10;

  static void ShowMessage(const std::string& text, int priority);
  void AddNotificationToQueue(Notification n, int priority);  // the lowest shows first
  static bool CheckIfToastAllowedByName(const Notification& n);

  // Drops the waiting toasts of a kind that hold this value.
  template <class T>
  void EmergencyRemoveFromQueue(std::string_view name, std::string_view key, const T& data) {
    std::erase_if(toastsToShow, [&](const Notification& toast) {
      const T* held = std::any_cast<T>(toast.data.Find(key));
      return toast.name == name && held && *held == data;
    });
  }

  // Shut until the lobby stands, and during a big win. The toast that shows is never cut short.
  static void SetCanShowToasts(bool can);
  bool CanShowToasts() const { return canShowToasts; }

  float Timer = 0;  // for how long the toast has shown
  float DisplayTime() const { return wasMultipleInQueue ? 3.5f : 4.5f; }
  void ToastNotificationClicked() { Timer = DisplayTime(); }
  Signal<> onNotifsComplete;  // the last one has left

  void OnLateFrame() override;

 private:
  void SortQueue();
  void ShowToast();
  void BeginToast(Object* view);
  Routine ShowingToast();
  Object* Seat() const;

  std::vector<Notification> toastsToShow;
  Ref<Object> currentToastObject;
  RoutineHandle showing_;
  bool canShowToasts = false, wasMultipleInQueue = false;
};
