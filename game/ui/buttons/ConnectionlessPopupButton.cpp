/*
 * Turns a tap into the popup that windowType stands for. DetermineTypeAndOpen sorts out the types
 * that need a condition, another screen or no action at all; what remains goes to DoPopup under
 * the enum member's own name. DoPopup may refuse while other windows are open or waiting.
 */
#include "game/ui/buttons/ConnectionlessPopupButton.h"

#include "core/Log.h"
#include "game/app/logs/D.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowSlots.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ConnectionlessPopupButton, Component)

void ConnectionlessPopupButton::Describe(ClassTable<ConnectionlessPopupButton>& t) {
  t.Field("windowType", &ConnectionlessPopupButton::windowType);
  t.Field("queueTheWindow", &ConnectionlessPopupButton::queueTheWindow);
  t.Field("onlyWhenNoActiveWindows", &ConnectionlessPopupButton::onlyWhenNoActiveWindows);
  t.Call("OnClick", &ConnectionlessPopupButton::DetermineTypeAndOpen);
}

void ConnectionlessPopupButton::DetermineTypeAndOpen() {
  using Type = ConnectionlessWindowType;
  switch (windowType) {
    case Type::MoreGamesWindow_d:
      return D::LogClientError("MoreGamesWindow_d not supported");
    case Type::DailyTresure_d:
      return Log::Error("The daily treasure window is retired.");
    case Type::BonusCollect:
    case Type::ClubsDailyReport_d:
    case Type::ClubsHowToPlay_d:
    case Type::ConfirmJoinClub_d:
    case Type::DonateListFlyout:
    case Type::TopDonorsFlyout:
    case Type::MaxBetTooltip:
    case Type::GooglePlusWindow:
    case Type::LikePromptWindow:
      // These types open nothing and log nothing.
      return;
    case Type::DailyGoalsPopup:
      if (!WindowSlots::CanDailyGoalsBeShown()) return;
      break;
    case Type::VipStatusBoostWindow:
      // On such a weekend another popup takes this one's place, still subject to the window check
      // in DoPopup.
      if (WindowSlots::IsStatusBoostWeekend()) return DoPopup("WeekendBenefitPopup");
      break;
    case Type::VIPTiersStatusScreen:
      CanvasWindowManager::Instance()->ShowCanvasMonolith("VIPTierStatusScreen", 128);
      return;
    case Type::GildmoorCardCollectipons:
      // A pending reward goes first: the collections screen opens only if no reward popup was
      // shown. The call after it is made in both cases.
      if (!WindowSlots::ShowCollectionRewardPopupIfAny()) {
        CanvasWindowManager::Instance()->ShowCanvasMonolith("GildmoorCardCollectionsPopup", 128);
      }
      return WindowSlots::ShowAllCollectionsRewardPopupIfAvailable();
    default:
      break;
  }
  // The member's name is the popup's class name, so renaming a member changes which window is
  // asked for.
  DoPopup(EnumName(windowType));
}

void ConnectionlessPopupButton::DoPopup(const std::string& className) {
  AbstractWindowsManager* queue = AbstractWindowsManager::Instance();
  // Queued windows count like open ones: 0 active and 1 queued is enough to refuse. Without a
  // windows manager there is nothing to count and the popup goes ahead.
  if (onlyWhenNoActiveWindows && queue &&
      queue->GetActiveWindowsCount() + queue->GetQueuedWindowsCount() > 0) {
    return Log::Info("denied.");
  }
  ConnectionlessPopupManager::EnableWindow(className, 1, queueTheWindow);
}
