#include "game/engine/machine/MachineSampler.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <thread>
#include <vector>

#include "core/Random.h"
#include "game/engine/machine/SlotMachine.h"

namespace {

using Clock = std::chrono::steady_clock;

// The spins are dealt in parts, each with a machine and dice of its own. Few enough that machines
// with a long memory show what it is worth, enough to keep all cores busy to the end.
constexpr std::int64_t kMostParts = 32;
constexpr std::int64_t kSmallestPart = 20000;

constexpr std::int64_t kSpinsPerReport = 4096;

}  // namespace

SampleResult SampleMachine(const SampleOrder& order,
                           const std::function<void(std::int64_t)>& progress) {
  const Clock::time_point start = Clock::now();
  const std::int64_t parts = std::clamp<std::int64_t>(order.spins / kSmallestPart, 1, kMostParts);
  std::vector<SampleStats> results(static_cast<std::size_t>(parts));
  std::atomic<std::int64_t> nextPart = 0;
  std::atomic<std::int64_t> played = 0;
  std::atomic<std::int64_t> partsDone = 0;

  auto work = [&] {
    for (std::int64_t part; (part = nextPart++) < parts;) {
      Random::Rules().Seed(order.seed * 1000003 + static_cast<std::uint64_t>(part));
      auto machine = SlotMachine::CreateMachine(order.type);
      machine->SetFactoryMode(order.mode);
      machine->sampling = true;
      const std::int64_t first = order.spins * part / parts;
      const std::int64_t end = order.spins * (part + 1) / parts;
      for (std::int64_t spin = first; spin < end; ++spin) {
        machine->SampleRound(order.bet);
        if ((spin - first + 1) % kSpinsPerReport == 0) played += kSpinsPerReport;
      }
      results[static_cast<std::size_t>(part)] = std::move(machine->sample);
      ++partsDone;
    }
  };
  {
    const auto cores = static_cast<std::int64_t>(std::max(std::thread::hardware_concurrency(), 1u));
    std::vector<std::jthread> threads;
    for (std::int64_t i = 0; i < std::min(cores, parts); ++i) threads.emplace_back(work);
    while (progress && partsDone < parts) {
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
      progress(played);
    }
  }

  SampleResult result;
  for (const SampleStats& stats : results) result.stats.Add(stats);
  result.seconds = std::chrono::duration<double>(Clock::now() - start).count();
  return result;
}
