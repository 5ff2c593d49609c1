#include <gtest/gtest.h>
#include <sys/resource.h>

#include <fstream>

#include "core/Log.h"
#include "core/Text.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "platform/billing/OrderBook.h"
#include "tests/runtime/files/NoRoom.h"
#include "tests/runtime/files/PowerCut.h"

namespace {

class OrderBookTest : public testing::Test {
 protected:
  OrderBookTest() {
    Log::Quiet(true);
    OrderBook().Place("slots_credits7", false, true);
    sound_ = LocalFile::Read(file_).value_or("");
  }
  const std::string file_ = Device::DataFolder() + "/billing.json";
  std::string sound_;
};

TEST_F(OrderBookTest, ADamagedOneIsKeptAndSellingGoesOn) {
  const std::string onePage = Replace(sound_, "[", R"([{"sku": "a", "tojen": "1"},)");
  for (const std::string& damaged :
       {std::string(), sound_.substr(0, 40), std::string(99, '\0'), std::string("{}"), onePage}) {
    std::ofstream(file_) << damaged;
    const bool isReadInPart = damaged == onePage;
    EXPECT_EQ(OrderBook().Owns("slots_credits7"), isReadInPart);
    EXPECT_TRUE(OrderBook().Place("slots_credits1", false, true));
    EXPECT_EQ(OrderBook().Orders().size(), isReadInPart ? 2u : 1u);
    EXPECT_EQ(LocalFile::Read(file_ + ".damaged"), damaged);
    LocalFile::Remove(file_ + ".damaged");
  }
}

TEST_F(OrderBookTest, WhatWasPaidOutlastsAPowerCut) {
  PowerCut disk(Device::DataFolder());
  EXPECT_TRUE(OrderBook().Place("slots_credits1", false, true));
  disk.Strike();
  EXPECT_TRUE(OrderBook().Owns("slots_credits1"));
}

TEST_F(OrderBookTest, AFullDiskCostsADamagedOneNoOrder) {
  std::ofstream(file_) << Replace(sound_, "]", R"(,{"sku": "a"}])");
  {
    NoRoom full(0);
    EXPECT_TRUE(OrderBook().Owns("slots_credits7"));
  }
  EXPECT_TRUE(OrderBook().Owns("slots_credits7")) << "at the next start";
}

TEST_F(OrderBookTest, NothingIsWrittenOverOneThatCantBeRead) {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  const rlimit none{0, files.rlim_max};
  setrlimit(RLIMIT_NOFILE, &none);
  OrderBook book;
  setrlimit(RLIMIT_NOFILE, &files);
  EXPECT_FALSE(book.IsOpen());
  EXPECT_FALSE(book.Place("slots_credits1", false, true));
  EXPECT_EQ(LocalFile::Read(file_), sound_);
  EXPECT_TRUE(OrderBook().Owns("slots_credits7")) << "at the next start";
}

TEST_F(OrderBookTest, ATimeBeyondAllNumbersCostsNoOrder) {
  std::ofstream(file_)
      << R"([{"sku": "a", "token": "1", "time": 99999999999999999999, "paid": true},
                              {"sku": "b", "token": "2", "time": 1.5e30, "subscription": true}])";
  const OrderBook book;
  ASSERT_EQ(book.Orders().size(), 2u);
  EXPECT_TRUE(book.Owns("a"));
  EXPECT_FALSE(book.Owns("b"));
}

}  // namespace
