#include "game/bonuses/insurance/InsurancePolicyManager.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/app/time/GameClock.h"
#include "game/bonuses/insurance/InsurancePolicyPopup.h"
#include "game/engine/controller/AtRest.h"
#include "game/perks/SaleType.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/purchases/SpecialPurchaseHandler.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/TrackerManager.h"
#include "game/tracking/UserProperties.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

namespace {

constexpr const char* kPurchasedAt = "InsurancePurchasedAt";
constexpr const char* kThreshold = "InsurancePurchaseThresh";  // the balance that counts as a loss
constexpr const char* kRedeemFrom = "InsuranceRedeemFrom";
constexpr const char* kRefund = "InsuranceRefundAmount";
constexpr const char* kPolicyKeys[] = {kPurchasedAt, kThreshold, kRedeemFrom, kRefund};
constexpr const char* kLastOffer = "lastInsurancePopup";

constexpr TimeSpan kCoverage = TimeSpan::Days(1);
constexpr TimeSpan kWarning = TimeSpan::Hours(2);  // before the coverage or a claim ends
constexpr TimeSpan kBetweenOffers = TimeSpan::Minutes(15);

// What can't be read is long past.
TimeSpan TimeSince(const char* key) { return StoredMoment(key).Since(); }
void StoreNow(const char* key) { StoredMoment(key).SetNow(); }

Decimal StoredAmount(const char* key) { return Decimal::ParseOr(Preferences::GetText(key), 0); }

void RemindBeforeEnd(TimeSpan length, const char* key) {
  LocalNotificationsPlugin::KillNotification(NotificationType::INSURANCE_POLICY);
  const DateTime end = GameClock::UtcNow() + length;
  LocalNotificationsPlugin::PostNotification(NotificationType::INSURANCE_POLICY, end - kWarning,
                                             Localization::Localize(key), {}, end);
}

// The view is chosen first: the queue may open the window at once.
template <class Display>
void ShowInsurancePopup(Display display) {
  CanvasWindowManager& windows = *CanvasWindowManager::Instance();
  if (auto* popup = windows.GetWindow<InsurancePolicyPopup>()) display(*popup);
  windows.ShowCanvasMonolith<InsurancePolicyPopup>(128);
}

class InsurancePolicyPurchaseHandler : public SpecialPurchaseHandler {
 public:
  std::string PackageId() const override { return {}; }

  // Of either scheme: the player may have become a payer while this payment was pending.
  bool CanHandlePurchase(const std::string& id) const override {
    const InsurancePolicyManager* manager = InsurancePolicyManager::Instance();
    return manager && !manager->FindDeal(id).IsNone();
  }

  void HandlePurchase(PurchaseModel& purchased) override {
    InsurancePolicyManager& manager = *InsurancePolicyManager::Instance();
    if (purchased.Credits() <= 0) {  // its record was lost
      purchased.AddReward("credits", manager.CreditsOf(manager.FindDeal(purchased.id)));
    }
    Player::Instance().AddCredits(purchased.Credits(), Events::PURCHASES_HANDLER);
    manager.HandlePostInsurancePurchase(purchased);
  }
};
REGISTER_COMPONENT(InsurancePolicyPurchaseHandler, SpecialPurchaseHandler)

}  // namespace

REGISTER_COMPONENT(InsurancePolicyManager, Component)
void InsurancePolicyManager::Describe(ClassTable<InsurancePolicyManager>& t) {
  using Self = InsurancePolicyManager;
  t.Call(kDataReady, &Self::OnDataReady).Call(kSpinEnded, &Self::OnSpinEnded);
  t.Call(kShowAvailableInsurancePopup, &Self::ShowAvailableInsurancePopup);
}

FILL_SLOTS {
  using Self = InsurancePolicyManager;
  PurchaseSlots::InsurancePurchaseResponse = Self::IfThere<&Self::OnPurchaseResponse>();
  UserProperties::Collect.Add([](Json& user) {
    const DateTime end = Self::expirationDate();  // this very moment without a policy
    user.Set("Insurance Active", end > GameClock::UtcNow());
  });
}

// --- set-up

void InsurancePolicyManager::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, kDataReady);
  NotificationCenter::AddObserver(this, kShowAvailableInsurancePopup);
}

void InsurancePolicyManager::OnDataReady() {
  if (std::exchange(hasInit, true)) return;
  TryLoadKnobs();
  // Also when it is switched off: what was paid for earlier must be granted.
  transformedNonSpenderCreditPacks = PackageDefinitions::InsuranceCreditScemeNonSpender();
  transformedSpenderCreditPacks = PackageDefinitions::InsuranceCreditScemeSpender();
  for (PackageList* deals : {&transformedNonSpenderCreditPacks, &transformedSpenderCreditPacks}) {
    PackagesManager::TransformCreditPacks(*deals,
                                          PackagesManager::GetCreditPackMultiplierForGame());
  }
  if (!featureEnabled) return;
  NotificationCenter::AddObserver(this, kSpinEnded);
  Scenes::OnLoaded().Add(this, [this](const std::string&) {
    Stop(greeting_);
    greeting_ = Start(GreetInScene());
  });
  // The first lobby has mostly opened before this.
  if (!Scenes::Find<MainSceneLoaderWindow>()) ShowAvailableInsurancePopup();
}

void InsurancePolicyManager::TryLoadKnobs() {
  const Json knobs = KnobsModel::getGameplayKnobs().getDictionary("insurance");
  featureEnabled = knobs.IsNone() || ParseBool(knobs["Enabled"].AsText()).value_or(false);
  const std::pair<const char*, int*> numbers[] = {
      {"DaysPromo1", &daysAfterInstallOne},
      {"DaysPromo2", &daysAfterInstallTwo},
      {"DaysPromo3", &daysAfterInstallThree},
      {"DaysToCollectPayout", &daysToCollectPayout},
      {"LapsedDaysAfterPurchase", &daysSinceLastPurchase},
      {"DaysToNewOffer", &daysToNewOffer},
      {"ExtraChipPayout", &percentagePayoutOfExtraChips}};
  for (auto [key, field] : numbers) *field = ParseInt(knobs[key].AsText()).value_or(*field);
}

// --- windows

Routine InsurancePolicyManager::GreetInScene() {
  co_await Seconds(0.5f);  // a feature that was cut short takes up again first
  co_await Until([] { return IsPlayAtRest() && !AtRestSlots::IsWinNew(); });
  GameLevelLoadLogic::InGame() ? CheckGameplayScenePopups() : ShowAvailableInsurancePopup();
}

void InsurancePolicyManager::ShowAvailableInsurancePopup() {
  if (featureEnabled && GameLevelLoadLogic::InLobby()) CheckMainMenuPopups();
}

void InsurancePolicyManager::CheckGameplayScenePopups() {
  if (!HasKeys() && ShouldShowSellPopup()) {
    DetermineUserCreditSceme();
    StoreNow(kLastOffer);
    ShowInsurancePopup([this](auto& popup) { popup.DisplayOffer(currentDeal); });
  } else if (HasKeys() && !Preferences::Has(kRedeemFrom)) {
    const TimeSpan left = kCoverage - TimeSince(kPurchasedAt);
    if (left < TimeSpan()) return ResetFeature();
    if (left < kWarning) ShowInsurancePopup([](auto& popup) { popup.DisplayReminder(); });
  }
}

void InsurancePolicyManager::CheckMainMenuPopups() {
  if (!Preferences::Has(kRedeemFrom)) return;
  const bool isLate = TimeSince(kRedeemFrom) > TimeSpan::Days(daysToCollectPayout);
  if (isLate || getPayoutAmount() <= 0) return ResetFeature();
  ShowInsurancePopup([](auto& popup) { popup.DisplayPayout(); });
}

// --- the offer

bool InsurancePolicyManager::ShouldShowSellPopup() const {
  if (TimeSince(kLastOffer) < kBetweenOffers) return false;
  const Player& player = Player::Instance();
  const DateTime now = GameClock::UtcNow();
  return player.num_purchase > 0
             ? (now - player.last_purchase).TotalDays() >= daysSinceLastPurchase - 1
             : (now - player.created_at).TotalDays() >= daysAfterInstallOne - 1;
}

void InsurancePolicyManager::DetermineUserCreditSceme() {
  if (!ShouldShowSellPopup()) return;
  const Player& player = Player::Instance();
  const DateTime now = GameClock::UtcNow();
  if (player.num_purchase <= 0) {
    const int days = (now - player.created_at).Days();
    const int index = days < daysAfterInstallTwo ? 0 : days < daysAfterInstallThree ? 1 : 2;
    currentDeal = transformedNonSpenderCreditPacks.at(index);
    return;
  }
  // It begins at the price paid last, and gets cheaper the longer the player stays away.
  const PackageList& deals = transformedSpenderCreditPacks;
  const auto dearer = std::ranges::find_if(deals, [&](const JsonDictionary& deal) {
    return deal.getFloat("lapsedAt") >= player.lastItemPrice;
  });
  const int usual = std::max(0, static_cast<int>(dearer - deals.begin()) - 1);
  const int overdue = (now - player.last_purchase).Days() - daysSinceLastPurchase;
  const int steps = daysToNewOffer == 0 ? 0 : overdue / daysToNewOffer;
  currentDeal = deals[std::clamp(usual - steps, 0, static_cast<int>(deals.size()) - 1)];
}

JsonDictionary InsurancePolicyManager::FindDeal(const std::string& id) const {
  for (const PackageList* deals :
       {&transformedNonSpenderCreditPacks, &transformedSpenderCreditPacks}) {
    for (const JsonDictionary& deal : *deals) {
      if (Contains(id, deal.getString("id"))) return deal;
    }
  }
  return {};
}

void InsurancePolicyManager::OnPurchase() {
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Insurance_Policy;
  PurchaseRef purchase = PurchaseModel::WithId(currentDeal.getString("id"));
  purchase->purchaseType = Consumable::credits;
  purchase->saleType = SaleType::normal_sale;
  purchase->sale_price = currentDeal.getFloat(PackagesManager::PRICE);
  purchase->AddReward("credits", CreditsOf(currentDeal));
  purchase->AddInstruction(PurchaseCommands::Do_Not_Add_VIP_Bonus);
  PurchaseProxy::Purchase(purchase);
  TrackerManager::track(Events::INSURANCE_PURCHASE);
}

// --- the policy

bool InsurancePolicyManager::HasKeys() {
  return std::ranges::any_of(kPolicyKeys, Preferences::Has);
}

Decimal InsurancePolicyManager::getPayoutAmount() { return StoredAmount(kRefund); }

DateTime InsurancePolicyManager::expirationDate() {
  return Preferences::Has(kPurchasedAt) ? StoredMoment(kPurchasedAt).Get() + kCoverage
                                        : GameClock::UtcNow();
}

void InsurancePolicyManager::HandlePostInsurancePurchase(const PurchaseModel& model) {
  if (!featureEnabled) return;
  StoreNow(kPurchasedAt);
  Preferences::Set(kThreshold, (Player::Instance().credits() - model.Credits()).ToText());
  Preferences::Set(kRefund, PayoutFor(model.Credits()).ToText());
  if (const auto work = std::exchange(onPurchaseSuccess, {})) work();
  RemindBeforeEnd(kCoverage, "InsuranceHurryLPN");
}

// What is bought later, with all its extras, must not hide the loss of the credits insured.
void InsurancePolicyManager::OnPurchaseResponse(const PurchaseModel& model) {
  if (!featureEnabled || !Preferences::Has(kThreshold) || !FindDeal(model.id).IsNone()) return;
  const Decimal gained = Player::Instance().credits() - model.PrePurchaseUserInfo.total_credits;
  Preferences::Set(kThreshold, (StoredAmount(kThreshold) + gained).ToText());
}

void InsurancePolicyManager::OnSpinEnded() {
  if (!Preferences::Has(kThreshold)) return;
  if (TimeSince(kPurchasedAt) > kCoverage) return ResetFeature();
  // What is too little for another spin can't be lost, and is as good as lost.
  const Player& player = Player::Instance();
  const bool canGoOn = IsFeatureNext() || player.credits() >= player.GetMinimumBet();
  if (canGoOn && player.credits() > StoredAmount(kThreshold)) return;
  Preferences::Remove(kThreshold);
  Preferences::Remove(kPurchasedAt);
  StoreNow(kRedeemFrom);
  RemindBeforeEnd(TimeSpan::Days(daysToCollectPayout), "InsuranceCollectLPN");
}

// Its days count when it is offered: what an open window shows is paid.
bool InsurancePolicyManager::Redeem() {
  if (!featureEnabled || !Preferences::Has(kRedeemFrom) || !Preferences::Has(kRefund)) return false;
  Player::Instance().AddCredits(getPayoutAmount(), "Insurance_Payout");
  ResetFeature();
  Player::Instance().SaveState(true);
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  LocalNotificationsPlugin::KillNotification(NotificationType::INSURANCE_POLICY);
  return true;
}

void InsurancePolicyManager::ResetFeature() {
  for (const char* key : kPolicyKeys) Preferences::Remove(key);
  Preferences::Save();
}
