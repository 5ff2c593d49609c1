#include "game/engine/controller/SpinLuck.h"

#include <array>
#include <bit>
#include <cstdio>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/SlotMachine.h"
#include "runtime/Preferences.h"

namespace {

std::string SteeringKey(const std::string& spin) { return spin + "_steering"; }
std::string TriesKey(const std::string& spin) { return spin + "_tries"; }
std::string PastKey(const std::string& spin) { return spin + "_past"; }
std::string StoppedKey(const std::string& spin) { return spin + "_stopped"; }
std::string ReelsKey(const std::string& spin) { return spin + "_reelsLuck"; }
std::string ResultsKey(const std::string& spin) { return spin + "_resultsLuck"; }

// Brings back what was kept, or keeps what comes.
void KeepDice(const std::string& key) {
  using Numbers = std::array<unsigned long long, 2>;  // where the stream of a Random stands
  Numbers kept{};
  std::sscanf(Preferences::GetText(key).c_str(), "%llu %llu", &kept[0], &kept[1]);
  if (kept[0] != 0 && kept[1] != 0) {
    Random::Rules() = std::bit_cast<Random>(kept);
    return;
  }
  const auto numbers = std::bit_cast<Numbers>(Random::Rules());
  Preferences::Set(key, Str(numbers[0], " ", numbers[1]));
}

void KeepPast(const std::string& key, SlotMachine& machine) {
  auto* past = dynamic_cast<CarriesOver*>(&machine);
  if (!past) return;
  Luggage luggage;
  past->CarryOver(luggage);
  Preferences::Set(key, luggage.Packed());
}

void BringBackPast(const std::string& key, SlotMachine& machine) {
  const std::string packed = Preferences::GetText(key);
  auto* past = dynamic_cast<CarriesOver*>(&machine);
  if (!past || packed.empty()) return;
  Luggage luggage(packed);
  past->CarryOver(luggage);
}

}  // namespace

void SpinLuck::DrawReels(const std::string& spin, SlotMachine& machine) {
  constexpr int kMostTries = 4;
  if (Preferences::GetInt(TriesKey(spin)) >= kMostTries) Forget(spin);
  Preferences::Set(TriesKey(spin), Preferences::GetInt(TriesKey(spin)) + 1);

  int draws = 0, givesFeature = 0, isNearMiss = 0;
  const std::string steered = Preferences::GetText(SteeringKey(spin));
  if (std::sscanf(steered.c_str(), "%5d %1d %1d", &draws, &givesFeature, &isNearMiss) == 3)
    machine.steerAs = {draws, givesFeature != 0, isNearMiss != 0};
  KeepPast(PastKey(spin), machine);
  KeepDice(ReelsKey(spin));
  machine.RunMachineReelsSpinning();
  const Steering& now = machine.steering;
  Preferences::Set(SteeringKey(spin),
                   Str(now.draws, " ", int{now.givesFeature}, " ", int{now.isNearMiss}));
}

void SpinLuck::DrawResults(const std::string& spin, SlotMachine& machine) {
  BringBackPast(StoppedKey(spin), machine);  // the player's pace may be another now
  KeepPast(StoppedKey(spin), machine);
  KeepDice(ResultsKey(spin));
  machine.RunMachineReelsStopped();
}

bool SpinLuck::IsKept(const std::string& spin) { return Preferences::Has(ReelsKey(spin)); }

void SpinLuck::Forget(const std::string& spin) {
  for (const auto& key : {TriesKey(spin), SteeringKey(spin), PastKey(spin), ReelsKey(spin),
                          StoppedKey(spin), ResultsKey(spin)}) {
    Preferences::Remove(key);
  }
}

void SpinLuck::Outlive(const std::string& spin) { Preferences::Remove(TriesKey(spin)); }

void SpinLuck::BringBackItsPast(const std::string& spin, SlotMachine& machine) {
  BringBackPast(PastKey(spin), machine);
}
