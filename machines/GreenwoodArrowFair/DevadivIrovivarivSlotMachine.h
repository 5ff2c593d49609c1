#pragma once
// Greenwood Arrow Fair. Stacked scatters pay by their number. In free spins every "mg" that lands
// raises their multiplier for the rest of the set, and two bonus symbols add a spin.
#include <vector>

#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/SlotMachine.h"

class DevadivIrovivarivSlotMachine : public SlotMachine, public OwnAnswers {
 public:
  struct SymbolIndex {
    int Reel = 0, Row = 0;
  };

  Decimal freespinScatterMult = 1;

  bool ExistMultiplierupSymbol() const {
    return spinType == SpinType::FREESPIN && numMinigameSymbols > 0;
  }
  std::vector<SymbolIndex> GetMultiplierUpSymbols() const;  // reel by reel, from the top

  Decimal ShownMultiplier(const MachineFront&) const override { return freespinScatterMult; }
  void RetryFreespins() override;
  void AddFeature3() override;

 protected:
  void PrepMachine() override;
  void TallyScatter() override;
  void TallyMinigameFeature() override {}
  void SetNearHit() override;
  void ActuateResults() override;
};
