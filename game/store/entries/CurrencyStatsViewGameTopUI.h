#pragma once
// What unrolls below a machine's balance: a warning below ten spins, one package for one tap below
// four (if the player has bought before), or word of a running VIP boost; each leads to the store.
#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "game/app/time/FrameSkipper.h"
#include "game/purchases/PurchaseModel.h"

class Label;

NAMED_ENUM(TopUIMode, Adventure_Mode, Normal_Mode)

class CurrencyStatsViewGameTopUI : public FrameSkipper {
 public:
  static void Describe(ClassTable<CurrencyStatsViewGameTopUI>& t);
  TopUIMode mode = TopUIMode::Normal_Mode;
  Ref<Object> topUpUI, quickBuyPrompt, statusBoostUI, storeButton;

  bool IsAdventure() const;
  bool CheckLowCredits() const;
  bool ShouldShowQuickBuy() const;
  void UpdateTopUpUI();
  void ToggleStatusBoostUI(bool show);
  void TrackPurchasePoint();

  void OnCreated() override;
  void UpdateLogic() override;

 private:
  void ToggleStoreButton() { storeButton->SetActive(statusBoostUI->IsOn() || topUpUI->IsOn()); }
  void OnSpinEnded();
  void OnStoreClose();
  void UpdatePlayerStats();
  void OnSpinStarted();

  bool isSpecialSpin_ = false;
};

// Offers the package that the player bought last, or the next cheaper one.
class QuickBuyPrompt : public Component {
 public:
  static void Describe(ClassTable<QuickBuyPrompt>& t);
  Ref<Label> creditLabel, priceLabel;

  void OnPurchaseButtonClicked();
  void OnCreated() override;
  void OnEnabled() override;

 private:
  PurchaseRef purchasePackage;
};
