/*
 * Connects the progress windows with the server's notices. After a save it listens for failure or
 * fresh data, whichever comes first, and then stops listening. After an import it shows either the
 * success window or an error. It also opens the saving window as advice at one level, between
 * spins.
 */
#include "game/services/progress/SaveGameManager.h"

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/engine/controller/AtRest.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/services/phone/UpdatePrompt.h"
#include "game/services/progress/ProgressWindows.h"
#include "game/sync/ServerHandler.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SaveGameManager, Component)
void SaveGameManager::Describe(ClassTable<SaveGameManager>& t) {
  // Fresh data means the save went through, so there is nothing to show and the listening just
  // ends.
  t.Call(kDataReady, &SaveGameManager::RemoveObserverServerFail);
  t.Call(kServerFailed, &SaveGameManager::OnServerFailed);
  t.Call(kServerImportResponded, &SaveGameManager::OnServerImportResponded);
  t.Call(kServerImportFailed, &SaveGameManager::OnServerImportFailed);
}

FILL_SLOTS {
  ScreenSlots::ShowSaveProgressAdvice = [] {
    SaveGameManager::Instance()->showSaveProgressAdvice();
  };
}

void SaveGameManager::showSaveProgressAdvice() {
  // Compares for equality, so a player already past that level gets no advice.
  if (Player::Instance().level() == LEVELUP_ADVICE) Start(AdviseBetweenSpins());
}

Routine SaveGameManager::AdviseBetweenSpins() {
  // Waits first, then lets ShowBetweenSpins choose the moment, so the window doesn't cut into a
  // spin.
  co_await Seconds(DELAY_ADVICE);
  const std::function<void()> show = [this] { ShowSaveWindow(); };
  co_await ShowBetweenSpins(show);
}

void SaveGameManager::ShowSaveWindow() {
  ConnectionlessPopupManager::EnableWindow<SaveProgressPopUp>(QConsts::SaveProgressPopUp, true);
}

void SaveGameManager::showNewProgressInfo() {
  auto* window = ConnectionlessPopupManager::GetWindow<SaveProgressPopUp>();
  if (!window) return;
  // The flag is set before the window is enabled; its OnEnabled draws the codes again with the
  // flag it finds.
  window->updateProgressInformation(true);
  Instance()->ShowSaveWindow();
}

// Both are added and removed together. Left in place after a success, the first would report a
// later, unrelated failure as a failed save.
void SaveGameManager::AddObserverServerFail() {
  NotificationCenter::AddObserver(this, kServerFailed);
  NotificationCenter::AddObserver(this, kDataReady);
}

void SaveGameManager::RemoveObserverServerFail() {
  NotificationCenter::RemoveObserver(this, kServerFailed);
  NotificationCenter::RemoveObserver(this, kDataReady);
}

void SaveGameManager::OnServerFailed() {
  // It promises that its codes lead to this progress.
  if (auto* codes = ConnectionlessPopupManager::GetWindow<SaveProgressPopUp>()) {
    // Closed before the message is shown, so the codes don't stay open beside it.
    codes->SetActive(false);
  }
  UpdateAppPrompt::Tell("error_save_message");
  RemoveObserverServerFail();
}

// Must be called before the import is requested, or its answer could go unheard.
void SaveGameManager::AddObserverImport() {
  NotificationCenter::AddObserver(this, kServerImportResponded);
  NotificationCenter::AddObserver(this, kServerImportFailed);
}

// Posts kDataReady so that its observers read the player anew, then updates the machines' buttons
// if their manager exists, and opens the success window last, over refreshed data.
void SaveGameManager::OnServerImportResponded() {
  Log::Info("OnServerResponded: RestoreProgressPopUp");
  // All that is shown is still of the other player.
  NotificationCenter::PostNotification(this, kDataReady);
  if (auto* posters = MachineStateManager_03::Instance()) posters->OnCheckMachineButtonStates();
  ConnectionlessPopupManager::EnableWindow<SuccessProgressPopup>(
      OtherWindowsManager::DefaultPriorityIndex, true);
}

void SaveGameManager::OnServerImportFailed() {
  Log::Info("RestoreProgressPopUp OnServerFailed");
  // The restoring window closed when the request was sent, so the player has to open it again for
  // another try.
  UpdateAppPrompt::Tell("error_restore_message");
}
