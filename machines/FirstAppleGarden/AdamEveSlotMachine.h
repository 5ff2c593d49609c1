#pragma once
// First Apple Garden. Two wilds that look for each other. Any wild in view earns a respin, in which
// those from the second reel on walk a step: Adam to the right, Eve to the left. When a respin
// shows them in one row with at most a cell between them, or past each other, they meet: 15 free
// spins, through which wilds walk too.
//
// Three sets of strips: paid spins, where Eve comes on the fourth reel; respins, with Adam alone;
// free spins, with most of both.
#include <vector>

#include "game/engine/machine/SlotMachine.h"

class AdamEveSlotMachine : public SlotMachine {
 public:
  static constexpr Symbol SYMBOL_WILD_ADAM{"wi"}, SYMBOL_WILD_EVE{"wo"};

  CellSet adamsWalking, evesWalking;  // where they stood when the reels last stopped
  int adamEveMergeRow = 0, adamMergeReel = 0, eveMergeReel = 0;

  // The reel that the walker of this cell steps to; past the last, Adam has left.
  int NextReel(int reel, int row) const;
  bool IsMeeting(int reel, int row) const;

  void AddFreespinScatter() override;

 private:
  void OneTimeSpinPrep() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyFreespinFeature() override;
  void ActuateResults() override;
};
