// Takes back the reminders that brought the player here, and plans the next ones.
#include "core/ClassTable.h"
#include "game/app/AppComponent.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/time/AsyncExecution.h"
#include "game/services/phone/ScheduleNotificationManager.h"

namespace {

class LocalNotificationsComponent : public AppComponent {
 public:
  void initializeOnMainThread() override {
    LocalNotificationsPlugin::Initialize(AppConfigs::Get().appConfig.gameName, true);
    LocalNotificationsPlugin::Clear();
    PlanReminders();
  }
  // A game that is left open reaches another day without a start.
  void onApplicationPause(bool paused) override {
    if (!paused) PlanReminders();
  }
  void onServerUpdate() override { PlanReminders(); }  // comes as he plays

 private:
  static void PlanReminders() {
    constexpr float kAfterTheStart = 2;
    AsyncExecution::Async(
        [] {
          ScheduleNotificationManager::scheduleLocalNotifications(NotificationType::DAILY_REMINDER);
          ScheduleNotificationManager::scheduleMachineNotifications();
        },
        kAfterTheStart);
  }
};
REGISTER_CLASS(LocalNotificationsComponent, AppComponent)

}  // namespace
