// The restless player for a minute, the patient one for some days, and some friends for an evening.
// build/play/soak lets them play for hours and weeks.
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "platform/Device.h"
#include "tests/game/bonuses/NoSurpriseCards.h"
#include "tests/game/goals/NoSurpriseGoals.h"
#include "tests/game/soak/Companions.h"
#include "tests/game/soak/CutOffSpins.h"
#include "tests/game/soak/PatientPlayer.h"
#include "tests/game/soak/RestlessPlayer.h"

TEST(Soak, ARestlessPlayerFindsNothingWrongHoweverOftenHeIsKilled) {
  DailyGoalsManager::opensWindows = true;  // what breaks into other tests is welcome here
  CountForHousePrize(true);
  OfferLarkholm(true);
  DealCardPacks(true);
  BigWinSlots::TryShowForcedReviewPrompt.Restore();
  Diary& diary = Diary::Shared();
  for (int life = 0; life < 5; ++life) {
    EXPECT_TRUE(LiveUntilKilled(diary, Device::DataFolder() + "/evening", 100 + life, 300));
  }
  EXPECT_EQ(diary.rests, 5);
}

TEST(Soak, ASpinThatAKillHasCutOffComesBackAsItWas) {
  EXPECT_TRUE(LoseSpins(Device::DataFolder() + "/spins", 6, 1));
}

TEST(Soak, WhoComesBackDayAfterDayFindsWhatWasPromised) {
  // On the third day the clocks change.
  const Weeks weeks = {.days = 3, .minutes = 0.7, .begin = DateTime(2027, 3, 26, 12)};
  EXPECT_TRUE(LiveForDays(Diary::Shared(), Device::DataFolder() + "/weeks", weeks));
}

TEST(Soak, WhatFriendsGiveAndSayIsTheSameOnAllSides) {
  const Company company = {.players = 2, .evenings = 1, .lives = 2, .acts = 60};
  EXPECT_TRUE(LiveTogether(Device::DataFolder() + "/company", company));
}
