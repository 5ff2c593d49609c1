#pragma once
// Meets a player who leaves a machine after losing much, and offers the lost coins for the price of
// a smaller package. One who usually spends more is also offered a package of that size.
//
//   if (RecoupYourLossesPopup::Offer([] { OpenTheMap(); })) return;   // it leaves in its own time
#include <functional>

#include "core/ClassTableFwd.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseModel.h"
#include "runtime/scene/Component.h"

class ApplyGameColorTheme;
class Label;
struct Notification;

class RecoupYourLossesPopup : public Component {
 public:
  static void Describe(ClassTable<RecoupYourLossesPopup>& t);
  static constexpr float COMPARE_PRIZE_BASE = 1.99f, COMPARE_PRIZE_BASE_HIGH = 199.99f;

  static bool ShouldShow();
  // True when it comes. Declined, it runs `onClose`, or without one posts kLeaveGameScene.
  static bool Offer(std::function<void()> onClose = {});

  // Of the last offer, for the purchase's report.
  static inline Decimal bonusPurchaseCredits;
  static inline bool purchasingBonus = false;

  Ref<Label> lossesLabel, descriptionLabel, buyCoinsLabel, buyAmountLabel, buyBonusCoinsLabel,
      buyBonusAmountLabel;
  Ref<Object> buyButton, buyBonusButton;
  Ref<ApplyGameColorTheme> buyButtonColor;

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void SetLabels();
  void SetPrice();
  std::size_t ChoosePackage() const;
  PurchaseRef ChooseBonus(float packagePrice) const;

  void BuyLosses();
  void BuyBonus();
  void Buy(const JsonDictionary& package, bool withBonus);
  void OnPurchaseCompleted(const Notification& notice);
  void Hide() { SetActive(false); }
  void ClosePopup();

  Decimal totalMachineLosses;
  PackageList recoupEconomyPackages;
  std::size_t purchasePackageIndex = 0;
  PurchaseRef bonusPurchase;
  std::function<void()> OnCloseAction;
};
