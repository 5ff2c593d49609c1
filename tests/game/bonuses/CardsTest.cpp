// The album as a player fills it, and the stars of the best wins.
#include <gtest/gtest.h>

#include <set>

#include "game/bonuses/big_wins/BigWinCollectionsManager.h"
#include "game/bonuses/cards/CardViews.h"
#include "game/bonuses/cards/GildmoorCardCollectionsManager.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/LobbySlots.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/purchases/PackagesManager.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "runtime/Preferences.h"
#include "runtime/draw/Atlas.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/bonuses/NoSurpriseCards.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class CardsTest : public testing::Test {
 protected:
  CardsTest() { DealCardPacks(true); }
  ~CardsTest() override { DealCardPacks(false); }

  bool Comes(const char* name, float seconds = 20) {
    if (!game.WaitUntil([&] { return game.Find(name); }, seconds)) return false;
    game.Wait(1.3f);
    return true;
  }
  bool Goes(const char* name) {
    return game.WaitUntil([&] { return !game.Find(name); });
  }
  static const CardCollection& Group(int i) { return CardCatalogue::Get().collections[i]; }
  static int CardsHeld() {
    int held = 0;
    for (int i = 0; i < 12; ++i) {
      for (const CollectionCard& card : Group(i).Cards) held += Cards().GetCardAmount(card);
    }
    return held;
  }
  static Decimal Purse() { return Player::Instance().credits(); }

  LocalServer server;
  WholeGame game{{.server = server.url}};
};

TEST_F(CardsTest, APackWaitsUntilAMachinesWheelHasPaid) {
  CardPackSlots::CanGetSpinEndCardPack.Replace([] { return true; });
  ASSERT_TRUE(game.EnterLobby());
  for (const auto& [machine, button] :
       {std::pair{"RovuzuduvIvoza", "Stop"}, {"RovuzuduvIvoza2", "Start"}}) {
    ASSERT_TRUE(game.EnterMachine(machine) && game.CloseWindows());
    SlotsEngine::Instance()->debug.debugForceFixed = true;
    SlotsEngine::Instance()->debug.debugReelStops = {0, 0, 1};
    ASSERT_TRUE(game.Tap("Controls/Spin") && Comes(button));
    game.Wait(5);
    ASSERT_TRUE(game.Tap(button));
    ASSERT_TRUE(game.WaitUntil([&] { return game.Find("EarnedCards"); }, 40));
    EXPECT_FALSE(AtRestSlots::IsWinNew()) << machine;
    ASSERT_TRUE(game.CloseWindows());
  }
}

TEST_F(CardsTest, EveryCardHasAPictureAndPacksHoldNoCardTwice) {
  const CardCatalogue& all = CardCatalogue::Get();
  ASSERT_EQ(all.rarityCards.size(), 5u);
  for (const auto& [rarity, cards] : all.rarityCards) {
    EXPECT_EQ(cards.size(), 24u);
    for (const CollectionCard* card : cards) {
      EXPECT_TRUE(Atlas::Find("cards")->Has(card->collectionID + "_" + card->CardID));
    }
  }
  std::set<std::size_t> sizes;
  for (int i = 0; i < 2000; ++i) {
    const CardPack pack = Cards().GetCardPack();
    sizes.insert(pack.size());
    ASSERT_EQ(std::set(pack.begin(), pack.end()).size(), pack.size());
  }
  EXPECT_EQ(sizes, (std::set<std::size_t>{2, 3, 4, 5}));
  EXPECT_EQ(Cards().GetStoreCardPack("id_credits").size(), 2u);
  EXPECT_TRUE(Cards().GetStoreCardPack("id_vault1").empty());
}

TEST_F(CardsTest, StoredProgressKeepsWhatIsSound) {
  Preferences::Set("CardCollectionProgress",
                   R"({"0":{"3":2,"7":"x","8":-1},"1":5,"4":{"co":1},"AllCollectionReward":{}})");
  CardCollectionProgress progress;
  progress.Load();
  EXPECT_EQ(progress.GetCardAmountInCollectionSet("4"), 0);
  progress.Save();
  EXPECT_EQ(Preferences::GetText("CardCollectionProgress"),
            R"({"0":{"3":2},"4":{"co":1},"AllCollectionReward":{}})");
}

TEST_F(CardsTest, KnobsChangeOnlyTheRewardsThatTheyName) {
  const Decimal bet = Economy::getBet(0);
  for (const char* knobs : {R"({"gm_cc":{"ac_cr":600}})", R"({"gm_cc":{"cr_m":[8,"x"]}})"}) {
    Preferences::Set("gameplay", knobs);
    Cards().Call("OnDataReady");
    EXPECT_EQ(Cards().TotalCollectionsReward(), bet * 600);
  }
  for (auto [group, bets] : {std::pair{0, 8}, {1, 5}, {11, 100}})
    EXPECT_EQ(Cards().GetCollectionsReward(Group(group)), bet * bets);
}

TEST_F(CardsTest, ASpinEarnsAPackThatLeadsToTheAlbum) {
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  EXPECT_FALSE(game.Find("AlbumFace"));
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  Cards().EnableHack = true;
  ASSERT_TRUE(game.Tap("Spin"));
  ASSERT_TRUE(Comes("Rock/Pack", 40));
  EXPECT_GE(CardsHeld(), 2);
  EXPECT_TRUE(SlotsEngine::Instance()->HasOverlay("Earn_CardCollections_pack"));
  TakePicture("Cards-Sealed");
  ASSERT_TRUE(game.Tap("Rock/Pack") && Comes("Opened"));
  TakePicture("Cards-Opened");
  ASSERT_TRUE(game.Tap("ViewAlbum") && Comes("Group7"));
  EXPECT_FALSE(SlotsEngine::Instance()->HasOverlay("Earn_CardCollections_pack"));
  for (int i = 0; i < 25; ++i) Cards().CollectCards(Cards().GetCardPack());

  ASSERT_TRUE(game.Tap("Group1") && Comes("Previous"));
  TakePicture("Cards-Group");
  ASSERT_TRUE(game.Tap("Previous"));
  EXPECT_EQ(game.Read("Picked/Name"), "Vacation");
  EXPECT_FALSE(game.Find("Previous"));
  game.Press("Escape");
  ASSERT_TRUE(Comes("Group7") && game.Tap("HowTo") && Comes("Rules"));
  TakePicture("Cards-Rules");
  game.Press("Escape");
  ASSERT_TRUE(Comes("Group7"));
  game.Press("Escape");
  ASSERT_TRUE(Goes("Group7"));
  EXPECT_FALSE(SlotsEngine::Instance()->HasOverlay("CardCollection_popup"));
}

TEST_F(CardsTest, OnAutospinAPackOpensAndLeavesTimeToSeeItsCards) {
  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("Knight") && game.CloseWindows());
  Cards().EnableHack = true;
  ButtonAutoSpin::Instance()->StartAutoSpin();
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("Opened"); }, 60));
  game.Wait(5.5f);
  EXPECT_TRUE(game.Find("Opened"));
  TakePicture("Cards-Autospin");
  EXPECT_TRUE(Goes("Opened"));
}

TEST_F(CardsTest, ThePurseLeavesAPurchasesPackAndComesBackForTheScratchCard) {
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  const PurchaseRef purchase = PurchaseModel::Of(PackagesManager::GetPackageById("id_credits3"));
  purchase->allowScratchers = true;
  ASSERT_TRUE(Till::Buy(game, purchase) && Comes("StoreReceiptConsolidated"));
  const CoinsEffectsManager& coins = *CoinsEffectsManager::Instance();
  EXPECT_TRUE(coins.IsBankShown());
  ASSERT_TRUE(game.Tap("Buttons/First") && Comes("Rock/Pack"));
  EXPECT_FALSE(coins.IsBankShown());
  ASSERT_TRUE(game.Tap("Rock/Pack") && Comes("Continue") && game.Tap("Continue"));
  EXPECT_TRUE(Comes("Foil") && coins.IsBankShown());
}

TEST_F(CardsTest, ASecondTapAtTheEdgeOfContinueBuysNothingInTheStore) {
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  ASSERT_TRUE(game.Tap("BuyButton") && Comes("STCRadioButton_id_credits1"));
  ASSERT_TRUE(game.Tap("STCRadioButton_id_credits1") && game.Tap("Showcase/Buy"));
  ASSERT_TRUE(Till::Confirm(game) && Comes("Buttons/First") && game.Tap("Buttons/First"));
  ASSERT_TRUE(Comes("Rock/Pack") && game.Tap("Rock/Pack") && Comes("Continue"));
  ASSERT_TRUE(game.Tap("Continue") && game.Tap("Showcase/Buy"));
  game.Wait(1);
  EXPECT_FALSE(BillingSheet::Showing());
  EXPECT_TRUE(game.Tap("Showcase/Buy") && Till::Cancel(game));
}

TEST_F(CardsTest, ALongRowOfCardsStaysOnATallScreen) {
  game.Resize(720, 1280);
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  ASSERT_TRUE(game.Tap("BuyButton") && Comes("STCRadioButton_id_credits2"));  // four cards
  ASSERT_TRUE(game.Tap("STCRadioButton_id_credits2") && game.Tap("Showcase/Buy"));
  ASSERT_TRUE(Till::Confirm(game) && Comes("Buttons/First") && game.Tap("Buttons/First"));
  ASSERT_TRUE(Comes("Rock/Pack") && game.Tap("Rock/Pack") && Comes("Hand"));
  const auto cards = game.Find("Hand")->GetAllBelow<GildmoorCardCollectionsCard>();
  ASSERT_EQ(cards.size(), 4);
  auto* last = cards.back()->frame.Get();
  EXPECT_LT(last->Owner()->ToWorld(Vec2{last->Area().Right(), 0}).x, SceneView::Visible().Right());
}

TEST_F(CardsTest, AutospinOpensItsPacksAndGoesOn) {
  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("Knight") && game.CloseWindows());
  Cards().EnableHack = true;
  SlotsEngine::Instance()->PlayerToggleAutospinButton(true);
  ASSERT_TRUE(Comes("Rock/Pack", 40) && Comes("Opened", 4) && Goes("Opened"));
  EXPECT_TRUE(Comes("Rock/Pack", 40));
}

TEST_F(CardsTest, FullGroupsPayOnceEachAndThenTheAlbum) {
  for (int i = 0; i < 12; ++i) {
    Cards().HackCompleteCollection(Group(i));
    if (i != 3 && i != 7) Cards().CollectCollectionReward(Group(i));
  }
  Cards().CollectCards({&Group(3).Cards[0]});
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  const Decimal before = Purse(), bet = Economy::getBet(0);
  ASSERT_TRUE(game.Tap("AlbumFace") && Comes("GildmoorCardCollectionRewardPopup"));
  TakePicture("Cards-Reward");
  ASSERT_TRUE(game.Tap("Buttons/First"));
  game.Tap("Buttons/First");
  EXPECT_EQ(Purse(), before + bet * 9);
  game.Wait(2.5f);
  ASSERT_TRUE(game.Tap("Buttons/First") && Comes("GildmoorCardCollectionAllRewardPopup"));
  TakePicture("Cards-AllReward");
  ASSERT_TRUE(game.Tap("Buttons/First"));
  game.Tap("Buttons/First");
  ASSERT_TRUE(Goes("GildmoorCardCollectionAllRewardPopup"));
  EXPECT_EQ(Purse(), before + bet * (9 + 40 + 500));

  Cards().progress.Load();
  EXPECT_EQ(CardsHeld(), 1);
  EXPECT_FALSE(Cards().CanCollectAllCollectionsReward());
  ASSERT_TRUE(game.Tap("AlbumFace") && Comes("Group3"));
  TakePicture("Cards-Album");
  EXPECT_EQ(game.Read("Group3/Count/Held"), "1");
}

TEST_F(CardsTest, APackageBringsItsCardsInsideTheStore) {
  ASSERT_TRUE(game.EnterLobby());
  ASSERT_TRUE(PlayUntil([] { return InAppPurchasesManager::Instance()->Initialized(); }));
  ASSERT_TRUE(game.CloseWindows() && game.Tap("BuyButton") && Comes("Front"));
  TakePicture("Cards-Store");
  Cards().HackCompleteCollection(Group(0));
  ASSERT_TRUE(Till::Buy(game, "id_credits7"));
  for (int i = 0; i < 10 && !Comes("Rock/Pack", 3); ++i) game.Press("Escape");
  EXPECT_EQ(CardsHeld(), 13);
  ASSERT_TRUE(game.Tap("Rock/Pack") && Comes("Opened"));
  TakePicture("Cards-Epic");
  ASSERT_TRUE(game.Tap("Continue") && Comes("GildmoorCardCollectionRewardPopup"));
  EXPECT_TRUE(StoreViewUI::IsShowing());
  ASSERT_TRUE(game.Tap("Buttons/First") && Goes("GildmoorCardCollectionRewardPopup"));
  EXPECT_EQ(CardsHeld(), 3);
}

TEST_F(CardsTest, TheBestWinEarnsStarsAndKeepsItsDigits) {
  using Wins = BigWinCollectionsManager;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  EXPECT_EQ(Wins::CalculateValues(1, 0), (Wins::Thresholds{1, 2, 6, 24, 120, 240}));
  const Wins::Thresholds levels = Wins::getValuesForMachine("Knight");
  EXPECT_NE(levels, Wins::getValuesForMachine("no such"));
  for (auto [win, level] : {std::pair{levels[0] - 1, -1}, {levels[1], 1}, {levels[0], 1}}) {
    BigWinCollectionSlots::saveWin("Knight", win);
    EXPECT_EQ(PosterSlots::CollectionLevel("Knight"), level);
  }
  PosterSlots::ShowCollectionInfo("Knight");
  ASSERT_TRUE(Comes("BigWinCollectionInfoWindow"));
  TakePicture("BigWins-Stars");
  ASSERT_TRUE(game.CloseWindows() && game.EnterMachine("Knight") && game.CloseWindows());
  DealCardPacks(false);
  BigWinCollectionSlots::saveWin("Knight", levels[3]);
  ASSERT_TRUE(game.Tap("Spin") && Comes("CollectionSlideout/Slide", 40));
  EXPECT_TRUE(game.Find("Diamonds/D1/Icon"));
  EXPECT_FALSE(game.Find("Diamonds/D3/Icon"));
  TakePicture("BigWins-Slideout");

  const Decimal best = 1234567890123.25_d;
  BigWinCollectionSlots::saveWin("Knight", best);
  Wins::Instance()->reloadData();
  EXPECT_EQ(Wins::getLastSavedBigWin("Knight"), best);
  EXPECT_EQ(Wins::getValuesForMachine("Knight"), levels);
  Preferences::Remove(Wins::BWC_CONVERTED);  // as an older version left it
  for (int start = 0; start < 2; ++start) Wins::Instance()->reloadData();
  EXPECT_EQ(Wins::getLastSavedBigWin("Knight"), best * 5);
}

}  // namespace
