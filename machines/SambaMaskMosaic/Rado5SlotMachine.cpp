/*
 * Pays for clusters of equal symbols that touch by their sides, in place of lines. FindClusters
 * walks a grid and hands each paying cluster to its caller: the tally of the spin, the guess at
 * what a spin may still bring, or the sum for an opponent's grid. Only TallyClusters writes the
 * winning cells and credits of the spin.
 */
#include "machines/SambaMaskMosaic/Rado5SlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(Rado5, Rado5SlotMachine)

void Rado5SlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  megaRoller = data().Weights("megaRoller");
  // Clusters share the slots of the lines, so the paying ones in a grid may not outnumber the
  // lines.
  clusterWinningSymbols.resize(lineStrings.size());
}

void Rado5SlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  usingMegaReels = megaRoller.roll() == 1 || host().Debug().debugForceFreespin;
  currentReelData = usingMegaReels ? 1 : 0;
}

void Rado5SlotMachine::Spread(const SymbolGrid& grid, Symbol symbol, int reel, int row,
                              CellSet& cluster) const {
  if (reel < 0 || reel >= numberOfReels || row < 0 || row >= numberOfRows) return;
  if (grid[reel][row] != symbol || cluster.Has(reel, row)) return;
  // The cell is added before its neighbours are visited; otherwise two equal cells would call each
  // other without end.
  cluster.Add(reel, row);
  Spread(grid, symbol, reel - 1, row, cluster);
  Spread(grid, symbol, reel + 1, row, cluster);
  Spread(grid, symbol, reel, row - 1, cluster);
  Spread(grid, symbol, reel, row + 1, cluster);
}

template <class Found>
void Rado5SlotMachine::FindClusters(const SymbolGrid& grid, Found found) const {
  CellSet used;
  for (int row = 0; row < numberOfRows; ++row) {
    for (int reel = 0; reel < numberOfReels; ++reel) {
      if (used.Has(reel, row)) continue;
      CellSet cluster;
      Spread(grid, grid[reel][row], reel, row, cluster);
      // Cells of a cluster without pay are marked too, so no cluster is walked or paid twice.
      used |= cluster;
      if (const int pay = payoutData.Pay(grid[reel][row], cluster.Count())) found(cluster, pay);
    }
  }
}

void Rado5SlotMachine::TallyClusters() {
  std::ranges::fill(lineCreditValues, Decimal());
  std::ranges::fill(clusterWinningSymbols, CellSet());
  int slot = 0;
  FindClusters(slotResults, [&](CellSet cluster, int pay) {
    lineCreditValues[slot] = spinBetLevel * pay;
    clusterWinningSymbols[slot++] = cluster;
    slotWinningSymbols |= cluster;
  });
}

// The reels that still spin are imagined full of the best symbol of the last one that stands.
Decimal Rado5SlotMachine::PotentialLinePayout(int beforeReel) {
  // Before the first reel stands there is nothing to guess from.
  if (beforeReel < 1) return 0;
  const int last = beforeReel - 1;
  Symbol filler;
  for (int row = 0; row < numberOfRows; ++row) {
    if (IsLineSymbol(slotResults[last][row])) filler = std::max(filler, slotResults[last][row]);
  }
  SymbolGrid grid = slotResults;
  CellSet imagined;
  for (int reel = beforeReel; reel < numberOfReels; ++reel) {
    grid[reel].fill(filler);
    imagined.AddReel(reel, numberOfRows);
  }
  int pays = 0;
  potentialWinningSymbols[last].Clear();
  FindClusters(grid, [&](CellSet cluster, int pay) {
    // The pay was found with the imagined cells included. They are now taken out, and the cluster
    // counts only if enough real cells are left to make one by themselves.
    cluster -= imagined;
    if (cluster.Count() < kSmallestCluster) return;
    pays += pay;
    potentialWinningSymbols[last] |= cluster;
  });
  return spinBetLevel * pays;
}

int Rado5SlotMachine::OpponentLinePays(SymbolGrid grid) {
  // The sum is in pays, not credits: no bet is applied, and the spin's own results stay untouched.
  int pays = 0;
  FindClusters(grid, [&](CellSet, int pay) { pays += pay; });
  return pays;
}

void Rado5SlotMachine::LogSample() {
  SlotMachine::LogSample();
  sample.Count(usingMegaReels ? "mega reels" : "main reels", finalCreditPayout);
  // Wins are counted a second time under a name for hits, which leaves out the spins that paid
  // nothing.
  if (finalCreditPayout.Sign() <= 0) return;
  sample.Count(usingMegaReels ? "mega reels, hits" : "main reels, hits", finalCreditPayout);
}
