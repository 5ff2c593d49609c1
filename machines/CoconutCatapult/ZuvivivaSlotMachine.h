#pragma once
// Coconut Catapult: five reels, of which three play. In free spins every three bonus symbols open
// one more, with more lines and strips of its own. A spin costs five bets throughout.
#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/SlotMachine.h"

class ZuvivivaSlotMachine : public SlotMachine, public OwnAnswers {
 public:
  static constexpr int kLastSet = 3;

  // The stage of the next draw: 0 in the main game, from 1 on in free spins. The last until the
  // first spin, so that whoever prepares for its lines prepares for all.
  int cannonSets = kLastSet;

  int numberOfLines() const override;
  int maxNumberOfLines() const { return static_cast<int>(lineStrings.size()); }
  std::span<const Line> PlayedLines() const override;
  int JackpotReels(const MachineFront&) const override { return 3; }  // of a paid spin
  int ShownLines(const MachineFront&) const override { return numberOfLines(); }

  void RetryFreespins() override;
  void AddMinigameScatter() override {}
  void AddFreespinScatter() override;

 protected:
  void PrepMachine() override;
  void TallyLines() override;
  void TallyFreespinFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;
};
