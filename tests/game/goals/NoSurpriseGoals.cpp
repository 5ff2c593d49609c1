// Twenty spins complete a daily goal, whose window would break into any test that plays on.
#include <gtest/gtest.h>

#include "game/goals/daily/DailyGoalsManager.h"

namespace {

struct NoSurpriseGoals : testing::Environment {
  void SetUp() override { DailyGoalsManager::opensWindows = false; }
};
const auto* const noSurpriseGoals = testing::AddGlobalTestEnvironment(new NoSurpriseGoals);

}  // namespace
