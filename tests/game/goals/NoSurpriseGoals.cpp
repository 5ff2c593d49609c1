// Twenty spins complete a daily goal, fifty a cycle of the house prize, and a lucky one brings the
// Larkholm challenge. Their windows would break into any test that plays on.
#include "tests/game/goals/NoSurpriseGoals.h"

#include <gtest/gtest.h>

#include "game/engine/controller/SpinSlots.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/goals/larkholm/LarkholmChallengeController.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"

void CountForHousePrize(bool count) {
  SpinSlots::FeedHousePrize.Restore();
  FreeSpinResultSlots::FeedHousePrize.Restore();
  if (count) return;
  SpinSlots::FeedHousePrize.Replace([](const SettledSpin&) {});
  FreeSpinResultSlots::FeedHousePrize.Replace([](const Decimal&) {});
}

void OfferLarkholm(bool offer) { LarkholmChallengeController::offersUnasked = offer; }

namespace {

struct NoSurpriseGoals : testing::Environment {
  void SetUp() override {
    DailyGoalsManager::opensWindows = false;
    CountForHousePrize(false);
    OfferLarkholm(false);
  }
};
const auto* const noSurpriseGoals = testing::AddGlobalTestEnvironment(new NoSurpriseGoals);

}  // namespace
