#pragma once
// The bases of the windows that SaleWindowManager shows (assets/templates/sales/windows). Each
// fills the labels that its template has, and buys the sale that it shows.
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "game/perks/Sale.h"
#include "runtime/scene/Component.h"

class Button;
class Label;

class SaleWindowParent : public Component {
 public:
  static void Describe(ClassTable<SaleWindowParent>& t);

  void CheckIn();
  void Show();  // which makes its sale a seen one
  void Hide() { SetActive(false); }
  virtual void SetCurrentSale(const SaleRef& sale);

  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;

 protected:
  virtual void RegisterListeners() {}  // once
  virtual void Refresh() {}            // these two only with a sale
  virtual void RefreshTimer() {}

  void BuyWith(Button* button);
  virtual void OnPurchaseSale();
  // Closes it when the time is up, and lets the next sale come.
  bool CloseIfExpired();
  static void Write(Label* label, const std::string& text);
  static void Switch(Object* object, bool on);
  static std::string LocalPriceOf(const Sale& sale);

  SaleRef currentSale;

 private:
  static constexpr int framesToSkip = 30;
  void ShowAnew();

  bool registered = false;
  int currentFrame = 0;
};

// A package with its price and a countdown.
class SaleWindow : public SaleWindowParent {
 public:
  static void Describe(ClassTable<SaleWindow>& t);
  void Reset();  // to the sale that is current now

  Ref<Label> limitedTimeOfferLabel, countDownLabel, saleDescriptionLabel, creditsQuantityLabel;
  Ref<Label> firstPurchaseLabel;  // only while the package is worth three
  Ref<Button> purchaseButtonOne;
  std::string concatToLTOLabel;
  bool showsHours = false;  // for sales that last longer than one

 protected:
  void RegisterListeners() override { BuyWith(purchaseButtonOne); }
  void Refresh() override;
  void RefreshTimer() override;
  virtual std::string Countdown(TimeSpan left) const;
};
