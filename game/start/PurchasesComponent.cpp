// Opens the store's billing, and asks for the products once the start is over.
#include "core/ClassTable.h"
#include "core/Log.h"
#include "game/app/AppComponent.h"
#include "game/app/ServiceSlots.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/DataUtilities.h"
#include "game/app/logs/D.h"
#include "game/app/time/AsyncExecution.h"

namespace {

class PurchasesComponent : public AppComponent {
 public:
  void initializeOnMainThread() override {
    Open();
    ServiceSlots::SetPackages(AppConfigs::Get().storeConfig.GetSkus());
    AsyncExecution::Async(
        [] {
          const StoreConfig& store = AppConfigs::Get().storeConfig;
          if (Logger::Store) {
            LogNames("SKUS ", store.GetSkus());
            LogNames("IDS ", store.GetIds());
          }
          ServiceSlots::QueryInventory(store.GetSkusBy(StoreConfig::Category::INAPP),
                                       store.GetSkusBy(StoreConfig::Category::SUBS));
        },
        1);
  }
  void onApplicationPause(bool paused) override {
    if (!paused && !ServiceSlots::ArePurchasesReady()) Open();
  }
  bool CoversTheGame() const override { return ServiceSlots::InPurchaseIntent(); }

 private:
  static void LogNames(const char* title, const std::vector<std::string>& names) {
    Log::Info(title + PrettyPrint::printJSON(Json::List(names.begin(), names.end())));
  }
  static void Open() {
    ServiceSlots::InitPurchases(AppConfigs::Get().appConfig.Key("googlePlayKey").value_or(""));
  }
};
REGISTER_CLASS(PurchasesComponent, AppComponent)

}  // namespace
