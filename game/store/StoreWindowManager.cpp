/*
 * Plays the store's windows one at a time from a queue. OnFrame turns the front one on, waits
 * until it is off again and the coins have stopped counting, then drops it and goes on to the
 * next. While windows wait, the scene's own popups are blocked; Finish lifts that and puts the
 * purse away. firstHasShown_ speaks of the window at the front, so it is reset whenever another
 * takes that place.
 */
#include "game/store/StoreWindowManager.h"

#include <algorithm>
#include <utility>

#include "game/store/StoreController.h"
#include "game/store/StoreViewUI.h"
#include "game/store/front/StoreFrontWindow.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(StoreWindowManager, Component)
void StoreWindowManager::Describe(ClassTable<StoreWindowManager>& t) {
  t.Field("background", &StoreWindowManager::background);
}

static void BlockScenePopups(bool blocked) {
  if (auto* popups = Scenes::Find<OtherWindowsManager>()) popups->SetBlocked(blocked);
}

StoreWindowManager* StoreWindowManager::Instance() {
  StoreViewUI* view = StoreViewUI::GetInstance();
  return view ? view->windowManager.Get() : nullptr;
}

void StoreWindowManager::OnCreated() {
  Scenes::OnLoaded().Add(this, [this](const std::string&) {
    // The block was put on the popup manager of the scene before, so it is set again on the one
    // found now.
    if (!queuedWindows.empty()) BlockScenePopups(true);
  });
}

void StoreWindowManager::Add(Object* window) {
  queuedWindows.emplace_back(window);
  BlockScenePopups(true);
}

void StoreWindowManager::AddAtBeginig(Object* window) {
  if (Object* current = GetCurrentWindow()) current->SetActive(false);
  // Without this reset OnFrame would find the new front switched off and take it for closed. The
  // window it pushes back is turned on again when its turn returns.
  firstHasShown_ = false;
  queuedWindows.emplace_front(window);
  BlockScenePopups(true);
}

Object* StoreWindowManager::GetCurrentWindow() const {
  return queuedWindows.empty() ? nullptr : queuedWindows.front().Get();
}

Object* StoreWindowManager::GetNextWindow() const {
  return queuedWindows.size() < 2 ? nullptr : queuedWindows[1].Get();
}

bool StoreWindowManager::HasWindowInQueue(std::string_view windowName) const {
  return std::ranges::any_of(queuedWindows, [&](const Ref<Object>& window) {
    return window && window->Name() == windowName;
  });
}

void StoreWindowManager::OnFrame() {
  StoreViewUI& view = *StoreViewUI::Instance();
  if (!queuedWindows.empty()) {
    view.ShowStoreWindowUI(false);
    Ref<Object> window = GetCurrentWindow();
    if (window && !std::exchange(firstHasShown_, true)) {
      FadeInBackground();
      window->SetActive(true);
    }
    // A window that no longer exists counts as closed, so it can't hold up the queue.
    bool hasClosed = !window || !window->IsOn();
    if (hasClosed && !CoinsEffectsManager::Instance()->StatIsCountingUp()) CloseCurrentWindow();
  }
  // The front is asked only now, as CloseCurrentWindow may just have brought it back. This is also
  // where a close that the camera refused is tried again.
  if (queuedWindows.empty() && !view.storeFrontWindow->IsActive()) view.CloseStore();
}

void StoreWindowManager::CloseCurrentWindow() {
  if (queuedWindows.empty()) return;  // the window has closed the whole store
  queuedWindows.pop_front();
  firstHasShown_ = false;
  // Between two windows the background stays and the popups remain blocked; only the last one ends
  // that.
  if (!queuedWindows.empty()) return;
  Finish();
  StoreViewUI::Instance()->ShowStoreWindowUI(StoreViewUI::ShowStoreWindowAfterReceipts);
}

void StoreWindowManager::CloseAndClearWindows() {
  if (queuedWindows.empty()) return;
  // The queue is emptied before any window hears of it, so a call back into the manager from
  // "OnDropped" doesn't meet the windows being dropped. Those that never had their turn are told
  // as well.
  for (Object* window : std::exchange(queuedWindows, {})) {
    if (!window) continue;
    window->SetActive(false);
    window->Call("OnDropped");
  }
  firstHasShown_ = false;
  Finish();
}

void StoreWindowManager::Finish() {
  FadeOutBackground();
  StoreController::PutBankAway();
  BlockScenePopups(false);
}

void StoreWindowManager::FadeInBackground() {
  if (background) TweenAlpha::Begin(background, 0.15f, 1);
}

void StoreWindowManager::FadeOutBackground() {
  if (background) TweenAlpha::Begin(background, 0.4f, 0);
}
