#pragma once
// What else a purchase has brought, at the sides of its receipt: club points, VIP points, a share
// for the vault and a faster bonus wheel. Points run over from what was gained into their total.
#include "core/ClassTableFwd.h"
#include "game/app/time/FrameSkipper.h"
#include "game/purchases/PurchaseModel.h"

class Label;
class Particles;
class TickUpLabel;
class VIPBarDisplay;

class RecieptSectionClubs : public Component {
 public:
  static void Describe(ClassTable<RecieptSectionClubs>& t);
  void ShowReceipt(const PurchaseModel& purchase, const Decimal& prePurchaseClubPoints);
  Routine ShowDisplaysInOrder();

 private:
  Ref<Object> clubPointsGainedDisplay, clubPoints2x, clubPointCollectGlow;
  Ref<TickUpLabel> clubPointsGained, totalClubPoints;
  Ref<Particles> clubPointsParticleSystem;
  Decimal total_;
};

class RecieptSectionVIP : public Component {
 public:
  static void Describe(ClassTable<RecieptSectionVIP>& t);
  void PrepReceipt();  // the bar will run from where the player stands now
  void ShowReceipt(const PurchaseModel& purchase, int prePurchasePoints);
  Routine ShowDisplaysInOrder();
  void Disable();

  void OnCreated() override;

 private:
  void ShowNewVipLevelLabel();

  Ref<Object> vipPointsGainedDisplay, newVipLevelLabel;
  Ref<TickUpLabel> vipPointsGained, vipPointsTotal;
  Ref<VIPBarDisplay> vipBarDisplay;
};

class RecieptSectionVault : public Component {
 public:
  static void Describe(ClassTable<RecieptSectionVault>& t);
  void ShowReceipt(const Decimal& added);

 private:
  Ref<Label> vaultIncrease;
};

class RecieptSection3hrPwr : public FrameSkipper {
 public:
  static void Describe(ClassTable<RecieptSection3hrPwr>& t);
  void OnEnabled() override { UpdateLogic(); }
  void UpdateLogic() override;

 private:
  Ref<Label> timerLabel, powerLabel, captionLabel;
  Ref<Object> powerGroup;
};
