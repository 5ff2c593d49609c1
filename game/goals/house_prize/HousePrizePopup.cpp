#include "game/goals/house_prize/HousePrizePopup.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/goals/OfferedCredits.h"
#include "game/goals/house_prize/HousePrizeManager.h"
#include "game/player/Player.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/store/StoreController.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

constexpr float kLowestResetPrice = 49.99f;

PurchaseRef CreditPackageNear(float price) {
  auto found = StoreController::GetPackageList_NearestToPrice(Consumable::credits, price, 1, true);
  return found.empty() ? nullptr : found.front();
}

// On the persistent root: a payment may clear when the machine has long been left.
class HousePrizePurchaseHandler : public Component {
 public:
  static void Describe(ClassTable<HousePrizePurchaseHandler>& t) {
    t.Call(kPurchaseCompleted, &HousePrizePurchaseHandler::OnPurchaseCompleted);
  }

  static void Purchase(const PurchaseModel& offer) {
    auto purchase = std::make_shared<PurchaseModel>(offer);
    purchase->AddInstruction(PurchaseCommands::Do_HousePrize_Reset);
    PurchaseProxy::Purchase(purchase);
  }

  void OnCreated() override { NotificationCenter::AddObserver(this, kPurchaseCompleted); }

 private:
  void OnPurchaseCompleted(const Notification& notice) {
    const PurchaseRef bought = notice.Get(kPurchaseCompleted);
    if (bought && bought->ContainsInstruction(PurchaseCommands::Do_HousePrize_Reset)) {
      HousePrizeManager::ResetTheHousePrize();
    }
  }
};
REGISTER_COMPONENT(HousePrizePurchaseHandler, Component)

}  // namespace

REGISTER_COMPONENT(HousePrizePopup, Component)
void HousePrizePopup::Describe(ClassTable<HousePrizePopup>& t) {
  using Self = HousePrizePopup;
  t.Field("mainGroupTween", &Self::mainGroupTween).Field("tween", &Self::tween);
  t.Field("activeGroup", &Self::activeGroup).Field("masteredGroup", &Self::masteredGroup);
  t.Field("MasterCrownGroup", &Self::MasterCrownGroup);
  t.Field("masterCrownCount", &Self::masterCrownCount);
  t.Field("earnWinningsAddToPrizeLabel", &Self::earnWinningsAddToPrizeLabel);
  t.Field("rewardAmountLabel", &Self::rewardAmountLabel);
  t.Field("collectPrizeAfterLabel", &Self::collectPrizeAfterLabel);
  t.Field("purchaseCreditsAmtLabel", &Self::purchaseCreditsAmtLabel);
  t.Field("purchasePriceAmtLabel", &Self::purchasePriceAmtLabel);
  t.Field("lvl100ExplainLabel", &Self::lvl100ExplainLabel);
  t.Call("OnPurchaseClicked", &Self::OnPurchaseClicked);
  t.Call("OnCloseClicked", &Self::OnCloseClicked).Call("SetInactive", &Self::SetInactive);
}

void HousePrizePopup::OnCreated() {
  KeepOfferTrue(this, [this] {
    if (IsPopupActive()) SetupUI();
  });
}

void HousePrizePopup::ShowPopup(bool show, bool immediate) {
  CancelCall("SetInactive");
  if (show) {
    SetupUI();
    WindowStack::Open(mainGroupTween, WindowStack::Through::Nothing);
    tween->PlayForward();
  } else if (!immediate && IsPopupActive()) {
    OnCloseClicked();
  } else {
    mainGroupTween->SetActive(false);
  }
}

void HousePrizePopup::OnCloseClicked() {
  tween->PlayBackward();
  CallLater("SetInactive", tween->delay + tween->duration);
}

void HousePrizePopup::SetInactive() {
  mainGroupTween->SetActive(false);
  NotificationCenter::PostNotification(this, kToggleProgressBarGroup);
}

void HousePrizePopup::SetupUI() {
  const HousePrizeManager& prize = *HousePrizeManager::Instance();
  masteredGroup->SetActive(prize.IsMaxLevel());
  activeGroup->SetActive(!prize.IsMaxLevel());
  prize.IsMaxLevel() ? SetPurchase() : SetUpActiveGroup();
  masterCrownCount->SetText(prize.PlayerMasters().ToText());
  MasterCrownGroup->SetActive(prize.PlayerMasters() >= 1);
}

void HousePrizePopup::SetUpActiveGroup() {
  const HousePrizeManager& prize = *HousePrizeManager::Instance();
  auto brief = [](const Decimal& amount) {
    return MetricSystem::Abbreviate(amount, 3, true, false);
  };
  earnWinningsAddToPrizeLabel->SetText(
      Format(Localization::Localize("earn_winnings_to_add_house_prize"),
             {brief(prize.WinningsRequired()), brief(prize.CurrentLevelReward())}));
  rewardAmountLabel->SetText(FormatNumber(prize.RewardThisSesion(), Game::numberFormatInt));
  collectPrizeAfterLabel->SetText(
      Format(Localization::Localize("collect_prize_after_spins"),
             {prize.SpinsLeft(), HousePrizeManager::FEATURE_SPIN_COUNT}));
  lvl100ExplainLabel->SetText(Localization::Localize("reach_house_prize_level_100"));
}

void HousePrizePopup::SetPurchase() {
  lvl100ExplainLabel->SetText(Localization::Localize("reach_house_prize_level_100_alt"));
  currentOffer = CreditPackageNear(Player::Instance().lastPurchasePrice);
  if (!currentOffer || currentOffer->sale_price < kLowestResetPrice) {
    currentOffer = CreditPackageNear(kLowestResetPrice);
  }
  if (!currentOffer) return;
  purchaseCreditsAmtLabel->SetText(OfferedCreditsText(*currentOffer));
  purchasePriceAmtLabel->SetText(
      Format(Localization::Localize("for_price"), {currentOffer->LocalPrice()}));
}

void HousePrizePopup::OnPurchaseClicked() {
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::House_Prize_Reset;
  if (currentOffer) HousePrizePurchaseHandler::Purchase(*currentOffer);
}
