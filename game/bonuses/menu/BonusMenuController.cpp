/*
 * Keeps a table with a source for each member of Bonuses, which tells whether that bonus is ready
 * and how long it will still take. Features fill their entries through BonusMenuSlots::Of, and the
 * lobby button and the menu's items read them. ReturnToMenu is set as the menu closes and is
 * looked at when a screen posts RETURN_CHECK; a store closing or a change of scene clears it in
 * between.
 */
#include "game/bonuses/menu/BonusMenuController.h"

#include <algorithm>
#include <utility>

#include "core/EnumTable.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/bonuses/gifts/CashBackController.h"
#include "game/bonuses/gifts/StoreGiftManager.h"
#include "game/bonuses/wheel/BonusWheelManager.h"
#include "game/engine/controller/AtRest.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(BonusMenuController, Component)
void BonusMenuController::Describe(ClassTable<BonusMenuController>& t) {
  t.Call(RETURN_CHECK, &BonusMenuController::OnBonusMenuReturnCheck);
  t.Call(kStoreClose, &BonusMenuController::OnStoreClose);
}

// Being constinit, the table stands before any dynamic initialization begins, so a feature may
// fill its entry from another file in whatever order the files come.
static constinit BonusMenuSlots::Source bonusSources[MembersOf<Bonuses>()];

BonusMenuSlots::Source& BonusMenuSlots::Of(Bonuses bonus) {
  return bonusSources[static_cast<int>(bonus)];
}

FILL_SLOTS {
  using enum Bonuses;
  const auto of = BonusMenuSlots::Of;
  of(STORE_GIFT).TimeRemaining = [] { return StoreGiftManager::GetTimeSpanRemaining(); };
  of(STORE_GIFT).IsReady = [] { return StoreGiftManager::ReadyToCollect(); };
  of(BONUS_WHEEL).TimeRemaining = [] {
    return BonusWheelManager::GetTimeUntilNextBonusWheelSpin();
  };
  of(BONUS_WHEEL).IsReady = [] { return BonusWheelManager::NumberOfSpinsStatic() > 0; };
  of(CASH_BACK).TimeRemaining =
      CashBackController::IfThere<&CashBackController::CashBackRemainingTime>();
  of(CASH_BACK).IsReady = [] {
    const auto* pots = CashBackController::Instance();
    return pots && pots->IsCashBackUnlocked() && pots->IsCashBackAvailable();
  };
  of(VIDEO_BONUS).IsReady = [] {
    // This bonus has no TimeRemaining of its own. It stays at TimeSpan::Max, which an item doesn't
    // show as a countdown.
    return BonusVideoController::Instance() && BonusVideoController::VideoReady() &&
           BonusVideoController::CanDisplayWindow();
  };

  VideoSlots::ReturnToBonusMenu = [] {
    NotificationCenter::PostNotification(nullptr, BonusMenuController::RETURN_CHECK);
  };
  // The menu mustn't follow the player into a machine.
  SceneSlots::TransitionStarted.Add([] {
    if (auto* menu = BonusMenuController::Instance()) menu->ReturnToMenu = false;
  });
}

bool BonusMenuController::CheckForAnyReadyBonus() {
  return std::ranges::any_of(bonusSources, [](const auto& source) { return source.IsReady(); });
}

TimeSpan BonusMenuController::GetShortestTimeLeft() {
  TimeSpan shortest = TimeSpan::Max();
  for (const auto& source : bonusSources) {
    // Times of zero or less are passed over, as nothing is left to wait for. Of 0, 3 hours and 50
    // minutes the result is 50 minutes; if nothing counts down, it stays at Max.
    if (TimeSpan left = source.TimeRemaining(); left > TimeSpan())
      shortest = std::min(shortest, left);
  }
  return shortest;
}

void BonusMenuController::ShowMenu() {
  if (auto* windows = CanvasWindowManager::Instance()) {
    windows->ShowCanvasMonolith("BonusMenuPopup", 128);
  }
}

void BonusMenuController::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, RETURN_CHECK);
  NotificationCenter::AddObserver(this, kStoreClose);
}

// Many a screen pays as it closes, and the menu would cover the count.
Routine BonusMenuController::Return() {
  co_await LetWinBeSeen();
  // The flag is read after the wait, so a store closing or a scene change meanwhile still calls
  // off the return. The exchange clears it, so two checks in a row open the menu once.
  if (std::exchange(ReturnToMenu, false)) ShowMenu();
}
