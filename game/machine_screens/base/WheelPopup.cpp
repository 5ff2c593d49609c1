/*
 * Gives prize wheels two shared steps: waiting for the press that starts them, and showing the
 * spin's win once the wheel has revealed it.
 */
#include "game/machine_screens/base/WheelPopup.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/PlayerNotices.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "runtime/input/Keys.h"
#include "runtime/scene/Scenes.h"

static bool IsAutoSpinning() {
  const auto* button = Scenes::Find<ButtonAutoSpin>();
  return button && button->autoSpinActive();
}

Routine WheelPopup::PressedByKeyOrAutospin() {
  constexpr float kAutoSpinPatience = 2;
  co_await Until([] { return IsAutoSpinning() || Keys::WasPressed("Space"); });
  // Asked again because the key ends the wait too: a press without autospin goes on at once, while
  // autospin leaves two seconds to look at the wheel.
  if (IsAutoSpinning()) co_await Seconds(kAutoSpinPatience);
}

void WheelPopup::RevealSpinWin() {
  if (WinEffects::Instance()->IsCelebrated()) return;  // that counts it up first
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
  WinValueDisplay::Show(WinLabelType::PRIMARY, PlayedMachine().finalCreditPayout);
}
