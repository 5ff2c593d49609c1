// Whatever happens between the winning of a prize and its button: what was shown is paid, once.
// Whoever adds a prize adds a row to kPrizes; whatever else may come between is a row in kEvents.
//
//   ./test --pictures FOLDER Race_     tries one row, and shows the way that it has led
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <functional>
#include <optional>

#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/bonuses/cards/GildmoorCardCollectionsManager.h"
#include "game/bonuses/comps/CompsJackpotPopup.h"
#include "game/bonuses/comps/CompsManager.h"
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/bonuses/friendship/FriendshipPrizeManager.h"
#include "game/bonuses/gifts/CashBackController.h"
#include "game/bonuses/insurance/InsurancePolicyManager.h"
#include "game/bonuses/multiplier/MultiplierWheelManager.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/events/GameEventsManager.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/goals/house_prize/HousePrizeManager.h"
#include "game/goals/larkholm/LarkholmChallengeController.h"
#include "game/goals/mystery_box/MysteryBoxMiniGame.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/phone/outside/InstalledAppsPlugin.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/player/VipHandler.h"
#include "game/player/ZuzEdara.h"
#include "game/purchases/PackagesManager.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/spin_event/SpinnersParadiseEventHandler.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "game/services/promotion/GameOfTheWeek.h"
#include "game/services/promotion/MoreGamesBonusManager.h"
#include "game/services/prompts/ReviewPromptManager.h"
#include "game/social/donations/Donations25Manager.h"
#include "game/social/gifts/NewPlayerGiftsManager.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/screen/UIPlayerProfileHandler.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/tournaments/machine/UIBYOCTournamentHandler.h"
#include "game/tournaments/release/ReleaseEventManager.h"
#include "game/tournaments/rules/BYOCTourneyJackpot.h"
#include "game/ui/slide_ins/CreditsGainedFrictionless.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/vip/ConsolationAward.h"
#include "game/vip/VipGifts.h"
#include "machines/TortoiseCountyRace/RacetrackSlotMachine.h"
#include "platform/plugins/OtherApps.h"
#include "runtime/Preferences.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Button.h"
#include "tests/game/goals/NoSurpriseGoals.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/WholeGame.h"

namespace {

struct Terms {
  int days = 1000;                                // for which it waits for a player who is away
  bool isPaid = false;                            // before its window sums it up
  bool isOffer = false;                           // whoever closes it declines
  bool inClub = false;                            // whose season ends in eight days, and pays
  const char* server = nullptr;                   // the settings of one, where the prize needs it
  void (*again)(WholeGame&) = [](WholeGame&) {};  // what brings its window back
  int friendWithPoints = 0;  // who sent VIP points, of which only a button tells
};

struct Prize {
  const char* name;
  int level;                // the player's
  const char* machine;      // in which it is won; none: in the lobby
  void (*win)(WholeGame&);  // what else takes luck or time
  const char* way;          // the buttons from there to its sum
  const char* sum;          // the label that shows it
  const char* button;       // that collects it; "": it comes by itself
  Terms terms;
};

// --- what several prizes need

void RunAllPerks() {
  for (const SaleType perk : TimedSalesHandler::GetAllPossibleTimedSales())
    TimedSalesHandler::GiveFreePerk(perk, 60, false);
}

bool Await(WholeGame& game, const std::function<bool()>& condition, float seconds) {
  auto holds = [&] {
    Art::Prepare({});  // a curtain waits for the pictures, which are drawn in real time
    return condition();
  };
  return game.WaitUntil(holds, seconds);
}
bool Comes(WholeGame& game, const char* name) {
  const bool comes = Await(game, [&] { return game.Find(name); }, 30);
  game.Wait(1.5f);
  return comes;
}

void SendKnobs(const char* section, const char* knobs) {
  Json sent = KnobsModel::Section(section).getData();
  sent.Merge(Json::Parse(knobs));
  Preferences::Set(section, sent.Write());
  NotificationCenter::PostNotification(nullptr, kDataReady);
}
void SendSmallKnobs() {
  SendKnobs("store_gift", R"({"base_divide": 4000})");
  SendKnobs("economy", R"({"levelupbonus_initial": "0.0001", "levelupbonus_max": "0.0001"})");
  SendKnobs("gameplay", R"({"mysterybox_base_reward": 1000, "plsv": 1,
      "gm_cc": {"ac_cr": 1, "cr_m": [1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1]}})");
}

void OpenTheLobbyAnew(WholeGame& game) {
  game.EnterMachine("Knight");
  game.EnterLobby();
  game.CloseWindows();
}

void GainLevel(WholeGame&) {
  Player::Instance().SetExperience(Economy::xpNeeded);
  PlayerScore::CheckForLevelUp();
}
void GainLevelWithReward(WholeGame& game) {
  BonusSlots::HandleLevelUpRewards.Restore();
  GainLevel(game);
}

void EndHousePrizeCycle(WholeGame&) { HousePrizeManager::AddWinnings(0, true, true, false); }
void WinHousePrize(WholeGame& game) {
  HousePrizeManager::AddWinnings(Game::base199CreditPackSize(), true, true, false);
  HousePrizeManager::Instance()->ReduceSpinsPercent(1);
  EndHousePrizeCycle(game);
}

constexpr const char* kCup = R"({"tournaments": [
    ["Cup", 600, 0, ["Knight"], "1000000", 60, 60, 8, 0, 1000, 0, 0, 0, 0]]})";
void WinCup(WholeGame&) {
  PlayUntil([] { return UIBYOCTournamentHandler::currentTornament() != nullptr; });
  BYOCTournament& cup = *UIBYOCTournamentHandler::currentTornament();
  cup.playerScore = 1;
  cup.secondsTilBotsPlay = 100'000;
  for (auto& rival : cup.botList) rival.score = rival.playsToMake = 0;
  SystemClock::Advance(TimeSpan::Seconds(cup.getSecondsLeft() + 1));
}

void BeginLarkholm(WholeGame& game) {
  LarkholmChallengeController::Instance()->DebugLarkholmChallenge();
  for (const char* window : {"LarkholmChallengePrompt", "LarkholmChallenge"}) {
    if (Comes(game, window)) game.Tap(Str(window, "/Buttons/First"));
  }
  Comes(game, "LarkholmHud");
  ForceWin(0, 0.01_d);
  game.Spin();
}
void OpenChests(int count) {
  while (count-- > 0) LarkholmChallengeController::Instance()->DebugCompleteCurrentTier();
}

void VisitClub(WholeGame& game) { game.EnterLeagues(); }
void JoinClub(WholeGame& game) {
  LeaguesDataController& clubs = *LeaguesManager::DAO();
  PlayUntil([&] { return clubs.MyId != -1; });
  Player::Instance().SetCredits(LeaguesEconomy::Numbers().CostToCreate);
  clubs.PurchaseGuild(4, "Night Owls", "", false, 0);
  PlayUntil([&] { return clubs.MyGuild() != nullptr; });
  clubs.CollectFirstGuildReward();
  VisitClub(game);
  if (Comes(game, "Message")) game.Tap("Message/Close");  // he leads it
}
void HearFromLeagues(const char* news) {
  LeaguesManager::API()->Receive("", Json::Parse(news), {});
}
void ShowProCoins(WholeGame&) { LeaguesScreenSlots::ShowProBonus(); }
void ShowMoreGames(WholeGame&) { MoreGamesBonusManager::ShowNetworkBonusPrompt(); }
void ShowFriends(WholeGame&) {
  UIPlayerProfileHandler::ShowPlayerProfile("me", ProfileTab::Friends);
}
constexpr const char* kEndedRelease = R"({"game_events": [
    {"id": 7, "type": "ReleaseEvent", "machine": "Knight", "start": -90000, "end": -10,
     "expire": 60, "data": "{\"leaderBoard\": [{\"m_id\": \"winner\", \"f_level\": 9}]}"}]})";
void ShowConsolation(WholeGame&) { ConsolationAward::TryShowConsolation(); }
void ShowDonation(WholeGame&) { Donations25Manager::Handler()->ShowCollectableDonation(nullptr); }
void ShowSale(WholeGame&) { SaleWindowManager::Instance()->ShowOnClick(); }
void ShowFriendsPrize(WholeGame&) { FriendshipPrizeManager::Instance()->SetupAndShowWindow(true); }

// --- the prizes

const Prize kPrizes[] = {
    {"LevelUp", 2, "Knight", GainLevelWithReward, "", "PlayerLevelUpPopup/Amount/Number",
     "PlayerLevelUpPopup/Buttons/First"},

    {"SecretGift", 11, "Knight", GainLevelWithReward, "PlayerLevelUpPopup/Buttons/First",
     "Unwrapped/Prize/Number", "PlayerLevelUpPopup/Buttons/First"},

    {"StarJackpot", 9, "Knight", GainLevelWithReward, "PlayerLevelUpPopup/Buttons/First SpinStars",
     "Won/Sign/Number", "CollectStars"},

    {"BonusWheel", 20, nullptr, [](WholeGame&) {}, "WheelFace SpinWheel", "Total/Number",
     "Bill/Collect"},

    {"DailyGoal", 20, nullptr,
     [](WholeGame&) {
       DailyGoalsManager::Instance()->remainTime();
       DailyGoalsManager::Instance()->QAHACKCompleteARandomGoal();
     },
     "OpenDailyGoals Goal1/Collect", "DailyGoalsRewardCollectPopup/Amount/Sum",
     "DailyGoalsRewardCollectPopup/Buttons/First", Terms{.days = 0}},

    {"Mission", 1, "Knight",
     [](WholeGame&) {
       for (int spin = 0; spin < 5; ++spin) ChallengeTracker::Spun("Knight", "NORMAL", false);
     },
     "", "FtuxMissionsRewardCollectPopup/Amount/Number",
     "FtuxMissionsRewardCollectPopup/Buttons/First", Terms{.server = "{}"}},

    {"MysteryBox", 6, "Knight",
     [](WholeGame& game) {
       GainLevel(game);
       if (Comes(game, "Anywhere")) game.Tap("Anywhere");
       if (!Comes(game, "MysteryBoxMiniGame")) return;
       game.Wait(1.5f);
       game.Tap(Scenes::Find<MysteryBoxMiniGame>()->myBoxCards[6]->Owner());  // ends it
     },
     "", "MysteryBoxProgressUpdate/Prize", "Anywhere"},

    {"ScratchCard", 20, nullptr,
     [](WholeGame& game) {
       const PurchaseRef pack = PurchaseModel::Of(PackagesManager::GetPackageById("id_credits3"));
       pack->allowScratchers = true;
       Till::Buy(game, pack);
     },
     "StoreReceiptConsolidated/Buttons/First Foil", "Revealed/Amount/Number",
     "SimpleScratchCard/Collect"},

    {"CompsWheel", 20, "Knight",
     [](WholeGame&) {
       Comps().SpinReady();
       Comps().RewardPlayerWheel(8);  // coins, and then a drink
       Comps().forceGetDrink = true;
       Comps().ShowPopup(CompsManager::CompsWindows::Wheel);
     },
     "TapToSpin", "CompsCollectPopup/Amount/Number", "CompsCollectPopup/Buttons/First"},

    {"CompsJackpot", 20, "Knight",
     [](WholeGame& game) {
       Comps().forceJackpotType = 1;
       Comps().EnterJackpot();
       game.Wait(3);
       for (CompsJackpotPrize* dish : Scenes::FindAll<CompsJackpotPrize>()) dish->OnPrizeClick();
     },
     "", "Minor/Prize", "CollectJackpot"},

    {"CardSet", 20, nullptr,
     [](WholeGame& game) {
       Cards().HackCompleteCollection(CardCatalogue::Get().collections[0]);
       OpenTheLobbyAnew(game);
     },
     "AlbumFace", "GildmoorCardCollectionRewardPopup/Content/Side/Prize/Number",
     "GildmoorCardCollectionRewardPopup/Buttons/First"},

    {"Adventure", 20, nullptr,
     [](WholeGame& game) {
       AdventureModeManager::Instance()->CompleteCurrentChallenge();
       if (Comes(game, "ChallengeRewardPopup")) game.WaitForTheCurtain();
     },
     "AdventureCard", "ChallengeRewardPopup/Amount/Number", "ChallengeRewardPopup/Buttons/First"},

    {"CashBack", 20, nullptr,
     [](WholeGame& game) {
       VipHandler::AddVipPoints(VipHandler::Benefits(3).req_points);
       Player::Instance().SaveState(true);
       CashBackController::Instance()->CollectCashBackAmount();  // on Fridays too, a week begins
       CashBackController::Instance()->AddCashBackCredits(1'000'000);
       SystemClock::Advance(CashBackController::Instance()->CashBackRemainingTime());
       game.Wait(2);
       game.CloseWindows();
       RunAllPerks();
     },
     "OpenBonusMenu CashBackItem", "CashBackPopup/Content/Pot", "CashBackPopup/Buttons/First",
     Terms{.days = 7}},

    {"Insurance", 20, nullptr,
     [](WholeGame&) {
       Preferences::Set("InsuranceRefundAmount", "5000000");
       StoredMoment("InsuranceRedeemFrom").SetNow();
       Preferences::Save();
       InsurancePolicyManager::Instance()->Owner()->Call("ShowAvailableInsurancePopup");
     },
     "", "PayoutView/Payout", "PayoutView/Claim", Terms{.days = 7}},

    {"StoreGift", 20, nullptr, [](WholeGame&) {}, "OpenBonusMenu StoreGiftItem", "GiftButton/Worth",
     "CollectGift"},

    {"Consolation", 20, nullptr,
     [](WholeGame& game) {
       Player::Instance().total_purchased = 100;
       Player::Instance().SaveState(true);
       ConsolationAward::SetStoredLowCreditsAward(1'000'000);
       ShowConsolation(game);
     },
     "", "ConsolationAwardPopup/Amount/Number", "ConsolationAwardPopup/Buttons/First",
     Terms{.again = ShowConsolation}},

    {"FriendshipPrize", 20, nullptr,
     [](WholeGame& game) {
       Preferences::Set(FriendshipPrizeManager::kPendingKey, R"([{"name": "Ada", "fbid": "9"}])");
       OpenTheLobbyAnew(game);
       ShowFriendsPrize(game);
     },
     "", "FriendshipPrizeWindow/Content/Prize", "FriendshipPrizeWindow/Buttons/First",
     Terms{.again = ShowFriendsPrize}},

    {"Donation", 20, nullptr,
     [](WholeGame& game) {
       Donations25Manager::Handler()->OnSyncResponse(
           Json::Parse(R"({"success": true, "uncollected": [{"m_id": 1, "donation": "0.5"}]})"));
       ShowDonation(game);
     },
     "", "DonationReceivedWindow/Content/Gift", "DonationReceivedWindow/Buttons/Second",
     Terms{.again = ShowDonation}},

    {"Rating", 20, nullptr,
     [](WholeGame&) {
       ReviewPromptManager::OpenReviewPromptWindow(ReviewPromptEntryPoint::Bonus_Menu);
     },
     "Star5 Submit ToStore", "Reward/Plate/Left", "Reward/Collect"},

    {"GameOfTheWeek", 20, nullptr,
     [](WholeGame&) {
       PlayUntil([] { return InstalledAppsPlugin::NetworkPromos.IsList(); });
       GameOfTheWeek& offer = *GameOfTheWeek::Instance();
       offer.Refresh({});
       OtherApps::SetInstalled(offer.promoPackageName, true);
       offer.Refresh({});
     },
     "", "GameOfTheWeekReceipt/Amount/Number", "GameOfTheWeekReceipt/Buttons/First",
     Terms{.server = "{}"}},

    {"FirstClub", 22, nullptr,
     [](WholeGame& game) {
       VisitClub(game);
       Player::Instance().SetCredits(LeaguesEconomy::Numbers().CostToCreate);
       LeaguesManager::DAO()->PurchaseGuild(4, "Night Owls", "", false, 0);
       PlayUntil([] { return LeaguesManager::DAO()->MyGuild() != nullptr; });
     },
     "Message/Close", "LeaguesUIFirstGuildPopup/Amount/Number",
     "LeaguesUIFirstGuildPopup/Buttons/First", Terms{.server = "{}", .again = VisitClub}},

    {"Tournament", 20, "Knight", WinCup, "", "TournamentResultsPopUpWithRankings/Amount/Number",
     "TournamentResultsPopUpWithRankings/Buttons/First", Terms{.server = kCup}},

    {"TournamentStreak", 20, "Knight",
     [](WholeGame& game) {
       for (int place : {1, 2})
         BYOCTourneyJackpot::get("Cup")->addWin(1000, SystemClock::UtcNow(), place);
       WinCup(game);
     },
     "TournamentResultsPopUpWithRankings/Buttons/First StreakFace", "Progress/Amount",
     "CollectStreak", Terms{.server = kCup}},

    {"Gamble", 20, "Knight",
     [](WholeGame&) {
       Game::ZuzEdara::last_awarded_amount = 1'000'000;
       ConnectionlessPopupManager::EnableWindow("TwinvaleManager", 128, true);
     },
     "", "Stake/Number", "Content/Take"},

    {"VideoCoins", 26, nullptr,
     [](WholeGame& game) { game.WaitUntil(BonusVideoController::VideoReady, 15); },
     "OpenBonusMenu VideoItem Watch", "CollectView/Earned", "CollectView/Collect",
     Terms{.server = "{}"}},

    {"SpinnersEvent", 20, "Knight",
     [](WholeGame& game) {
       auto& event = *SpinnersParadiseEventHandler::Instance();
       event.spinnersParadiseEvent = std::make_shared<GameEventV2>();
       event.spinnersParadiseEvent->timeEnd = SystemClock::UtcNow() + TimeSpan::Hours(9);
       event.spinReq = 1;
       event.reward = 5'000'000;
       game.Spin();
     },
     "", "Done/Prize", "Done/Collect"},

    {"FreeTime", 20, "Knight",
     [](WholeGame& game) {
       ForceWin(1, 3);
       FreeTimeBonusManager::Instance()->SetFreeTimeReady(2, 0.001_d);
       game.Spin();
     },
     "", "CollectPage/Won", "CollectPage/Collect", Terms{.isPaid = true}},

    {"Vault", 20, nullptr,
     [](WholeGame& game) {
       game.Tap("VaultFace");
       game.Wait(1);
       game.Tap("OpenVault");
       game.WaitUntil(BillingSheet::Showing, 8);
       Till::Confirm(game);
     },
     "", "Gain/Number", "StoreReceiptConsolidated/Buttons/First", Terms{.isPaid = true}},

    {"Race", 20, "Racetrack",
     [](WholeGame& game) {
       auto& race = static_cast<RacetrackSlotMachine&>(PlayedMachine());
       race.prize = 1'234'567;
       race.playerPosition = race.totalSteps - 1;
       SlotsEngine::Instance()->debug.debugForceLoss = true;
       SlotsEngine::Instance()->PlayerToggleAutospinButton(true);
       Comes(game, "RacetrackPopup");
       SlotsEngine::Instance()->PlayerToggleAutospinButton(false);
     },
     "", "Won/Amount", "Won/Collect"},

    {"JackpotSale", 20, nullptr,
     [](WholeGame& game) {
       const std::string yesterday =
           (SystemClock::UtcNow() - TimeSpan::Days(1)).ToText("MM/dd/yyyy");
       Preferences::Set("seasonal", Str(R"({"jackpotofferv2": {"a": {"enable": true, "start": ")",
                                        yesterday, R"(", "duration": 7}}})"));
       Preferences::Set(SeasonalSaleHandler::PrefKeyOf(SaleType::SeasonalSale_JackpotOffer),
                        Str(R"({"currentPurchase": 3, "jackpotBonusCredits": "5000000",)",
                            R"("dateStartSale": ")", yesterday, R"("})"));
       SalesHandler::Instance()->Owner()->DestroyNow();  // the next one knows the season
       SalesHandler::Instance()->Reset();
       ShowSale(game);
     },
     "", "SeasonalSale_JackpotOffer/Amount", "Won/Collect", Terms{.again = ShowSale}},

    {"CardAlbum", 20, nullptr,
     [](WholeGame& game) {
       const auto& sets = CardCatalogue::Get().collections;
       for (const CardCollection& set : sets) Cards().HackCompleteCollection(set);
       for (const CardCollection& set : sets) Cards().CollectCollectionReward(set);
       OpenTheLobbyAnew(game);
     },
     "AlbumFace Album/Close", "GildmoorCardCollectionAllRewardPopup/Amount/Number",
     "GildmoorCardCollectionAllRewardPopup/Buttons/First"},

    // These two pay by themselves as they go.
    {"LevelSlideIn", 20, "Knight",
     [](WholeGame& game) {
       SendKnobs("gameplay", R"({"plsv": 1})");
       game.EnterMachine("Knight");
       GainLevelWithReward(game);
     },
     "", "LevelUp/SlideIn/Panel/Texts/Reward/Amount", ""},

    {"TapCoins", 20, nullptr,
     [](WholeGame&) { CreditsGainedFrictionless::Instance()->Show("TAP FOR COINS", 65, 1); }, "",
     "CreditsGainedFrictionless/Below/Strip/Amount", ""},

    {"HousePrize", 21, "Knight", WinHousePrize, "", "HousePrizeRewardPopup/Amount/Number",
     "HousePrizeRewardPopup/Buttons/First", Terms{.again = EndHousePrizeCycle}},

    {"MultipliedHousePrize", 21, "Knight",
     [](WholeGame& game) {
       WinHousePrize(game);
       if (Comes(game, "HousePrizeRewardPopup")) game.Tap("HousePrizeRewardPopup/Buttons/Second");
       if (Comes(game, "MultiplierWheelPopup"))
         MultiplierWheelManager::Instance()->PurchaseComplete();
     },
     "SpinWheel SpinWheel MultiplierWheelPopup/Close", "Result/Box/Sum", "Box/Collect",
     Terms{.again = EndHousePrizeCycle}},

    // During the minute, and at its end.
    {"LarkholmChest", 20, "Knight",
     [](WholeGame& game) {
       BeginLarkholm(game);
       OpenChests(1);
       game.Spin();
     },
     "LarkholmHud LarkholmChallenge/Tabs/Tab2", "Prizes/Chest1/Sum", ""},

    {"LarkholmChests", 20, "Knight",
     [](WholeGame& game) {
       BeginLarkholm(game);
       OpenChests(5);
       game.Tap("Controls/Spin");
     },
     "", "LarkholmChallengeSuccess/Amount/Number", "LarkholmChallengeSuccess/Buttons/First"},

    {"ReleaseEvent", 20, nullptr,
     [](WholeGame&) {
       constexpr const char* kMe = ReleaseEventRankedPlayer::kMyMemberKey;
       PlayUntil([] { return Preferences::Has(kMe); });
       Preferences::Set(kMe, "winner");
       GameEventsManager::Instance()->RequestServerEvents();
     },
     "", "ReleaseEventStandingsRewardPopup/Amount/Number",
     "ReleaseEventStandingsRewardPopup/Buttons/First", Terms{.server = kEndedRelease}},

    // Whoever leaves the club forfeits it.
    {"Season", 22, nullptr,
     [](WholeGame& game) {
       JoinClub(game);
       HearFromLeagues(R"({"season_rewards": {"reward": "1.5", "last_rank": 2, "last_tier": 14},
           "season_ranks": [], "mvp_ranks": []})");
     },
     "", "SeasonRewards/Result/Amount/Number", "SeasonRewards/Result/Collect",
     Terms{.inClub = true, .server = "{}", .again = VisitClub}},

    {"ClubEvent", 22, nullptr,
     [](WholeGame& game) {
       JoinClub(game);
       HearFromLeagues(R"({"event_rewards": [
           {"machine": "Age1", "stage": 1, "coins_multiple": "0.5", "date": 1700000000}]})");
     },
     "", "EventRewards/Amount/Number", "EventRewards/Collect",
     Terms{.inClub = true, .server = "{}", .again = VisitClub}},

    {"ProCoins", 22, nullptr,
     [](WholeGame& game) {
       JoinClub(game);
       LeaguesManager::DAO()->BuyProMembership(2);
       Till::Confirm(game);
       PlayUntil([&] {
         if (game.Find("StoreReceiptConsolidated")) game.Press("Escape");
         return game.Find("LeaguesUIProBonusPopup") != nullptr;
       });
     },
     "", "LeaguesUIProBonusPopup/Amount/Number", "LeaguesUIProBonusPopup/Buttons/First",
     Terms{.inClub = true, .server = "{}", .again = ShowProCoins}},

    {"WelcomeGifts", 22, nullptr,
     [](WholeGame& game) {
       SocialManager& social = *SocialManager::Instance();
       social.Get<NewPlayerGiftsManager>()->SetLastGiftedTime(SystemClock::UtcNow() -
                                                              TimeSpan::Days(5));
       OpenTheLobbyAnew(game);
       if (auto me = social.GetCachedProfile("me")) me->needToUpdate = true;
       social.GetPlayerProfile("me");
     },
     "WelcomeGifts", "Amount/Prize", "NewPlayerGiftsPopup/Buttons/First",
     Terms{.isOffer = true, .server = "{}"}},

    {"MoreGames", 20, nullptr,
     [](WholeGame& game) {
       OtherApps::SetInstalled("com.larkholm.slots", true);
       ShowMoreGames(game);
     },
     "", "DailyBonus/Bonus", "DailyBonus/Collect", Terms{.server = "{}", .again = ShowMoreGames}},

    {"Letter", 22, nullptr, [](WholeGame&) {}, "InboxFace ConversationRow", "Award/What",
     "Award/Collect",
     Terms{.server = R"({"inbox_gifts": [{"id": 1, "gift": "credits", "value": 5000}]})"}},

    {"FriendsVipGift", 22, nullptr,
     [](WholeGame& game) {
       SocialManager& social = *SocialManager::Instance();
       for (int looks = 0; looks < 5 && social.FriendsCount() == 0; ++looks) {
         PlayUntil([&] { return social.GetPlayerProfile("me") != nullptr; });
         social.FollowMember("7");  // who follows back
         game.Wait(1);
         social.GetCachedProfile("me")->needToUpdate = true;
       }
       VipGifts::SetVipPointsRewarded("7", 12);
       ShowFriends(game);
     },
     "", "", "CollectVipGift/Collect",
     Terms{.server = "{}", .again = ShowFriends, .friendWithPoints = 7}},
};

// --- what comes between

enum class While { Shown, Dismissed, Left, Quit, Killed, KilledAtTheButton };

struct Event {
  const char* name;
  While when;
  int days = 0;  // that pass
  void (*happen)() = [] {};
};

// All perks and boosts run as a prize is won, and for an hour, unless they are to begin later.
const Event kEvents[] = {
    {"Kill", While::Killed},
    {"KillAtTheButton", While::KilledAtTheButton},
    {"KillAndADay", While::Killed, 1},
    {"KillAndEightDays", While::Killed, 8},
    {"BackKey", While::Dismissed},
    {"LinkToAMachine", While::Left},
    {"Quit", While::Quit},
    {"ADay", While::Shown, 1},
    {"EightDays", While::Shown, 8},
    {"BeginOfPerks", While::Shown, 0, RunAllPerks},
    {"EndOfPerks", While::Shown, 0, TimedSalesHandler::QAHACK_resetAllLTO},
    {"OtherKnobs", While::Shown, 0, SendSmallKnobs},
    {"KillAndOtherKnobs", While::Killed, 0, SendSmallKnobs},
    {"Level", While::Shown, 0, [] { Player::Instance().SetLevel(Player::Instance().level() + 1); }},
};

// --- the loop

class EveryPrize : public testing::TestWithParam<std::tuple<const Prize*, const Event*>> {
 protected:
  struct Won {  // outlives a kill
    Decimal before, shown;
    DateTime at;
  };

  Decimal Purse() const {
    const Player& player = Player::Instance();
    return prize.terms.friendWithPoints ? Decimal(player.vipPoints()) : player.credits();
  }
  bool IsPaid() const { return Purse() >= won.before + won.shown; }

  void Begin() {
    game.reset();
    const std::string url = server ? server->url : "http://127.0.0.1:1";
    game.emplace(WholeGame::Options{.server = url, .save = Str(std::getenv("HOME"), "/save")});
    game->WaitUntil(WholeGame::InLobby, 30);
    game->WaitForTheCurtain();
  }

  void Win() {
    Begin();
    game->EnterLobby();
    game->CloseWindows();
    game->WaitUntil([] { return InAppPurchasesManager::Instance()->Initialized(); });
    if (prize.level > 1) game->SetLevel(prize.level);
    Player::Instance().SaveState(true);
    if (prize.machine) game->EnterMachine(prize.machine);
    game->CloseWindows();
    if (event.happen != RunAllPerks) RunAllPerks();
    won.before = Purse();
    prize.win(*game);
    Walk();
    won.shown = Shown();
    if (!prize.terms.isPaid) won.before = Purse();
    won.at = SystemClock::UtcNow();
  }
  void WinAndEnd() {
    const pid_t process = fork();
    if (process == 0) {
      Win();
      if (event.when == While::KilledAtTheButton) game->Tap(prize.button);
      if (event.when != While::Quit) raise(SIGKILL);
      Frame::Quit();
      game.reset();
      _exit(0);
    }
    waitpid(process, nullptr, 0);
    SystemClock::Advance(won.at - SystemClock::UtcNow());
  }

  void Walk() {
    for (const std::string_view button : Split(prize.way, ' ')) {
      if (button.empty()) continue;
      auto isUsable = [&] {
        const Object* found = game->Find(button);
        return found && (!found->Get<Button>() || found->Get<Button>()->IsUsable());
      };
      Await(*game, [&] { return isUsable() || game->Find(prize.button); }, 10);
      game->Wait(1.5f);
      game->Tap(button);
    }
  }
  // Once it has counted up; 0 when it doesn't show.
  Decimal Shown() {
    if (const int giver = prize.terms.friendWithPoints) {
      return Comes(*game, prize.button) ? VipGifts::GetVipPointsRewarded(Str(giver)) : 0;
    }
    std::string text, last;
    for (int tries = 80; tries > 0 && (text.empty() || text != last); --tries) {
      last = text;
      game->Wait(0.5f);
      text = game->Read(prize.sum);
    }
    const Decimal factor = text.ends_with("M") ? 1'000'000 : text.ends_with("K") ? 1000 : 1;
    std::erase_if(text, [](char c) { return !IsDigit(c) && c != '.'; });
    return Decimal::ParseOr(text, 0) * factor;
  }

  bool Take(float patience) {
    auto isHere = [&] { return IsPaid() || game->Find(prize.button); };
    if (!Await(*game, isHere, patience)) return false;
    game->Wait(1.5f);
    if (prize.terms.inClub) won.shown = std::max(won.shown, Shown());
    if (!IsPaid()) game->Tap(prize.button);
    return game->WaitUntil([&] { return IsPaid(); }, 7);
  }
  // The player passes what greets him, and then knows where to look.
  void Collect() {
    for (int windows = 0; windows < 5 && !Take(2); ++windows) {
      game->Press("Escape");
      game->WaitForTheCurtain();
    }
    if (IsPaid()) return;
    game->EnterLobby();
    game->CloseWindows();
    if (prize.machine) game->EnterMachine(prize.machine);
    prize.terms.again(*game);
    Walk();
    if (!Take(20)) game->CloseWindows();
  }

  const Prize& prize = *std::get<0>(GetParam());
  const Event& event = *std::get<1>(GetParam());
  Won& won = *new (
      mmap(nullptr, sizeof(Won), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Won;
  std::optional<LocalServer> server;
  std::optional<WholeGame> game;
};

TEST_P(EveryPrize, IsPaidOnceAsItWasShown) {
  CountForHousePrize(true);
  Json settings = Json::Parse(prize.terms.server ? prize.terms.server : "{}");
  if (prize.terms.server) server.emplace(settings);
  const bool isOver = event.when >= While::Quit;
  isOver ? WinAndEnd() : Win();
  ASSERT_GT(won.shown, 0) << prize.sum;

  SystemClock::Advance(TimeSpan::Days(event.days));
  settings.Set("time_shift", event.days * 86400);
  if (server && event.days > 0) server->Set(settings);
  if (isOver) Begin();
  event.happen();
  if (event.when == While::Dismissed) game->Press("Escape");
  if (event.when == While::Left) {
    MachineStateManager_03::LaunchMachineFromAnyScene("Sorrelwick");
    game->WaitForTheCurtain();
  }
  Collect();

  const bool hasLapsed = (isOver && event.days > prize.terms.days) ||
                         (event.when == While::Dismissed && prize.terms.isOffer);
  const Decimal due = won.before + (hasLapsed ? 0 : won.shown);
  const Decimal paid = Purse();
  if (prize.terms.inClub && event.days > 0) {  // the club's event may have paid, too
    EXPECT_GE(paid, due);
  } else {
    EXPECT_EQ(paid, due) << "shown: " << won.shown.ToText();
  }
  Begin();
  game->Wait(3);
  EXPECT_EQ(Purse(), paid) << "after another start";
}

template <class Row, std::size_t count>
std::vector<const Row*> Each(const Row (&rows)[count]) {
  std::vector<const Row*> all;
  for (const Row& row : rows) all.push_back(&row);
  return all;
}

INSTANTIATE_TEST_SUITE_P(Whole, EveryPrize,
                         testing::Combine(testing::ValuesIn(Each(kPrizes)),
                                          testing::ValuesIn(Each(kEvents))),
                         [](const auto& test) {
                           return Str(std::get<0>(test.param)->name, "_",
                                      std::get<1>(test.param)->name);
                         });

}  // namespace
