#include <gtest/gtest.h>

#include <atomic>
#include <string>
#include <thread>
#include <vector>

#include "core/Log.h"

namespace {

TEST(Log, TellsListenersAndMayBeUsedByThem) {
  Log::Quiet(true);
  std::vector<std::string> heard;
  int listener = 0;
  listener = Log::Listen([&](LogLevel level, std::string_view text) {
    heard.emplace_back(text);
    if (level == LogLevel::Error) Log::Unlisten(listener);
  });
  Log::WarnOnce("rare");
  Log::WarnOnce("rare");
  Log::Error("bad");
  Log::Info("unheard");
  EXPECT_EQ(heard, (std::vector<std::string>{"rare", "bad"}));
  Log::Quiet(false);
}

TEST(Log, TakesManyThreads) {
  Log::Quiet(true);
  std::atomic<int> heard = 0;
  int listener = Log::Listen([&](LogLevel, std::string_view) { ++heard; });
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) {
    threads.emplace_back([] {
      for (int n = 0; n < 500; ++n) Log::Info("hello");
    });
  }
  for (std::thread& thread : threads) thread.join();
  Log::Unlisten(listener);
  Log::Quiet(false);
  EXPECT_EQ(heard, 2000);
}

}  // namespace
