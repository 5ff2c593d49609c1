#pragma once
// Mystery Parcel Depot. All boxes that land flip to one line symbol, which then pays wherever it
// lies, beside its lines. In free spins a box keeps its cell and flips again in every spin.
#include "game/machines/locks/LockingSlotMachine.h"

class DorerodaruSlotMachine : public LockingSlotMachine {
 public:
  static constexpr int kMostCounted = 11;

  PayTable featurePayoutData;    // in bets, by the cells that show the symbol
  Symbol selectedFeatureSymbol;  // none without a box
  CellSet flippingSymbols;
  int numFeatureSymbols = 0;

  void AddMinigameScatter() override;

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  void TallyMinigameFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;

 private:
  void Flip();
};
