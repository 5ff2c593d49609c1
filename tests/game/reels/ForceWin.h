#pragma once
// Lets the next spins of the open machine pay what a test, a picture or a benchmark needs.
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/SlotMachine.h"

// From `low` to less than `high` prices of a spin; `next` says whether free spins follow. False
// when there is no such win.
inline bool ForceWin(const Decimal& low, const Decimal& high, SpinType next = SpinType::NONE) {
  SlotsEngine* engine = SlotsEngine::Instance();
  struct Host : MachineHost {
    DebugSwitches switches;
    const DebugSwitches& Debug() const override { return switches; }
  };
  Host free, forced;
  forced.switches.debugForceFixed = true;
  auto make = [&](Host& host) {
    auto machine = SlotMachine::CreateMachine(engine->machine()->type, &host);
    machine->SetFactoryMode(engine->factoryMode());
    machine->reelsData = engine->machine()->reelsData;  // some are shuffled for each visit
    return machine;
  };
  auto pays = [&](SlotMachine& machine) {
    machine.tokens.clear();
    machine.InsertToken(SpinType::NORMAL, 1, 1);
    machine.RunMachineReelsSpinning();
    machine.RunMachineReelsStopped();
    machine.RunMachinePayout();
    Decimal ratio = machine.finalCreditPayout / machine.PlayPriceForBetLevel(1);
    return ratio >= low && ratio < high && machine.NextToken() == next;
  };
  // Another machine like it plays until it happens; the reels then stop where that one did. What it
  // had locked or gathered by then may have helped, so those stops must do it on a new one, too.
  auto trial = make(free);
  for (int i = 0; i < 2'000'000; ++i) {
    if (!pays(*trial)) continue;
    auto& stops = forced.switches.debugReelStops;
    stops.assign(trial->stops.begin(), trial->stops.begin() + trial->numberOfReels);
    if (!pays(*make(forced))) continue;
    engine->debug.debugForceFixed = true;
    engine->debug.debugReelStops = stops;
    return true;
  }
  return false;
}
