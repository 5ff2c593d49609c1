/*
 * Shows a streak's message in place of the bet controls, by asking for them to be hidden or shown
 * through notifications.
 */
#include "game/machine_screens/base/WildStreakMessage.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/ui/behaviours/StatusBars.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(WildStreakMessage, Component)

void WildStreakMessage::Show() {
  NotificationCenter::PostNotification(this, kHideBetControls);
  SetActive(true);
}

void WildStreakMessage::Hide() {
  // With a free spin next the controls stay hidden, though the message itself still goes.
  if (PlayedMachine().NextToken() != SpinType::FREESPIN) {
    NotificationCenter::PostNotification(this, kShowBetControls);
  }
  SetActive(false);
}
