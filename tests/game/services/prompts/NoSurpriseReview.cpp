// Any spin may be a big win, which asks for a rating and waits for the answer. Tests of other
// things can't count on chance, so they aren't asked. A test that wants it restores the slot.
#include <gtest/gtest.h>

#include "game/reels/celebrations/CelebrationSlots.h"

namespace {

struct NoSurpriseReview : testing::Environment {
  void SetUp() override {
    BigWinSlots::TryShowForcedReviewPrompt.Replace([] {});
  }
};
const auto* const noSurpriseReview = testing::AddGlobalTestEnvironment(new NoSurpriseReview);

}  // namespace
