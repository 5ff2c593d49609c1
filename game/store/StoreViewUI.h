#pragma once
// The store's screen, which covers whatever scene runs. It shows its front with the packages, or,
// one at a time, the windows that follow a purchase. Opened for those alone, it closes after them.
//
// It posts kStoreOpened with all that it shows, and kStoreClose once it is gone.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/app/singletons/Singletons.h"
#include "game/purchases/PurchaseModel.h"
#include "game/sync/ServerMessages.h"

class CameraOperator;
class StoreFrontWindow;
class StoreTabs;
class StoreWindowManager;

class StoreViewUI : public SceneSingleton<StoreViewUI> {
 public:
  static void Describe(ClassTable<StoreViewUI>& t);
  static StoreViewUI* GetInstance();  // makes the store; Instance() doesn't
  static bool IsShowing() { return Instance() && Instance()->StoreCameraActive(); }
  static bool IsPlayerBuying();  // it shows, or a payment is under way: nothing opens unasked

  Ref<CameraOperator> camOperator;  // all that is seen lies below it
  Ref<StoreFrontWindow> storeFrontWindow;
  Ref<StoreTabs> storeTabs;
  Ref<StoreWindowManager> windowManager;
  Ref<Object> bankPos;  // where the purse hangs
  static inline bool ShowStoreWindowAfterReceipts = true;

  // --- the screen
  void OpenStore(Consumable tab, const std::string& specialMode = {});
  void CloseStore();
  void CloseAfterWindows();  // receipts and prizes are still shown, also in the next scene
  bool TakeBackKey();        // false when the key is meant for something else
  bool StoreCameraActive() const;
  bool IsPlayerShopping() const;  // the front shows, or comes back after the windows
  void EnableStoreCamera();
  void ShowStoreWindowUI(bool isActive);  // the front
  void RefreshTabs();
  void UpdateStoreFront();
  static void ShowVipWindow(bool withVIPTiers);  // in place of the store
  // For a tap that would buy. Without the network the store gives way to a word about that, comes
  // back after it, and the answer is false.
  static bool CheckConnection();

  // --- its windows, each made on first use from templates/windows/CLASS.xml
  template <class T>
  T* GetWindow() {
    return dynamic_cast<T*>(GetWindow(Singletons::TypeName(typeid(T))));
  }
  template <class T>
  T* Show() {  // when its turn comes, which is never before the next frame
    return dynamic_cast<T*>(Show(Singletons::TypeName(typeid(T))));
  }
  Component* GetWindow(const std::string& className);
  Component* Show(const std::string& className);

  void ShowOutOfCredits() { Show("OutOfCreditsMessage"); }
  void ShowRebuyWindow() { Show("RebuyBonusWindow"); }
  void ShowNotification(const std::string& message, PromptType prompt,
                        bool messageIsLocalizationKey, bool showStoreAfterMessage);
  void ShowPurchaseFailed(const std::string& reason);  // the key of its text
  void UpdateUIPrePurchase();                          // before anything is granted
  void ShowConsolidatedReceipts(const PurchaseRef& purchase);
  void ShowReceipts(const PurchaseModel& purchase);
  void ShowReceipts(const std::vector<ConsumableAmountPair>& ezAmounts, bool showStoreAfter);

 private:
  bool ReturnsToFront(const PurchaseModel& purchase) const;
  void PostFocus(Notice<std::string> notice);

  bool noConnection = false;  // it closes only to come back
};
