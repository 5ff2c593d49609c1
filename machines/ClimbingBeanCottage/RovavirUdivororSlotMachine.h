#pragma once
// Climbing Bean Cottage. Scatters grow in three phases, which last from spin to spin: they pay half
// a bet, then they also stay where they land, then they are wild as well. Two symbols of the first
// reel raise the phase and end it. Nothing of it outlasts the visit, unless a spin was cut off.
#include "game/engine/machine/CarriesOver.h"
#include "game/machines/locks/LockingSlotMachine.h"

class RovavirUdivororSlotMachine : public LockingSlotMachine, public CarriesOver {
 public:
  static constexpr Symbol SYMBOL_SCATTER_PHASEUP{"s2"};
  static constexpr Symbol SYMBOL_SCATTER_PHASEDOWN{"s3"};
  static constexpr int kStickyPhase = 2, kWildPhase = 3;

  static bool IsPhaseSymbol(Symbol symbol) {
    return symbol == SYMBOL_SCATTER_PHASEUP || symbol == SYMBOL_SCATTER_PHASEDOWN;
  }

  int phase() const { return phase_; }
  bool phasedUp = false, phasedDown = false;  // by the spin that has stopped

  Symbol GetSymbol(int reel, int row) const override;
  void SetSymbol(int reel, int row, Symbol symbol) override;
  void CarryOver(Luggage& each) override;

 protected:
  void PrepMachine() override;
  void TallyFreespinFeature() override;
  void AddNearMisses() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void AddJackpotSymbols(int count, bool onLine) override;

 private:
  void SetPhase(int phase);
  void StepPhase();

  int phase_ = 0;
  bool wasMaxPhase = false;  // this spin ended the wild phase, and was still paid by it
};
