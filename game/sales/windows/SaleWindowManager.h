#pragma once
// Shows the current sale in the window of its type, and starts its purchase. A new sale comes up by
// itself once, in the lobby; after that only when it is asked for:
//
//   SaleWindowManager::Instance()->ShowOnClick();                      whichever is current
//   SaleWindowManager::Instance()->SetSaleAndShow(SaleType::TimedSale8_2xXP);
//
// kSalesClosed is posted when the window has gone. There is one manager from the first lobby on.
#include <map>
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/perks/Sale.h"
#include "game/purchases/PurchaseKinds.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/scene/Event.h"

class PurchaseModel;
class SaleWindowParent;

class SaleWindowManager : public SceneSingleton<SaleWindowManager> {
 public:
  static void Describe(ClassTable<SaleWindowManager>& t);
  static constexpr const char* folder = "sales/windows/";

  Ref<Object> salesCamera;  // the windows' parent
  Ref<Object> background;   // on while one of them is
  Event onSaleChange;
  TrackerPurchasePoints SaleEntryPoint = TrackerPurchasePoints::Resumed;  // for the next purchase

  // --- showing. True when a window comes; the priority of SetSaleAndShow is a power play's alone.
  bool ShowOnClick();
  bool SetSaleAndShow(SaleType saleType, bool forceOverMonolith = false,
                      int priority = QConsts::Sales, float price = 0,
                      const std::string& extraInfo = {});
  bool ShowCurrentSale(int priority);
  bool CheckPowerPlayShow(int priority);
  void ShowActiveSale(int priority);  // that of the perk which ends first
  void ShowOnlyIfNewSale();
  void OnStoreClose(const PurchaseModel& lastPurchase);
  void ShowWindow();  // its turn in the queue has come
  void ShowBackground(bool on);
  void CloseCurrentWindow();
  void HideAll(const SaleWindowParent* keep = nullptr);

  // --- keeping up with SalesHandler
  void CheckIn();
  void UpdateProgression();
  void SaleExpired() { UpdateProgression(); }
  static void SimulateStart();
  bool HasSale() const { return currentSale != nullptr; }
  SaleType CurrentSaleType() const { return currentSale ? currentSale->saleType : SaleType{}; }

  // --- buying. True when the store was asked.
  bool Purchase(SaleRef sale = nullptr);
  void SetSaleEntryPointOn2xLeaguePoints(TrackerPurchasePoints point) { SaleEntryPoint = point; }
  static std::string GeneratePurchaseIntentId();

  void InitSceneSingleton() override;
  void OnStart() override;
  void OnFrame() override;
  void OnAppPause(bool paused) override;

 private:
  void OnDataReady();
  void OnSalesClosed() { SaleEntryPoint = TrackerPurchasePoints::Resumed; }
  void DoAsync(float delay);
  void InvokedCheckIn();
  void ShowPromoOfLink();
  bool Present(int priority);
  bool IsShowing() const;
  SaleWindowParent* PickWindowForSale(const Sale& sale);
  SaleWindowParent* LoadSaleWindow(const std::string& name);

  SaleRef currentSale;
  Ref<SaleWindowParent> currentWindow;
  std::map<std::string, Ref<SaleWindowParent>> saleWindows;  // by template and type of sale
  bool hasInit = false;
  bool forceOverMonolith = false;  // the next window doesn't wait in the queue
  int currentFrame = 0;
};
