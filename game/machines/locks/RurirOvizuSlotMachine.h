#pragma once
// Wilds land on the second and fourth reel alone. One on each locks them for a respin, in which the
// bonus symbols are top symbols; in free spins both reels full of them stay for three more.
#include "game/machines/locks/LockingSlotMachine.h"

class RurirOvizuSlotMachine : public LockingSlotMachine {
 public:
  static constexpr int kWildReels[] = {1, 3};
  static constexpr int kBothReelsWild = 6;
  static constexpr int kFreespinRespins = 3;

  int freespinRespins = 0;  // still to come with the wilds locked

  void AddMinigameScatter() override;

 protected:
  void PrepMachine() override;
  void SetNearHit() override;
  void ActuateResults() override;

  virtual int WildsForRespin() const { return 2; }
  virtual void HoldWilds() { LockSymbols(SYMBOL_WILD); }
};

// Its twin has wilds in tall stacks. Only two full reels respin, and each grows into one wild.
class DazirAdovedSlotMachine : public RurirOvizuSlotMachine {
 protected:
  void PrepMachine() override;
  int WildsForRespin() const override { return kBothReelsWild; }
  void HoldWilds() override;
};
