#include "game/bonuses/wheel/BonusWheelButton.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/bonuses/wheel/BonusWheelManager.h"
#include "game/bonuses/wheel/BonusWheelWindowV2.h"
#include "game/player/BonusCollect.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(BonusWheelButton, FrameSkipper)
void BonusWheelButton::Describe(ClassTable<BonusWheelButton>& t) {
  using B = BonusWheelButton;
  t.Field("button", &B::button).Field("timerGroup", &B::timerGroup);
  t.Field("timerLabel", &B::timerLabel).Field("notifierIcon", &B::notifierIcon);
  t.Field("powerGroup", &B::powerGroup).Field("x2hourPowerObject", &B::x2hourPowerObject);
  t.Field("standsInWindow", &B::standsInWindow).Field("onReturn", &B::onReturn);
  t.Call("ButtonClicked", &B::ButtonClicked).Call(kUpdatePlayerStats, &B::UpdateLogic);
}

std::string BonusWheelButton::Clock(TimeSpan left) {
  return Format("{0}:{1:00}:{2:00}", {left.Hours(), left.Minutes(), left.Seconds()});
}

void BonusWheelButton::OnCreated() { NotificationCenter::AddObserver(this, kUpdatePlayerStats); }

void BonusWheelButton::UpdateLogic() {
  const BonusWheelManager* wheel = BonusWheelManager::Instance();
  button->SetActive(wheel && !(standsInWindow && BonusCollect::IsPaid()));
  if (!wheel) return;
  const TimeSpan left = BonusWheelManager::GetTimeUntilNextBonusWheelSpin();
  const bool isReady = left <= TimeSpan() || wheel->HasSomethingToGive();
  timerLabel->SetText(Clock(left));
  timerGroup->SetActive(!isReady);
  notifierIcon->SetActive(isReady);

  const bool is2HourPower = BonusWheelManager::Is2HourPowerLTOActive();
  if (x2hourPowerObject) x2hourPowerObject->SetActive(is2HourPower);
  if (powerGroup) powerGroup->SetActive(BonusWheelManager::IsPowerUpActivated() && !is2HourPower);
}

void BonusWheelButton::ButtonClicked() {
  Component* window = ConnectionlessPopupManager::EnableWindow<BonusWheelWindowV2>(
      OtherWindowsManager::DefaultPriorityIndex, !standsInWindow);
  if (window && standsInWindow) Start(AwaitReturn(window));
}

Routine BonusWheelButton::AwaitReturn(Ref<Component> window) {
  while (window && window->IsActive()) co_await NextFrame();
  onReturn.Fire();
}
