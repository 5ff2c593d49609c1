#include <gtest/gtest.h>

#include <array>
#include <climits>
#include <thread>

#include "core/Random.h"

namespace {

TEST(Random, RepeatsItsSeed) {
  Random a(1), b(1), c(2);
  int same = 0;
  for (int i = 0; i < 100; ++i) {
    int drawn = a.Next();
    EXPECT_EQ(drawn, b.Next());
    same += drawn == c.Next();
  }
  EXPECT_EQ(same, 0);
}

TEST(Random, DrawsEvenly) {
  Random random(11);
  std::array<int, 37> counts{};
  constexpr int kDraws = 370'000;
  for (int i = 0; i < kDraws; ++i) ++counts[random.Next(37)];
  double chi = 0;
  for (int count : counts) chi += (count - 10'000.0) * (count - 10'000.0) / 10'000.0;
  EXPECT_LT(chi, 78);  // 36 degrees of freedom: passed by all but one seed in 10,000
  EXPECT_GT(chi, 10);
}

TEST(Random, StaysInItsRange) {
  Random random(3);
  bool low = false, high = false;
  for (int i = 0; i < 10'000; ++i) {
    int wide = random.Next(INT_MIN, INT_MAX);
    low |= wide < 0;
    high |= wide > 0;
    int small = random.Next(-2, 1);
    EXPECT_TRUE(small >= -2 && small < 1);
    double part = random.NextDouble();
    EXPECT_TRUE(part >= 0 && part < 1);
    float between = random.Range(-1, 3);
    EXPECT_TRUE(between >= -1 && between <= 3);
  }
  EXPECT_TRUE(low && high);
  EXPECT_EQ(random.Next(0), 0);
  EXPECT_EQ(random.Next(5, 5), 5);
}

TEST(Random, GivesEachThreadItsOwnStreams) {
  Random* other = nullptr;
  int drawn = 0;
  std::thread([&] { other = &Random::Rules(), drawn = other->Next(); }).join();
  EXPECT_NE(drawn, Random::Rules().Next());
  EXPECT_NE(&Random::Rules(), &Random::Looks());
}

}  // namespace
