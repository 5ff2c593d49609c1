#pragma once
// A running status boost: its window, with what the lifted tier gives, and its button in the lobby.
#include "game/app/time/FrameSkipper.h"
#include "game/lobby/bars/TopMenu.h"
#include "game/purchases/PurchaseKinds.h"

class Label;

class VipStatusBoostWindow : public FrameSkipper {
 public:
  static void Describe(ClassTable<VipStatusBoostWindow>& t);

  // For a purchase that begins here, until the window closes.
  void SetPotentialClickPurchasePoint(TrackerPurchasePoints point) { purchasePoint = point; }
  void UpdateBonusLabels();
  virtual void UpdateTimeLabel();

  Ref<Label> timerLabel, purchaseBonusLabel, loginBonusLabel, vipPointsBonusLabel,
      cashBackBonusLabel;

  void OnEnabled() override;
  void OnDisabled() override { purchasePoint = TrackerPurchasePoints::VIP_Status_Boost; }
  void UpdateLogic() override;  // it closes with the boost

 private:
  void OnStoreButtonClicked();

  TrackerPurchasePoints purchasePoint = TrackerPurchasePoints::VIP_Status_Boost;
};

class VipStatusBoostLobbyButton : public UILobbyTopMenuButton {
 public:
  static void Describe(ClassTable<VipStatusBoostLobbyButton>& t);
  void UpdateLogic();

  Ref<Label> timerLabel;

  void OnCreated() override;
};
