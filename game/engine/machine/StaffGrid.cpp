/*
 * Keeps a list of registered grids and, for a given machine, returns the common ones followed by
 * those whose read finds a matching class.
 */
#include "game/engine/machine/StaffGrid.h"

// The list is created on first use, so entries can be added during static initialization in
// whatever order that runs.
std::vector<StaffGrid>& StaffGrid::Added() {
  static std::vector<StaffGrid> added;
  return added;
}

std::vector<StaffGrid> StaffGrid::Of(const MachineFront& machine) {
  using M = MachineFront;
  std::vector<StaffGrid> grids = {
      Make("slotResults", &M::slotResults), Make("slotWinningSymbols", &M::slotWinningSymbols),
      Make("scatterWinningSymbols", &M::scatterWinningSymbols),
      Make("symbolsLocked", &M::symbolsLocked), Make("excitedSymbols", &M::excitedSymbols)};
  for (const StaffGrid& grid : Added()) {
    if (grid.read(machine)) grids.push_back(grid);
  }
  return grids;
}
