/*
 * Checks the data that surrounds the player: models replaced by the server, bought locations,
 * bonuses, damaged wheel times and the steps of free bets. The tests go through static handlers
 * and read the result from the player, the stored preferences or the handlers themselves. Where
 * something has to last, Restart stands between the change and the check.
 */
#include "game/app/bus/NotificationCenter.h"
#include "game/player/BonusCollect.h"
#include "game/player/CurrencyMode.h"
#include "game/player/Economy.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerScore.h"
#include "game/player/QReelsDataHandler.h"
#include "game/storage/DataStoring.h"
#include "game/storage/StorageManager.h"
#include "tests/game/player/PlayerTest.h"

namespace {

using ShellDataTest = PlayerTest;

TEST_F(ShellDataTest, TheServerReplacesDynamicModelsThatHaveAVersion) {
  using ModelFactory::Make;
  // The first map holds a model the server may not replace, the second those it may. All four have
  // a version to report.
  StorageManager::initialize(Restart(), {{"tournaments", Make<DefaultModel>}},
                             {{"specials", Make<SpecialsModel>},
                              {"shop", Make<StoreItemsModel>},
                              {"items", Make<ItemsModel>}});
  EXPECT_EQ(StorageManager::EncodeInitialVersions().Size(), 4u);
  // The version may be text or a number. "items" comes without one and stays at version 0, and
  // "tournaments" keeps its own data although it brings version 9.
  StorageManager::OnDataUpdate(Json::Parse(R"({
      "meta": {"versions": {"specials": "7", "shop": 2, "tournaments": 9}},
      "data": {"specials": {"2x_xp": 1}, "items": {"hall": []}, "tournaments": {},
               "shop": {"KeyPack": [{"price": 3, "count": 5}], "Dauber": [{"red": 40}]}}})"));
  EXPECT_EQ(DataStoring::LoadData("specials").Write(), R"({"specials":{"2x_xp":1},"version":7})");
  EXPECT_EQ(StorageManager::getData("items")->getVersion(), "0");
  EXPECT_TRUE(StorageManager::getData("tournaments")->getData().Contains("tournaments"));
  Json packs = static_cast<StoreItemsModel*>(StorageManager::getData("shop"))->getPacks();
  // The server's "count" becomes the amount, while name and picture are worked out from the kind
  // of pack and its place.
  EXPECT_EQ(packs["Key Packs"][0].Write(),
            R"({"price":3,"amount":5,"name":"Key Packs_1","sprite":"key3"})");
  EXPECT_EQ(packs["Daubers"][0]["price"].AsInt(), 40);
  // The models are kept statically, so empty maps take them away from later tests.
  StorageManager::initialize(Player::Instance(), {}, {});
}

TEST_F(ShellDataTest, ALocationIsPaidOnceAndStaysBought) {
  Player& player = Restart();
  // The price is 2500, so one credit too few is refused and the exact sum is enough.
  player.SetCredits(2499);
  EXPECT_FALSE(QReelsDataHandler::PurchaseLocation("Harbour"));
  player.SetCredits(2500);
  EXPECT_TRUE(QReelsDataHandler::PurchaseLocation("Harbour"));
  Restart();
  // The balance is 0 by now, so this succeeds only because the purchase was stored, and nothing
  // more is charged.
  EXPECT_TRUE(QReelsDataHandler::PurchaseLocation("Harbour"));
  EXPECT_EQ(QReelsDataHandler::getPlayerVirtualCurrencies(), "C=0");
  // "A" is added twice but listed once, as the single entry left after removing "B" shows.
  for (const char* name : {"A", "B", "A"}) QReelsDataHandler::AddNewlyUnlockedLocations(name);
  QReelsDataHandler::RemoveNewlyUnlockedLocation("B");
  EXPECT_EQ(QReelsDataHandler::newlyUnlockedLocations(), std::vector<std::string>{"A"});
  EXPECT_EQ(QReelsDataHandler::tournaments().back().order, 3);
}

TEST_F(ShellDataTest, OnlyAnnouncedBonusesBringRestedExperience) {
  Player& player = Restart();
  // The component has to exist before the notice is posted, since it is what listens for it.
  Object::Make("Score")->Add<PlayerScore>();
  PlayerScore::restedExp = 0;
  const Decimal before = player.credits();
  EXPECT_FALSE(BonusCollect::Collect());  // this economy pays none
  Economy::periodicCreditBonus = 1000;
  ASSERT_TRUE(BonusCollect::Collect());
  EXPECT_EQ(PlayerScore::restedExp, 0);
  // The 700 goes both to the balance and to the rested experience, whereas the collected bonus
  // went to the balance alone.
  NotificationCenter::PostNotification(nullptr, kCollectMegaBonus, 700);
  // Reading the static value also clears it, so it does not double the gains of a later test.
  EXPECT_EQ(std::exchange(PlayerScore::restedExp, 0), 700);
  EXPECT_EQ(player.credits(), before + BonusCollect::getBonus() + 700);
}

TEST_F(ShellDataTest, DamagedOrDormantValuesCostNothing) {
  PlayerProperties& properties = Restart().properties;
  const DateTime lastSpin = SystemClock::UtcNow().Date();
  properties.last_wheel_spin = lastSpin;
  // Written past the properties, this has to survive the save that follows even though they do not
  // hold it.
  Preferences::Set("release_event_name", "Wolves");
  properties.Save();
  Preferences::Set("player_next_wheel_spin", "soon");
  Restart();
  // The unreadable time is replaced by one worked out from the last spin, four hours later.
  EXPECT_EQ(properties.next_wheel_spin, lastSpin + TimeSpan::Hours(4));
  EXPECT_EQ(properties.releaseEventMachineName, "Wolves");
}

TEST_F(ShellDataTest, FreeBetsAreCountedBySteps) {
  // A bet goes down to the nearest step at or below it: 128 still gives 98, while 129 is a step
  // itself. 0 is raised to the lowest step, 1.
  for (auto [bet, step] : {std::pair(0, 1), {2, 1}, {100, 98}, {128, 98}, {129, 129}}) {
    EXPECT_EQ(CurrencyMode::snapToExpoScale(bet), step) << bet;
  }
}

}  // namespace
