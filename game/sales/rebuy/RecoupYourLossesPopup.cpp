#include "game/sales/rebuy/RecoupYourLossesPopup.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/AtRest.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/perks/SaleType.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/reels/controls/ButtonBackToMenu.h"
#include "game/sales/rebuy/RecoupYourLossesPurchaseHandler.h"
#include "game/store/StoreController.h"
#include "game/ui/themes/ApplyGameColorTheme.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(RecoupYourLossesPopup, Component)
void RecoupYourLossesPopup::Describe(ClassTable<RecoupYourLossesPopup>& t) {
  using Self = RecoupYourLossesPopup;
  t.Field("lossesLabel", &Self::lossesLabel).Field("descriptionLabel", &Self::descriptionLabel);
  t.Field("buyCoinsLabel", &Self::buyCoinsLabel).Field("buyAmountLabel", &Self::buyAmountLabel);
  t.Field("buyBonusCoinsLabel", &Self::buyBonusCoinsLabel);
  t.Field("buyBonusAmountLabel", &Self::buyBonusAmountLabel);
  t.Field("buyButton", &Self::buyButton).Field("buyBonusButton", &Self::buyBonusButton);
  t.Field("buyButtonColor", &Self::buyButtonColor);
  t.Call("BuyLosses", &Self::BuyLosses).Call("BuyBonus", &Self::BuyBonus);
  t.Call("ClosePopup", &Self::ClosePopup).Call("Hide", &Self::Hide);
  t.Call(kPurchaseCompleted, &Self::OnPurchaseCompleted);
}

FILL_SLOTS {
  LeaveOfferSlots::OpenRecoupYourLosses = [] { return RecoupYourLossesPopup::Offer(); };
  PurchaseSlots::DescribeTransaction.Add([](Json& properties, const PurchaseModel& purchase) {
    if (!purchase.ContainsInstruction(PurchaseCommands::Recoup_Purchased)) return;
    properties.Set("Recoup Bonus Offered",
                   RecoupYourLossesPopup::bonusPurchaseCredits > 0 ? "True" : "False");
    properties.Set("Recoup Bonus Taken", RecoupYourLossesPopup::purchasingBonus ? "True" : "False");
  });
}

namespace {

using Recoup = RecoupYourLossesPurchaseHandler;
constexpr float kAloneX = 20, kBesideBonusX = -340;

PurchaseRef StorePackageAt(float price) {
  auto found = StoreController::GetPackageList_NearestToPrice(Consumable::credits, price, 1, true);
  return found.empty() ? nullptr : found.front();
}

Decimal WithVipExtra(const PurchaseModel& package, int level = VipHandler::kOwn) {
  return package.Credits() +
         VipHandler::GetAdditionalAmountByAmount(package.Credits(), false, level);
}

std::string ForPrice(const std::string& id, float dollars) {
  return Format(Localization::Localize("for_no_color_lower_loc"),
                {PackagesManager::LocalPrice(id, dollars)});
}

}  // namespace

bool RecoupYourLossesPopup::ShouldShow() {
  if (!IsPlayAtRest()) return false;  // what is still to be won may make up for the losses
  PurchaseRef low = StorePackageAt(COMPARE_PRIZE_BASE);
  PurchaseRef high = StorePackageAt(COMPARE_PRIZE_BASE_HIGH);
  if (!low || !high || PackagesManager::GetRecoupYourLossesPackages().empty()) return false;
  return Recoup::Losses() > WithVipExtra(*low) && Recoup::Losses() < WithVipExtra(*high) * 2;
}

bool RecoupYourLossesPopup::Offer(std::function<void()> onClose) {
  if (!ShouldShow()) return false;
  auto* popup = ConnectionlessPopupManager::EnableWindow<RecoupYourLossesPopup>(128, true);
  if (popup) popup->OnCloseAction = std::move(onClose);
  return popup != nullptr;
}

void RecoupYourLossesPopup::OnCreated() {
  recoupEconomyPackages = PackagesManager::GetRecoupYourLossesPackages();
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
}

void RecoupYourLossesPopup::OnEnabled() {
  CancelCall("Hide");
  totalMachineLosses = Recoup::Losses();
  SetLabels();
  SetPrice();
}

void RecoupYourLossesPopup::SetLabels() {
  std::string losses = FormatNumber(totalMachineLosses, Game::numberFormatInt);
  const LevelDefinition* machine = LevelManager::CurrentLevel();
  lossesLabel->SetText(losses);
  buyCoinsLabel->SetText(losses);
  descriptionLabel->SetText(Format(Localization::Localize("recoup_your_losses"),
                                   {losses, machine ? machine->Title() : std::string()}));
}

void RecoupYourLossesPopup::SetPrice() {
  purchasePackageIndex = ChoosePackage();
  const JsonDictionary& package = recoupEconomyPackages.at(purchasePackageIndex);
  buyAmountLabel->SetText(ForPrice(package.getString("id"), package.getFloat("price")));

  bonusPurchase = ChooseBonus(package.getFloat("price"));
  bonusPurchaseCredits = 0;
  purchasingBonus = false;
  if (bonusPurchase) {
    float price = bonusPurchase->sale_price;
    int level = VipHandler::GetVIPLevelAfterPurchase(price, SaleType::normal_sale);
    bonusPurchaseCredits = WithVipExtra(*bonusPurchase, level) + totalMachineLosses;
    buyBonusCoinsLabel->SetText(FormatNumber(bonusPurchaseCredits, Game::numberFormatInt));
    buyBonusAmountLabel->SetText(ForPrice(bonusPurchase->id, price));
  }
  buyBonusButton->SetActive(bonusPurchase != nullptr);

  Vec3 place = buyButton->Position();
  place.x = bonusPurchase ? kBesideBonusX : kAloneX;
  buyButton->SetPosition(place);
  buyButtonColor->applyColor = bonusPurchase ? GameColorThemeSettings::ButtonSecondary
                                             : GameColorThemeSettings::ButtonImportant;
  buyButtonColor->ApplyColorTheme();
  Recoup::SaveOffer(totalMachineLosses, bonusPurchaseCredits);
}

// The dearest that is worth less than the losses, so that the offer is a bargain.
std::size_t RecoupYourLossesPopup::ChoosePackage() const {
  float withVip = VipHandler::GetPurchasePercentWithoutFirst() + 1;
  for (std::size_t i = recoupEconomyPackages.size(); i-- > 1;) {
    Decimal packs(withVip * recoupEconomyPackages[i].getFloat("quantity"));
    if ((Game::base199CreditPackSize() * packs).Round() < totalMachineLosses) return i;
  }
  return 0;
}

PurchaseRef RecoupYourLossesPopup::ChooseBonus(float packagePrice) const {
  float dearest = 0;
  for (const JsonDictionary& package : recoupEconomyPackages) {
    dearest = std::max(dearest, package.getFloat("price"));
  }
  float usual = std::min(Player::Instance().lastPurchasePrice, dearest);
  PurchaseRef bonus = packagePrice < usual ? StorePackageAt(usual) : nullptr;
  auto isOfItsPrice = [&](const JsonDictionary& package) {
    return package.getFloat("price") == bonus->sale_price;
  };
  return bonus && std::ranges::any_of(recoupEconomyPackages, isOfItsPrice) ? bonus : nullptr;
}

void RecoupYourLossesPopup::BuyLosses() { Buy(recoupEconomyPackages[purchasePackageIndex], false); }

void RecoupYourLossesPopup::BuyBonus() {
  for (const JsonDictionary& package : recoupEconomyPackages) {
    if (package.getFloat("price") == bonusPurchase->sale_price) return Buy(package, true);
  }
}

void RecoupYourLossesPopup::Buy(const JsonDictionary& package, bool withBonus) {
  if (IsCallPending("Hide") || InAppPurchasesManager::inPurchaseIntent()) return;  // a second tap
  purchasingBonus = withBonus;
  Recoup::SavePurchasingBonus(withBonus);
  PurchaseRef purchase = PurchaseModel::Of(package);
  purchase->AddReward(PackageKinds::CREDITS, withBonus ? bonusPurchaseCredits : totalMachineLosses);
  purchase->extraInfo = totalMachineLosses.ToText();
  purchase->trackerPurchasePoint = TrackerPurchasePoints::Recoup_Your_Losses;
  PurchaseProxy::Purchase(purchase);
}

void RecoupYourLossesPopup::OnPurchaseCompleted(const Notification& notice) {
  PurchaseRef purchase = notice.Get(kPurchaseCompleted);
  if (!purchase || !Recoup::IsRecoupPackage(purchase->id)) return;
  Recoup::SaveOffer(0, 0);
  Recoup::SavePurchasingBonus(false);
  CallLater("Hide", 2);
}

void RecoupYourLossesPopup::ClosePopup() {
  SetActive(false);
  if (auto action = std::exchange(OnCloseAction, {})) return action();
  NotificationCenter::PostNotification(this, kLeaveGameScene);
}
