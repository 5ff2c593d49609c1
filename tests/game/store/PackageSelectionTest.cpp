#include <gtest/gtest.h>

#include "game/player/LastPurchaseDate.h"
#include "game/player/Player.h"
#include "game/store/StoreController.h"
#include "runtime/Preferences.h"
#include "tests/game/whole/WholeGame.h"

namespace {

constexpr Consumable kCredits = Consumable::credits;
using Store = StoreController;

std::vector<float> PricesOf(const Store::Packages& packages) {
  std::vector<float> prices;
  for (const PurchaseRef& pack : packages) prices.push_back(pack->sale_price);
  return prices;
}

TEST(StorePackages, AWindowAroundAPriceEndsWithThePreferredOne) {
  WholeGame game;
  const struct {
    float target;
    int count;
    bool higher;
    std::vector<float> prices;
  } cases[] = {
      {19.99f, 6, true, {1.99f, 4.99f, 9.99f, 49.99f, 99.99f, 19.99f}},
      {99.99f, 6, true, {4.99f, 9.99f, 19.99f, 49.99f, 199.99f, 99.99f}},
      {500, 6, true, {4.99f, 9.99f, 19.99f, 49.99f, 99.99f, 199.99f}},
      {4.99f, 7, true, {1.99f, 4.99f, 9.99f, 19.99f, 49.99f, 99.99f, 199.99f}},  // all: as they are
      {0, 3, true, {4.99f, 9.99f, 1.99f}},
      {15, 1, false, {9.99f}},
      {15, 1, true, {19.99f}},
      {0.5f, 1, false, {1.99f}},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(PricesOf(Store::GetPackageList_NearestToPrice(kCredits, c.target, c.count, c.higher)),
              c.prices)
        << c.target << " " << c.count;
  }
  EXPECT_EQ(PricesOf(Store::PullNearestPackagesFromList(Store::TranslatePackages(kCredits), 9.99f,
                                                        3, true, true)),
            (std::vector{19.99f, 49.99f, 9.99f}));
  EXPECT_TRUE(Store::PullNearestPackagesFromList({}, 1, 1, false, true).empty());
}

TEST(StorePackages, SinglePackagesByPriceStepAndAmount) {
  WholeGame game;
  const Store::Packages all = Store::TranslatePackages(kCredits);
  EXPECT_EQ(Store::GetPackage_TargetPrice(kCredits, 5)->id, "id_credits3");
  EXPECT_EQ(Store::GetPackage_TargetPrice(kCredits, 900)->id, "id_credits7");

  EXPECT_EQ(Store::GetPackage_NearestPackPrice(kCredits, *all[2], true)->id, "id_credits2");
  EXPECT_EQ(Store::GetPackage_NearestPackPrice(kCredits, *all[2], false)->id, "id_credits4");
  EXPECT_FALSE(Store::GetPackage_NearestPackPrice(kCredits, *all.front(), true));
  EXPECT_FALSE(Store::GetPackage_NearestPackPrice(kCredits, *all.back(), false));
  EXPECT_FALSE(Store::GetPackage_NearestPackPrice(kCredits, PurchaseModel(), false));

  Player::Instance().SetVipPoints(5000);
  const Decimal justOver = all[1]->Credits() + 1;
  EXPECT_EQ(Store::GetPackage_Credits_NearestToAmount(justOver, false)->id, "id_credits3");
  EXPECT_NE(Store::GetPackage_Credits_NearestToAmount(justOver, true)->id, "id_credits3");
  EXPECT_EQ(Store::GetPackage_Credits_NearestToAmount(1'000'000'000'000, true)->id, "id_credits7");
}

TEST(StorePackages, DaysSinceTheLastPurchaseAreWholeDays) {
  WholeGame game;
  SystemClock::Freeze(DateTime(2030, 5, 1, 23));
  Preferences::Remove("LastPurchaseDate");
  EXPECT_TRUE(IsEnoughLapsedDaysFromLastPurchase(0));
  SystemClock::Advance(TimeSpan::Hours(23));
  EXPECT_FALSE(IsEnoughLapsedDaysFromLastPurchase(1));
  SystemClock::Advance(TimeSpan::Hours(1));
  EXPECT_TRUE(IsEnoughLapsedDaysFromLastPurchase(1));
  Preferences::Set("LastPurchaseDate", "damaged");
  EXPECT_TRUE(IsEnoughLapsedDaysFromLastPurchase(9999));
  SystemClock::Thaw();
}

}  // namespace
