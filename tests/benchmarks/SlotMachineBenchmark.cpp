// One core plays a million paid spins a second, and the longest search for a spin that keeps a new
// player going is over before a frame is.
#include <benchmark/benchmark.h>

#include "game/engine/machine/SlotMachine.h"

namespace {

void PaidSpin(benchmark::State& state) {
  auto machine = SlotMachine::CreateMachine(MachineType::Stacked);
  machine->sampling = true;
  for (auto _ : state) machine->SampleRound(1);
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(PaidSpin);

// A new player without credits at the lowest bet, and a win that no draw gives.
struct HopelessHost : MachineHost {
  OutcomeBias TakeBias() override { return {.isActive = true, .isInFTUX = true}; }
  Decimal getBet(int) const override { return 100000000; }
  Decimal credits() const override { return 0; }
  Decimal initialCredits() const override { return 1000; }
};

void RescueSpin(benchmark::State& state) {
  HopelessHost host;
  auto machine = SlotMachine::CreateMachine(MachineType::Stacked, &host);
  for (auto _ : state) {
    machine->tokens.clear();
    machine->InsertToken(SpinType::NORMAL, 1, 1);
    machine->RunMachineReelsSpinning();
  }
}
BENCHMARK(RescueSpin)->Unit(benchmark::kMillisecond);

}  // namespace
