/*
 * Stores the symbol before the virtual Init runs, so that overrides can already use it.
 */
#include "game/reels/reel/SymbolDecoration.h"

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/reel/ReelSymbol.h"

void SymbolDecoration::Init(ReelSymbol* symbol) {
  reelSymbol = symbol;
  Init();
}

MachineFront* SymbolDecoration::machine() const { return &PlayedMachine(); }
