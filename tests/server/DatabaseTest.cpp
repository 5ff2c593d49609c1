#include <gtest/gtest.h>
#include <sys/wait.h>

#include <filesystem>
#include <fstream>

#include "core/File.h"
#include "platform/billing/Receipt.h"
#include "server/Database.h"
#include "tests/runtime/files/PowerCut.h"
#include "tests/server/ServerAtHand.h"
#include "tests/server/StubbornDisk.h"

namespace {

// A player who has paid for a club doesn't pay again.
TEST(Database, WhatPlayersWereToldOutlastsAPowerCut) {
  const std::string folder = std::string(std::getenv("HOME")) + "/server", file = folder + "/data";
  PowerCut disk(folder);
  const pid_t process = fork();
  if (process == 0) {
    Database data(file);
    data.Run("CREATE TABLE clubs(name TEXT)");
    data.Transact([&] { data.Run("INSERT INTO clubs VALUES('Owls')"); });
    _exit(0);  // closes nothing
  }
  waitpid(process, nullptr, 0);
  disk.Strike();
  EXPECT_EQ(Database(file).Run("SELECT name FROM clubs").size(), 1u);
}

// Two players over a few evenings. What had no answer they ask for again.
TEST(Database, KeepsAllThatWasAnsweredThoughTheDiskRefusesNowAndThen) {
  StubbornDisk disk;
  ServerAtHand home(true);
  auto ask = [&](const char* method, const std::string& address, const Json& body) {
    ServerAtHand::Answer answer;
    for (int i = 0; i < 9 && answer.status != 200; ++i) answer = home.Ask(method, address, body);
    EXPECT_EQ(answer.status, 200) << address;
    return answer.json;
  };
  for (const char* user : {"a1", "b1"}) {
    home.Server().Data().Run("INSERT INTO users VALUES(?1, ?1, ?1, '', '{}')", {user});
  }
  const Json club = Json::MakeMap({{"name", "Owls"}});
  const int owls = ask("POST", "/api/league/clubs/",
                       Json::MakeMap({{"user_id", "a1"}, {"guild", club}}))["guild"]["id"]
                       .AsInt();
  const int anna = ask("GET", "/api/league/clubs/?user_id=a1", {})["myself"]["id"].AsInt();

  int evenings = 0, refusals = 0, paid = 0;
  for (int call = 0; call < StubbornDisk::kCalls; ++call) {
    for (int after : {0, 3}) {
      const std::string number = Str(++evenings);
      auto refuse = [&] { disk.Refuse(StubbornDisk::Call(call), after, after + 1); };
      refuse();
      home.Restart();
      refuse();
      EXPECT_EQ(home.Server().Data().Run("PRAGMA cache_size=1").size(), 0u);  // it has to read
      const std::string receipt =
          Json::MakeMap({{"sku", "coins"}, {"purchaseToken", number}, {"purchaseState", 1}})
              .Write();
      EXPECT_TRUE(ask("POST", "/api/purchases",
                      Json::MakeMap({{"originalJson", receipt},
                                     {"signature", SealOfReceipt(receipt)},
                                     {"token", number},
                                     {"package", "coins"},
                                     {"user_public_id", "a1"}}))["validated"]
                      .AsBool());
      EXPECT_TRUE(ask("PUT", "/api/donations/a1",
                      Json::MakeMap({{"m_id", 7}, {"donation", "1"}, {"key", number}}))["success"]
                      .AsBool());
      InsistOn([&] { home.Server().Data().Run("UPDATE league_members SET contributed_at = 0"); });
      const Json payment = Json::MakeMap(
          {{"user_id", "a1"}, {"membership_id", anna}, {"payment", number}, {"coins", "2"}});
      const std::string coins = Str("/api/league/clubs/", owls, "/coins/");
      const ServerAtHand::Answer answer = home.Ask("POST", coins, payment);
      paid += answer.status == 200
                  ? answer.json["success"].AsBool()
                  : ask("POST", "/api/league/payments/",
                        Json::MakeMap({{"user_id", "a1"}, {"unanswered", number}}))["done"]
                        .AsBool();
      refusals += disk.HasRefused();
      disk.Refuse(StubbornDisk::kOpen, 0, 0);
    }
  }
  home.Restart();
  auto count = [&](const char* what) {
    return std::stoi(home.Server().Data().Run(Str("SELECT COUNT(*) FROM ", what))[0][0]);
  };
  EXPECT_EQ(count("purchases"), evenings);
  EXPECT_EQ(count("donations WHERE donor = (SELECT m_id FROM profiles WHERE user = 'a1')"),
            evenings);
  EXPECT_EQ(count("league_payments WHERE done"), paid);
  EXPECT_GT(paid, evenings / 2);
  EXPECT_GE(refusals, 6);  // files are opened at the start alone
}

TEST(Database, BeginsAnewBesideADamagedFileOnly) {
  const std::string file = std::string(std::getenv("HOME")) + "/damage/data";
  std::filesystem::create_directories(std::filesystem::path(file).parent_path());
  const std::string kLongLetter(9000, 'x');
  auto letters = [&] {
    Database data(file);
    data.Run("CREATE TABLE IF NOT EXISTS letters(text TEXT)");
    data.Run("INSERT INTO letters VALUES(?)", {kLongLetter});
    return data.Run("SELECT 1 FROM letters").size();
  };
  EXPECT_EQ(letters(), 1u);
  {
    StubbornDisk disk;
    for (int i = 0; i < 6; ++i) {
      disk.Refuse(StubbornDisk::kRead, i, 1);
      EXPECT_EQ(letters(), 2u + i);
    }
  }
  for (const char* aside : {".damaged", ".damaged2"}) {
    EXPECT_FALSE(IsFile(file + aside));
    std::string bytes = ReadFile(file).value();
    bytes.replace(2 * 4096, 4096, 4096, '\0');
    std::ofstream(file) << bytes;
    EXPECT_EQ(letters(), 1u);
    EXPECT_EQ(ReadFile(file + aside), bytes);
  }
  std::ofstream(file) << "";
  std::ofstream(file + "-wal") << "the last letters";
  EXPECT_EQ(letters(), 1u);
  EXPECT_EQ(ReadFile(file + ".damaged3-wal"), "the last letters");
}

}  // namespace
