#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/multiplier/MultiplierWheelManager.h"
#include "game/bonuses/multiplier/MultiplierWheelPopup.h"
#include "game/player/Game.h"
#include "game/purchases/CreditsToCome.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

// The panel that sells two spins of the multiplier wheel, on top of a package of credits.
class MultiplierWheelPurchasePopup : public Component {
 public:
  static void Describe(ClassTable<MultiplierWheelPurchasePopup>& t) {
    using P = MultiplierWheelPurchasePopup;
    t.Field("maxMultiplierLabel", &P::maxMultiplierLabel);
    t.Field("purchaseButton", &P::purchaseButton).Field("spinCounters", &P::spinCounters);
    t.Field("spinsAmount", &P::spinsAmount).Field("creditAmount", &P::creditAmount);
    t.Field("priceAmount", &P::priceAmount).Field("maxSpinAmount", &P::maxSpinAmount);
    t.Field("benefitsWindow", &P::benefitsWindow);
    t.Call("OnPurchaseButtonClicked", &P::OnPurchaseButtonClicked);
    t.Call("OnCloseButtonClicked", &P::OnCloseButtonClicked);
    t.Call("OnBenefitsButtonClicked", &P::OnBenefitsButtonClicked);
    t.Call(kPurchaseFailed, &P::OnPurchaseFailed);
  }

  void OnCreated() override {
    NotificationCenter::AddObserver(this, kPurchaseFailed);
    KeepOfferTrue(this, [this] {
      if (const PurchaseRef purchase = Wheel::Instance()->Purchase()) {
        SetPurchaseButtonLabels(*purchase);
      }
    });
  }

  void OnEnabled() override {
    const PurchaseRef purchase = Wheel::Instance()->Purchase();
    if (!purchase) return SetActive(false);
    purchaseButton->SetUsable(true);
    benefitsWindow->SetActive(false);
    maxMultiplierLabel->SetText(MultiplierWheelPopup::Headline());
    SetPurchaseButtonLabels(*purchase);
    for (int i = 0; Object * counter : spinCounters)
      counter->SetActive(i++ < Wheel::Instance()->TotalSpins());
    maxSpinAmount->SetText(Format(Localization::Localize("spins_max_upper"), {Wheel::MAX_SPINS}));
  }

 private:
  using Wheel = MultiplierWheelManager;

  void SetPurchaseButtonLabels(const PurchaseModel& purchase) {
    spinsAmount->SetText(Str(Wheel::PURCHASED_SPINS));
    creditAmount->SetText(FormatNumber(CreditsToCome(purchase), Game::numberFormatInt));
    priceAmount->SetText(Format(Localization::Localize("for_price"), {purchase.LocalPrice()}));
  }

  void OnPurchaseButtonClicked() {
    purchaseButton->SetUsable(false);
    if (!Wheel::Instance()->PurchaseSpins()) purchaseButton->SetUsable(true);
  }
  void OnPurchaseFailed(const Notification& notice) {
    if (Wheel::IsOwnPurchase(notice)) purchaseButton->SetUsable(true);
  }
  void OnCloseButtonClicked() { SetActive(false); }
  void OnBenefitsButtonClicked() { benefitsWindow->SetActive(!benefitsWindow->IsOn()); }

  Ref<Label> maxMultiplierLabel, spinsAmount, creditAmount, priceAmount, maxSpinAmount;
  Ref<Button> purchaseButton;
  std::vector<Ref<Object>> spinCounters;  // one lights up for each spin that was bought
  Ref<Object> benefitsWindow;
};
REGISTER_COMPONENT(MultiplierWheelPurchasePopup, Component)
