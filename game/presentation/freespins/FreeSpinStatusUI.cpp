#include "game/presentation/freespins/FreeSpinStatusUI.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(FreeSpinStatusUI, Component)
REGISTER_COMPONENT(FreeSpinStatusUIEgypt, FreeSpinStatusUI)

void FreeSpinStatusUIEgypt::Describe(ClassTable<FreeSpinStatusUIEgypt>& t) {
  t.Field("spinsRemainingLabel", &FreeSpinStatusUIEgypt::spinsRemainingLabel);
  t.Field("spinsTotalWonLabel", &FreeSpinStatusUIEgypt::spinsTotalWonLabel);
  t.Field("_freeSpinCoinDestination", &FreeSpinStatusUIEgypt::coinDestination);
  t.Field("_spinHUDTween", &FreeSpinStatusUIEgypt::hudTween);
  t.Call(kAddRemainingNumber, &FreeSpinStatusUIEgypt::OnAddRemainingNumber);
}

void FreeSpinStatusUIEgypt::OnCreated() {
  NotificationCenter::AddObserver(this, kAddRemainingNumber);
  SetActive(false);
}

void FreeSpinStatusUIEgypt::SetSpinsRemainingLabel(int spins) {
  spins_ = spins;
  if (spinsRemainingLabel) spinsRemainingLabel->SetText(Str(spins));
}

void FreeSpinStatusUIEgypt::SetTotalWinLabel(const Decimal& totalWin) {
  if (spinsTotalWonLabel) spinsTotalWonLabel->SetText(totalWin);
}

void FreeSpinStatusUIEgypt::OnAddRemainingNumber() { SetSpinsRemainingLabel(spins_ + 1); }
