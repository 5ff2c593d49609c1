// On one core every machine plays 200,000 paid spins a second or more, and the longest search for a
// spin that keeps a new player going takes 30 ms at most.
#include <benchmark/benchmark.h>

#include "game/engine/machine/SlotMachine.h"
#include "tests/game/machines/MachineFolders.h"

namespace {

std::unique_ptr<SlotMachine> MachineOf(const std::string& folder, MachineHost* host = nullptr) {
  const SampleOrder order = SampleOrderFor(folder);
  auto machine = SlotMachine::CreateMachine(order.type, host);
  machine->SetFactoryMode(order.mode);
  return machine;
}

void PaidSpin(benchmark::State& state, const std::string& folder) {
  auto machine = MachineOf(folder);
  machine->sampling = true;
  for (auto _ : state) machine->SampleRound(1);
  state.SetItemsProcessed(state.iterations());
}

// A new player without credits at the lowest bet, and a win that no draw gives.
struct HopelessHost : MachineHost {
  OutcomeBias TakeBias() override { return {.isActive = true, .isInFTUX = true}; }
  Decimal getBet(int) const override { return 100000000; }
  Decimal credits() const override { return 0; }
  Decimal initialCredits() const override { return 1000; }
};

void RescueSpin(benchmark::State& state, const std::string& folder) {
  HopelessHost host;
  auto machine = MachineOf(folder, &host);
  for (auto _ : state) {
    machine->tokens.clear();
    machine->InsertToken(SpinType::NORMAL, 1, 1);
    machine->RunMachineReelsSpinning();
  }
}

const bool everyMachineIsTimed = [] {
  for (const std::string& folder : MachineLevels()) {
    benchmark::RegisterBenchmark(("PaidSpin/" + folder).c_str(), PaidSpin, folder);
    benchmark::RegisterBenchmark(("RescueSpin/" + folder).c_str(), RescueSpin, folder)
        ->Unit(benchmark::kMillisecond);
  }
  return true;
}();

}  // namespace
