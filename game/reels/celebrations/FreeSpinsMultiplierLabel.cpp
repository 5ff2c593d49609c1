#include "game/reels/celebrations/FreeSpinsMultiplierLabel.h"

#include "game/app/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(FreeSpinsMultiplierLabel, Component)

void FreeSpinsMultiplierLabel::Describe(ClassTable<FreeSpinsMultiplierLabel>& t) {
  t.Field("refreshOnSpinStart", &FreeSpinsMultiplierLabel::refreshOnSpinStart);
  t.Call("OnSpinStarted", &FreeSpinsMultiplierLabel::OnSpinStarted);
  t.Call("RefreshMultiplier", &FreeSpinsMultiplierLabel::RefreshMultiplier);
}

static const SlotMachine* Machine() { return SlotsEngine::Instance()->machine(); }

void FreeSpinsMultiplierLabel::OnCreated() {
  NotificationCenter::AddObserver(this, "OnSpinStarted");
  NotificationCenter::AddObserver(this, "RefreshMultiplier");
  if (Machine() && Machine()->type == MachineType::ZirozezIrozi) refreshOnSpinStart = false;
}

void FreeSpinsMultiplierLabel::RefreshLabel() {
  if (!Machine()) return;
  const Decimal& shown = multToShow_.Sign() >= 0 ? multToShow_ : Machine()->creditWinningsMult;
  Get<Label>()->SetText(shown.ToText());
  multToShow_ = -1;
}

void FreeSpinsMultiplierLabel::OnSpinStarted() {
  if (refreshOnSpinStart) RefreshLabel();
}

void FreeSpinsMultiplierLabel::RefreshMultiplier(const Notification& notice) {
  multToShow_ = notice.data.Get<Decimal>("mult", -1);
  RefreshLabel();
}
