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
    AsyncExecution::Async(
        [] {
          ScheduleNotificationManager::scheduleLocalNotifications(NotificationType::DAILY_REMINDER);
        },
        2);
    AsyncExecution::Async(ScheduleNotificationManager::scheduleMachineNotifications, 3);
  }
};
REGISTER_CLASS(LocalNotificationsComponent, AppComponent)

}  // namespace
