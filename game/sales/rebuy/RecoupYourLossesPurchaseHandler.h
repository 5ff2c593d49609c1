#pragma once
// Pays what the offer to recoup losses has promised, whatever its package is worth. The promise
// travels in the purchase's record; the preferences hold the last one for a record that was lost.
#include "game/purchases/SpecialPurchaseHandler.h"

class RecoupYourLossesPurchaseHandler : public SpecialPurchaseHandler {
 public:
  static constexpr const char* PREF_CREDITS = "rcp_crdts";
  static constexpr const char* PREF_BONUS = "rcp_bns";
  static constexpr const char* PREF_BONUS_CREDITS = "rcp_bns_crdts";

  static Decimal Losses();  // in this machine, since it was entered or they were last recouped
  static bool IsRecoupPackage(const std::string& id);

  static void SaveOffer(const Decimal& credits, const Decimal& bonus);
  static void SavePurchasingBonus(bool purchasingBonus);
  static Decimal SavedCredits();
  static Decimal SavedBonus();
  static bool SavedPurchasingBonus();

  std::string PackageId() const override { return "slots_recoup1"; }
  bool CanHandlePurchase(const std::string& id) const override { return IsRecoupPackage(id); }
  void HandlePurchase(PurchaseModel& purchased) override;
};
