#pragma once
// Plays machines without a screen on all cores, to measure what it returns. The same seed gives
// the same spins on any number of cores.
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/Decimal.h"
#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineTypeFwd.h"
#include "game/engine/machine/SampleStats.h"

struct SampleOrder {
  MachineType type{};
  FactoryMode mode{};            // counts for one type of machine alone
  std::int64_t spins = 1000000;  // paid ones; free spins and respins come on top
  std::uint64_t seed = 1;
  Decimal bet = 1;  // a line
  int choice = -1;  // of the machine's choices, which else are taken in turn
};

// All in one go, which keeps every core busy to the end. `progress` is called now and then on the
// caller's thread, with the spins played so far.
std::vector<SampleStats> SampleMachines(std::span<const SampleOrder> orders,
                                        const std::function<void(std::int64_t)>& progress = {});
inline SampleStats SampleMachine(const SampleOrder& order) {
  return SampleMachines({&order, 1}).front();
}

// A machine's folder keeps what this many spins with the first seed return: a wrong strip, pay or
// rule would change it. `./sample MACHINE --returns` writes it anew.
inline constexpr std::int64_t kSpinsOfReturns = 100000;
std::string ReturnsOf(const SampleStats& stats);
std::string ReturnsFile(std::string_view level);
