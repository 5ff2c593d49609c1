#include "game/ui/hud/BonusCollectButton.h"

#include <cmath>

#include "core/Text.h"
#include "game/app/time/AsyncExecution.h"
#include "game/player/BonusCollect.h"
#include "game/player/Game.h"
#include "game/player/PlayerScore.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/hud/BonusCreditCheckOffManager.h"
#include "game/ui/text/CountdownTimerLabel.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(BonusCollectButton, Component)

void BonusCollectButton::Describe(ClassTable<BonusCollectButton>& t) {
  t.Field("whenReady", &BonusCollectButton::whenReady);
  t.Field("whenWaiting", &BonusCollectButton::whenWaiting);
  t.Field("amountLabel", &BonusCollectButton::amountLabel);
  t.Field("countdown", &BonusCollectButton::countdown);
  t.Field("checkOffs", &BonusCollectButton::checkOffs);
  t.Field("bringsPurse", &BonusCollectButton::bringsPurse);
  t.Field("onCollected", &BonusCollectButton::onCollected);
  t.Call("Collect", &BonusCollectButton::Collect).Call("Refresh", &BonusCollectButton::Refresh);
}

int BonusCollectButton::Times() const {
  constexpr int kMegaBonus = 3;
  return checkOffs->IsMega() ? kMegaBonus : 1;
}

void BonusCollectButton::OnEnabled() {
  whenReady->SetActive(false);
  whenWaiting->SetActive(false);
  checkOffs->SetActive(BonusCollect::IsPaid());
  if (BonusCollect::IsPaid()) CallEvery("Refresh", 0, 1);  // the marks are there by then
}

void BonusCollectButton::Refresh() {
  double time = BonusCollect::CalculateTime();
  bool ready = time > 0;
  if (ready && !whenReady->IsOn()) {
    amountLabel->SetText(FormatNumber(BonusCollect::getBonus() * Times(), Game::numberFormatInt));
    if (!checkOffs->IsMega()) checkOffs->ReadyNextItem();
  }
  whenReady->SetActive(ready);
  whenWaiting->SetActive(!ready);
  // The device may have slept meanwhile.
  constexpr double kDrift = 2;
  if (!ready && std::abs(countdown->GetTimeLeft() - time) > kDrift) countdown->SetTime(time);
}

void BonusCollectButton::Collect() {
  if (!BonusCollect::Collect(Times())) return;
  checkOffs->CollectAndCheckOff();
  CoinsEffectsManager::Instance()->PlayEffect(Owner(), bringsPurse ? Owner() : nullptr, true, 2.5f,
                                              this, [this] { onCollected.Fire(); });
  constexpr float kFlight = 0.9f;
  AsyncExecution::Async(&PlayerScore::UpdateCreditsDisplays, kFlight);
  Refresh();
}
