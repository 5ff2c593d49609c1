#pragma once
// Samba Mask Mosaic. Five by five cells that pay by clusters: equal symbols that touch at their
// sides. Now and then a draw takes the Mega Reels, strips with nothing but stacks of high symbols.
#include "game/engine/machine/OwnOpponents.h"
#include "game/engine/machine/SlotMachine.h"

class Rado5SlotMachine : public SlotMachine, public ScoresOpponents {
 public:
  static constexpr int kSmallestCluster = 6;

  bool usingMegaReels = false;
  std::vector<CellSet> clusterWinningSymbols;  // in the order of lineCreditValues
  // By the reel that stopped last: the clusters that have formed so far.
  PerReel<CellSet> potentialWinningSymbols{};

  void AddMinigameScatter() override {}
  void AddFreespinScatter() override {}
  int OpponentLinePays(SymbolGrid grid) override;

 private:
  void InitMachineData() override;
  void PrepMachine() override;
  void TallyLines() override { TallyClusters(); }
  void TallyClusters();
  Decimal PotentialLinePayout(int beforeReel) override;
  void LogSample() override;

  // Tells `found` the cells and the pay of each paying cluster, row by row from the top left.
  template <class Found>
  void FindClusters(const SymbolGrid& grid, Found found) const;
  void Spread(const SymbolGrid& grid, Symbol symbol, int reel, int row, CellSet& cluster) const;

  RandomSet megaRoller;
};
