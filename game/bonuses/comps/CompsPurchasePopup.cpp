// Sells a spin of the comps wheel with a credit pack. The store's answer opens the wheel, or this
// window again.
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/comps/CompsManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

class CompsPurchasePopup : public Component {
 public:
  static void Describe(ClassTable<CompsPurchasePopup>& t) {
    using Self = CompsPurchasePopup;
    t.Field("PriceTxt", &Self::PriceTxt).Field("CreditsTxt", &Self::CreditsTxt);
    t.Call("OnPurchaseBtnClick", &Self::OnPurchaseBtnClick);
  }

  void OnEnabled() override {
    if (!CompsManager::Instance()) return;
    PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Comps_Wheel;
    Comps().currentState().UpdatePurchaseModel();
    PriceTxt->SetText(Format(Localization::Localize("for_price"), {Comps().GetPurchasePrice()}));
    CreditsTxt->SetText(Comps().GetPurchaseCredits());
  }

 private:
  void OnPurchaseBtnClick() {
    SetActive(false);
    Comps().PurchaseSpin();
  }

  Ref<Label> PriceTxt, CreditsTxt;
};
REGISTER_COMPONENT(CompsPurchasePopup, Component)

}  // namespace
