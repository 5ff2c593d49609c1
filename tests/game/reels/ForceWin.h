#pragma once
// Lets the next spins of the open machine pay what a test, a picture or a benchmark needs.
#include "game/engine/controller/SlotsEngine.h"

// From `low` to less than `high` prices of a spin; `next` says whether free spins follow. False
// when there is no such win.
inline bool ForceWin(const Decimal& low, const Decimal& high, SpinType next = SpinType::NONE) {
  SlotsEngine* engine = SlotsEngine::Instance();
  // Another machine like it plays until it happens; the reels then stop where that one did.
  auto trial = SlotMachine::CreateMachine(engine->machine()->type);
  trial->SetFactoryMode(engine->factoryMode());
  trial->reelsData = engine->machine()->reelsData;  // some are shuffled for each visit
  for (int i = 0; i < 2'000'000; ++i) {
    trial->tokens.clear();
    trial->InsertToken(SpinType::NORMAL, 1, 1);
    trial->RunMachineReelsSpinning();
    trial->RunMachineReelsStopped();
    trial->RunMachinePayout();
    Decimal ratio = trial->finalCreditPayout / trial->PlayPriceForBetLevel(1);
    if (ratio < low || ratio >= high || trial->NextToken() != next) continue;
    engine->debug.debugForceFixed = true;
    engine->debug.debugReelStops.assign(trial->stops.begin(),
                                        trial->stops.begin() + trial->numberOfReels);
    return true;
  }
  return false;
}
