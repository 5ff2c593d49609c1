#pragma once
// The whole game on a clock that stands still, on a Monday in the middle of a month.
#include <gtest/gtest.h>

#include <filesystem>
#include <optional>

#include "core/Random.h"
#include "core/Text.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/sales/current/SalesHandler.h"
#include "runtime/Preferences.h"
#include "tests/game/whole/WholeGame.h"

class SalesFixture : public testing::Test {
 protected:
  using enum SaleType;

  SalesFixture() {
    SystemClock::Freeze(SystemClock::ToUtc(DateTime(2026, 12, 14, 12)));
    Random::Looks().Seed(5);
    Restart();
    game->SetLevel(5);
  }
  ~SalesFixture() override {
    game.reset();
    SystemClock::Thaw();
    std::filesystem::remove_all(folder_);
  }

  void Restart() {
    if (game) player().SaveState(true);
    if (game) game->Step();
    game.reset();
    game.emplace(WholeGame::Options{.save = folder_ + "/save"});
    game->Wait(1);
  }
  void StartSeason(const char* start) {
    Preferences::Remove(SalesHandler::saleKey_v2);
    Preferences::Set("seasonal", Str(R"({"jackpotofferv2": {"a": {"enable": true, "start": ")",
                                     start, R"(", "duration": 7}}})"));
    Restart();
  }
  static void HasPaid(float price) {
    player().total_purchased += price;
    player().lastPurchasePrice = price;
    player().last_purchase = SystemClock::UtcNow();
  }
  static Player& player() { return Player::Instance(); }
  static SalesHandler& sales() { return *SalesHandler::Instance(); }
  static double MinutesOf(SaleType perk) {
    return TimedSalesHandler::GetRemainingTimeForLTO(perk).TotalMinutes();
  }

  std::optional<WholeGame> game;

 private:
  static std::string MakeFolder() {
    char pattern[] = "/tmp/sales_XXXXXX";
    return mkdtemp(pattern);
  }
  std::string folder_ = MakeFolder();
};
