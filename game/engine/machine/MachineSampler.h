#pragma once
// Plays a machine without a screen on all cores, to measure what it returns. The same seed gives
// the same spins on any number of cores.
#include <cstdint>
#include <functional>

#include "core/Decimal.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SampleStats.h"

struct SampleOrder {
  MachineType type = MachineType::None;
  FactoryMode mode{};  // counts for one type of machine alone
  std::int64_t spins = 1000000;  // paid ones; free spins and respins come on top
  std::uint64_t seed = 1;
  Decimal bet = 1;  // a line
};

struct SampleResult {
  SampleStats stats;
  double seconds = 0;
};

// `progress` is called now and then on the caller's thread, with the spins played so far.
SampleResult SampleMachine(const SampleOrder& order,
                           const std::function<void(std::int64_t)>& progress = {});
