#include "game/engine/machine/MachineSampler.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <thread>
#include <vector>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/SamplersChoice.h"
#include "game/engine/machine/SlotMachine.h"
#include "runtime/Resources.h"

namespace {

// The spins are dealt in parts, each with a machine and dice of its own. Few enough that machines
// with a long memory show what it is worth, enough to keep all cores busy to the end.
constexpr std::int64_t kMostParts = 32;
constexpr std::int64_t kSmallestPart = 20000;

constexpr std::int64_t kSpinsPerReport = 4096;

struct Part {
  const SampleOrder& order;
  std::int64_t number, first, end;  // which of the order's parts, and its spins
  SampleStats stats;
};

std::vector<Part> DealParts(std::span<const SampleOrder> orders) {
  std::vector<Part> parts;
  for (const SampleOrder& order : orders) {
    const std::int64_t count = std::clamp<std::int64_t>(order.spins / kSmallestPart, 1, kMostParts);
    for (std::int64_t i = 0; i < count; ++i) {
      parts.push_back({order, i, order.spins * i / count, order.spins * (i + 1) / count, {}});
    }
  }
  return parts;
}

void Play(Part& part, std::atomic<std::int64_t>& played) {
  const SampleOrder& order = part.order;
  Random::Rules().Seed(order.seed * 1000003 + static_cast<std::uint64_t>(part.number));
  auto machine = SlotMachine::CreateMachine(order.type);
  machine->SetFactoryMode(order.mode);
  machine->sampling = true;
  SamplersChoice::kept = order.choice;
  SamplersChoice::turn = 0;
  for (std::int64_t spin = part.first; spin < part.end; ++spin) {
    machine->SampleRound(order.bet);
    if ((spin - part.first + 1) % kSpinsPerReport == 0) played += kSpinsPerReport;
  }
  part.stats = std::move(machine->sample);
}

}  // namespace

std::vector<SampleStats> SampleMachines(std::span<const SampleOrder> orders,
                                        const std::function<void(std::int64_t)>& progress) {
  std::vector<Part> parts = DealParts(orders);
  std::atomic<std::size_t> nextPart = 0, partsDone = 0;
  std::atomic<std::int64_t> played = 0;
  auto work = [&] {
    for (std::size_t part; (part = nextPart++) < parts.size(); ++partsDone) {
      Play(parts[part], played);
    }
  };
  {
    const std::size_t cores = std::max(std::thread::hardware_concurrency(), 1u);
    std::vector<std::jthread> threads;
    for (std::size_t i = 0; i < std::min(cores, parts.size()); ++i) threads.emplace_back(work);
    while (progress && partsDone < parts.size()) {
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
      progress(played);
    }
  }
  std::vector<SampleStats> results(orders.size());
  for (const Part& part : parts) results[&part.order - orders.data()].Add(part.stats);
  return results;
}

std::string ReturnsOf(const SampleStats& stats) {
  char text[100];
  std::snprintf(text, sizeof text, "return %.4f, hits %.4f, free spins %lld", stats.Return(),
                stats.HitRate(), static_cast<long long>(stats.fg.spins));
  return text;
}

std::string ReturnsFile(std::string_view level) {
  return Str(Resources::Root(), "/../", MachineFolder(level), "/returns.txt");
}
