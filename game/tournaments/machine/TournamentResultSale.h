#pragma once
// Consoles a player whose place paid nothing: a credit pack with 30 % more, at one of three prices.
// After buying it he meets an easier field next time (BYOCTournamentManager).
#include <array>

#include "game/purchases/PurchaseModel.h"
#include "game/tournaments/rules/BYOCTournament.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
struct Notification;

class TournamentResultSale : public Component {
 public:
  static void Describe(ClassTable<TournamentResultSale>& t);

  Ref<Label> creditsAmountLabel, pricePackageLabel, placeLabel, tournamentPayoutLabel,
      topDetailLabel;
  Ref<Button> upButton, downButton;

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void AdjustLTOSale(int step) { SwitchState(state_ + step); }
  void SwitchState(int state);
  bool HasPackage(int state) const { return state >= 0 && state <= 2 && packages_[state]; }
  void UpdatePackage(const PurchaseModel& package);
  void OnPurchaseSale();
  void OnPurchaseCompleted(const Notification& notice);
  void CloseWindow();

  TournamentRef tourney_;
  std::array<PurchaseRef, 3> packages_;  // cheaper, base, dearer
  int state_ = 1;
  bool isPurchasing = false;
};
