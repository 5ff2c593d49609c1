#include <gtest/gtest.h>

#include <string>

#include "core/Slot.h"

namespace {

TEST(SlotTest, AnswersNeutrallyUntilFilledAndComesBackFromATest) {
  Slot<int(int)> level;
  EXPECT_EQ(level(7), 0);
  EXPECT_FALSE(level.IsFilled());
  level = [](int points) { return points * 2; };
  level.Replace([](int) { return -1; });
  EXPECT_EQ(level(7), -1);
  level.Restore();
  EXPECT_EQ(level(7), 14);
}

TEST(SlotTest, ASecondFillerEndsTheProgramAndIsNamed) {
  Slot<int()> slot;
  int (*first)() = [] { return 1; };
  slot = first;
  slot = first;  // a scene that is loaded again
  EXPECT_DEATH(slot = [] { return 2; }, "SlotTest.cpp:[0-9]+: this slot is filled already");
}

TEST(SlotTest, AListCallsAllInOrderAndAQuestionEndsAtTheFirstYes) {
  std::string heard;
  SlotList<void(std::string&)> tell;
  tell.Add([](std::string& log) { log += "c"; }, 5);
  tell.Add([](std::string& log) { log += "a"; }, -1);
  tell.Add([](std::string& log) { log += "b"; });
  tell(heard);
  EXPECT_EQ(heard, "abc");

  SlotList<bool(std::string&)> ask;
  EXPECT_FALSE(ask(heard));
  ask.Add([](std::string& log) { return log += "?", false; }, 1);
  ask.Add([](std::string& log) { return log += "!", true; }, 2);
  ask.Add([](std::string& log) { return log += "too many", true; }, 3);
  EXPECT_TRUE(ask(heard));
  EXPECT_EQ(heard, "abc?!");
}

}  // namespace
