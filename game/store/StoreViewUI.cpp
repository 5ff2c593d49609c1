/*
 * Shows and hides the store's screen and settles what comes back after its windows. OpenStore
 * turns the camera on and brings up the front; Show turns it on for a single window and hands that
 * to the StoreWindowManager, which plays its queue frame by frame. ShowStoreWindowAfterReceipts is
 * one answer for the whole queue to whether the front returns at its end, so the latest caller to
 * set it decides. CloseStore undoes the opening and may need several calls, as the camera can
 * refuse to turn off.
 */
#include "game/store/StoreViewUI.h"

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/net/JsonApiRequester.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/store/StoreController.h"
#include "game/store/StoreRootOnDemand.h"
#include "game/store/StoreWindowManager.h"
#include "game/store/front/StoreFrontWindow.h"
#include "game/store/front/StoreTabs.h"
#include "game/store/messages/StoreMessages.h"
#include "game/store/receipts/StoreReceiptConsolidated.h"
#include "game/store/receipts/StoreReceiptQueue.h"
#include "game/sync/ServerHandler.h"
#include "game/ui/cameras/CameraOperator.h"
#include "game/ui/frames/Afterimage.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/WindowLoader.h"
#include "game/ui/windows/WindowStack.h"
#include "game/vip/VIPInfoPopup.h"
#include "game/vip/VIPTierStatusScreen.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(StoreViewUI, Component)
void StoreViewUI::Describe(ClassTable<StoreViewUI>& t) {
  t.Field("camOperator", &StoreViewUI::camOperator);
  t.Field("storeWindow", &StoreViewUI::storeFrontWindow)
      .Field("storeTabs", &StoreViewUI::storeTabs);
  t.Field("windowManager", &StoreViewUI::windowManager).Field("bankPos", &StoreViewUI::bankPos);
  t.Call("CloseStore", &StoreViewUI::CloseStore);
}

static constexpr const char* kStoreOverlay = "Store";
static constexpr float kLeavingSize = 1.03f;

StoreViewUI* StoreViewUI::GetInstance() {
  // The second look at Instance() isn't idle: asking for StoreRootOnDemand in between makes the
  // store, so only a failed attempt gets to the error.
  if (!Instance() && StoreRootOnDemand::Instance() && !Instance()) {
    Log::Error("Failed to instantiate Store. :(");
  }
  return Instance();
}

bool StoreViewUI::IsPlayerBuying() {
  return IsShowing() || InAppPurchasesManager::inPurchaseIntent();
}

// --- the screen

bool StoreViewUI::StoreCameraActive() const { return camOperator->IsActive(); }

// What waited in the scene would cover the store as soon as the player has come.
static void HoldWaitingWindows(bool hold) {
  if (auto* windows = Scenes::Find<OtherWindowsManager>()) windows->HoldWaiting(hold);
}

void StoreViewUI::EnableStoreCamera() {
  // Any opening ends the state that CheckConnection set, so the next close is reported to the
  // StoreController again.
  noConnection = false;
  // Overlay, held windows and focus are set once per opening and undone once in CloseStore. The
  // notice below goes out at every call, also when a window joins a store that is already open.
  if (!StoreCameraActive()) {
    camOperator->TurnOn();
    if (SlotsEngine* engine = SlotsEngine::IfMade()) engine->AddOverlay(kStoreOverlay);
    HoldWaitingWindows(true);
    PostFocus(kShowOtherWindowFocus);
  }
  NotificationCenter::PostNotification(this, kStoreOpened);
}

void StoreViewUI::OpenStore(Consumable tab, const std::string& specialMode) {
  EnableStoreCamera();
  ShowStoreWindowAfterReceipts = true;  // of those that may be showing
  ShowStoreWindowUI(true);
  RefreshTabs();
  storeTabs->SwitchToTab(tab);
  storeTabs->UpdateForSpecialMode(specialMode);
  if (specialMode == "3hrPwr") storeFrontWindow->ThreeHourPowerButtonClicked();
  // This ends in CloseStore, so with this mode the store gives way to the VIP screen at once.
  if (specialMode == "VIPInfo") ShowVipWindow(true);
}

void StoreViewUI::CloseStore() {
  if (!StoreCameraActive()) return;
  storeTabs->ClearSpecialMode();
  windowManager->CloseAndClearWindows();
  ShowStoreWindowUI(false);
  // All steps above can be repeated without harm: an empty queue and a hidden front are left
  // alone. With both gone, the manager's OnFrame calls again each frame until the camera turns
  // off, and what follows runs once.
  if (!camOperator->TurnOff()) return;  // it is still opening: the window manager asks again
  LeaveAfterimage(camOperator->Owner(), kLeavingSize);

  // When the network is gone the close isn't reported: no kStoreClose goes out, and lastPurchase
  // stays for the close after the store's return.
  if (!noConnection) StoreController::Instance()->HandleStoreClose();
  ServerHandler::RequestDataFlush();
  if (SlotsEngine* engine = SlotsEngine::IfMade()) engine->RemoveOverlay(kStoreOverlay);
  PostFocus(kCloseOtherWindowFocus);
  HoldWaitingWindows(false);
}

void StoreViewUI::CloseAfterWindows() {
  // Read only when the queue runs empty, so windows still waiting are all shown and the front then
  // stays away.
  ShowStoreWindowAfterReceipts = false;
  if (windowManager->GetQueuedWindowCount() == 0) CloseStore();
}

// The key goes to the topmost thing that can use it: a framed window above the store, then the
// current window of the queue, then a panel of the front, and last the store itself.
bool StoreViewUI::TakeBackKey() {
  if (!StoreCameraActive()) return false;
  for (Object* window : WindowStack::FromTop()) {
    if (window == camOperator->Owner()) break;
    if (window->Get<WindowFrame>()) return false;  // it has come up before the store
  }
  // Windows that wait may hold a prize, so the key passes them one by one.
  if (Object* window = windowManager->GetCurrentWindow()) {
    if (!window->IsOn()) return true;  // its turn comes with the next frame
    // A window that doesn't answer to "Back" is just switched off, which the manager's OnFrame
    // takes as closed.
    if (!window->Call("Back")) window->SetActive(false);
  } else if (!storeFrontWindow->CloseTopPanel()) {
    CloseStore();
  }
  return true;
}

void StoreViewUI::PostFocus(Notice<std::string> notice) {
  NotificationCenter::PostNotification(this, notice, "StoreViewUI");
}

void StoreViewUI::ShowStoreWindowUI(bool isActive) {
  // The window manager calls this with false on every frame while windows wait. Only the change
  // from shown to hidden may leave an afterimage, so the old state is read before SetActive.
  const bool leaves = storeFrontWindow->IsActive() && !isActive;
  storeFrontWindow->SetActive(isActive);
  if (leaves) LeaveAfterimage(storeFrontWindow->Owner(), kLeavingSize);
}

void StoreViewUI::RefreshTabs() { storeTabs->RefreshTabContents(); }

void StoreViewUI::UpdateStoreFront() { storeFrontWindow->RefreshWithBar(); }

void StoreViewUI::ShowVipWindow(bool withVIPTiers) {
  auto* screen = CanvasWindowManager::Instance()->ShowCanvasMonolith<VIPTierStatusScreen>(128);
  if (screen && withVIPTiers) screen->OpenVIPInfoPopup(VIPInfoPopup::VIP_TIERS_TABLE_PAGE);
  // Uses Instance(), so that asking for the VIP screen doesn't build a store only to close it.
  if (StoreViewUI* view = Instance()) view->CloseStore();
}

bool StoreViewUI::CheckConnection() {
  if (JsonApiRequester::Instance().Reachable()) return true;
  if (IsShowing()) {
    // Set before CloseStore, which reads it to tell this close from a real one.
    Instance()->noConnection = true;
    Instance()->CloseStore();
  }
  // Whatever the popup answers, the store opens again with the defaults: the credits tab and no
  // special mode.
  NoConnectionPopup::ShowPopup("StoreViewUI", Localization::Localize("no_internet"),
                               [](bool) { StoreController::ShowBuyWindow(); });
  return false;
}

// --- its windows

Component* StoreViewUI::GetWindow(const std::string& className) {
  Component* window = WindowLoader::Find(windowManager->Owner(), className);
  return window ? window : WindowLoader::Load(windowManager->Owner(), className);
}

Component* StoreViewUI::Show(const std::string& className) {
  // Checked before the camera turns on, so a window that can't be loaded doesn't open an empty
  // store.
  Component* window = GetWindow(className);
  if (!window) return nullptr;
  EnableStoreCamera();
  windowManager->Add(window->Owner());
  return window;
}

bool StoreViewUI::IsPlayerShopping() const {
  // The camera has to be asked too, since the flag starts out true and keeps its last value while
  // the store is closed.
  return StoreCameraActive() && (storeFrontWindow->IsActive() || ShowStoreWindowAfterReceipts);
}

bool StoreViewUI::ReturnsToFront(const PurchaseModel& purchase) const {
  return purchase.ContainsInstruction(PurchaseCommands::Show_Store_After_Receipts) ||
         IsPlayerShopping();
}

void StoreViewUI::ShowNotification(const std::string& message, PromptType prompt,
                                   bool messageIsLocalizationKey, bool showStoreAfterMessage) {
  ShowStoreWindowAfterReceipts = showStoreAfterMessage;
  if (auto* popup = Show<GeneralStoreMessagePopup>()) {
    popup->Setup(message, prompt, messageIsLocalizationKey);
  }
}

void StoreViewUI::ShowPurchaseFailed(const std::string& reason) {
  // Must be worked out before Show, which turns the camera on. With the store closed and the flag
  // still true from earlier, IsPlayerShopping gives false here but would give true afterwards, and
  // the front would appear unasked.
  ShowStoreWindowAfterReceipts = IsPlayerShopping();
  if (Component* window = Show("StorePurchaseFailedMessage")) {
    auto* frame = window->Get<WindowFrame>();
    frame->SetTitle(Localization::Localize(reason + "_title"));
    frame->SetText(Localization::Localize(reason));
  }
}

void StoreViewUI::UpdateUIPrePurchase() {
  // GetWindow only finds or loads the receipt; unlike Show it neither queues it nor opens the
  // store.
  if (auto* receipt = GetWindow<StoreReceiptConsolidated>()) receipt->PrepReceipt();
}

void StoreViewUI::ShowConsolidatedReceipts(const PurchaseRef& purchase) {
  ShowStoreWindowAfterReceipts = ReturnsToFront(*purchase);
  if (auto* receipt = Show<StoreReceiptConsolidated>()) receipt->ShowReceipt(purchase);
}

void StoreViewUI::ShowReceipts(const PurchaseModel& purchase) {
  ShowReceipts(purchase.EasyAmountsList(), ReturnsToFront(purchase));
}

void StoreViewUI::ShowReceipts(const std::vector<ConsumableAmountPair>& ezAmounts,
                               bool showStoreAfter) {
  // Nothing to show leaves the screen and the flag as they were.
  if (ezAmounts.empty()) return;
  ShowStoreWindowAfterReceipts = showStoreAfter;
  if (auto* queue = Show<StoreReceiptQueue>()) queue->ShowStoreReceipts(ezAmounts);
}
