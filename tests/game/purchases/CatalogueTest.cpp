#include <gtest/gtest.h>

#include <cmath>

#include "game/app/config/AppConfigs.h"
#include "game/perks/SaleType.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseModel.h"
#include "game/purchases/PurchasesHandler.h"
#include "game/purchases/ScratchCardHandler.h"
#include "game/purchases/SpinWheelPurchaseHandler.h"
#include "game/purchases/bridge/NativePurchase.h"
#include "runtime/Resources.h"

namespace {

using Catalogue = PackagesManager;

TEST(PackageCatalogue, FindsPackagesByTypeAndId) {
  EXPECT_EQ(Catalogue::GetRemoveAdsPackages().at(2).getDecimal("credits"), 55000000);
  EXPECT_FALSE(Catalogue::GetPackageById("id_removeAds2").Contains("credits"));
  for (int twice = 0; twice < 2; ++twice) {
    EXPECT_EQ(Catalogue::GetCreditsAmountByIndex("credits", 0), 20000000);
  }
  EXPECT_EQ(Catalogue::GetPriceByIndex("keys", 6), 199.99f);
  EXPECT_TRUE(Catalogue::GetPackageById("id_waterfall_credits1").IsNone());
  EXPECT_EQ(Catalogue::FindSpecialPurchase("id_spin_chance2_x").getString("id"), "id_spin_chance2");
  EXPECT_EQ(Catalogue::FindSpecialPurchase("subscription1").getFloat("sale_price"), 19.99f);
  EXPECT_EQ(Catalogue::GetPriceForSpecialPurchase("id_recoup13"), 199.99f);
  EXPECT_EQ(Catalogue::GetPriceForSpecialPurchase("id_zadud_avude_ticket2"), 2.99f);
  EXPECT_EQ(Catalogue::GetPriceForSpecialPurchase("id_nothing"), 0.99f);
  EXPECT_EQ(Catalogue::GetTicketPackages("casino_brennick").size(), 3u);

  Catalogue::UpdateCreditsFromStore({{"id_credits2", "5 €"}, {"id_spin_chance1", "3 €"}});
  EXPECT_EQ(PurchaseModel(Catalogue::GetPackageById("id_credits2")).LocalPrice(), "5 €");
  EXPECT_EQ(PurchaseModel(Catalogue::GetPackageById("id_credits3")).LocalPrice(), "$9.99");
  EXPECT_EQ(SpinWheelPurchaseHandler::SpecialPurchases()[0].getString("regular_price"), "3 €");
}

// Kinds are told by words within the names, and prices stand on both sides of the counter.
TEST(PackageCatalogue, AgreesWithTheStore) {
  const StoreConfig& config = AppConfigs::Get().storeConfig;
  for (const auto& [sku, product] : Resources::ReadJson("store/products.json").Entries()) {
    const NativePurchase purchase(sku);
    const std::string id = purchase.InternalId();
    ASSERT_NE(id, "") << sku;
    EXPECT_EQ(purchase.isSubscription, product["subscription"].AsBool()) << sku;
    EXPECT_EQ(PurchasesHandler::DeterminePackageType(id) == Consumable::subscription,
              purchase.isSubscription)
        << sku;
  }
  for (const char* family : {"credits", "insuranceNonSpender", "insuranceSpender", "special"}) {
    for (const JsonDictionary& package : PackageDefinitions::Read(family)) {
      const std::string sku = config.GetSku(package.getString("id")).value();
      const Json& product = Resources::ReadJson("store/products.json")[sku];
      const bool nobodyGrantsIt = sku.find("ticket") != sku.npos || sku == "slots_bonus_wheel1";
      EXPECT_EQ(product["cents"].AsInt(),
                nobodyGrantsIt ? 0 : std::lround(package.getFloat("sale_price") * 100))
          << sku;
    }
  }
}

TEST(PackageCatalogue, ARecordComesBackFromItsStoredForm) {
  PurchaseModel record(Catalogue::GetPackageById("id_credits2"));
  record.AddInstruction(PurchaseCommands::Process_Sale);
  record.AddInstruction(PurchaseCommands::Process_Sale);
  record.AddReward("credits", 1234567890123_d);
  record.saleType = SaleType::vip_reminder;
  record.trackerPurchasePoint = TrackerPurchasePoints::Remove_ads_game_scene;
  record.SyntheticAmountsList.push_back({Consumable::keys, 3, 2, ReceiptType::GIFT});
  record.PurchaseIntentId = "forgotten";

  const Json stored = Json::Parse(record.ToJson().WritePretty());
  EXPECT_EQ(stored["trackerPurchasePoint"], 80);
  EXPECT_EQ(stored["PurchaseInstructions"], Json::MakeList({4}));
  const PurchaseRef back = PurchaseModel::FromJson(stored);
  EXPECT_EQ(back->ToJson(), record.ToJson());
  EXPECT_EQ(back->Credits(), 1234622890123_d);
  EXPECT_EQ(back->saleType, SaleType::vip_reminder);
  EXPECT_EQ(back->Cents(), 498);
  EXPECT_EQ(back->EasyAmountsValidCount(), 2);
  EXPECT_EQ(back->PurchaseIntentId, "");
  EXPECT_EQ(PurchaseModel::FromJson(Json::MakeMap())->ltoModifier, "tmr_default");
}

TEST(PackageCatalogue, AScratchCardFollowsALargerPurchase) {
  auto cardFor = [](const char* id, bool allowed) {
    PurchaseModel record(Catalogue::GetPackageById(id));
    record.allowScratchers = allowed;
    record.vipAddedCredits = 50000000;
    ScratchCardHandler::ProcessPurchase(record);
    return record.scratchCardAmount;
  };
  EXPECT_EQ(cardFor("id_credits2", true), 0);
  EXPECT_EQ(cardFor("id_credits4", false), 0);
  std::map<Decimal, int> drawn;
  for (int i = 0; i < 20000; ++i) ++drawn[cardFor("id_credits4", true)];
  EXPECT_EQ(drawn.size(), 8u);
  EXPECT_NEAR(drawn[7500000], 4000, 250);
  EXPECT_NEAR(drawn[30000000], 3000, 250);
  EXPECT_NEAR(drawn[150000000], 500, 100);

  ScratchCardHandler::toggleIter = true;
  for (int i = 0; i < 9; ++i) EXPECT_EQ(int(ScratchCardHandler::GetTypeOfScratchcard()), 2 + i % 8);
}

}  // namespace
