// Takes back the reminders that brought the player here, and plans the next ones.
#include "core/ClassTable.h"
#include "game/app/AppComponent.h"
#include "game/app/ServiceSlots.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/time/AsyncExecution.h"

namespace {

class LocalNotificationsComponent : public AppComponent {
 public:
  void initializeOnMainThread() override {
    ServiceSlots::InitLocalNotifications(AppConfigs::Get().appConfig.gameName);
    ServiceSlots::ClearLocalNotifications();
    AsyncExecution::Async([] { ServiceSlots::ScheduleDailyReminder(); }, 2);
    AsyncExecution::Async([] { ServiceSlots::ScheduleMachineReminders(); }, 3);
  }
};
REGISTER_CLASS(LocalNotificationsComponent, AppComponent)

}  // namespace
