// Hands the web page around the game a list of packages, and buys the one that it names. Without a
// page it goes at once.
#include <algorithm>
#include <functional>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/phone/web/WebPageBridge.h"
#include "game/player/Game.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/store/StoreController.h"
#include "runtime/scene/Describe.h"

// Waits for the game's data, sends the page the credit packages for its bar, and then answers its
// calls to ExternalPurchase.
class EasyBuyModule : public Component {
 public:
  static void Describe(ClassTable<EasyBuyModule>& t) {
    t.Call(kDataReady, &EasyBuyModule::OnDataReady);
    t.Call("ExternalPurchase", &EasyBuyModule::ExternalPurchase);
  }

  void OnCreated() override {
    // With no page to call, the whole owning object goes, not just this component.
    if (!WebPageBridge::CallPage.IsFilled()) return Owner()->Destroy();
    NotificationCenter::AddObserver(this, kDataReady);
  }

 private:
  void OnDataReady() {
    // Listens once: a second kDataReady would send the page another list.
    NotificationCenter::RemoveObserver(this, kDataReady);
    auto packages = StoreController::GetDisplayPurchases(Consumable::credits, 6);
    // Dearest first, which is also the order in which the page gets the list.
    std::ranges::sort(packages, std::greater(), &PurchaseModel::sale_price);
    Json list = Json::MakeList();
    for (const PurchaseRef& package : packages) {
      list.Add(Json::MakeMap({{"sku", package->id},
                              {"coins", FormatNumber(package->Credits(), Game::numberFormatInt)},
                              {"price", package->LocalPrice()},
                              {"default", false}}));
    }
    WebPageBridge::InitEasyBuyBar(list.Write(), Name());
  }

  void ExternalPurchase(const std::string& id) {
    // The page supplies an id and nothing else; the package is made from PackagesManager's own
    // entry. An id without an entry buys nothing.
    const JsonDictionary entry = PackagesManager::GetPackageById(id);
    if (entry.IsNone()) return;
    PurchaseRef package = PurchaseModel::Of(entry);
    package->allowScratchers = true;
    PurchaseProxy::Purchase(package);
  }
};
REGISTER_COMPONENT(EasyBuyModule, Component)
