#pragma once
// The vault's one point of contact. It feeds the economy with every kIncreaseVaultPrize
// {"amount", "isSpin", "isAward"}, sells the vault, and reminds the player of it:
//
//   Decimal prize = TheVault().GetCurrentPrizeAmount();
#include <optional>
#include <string>

#include "game/app/bus/Notice.h"
#include "game/app/bus/Notification.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/purchases/SpecialPurchaseHandler.h"
#include "game/sales/vault/VaultEconomy.h"

class TheVaultController : public SelfGeneratingSingleton<TheVaultController> {
 public:
  static void Describe(ClassTable<TheVaultController>& t);

  VaultEconomy& VaultEcon();
  void CheckVaultToBeReset();  // not while it is being bought
  std::string GetLocalPricePoint();
  std::string GetLocalizedDaysRemaining();
  std::string GetTimerText();  // of the last day: "5:03:07"

  void Purchase();
  bool PurchaseInProgress() const;
  void EndPurchase() { isPurchasing_ = false; }

  void ScheduleReminderNotification();

  void OnCreated() override;
  void OnStart() override { VaultEcon(); }
  void OnAppPause(bool paused) override;
  void OnAppQuit() override { ScheduleReminderNotification(); }

 private:
  void IncreaseVaultPrize(const Notification& notice);
  void OnPurchaseCompleted(const Notification& notice);
  Routine ScheduleNewVaultNotifications();

  std::optional<VaultEconomy> economy_;
  bool isPurchasing_ = false;
  RoutineHandle scheduling_;
};

inline VaultEconomy& TheVault() { return TheVaultController::Instance()->VaultEcon(); }

class TheVaultPurchaseHandler : public SpecialPurchaseHandler {
 public:
  std::string PackageId() const override { return "slots_vault1"; }
  bool CanHandlePurchase(const std::string& id) const override { return VaultPackage::Find(id); }
  void HandlePurchase(PurchaseModel& purchased) override;
  void HandlePurchaseFailed() override { TheVaultController::Instance()->EndPurchase(); }
};

inline constexpr Notice<> kUpdateVaultWindow{"UpdateVaultWindow"};
