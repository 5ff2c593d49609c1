// The week's cash back, how it works, and the last chance for players who have none.
#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/bonuses/BonusCountdown.h"
#include "game/bonuses/gifts/CashBackController.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/VipHandler.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/store/StoreController.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/hud/TickUpLabel.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

// Shows the week's pot in one of three states. Until the pot is available the collect button shows
// the time left and cannot be used; after that a filled pot is paid by the Collect routine, and an
// empty one leads to the last chance window. collectingCashBack locks refreshes and clicks while
// Collect runs.
class CashBackPopup : public FrameSkipper {
 public:
  static void Describe(ClassTable<CashBackPopup>& t) {
    using Self = CashBackPopup;
    t.Field("LightsGroup", &Self::LightsGroup);
    t.Field("cashBackAmountLabel", &Self::cashBackAmountLabel);
    t.Field("cashBackPercentageLabel", &Self::cashBackPercentageLabel);
    t.Field("collectButton", &Self::collectButton).Field("infoButton", &Self::infoButton);
    t.Field("closeButton", &Self::closeButton).Field("bankTransform", &Self::bankTransform);
    t.Field("coinStartPos", &Self::coinStartPos);
    t.Field("creditParticleSystem", &Self::creditParticleSystem);
    t.Call("OnCollectButtonClicked", &Self::OnCollectButtonClicked);
    t.Call("OnInfoButtonClicked", &Self::OnInfoButtonClicked);
    t.Call("OnCloseButtonClicked", &Self::OnCloseButtonClicked);
    t.Call("OnBackKey", &Self::OnBackKey);
  }

  Ref<LightEffects> LightsGroup;
  Ref<TickUpLabel> cashBackAmountLabel;
  Ref<Label> cashBackPercentageLabel;
  Ref<Button> collectButton;
  Ref<Object> infoButton, closeButton, bankTransform, coinStartPos;
  Ref<Particles> creditParticleSystem;

  void OnEnabled() override {
    // Collect leaves this flag set and the info button hidden when it closes the window, so both
    // are put back here; otherwise the window would open again without refreshing or paying.
    collectingCashBack = false;
    infoButton->SetActive(true);
    SetupPercentageLabel();
    UpdateLogic();
    LightsGroup->ChangeState(LightEffectsState::IDLE);
  }

  void UpdateLogic() override {
    // A refresh during Collect would write over the ticking amount and could turn the buttons on
    // again.
    if (collectingCashBack) return;
    cashBackAmountLabel->SetText(Pots().CashBackCurrAmount(), Game::numberFormatInt);
    const bool available = Pots().IsCashBackAvailable();
    collectButton->SetUsable(available);
    collectButton->SetText(available ? Localization::Localize("collect")
                                     : FormatBonusTimeRemaining(Pots().CashBackRemainingTime()));
    closeButton->SetActive(!available);
  }

 private:
  static CashBackController& Pots() { return *CashBackController::Instance(); }

  void SetupPercentageLabel() {
    const TierName tier = VipTiers::GetTierNameFromVipLevel(VipHandler::GetVIPLevel());
    cashBackPercentageLabel->SetText(
        Format(Localization::Localize("cash_back_tier_percentage"),
               {ToUpper(EnumName(tier)), VipHandler::GetCashBackPercentByLevel()}));
  }

  void OnInfoButtonClicked() {
    ConnectionlessPopupManager::EnableWindow("CashBackInfoPopup", 128, false);
  }

  // Collect ends here as well, so both ways post the notice. The way to the last chance does not;
  // there Decline posts it.
  void OnCloseButtonClicked() {
    SetActive(false);
    NotificationCenter::PostNotification(this, BonusMenuController::RETURN_CHECK);
  }

  // An empty pot stays as it is, and with it the last chance.
  void OnBackKey() {
    if (collectingCashBack) return;
    // With 500 credits waiting the back key collects them; with 0, or before the time has come, it
    // closes the window.
    const bool pays = Pots().IsCashBackAvailable() && Pots().CashBackCurrAmount() > 0;
    pays ? OnCollectButtonClicked() : OnCloseButtonClicked();
  }

  void OnCollectButtonClicked() {
    // The button shows the state of the last refresh, so the state is checked again before
    // anything is paid.
    if (collectingCashBack || !Pots().IsCashBackAvailable()) return;
    if (Pots().CashBackCurrAmount() > 0) return void(Start(Collect()));
    // An empty pot is collected too before the offer opens; that is why OnBackKey avoids this path
    // when the pot holds nothing.
    Pots().CollectCashBackAmount();
    ConnectionlessPopupManager::EnableWindow("CashBackLastChancePopup", 128, true);
    SetActive(false);
  }

  Routine Collect() {
    collectingCashBack = true;
    collectButton->SetUsable(false);
    infoButton->SetActive(false);
    co_await Seconds(0.5f);
    Sound::Play("gifts/cash-back");
    creditParticleSystem->Play();
    CoinsEffectsManager::Instance()->PlayEffect(coinStartPos, bankTransform, true, 2.5f);
    // The pot is collected while the label still holds the old amount, because UpdateLogic is
    // locked; that lets the label tick down to 0 from what the player saw.
    Pots().CollectCashBackAmount();
    cashBackAmountLabel->TickTo(0, Game::numberFormatInt, TickOptions::TickDownOnly);
    co_await Seconds(0.5f);
    NotificationCenter::PostNotification(this, kUpdatePlayerStats);
    // With particles of 2 seconds the window stays 3.5 seconds more, 4.5 in all, and then closes
    // itself.
    co_await Seconds(creditParticleSystem->duration + 1.5f);
    OnCloseButtonClicked();
  }

  bool collectingCashBack = false;
};
REGISTER_COMPONENT(CashBackPopup, FrameSkipper)

class CashBackInfoPopup : public Component {
 public:
  static void Describe(ClassTable<CashBackInfoPopup>& t) {
    t.Call("OnVIPStatusButtonClicked", &CashBackInfoPopup::OnVIPStatusButtonClicked);
  }

 private:
  // The VIP screen takes the place of both windows. The cash back window is put away by name, not
  // through its own close handler, so no RETURN_CHECK is posted from here.
  void OnVIPStatusButtonClicked() {
    CanvasWindowManager::Instance()->ShowCanvasMonolith("VIPTierStatusScreen", 128);
    SetActive(false);
    ConnectionlessPopupManager::PutAway("CashBackPopup");
  }
};
REGISTER_COMPONENT(CashBackInfoPopup, Component)

class CashBackLastChancePopup : public Component {
 public:
  static void Describe(ClassTable<CashBackLastChancePopup>& t) {
    using Self = CashBackLastChancePopup;
    t.Field("downButton", &Self::downButton).Field("upButton", &Self::upButton);
    t.Field("purchaseButton", &Self::purchaseButton);
    t.Field("purchaseCreditLabel", &Self::purchaseCreditLabel);
    t.Field("purchaseExtraLabel", &Self::purchaseExtraLabel);
    t.Field("numOfPackages", &Self::numOfPackages);
    t.Field("minimumInitialPrice", &Self::minimumInitialPrice);
    t.Call("UpdateCurrentPackage", &Self::UpdateCurrentPackage).Call("Purchase", &Self::Purchase);
    t.Call("Decline", &Self::Decline);
  }

  Ref<Button> downButton, upButton, purchaseButton;
  Ref<Label> purchaseCreditLabel, purchaseExtraLabel;
  int numOfPackages = 3;
  float minimumInitialPrice = 9.99f;

  void OnCreated() override {
    KeepOfferTrue(this, [this] { UpdatePackages(index); });
  }
  void OnEnabled() override { InitializePackages(); }

 private:
  static constexpr Consumable kCredits = Consumable::credits;
  static constexpr int kExtra = CashBackController::CASHBACK_LASTCHANCE_EXTRA;

  void InitializePackages() {
    const float lastPrice = Player::Instance().lastPurchasePrice;
    // A last purchase of 4.99 aims at 9.99, and one of 19.99 aims at 19.99.
    targetPrice = std::max(lastPrice, minimumInitialPrice);
    availablePackages =
        StoreController::GetPackageList_NearestToPrice(kCredits, targetPrice, numOfPackages, true);
    const std::vector<float> prices = StoreController::GetAvailablePricePoints(kCredits);
    // When the last purchase was at the last price point, just the last two packages that the
    // store returned are kept. The size test matters, since end() - 2 would lie before the start
    // of a list of one.
    if (!prices.empty() && lastPrice == prices.back() && availablePackages.size() > 2) {
      availablePackages.erase(availablePackages.begin(), availablePackages.end() - 2);
    }
    std::ranges::sort(availablePackages, {}, &PurchaseModel::sale_price);
    // Needs the sort above. It picks the first package at or above the target: with 4.99, 9.99 and
    // 19.99 and a target of 9.99 that is index 1. If all are cheaper it gives the size, which
    // UpdatePackages brings back to the last.
    auto reaching =
        std::ranges::lower_bound(availablePackages, targetPrice, {}, &PurchaseModel::sale_price);
    UpdatePackages(static_cast<int>(reaching - availablePackages.begin()));
    purchaseExtraLabel->SetText(Format(Localization::Localize("includes_free_upper"), {kExtra}));
  }

  void UpdateCurrentPackage(int step) { UpdatePackages(index + step); }

  void UpdatePackages(int wanted) {
    const int last = static_cast<int>(availablePackages.size()) - 1;
    // The outer max matters for an empty list: last is -1, and the index becomes 0 instead of -1.
    // All three buttons are then unusable, and the labels keep their text.
    index = std::max(0, std::min(wanted, last));
    downButton->SetUsable(index > 0);
    upButton->SetUsable(index < last);
    purchaseButton->SetUsable(last >= 0);
    if (last < 0) return;

    const PurchaseModel& package = *availablePackages[index];
    // The extra is part of the figure shown: 1,000 credits at 30 percent read 1,300.
    purchaseCreditLabel->SetText(
        FormatNumber(CreditsToCome(package) * (100 + kExtra) / 100, Game::numberFormatInt));
    purchaseButton->SetText(Format(Localization::Localize("for_price"), {package.LocalPrice()}));
  }

  void Purchase() {
    PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::CashBack_LastChance;
    // A copy takes the target price, so the package in the list stays unchanged. The index needs a
    // list that is not empty; with an empty one the purchase button is unusable.
    auto package = std::make_shared<PurchaseModel>(*availablePackages[index]);
    package->targetSalePrice = targetPrice;
    CashBackController::Purchase(package);
    SetActive(false);
  }

  void Decline() { NotificationCenter::PostNotification(this, BonusMenuController::RETURN_CHECK); }

  StoreController::Packages availablePackages;
  int index = 0;
  float targetPrice = 0;
};
REGISTER_COMPONENT(CashBackLastChancePopup, Component)
