#pragma once
// Insurance: a credit pack for those who haven't bought for a while, offered on entering a machine.
// If the balance falls back to where it was within a day, the pack is paid once more, to be claimed
// in the lobby within a week. The policy is all in the preferences. Lives on the persistent root.
#include <functional>
#include <string>

#include "core/DateTime.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseModel.h"

class InsurancePolicyManager : public SceneSingleton<InsurancePolicyManager> {
 public:
  static void Describe(ClassTable<InsurancePolicyManager>& t);

  bool Enabled() const { return featureEnabled; }
  static bool HasKeys();  // a policy runs, or a payout waits
  static Decimal getPayoutAmount();
  static DateTime expirationDate();  // UTC; now without a policy

  // --- the offer
  bool ShouldShowSellPopup() const;
  void DetermineUserCreditSceme();
  JsonDictionary FindDeal(const std::string& id) const;  // none for any other package
  static Decimal CreditsOf(const JsonDictionary& deal) { return deal.getDecimal("credits") / 2; }
  Decimal PayoutFor(const Decimal& credits) const {
    return credits * percentagePayoutOfExtraChips / 100;
  }
  void OnPurchase();
  JsonDictionary currentDeal;
  std::function<void()> onPurchaseSuccess;  // once

  // --- the policy
  void HandlePostInsurancePurchase(const PurchaseModel& model);  // its credits are in the balance
  void OnPurchaseResponse(const PurchaseModel& model);           // of any purchase
  bool Redeem();
  static void ResetFeature();

  void CheckGameplayScenePopups();
  void CheckMainMenuPopups();
  void InitSceneSingleton() override;

 private:
  void OnDataReady();
  void TryLoadKnobs();
  void OnSpinEnded();
  void ShowAvailableInsurancePopup();
  Routine GreetInScene();

  bool hasInit = false, featureEnabled = false;
  int daysAfterInstallOne = 11, daysAfterInstallTwo = 16, daysAfterInstallThree = 30;
  int daysSinceLastPurchase = 11, daysToNewOffer = 2, daysToCollectPayout = 7;
  int percentagePayoutOfExtraChips = 100;
  PackageList transformedNonSpenderCreditPacks, transformedSpenderCreditPacks;
  RoutineHandle greeting_;
};
