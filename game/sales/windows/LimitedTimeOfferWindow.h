#pragma once
// Sells a timed perk with one of three neighbouring packages, between which the player steps.
#include <array>
#include <string>
#include <vector>

#include "game/purchases/PurchaseModel.h"
#include "game/sales/windows/SaleWindow.h"

class LimitedTimeOfferWindow : public SaleWindow {
 public:
  static void Describe(ClassTable<LimitedTimeOfferWindow>& t);
  // With "{0}" for the price.
  static std::string GetDescriptionForLimitedTimeOffer(SaleType type);
  static std::string GetDescriptionForLeaguePowerPlay();
  static bool ShouldShowCountdown(SaleType type);

  Ref<Label> priceLabel, perkTitleLabel;
  std::vector<Ref<Object>> titleObject;  // each named after its perk
  Ref<Button> upButton, downButton;
  Ref<Object> mostPopularRoot;
  Vec3 countDown_main_pos, countDown_alt_pos;

  void SetCurrentSale(const SaleRef& sale) override;

 private:
  enum State { kLower, kMiddle, kUpper };

  void RegisterListeners() override;
  void Refresh() override;
  std::string Countdown(TimeSpan left) const override;
  void OnPurchaseSale() override;

  void ChoosePackagesAround(float price);
  void AdjustLTOSale(int step);
  bool CanStep(int step) const;
  void SwitchState(int newState);
  void SetCountdownPosition(SaleType type);

  std::array<PurchaseRef, 3> packages;  // the outer ones may be none
  int state = kMiddle;
  SaleRef selectedSale;  // a copy at the chosen price: this is what is bought
};
