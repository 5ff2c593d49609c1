#pragma once
// Llama Sun Steps. The pyramid without a chest: it draws one package of free spins and multiplier,
// and can be filled again in its free spins.
#include <vector>

#include "machines/JadeStepPyramid/PyramidSlotMachine.h"

class Pyramid2SlotMachine : public PyramidSlotMachine {
 public:
  struct Package {
    int spins = 0, multiplier = 1;
  };
  std::vector<Package> packages;
  int packageSelected = 0;

  Decimal ShownMultiplier(const MachineFront&) const override { return creditWinningsMult; }
  void freegameSelectPackage(int packagenumber);  // never the last

 protected:
  void InitPick() override;
  void ActuatePyramidResults() override;
};
