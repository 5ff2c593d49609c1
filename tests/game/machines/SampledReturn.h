#pragma once
// The main test of a machine: a short seeded run, as text. A wrong strip, pay or rule changes it.
//
//   EXPECT_EQ(SampledReturn(MachineType::Stacked), "return 0.9132, hits 0.3755, free spins 1107");
//
// Before a new figure goes in here, let ./sample show over 20 million spins that it is right.
#include <cstdio>
#include <string>

#include "game/engine/machine/MachineSampler.h"

inline std::string SampledReturn(MachineType type, std::int64_t spins = 100000) {
  const SampleStats stats = SampleMachine({.type = type, .spins = spins, .seed = 1}).stats;
  char text[100];
  std::snprintf(text, sizeof text, "return %.4f, hits %.4f, free spins %lld", stats.Return(),
                stats.HitRate(), static_cast<long long>(stats.fg.spins));
  return text;
}
