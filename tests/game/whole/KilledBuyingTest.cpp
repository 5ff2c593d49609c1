// A game that buys from a troubled store and is killed, again and again; every other player's
// computer loses its power then. Each start holds what the player has against the store's own book.
#include <gtest/gtest.h>
#include <sys/mman.h>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/purchases/SubscriptionHandler.h"
#include "game/purchases/bridge/PurchasesBridge.h"
#include "game/sales/vault/TheVaultController.h"
#include "platform/Device.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Counter.h"
#include "tests/game/tracking/TrackedEvents.h"
#include "tests/runtime/files/PowerCut.h"

namespace {

constexpr int kPlayers = 10, kKillsEach = 8;
constexpr SaleType kSoldPerk = SaleType::TimedSale8_2xXP;

// Outlives the kills. By the order's place in the store's book.
struct Witness {
  Decimal firstBalance = -1;
  Decimal promised[500], granted[500];
  int paidOrders = 0;
  char fault[500] = {};
};

struct Goods {
  const char* name;
  Decimal (*buy)();  // starts the purchase, and tells the least credits that it is to bring
};

Decimal BuyOwnCredits() {
  PurchaseRef record = PurchaseModel::WithId("id_credits1");
  record->AddReward("credits", 77000000);  // more than the pack's, so a lost record shows
  PurchaseProxy::Purchase(record);
  return 77000000;
}

const Goods kGoods[] = {
    {"Credits",
     [] {
       PurchaseProxy::Purchase("id_credits3");
       return Decimal(120000000);
     }},
    {"Sale",
     [] {
       PurchaseProxy::PurchaseSale("id_waterfall_v2_credits2", SaleType::non_purchasers_reminder, 0,
                                   "");
       return Decimal(250000000);
     }},
    {"Perk",
     [] {
       PurchaseProxy::PurchaseSale("id_credits2", kSoldPerk, 4.99f, "");
       return Decimal(71500000);
     }},
    {"Vault",
     [] {
       const Decimal prize = TheVault().GetCurrentPrizeAmount().Truncate();
       TheVaultController::Instance()->Purchase();
       return prize;
     }},
    {"Subscription",
     [] {
       PurchaseProxy::Purchase("id_leagues_pro_sub1");
       return Decimal(0);
     }},
};

class DoomedGame : Counter {
 public:
  DoomedGame(Witness& witness, const std::string& server, int seed)
      : Counter(Device::DataFolder() + "/save.db", server), witness_(witness), dice_(seed) {
    player_.id = Device::DataFolder().substr(Device::DataFolder().rfind('/') + 1);
    if (witness.firstBalance < 0) witness.firstBalance = player_.credits();
    balance_ = player_.credits();
    auto* manager = InAppPurchasesManager::Instance();
    manager->addPurchaseListener(manager, [this](auto& order) { NoteGrant(order); }, [](auto&) {});
    // The likeliest moments are those around a write, and within the chain.
    Preferences::BeforeWrite([this] { DieOnceIn(14); });
    events_.onEvent = [this](auto, auto&) { DieOnceIn(60); };
  }

  // Some are killed as they finish what the last one left. Empty when all is as it should be.
  std::string Recover(bool isLast) {
    isMortal_ = !isLast && dice_.Next(4) == 0;
    if (!isLast && dice_.Next(2) == 0) BillingPlugin::fault = BillingFault::StaysPending;
    Live(6);
    auto amiss = [this] { return Audit(); };
    // Only a subscription waits for the server, which answers in real time.
    PlayUntil([&] { return amiss() != "subscriptions"; });
    return amiss();
  }

  [[noreturn]] void BuyUntilKilled(const Goods& goods) {
    isMortal_ = true;
    while (true) {
      BillingPlugin::fault = BillingFault(std::max(dice_.Next(-3, 8), 0));
      GooglePurchasesBridge::TrustUser = dice_.Next(2);
      witness_.promised[OrderBook().Orders().size()] =
          dice_.Next(4) ? goods.buy() : BuyOwnCredits();
      Live(0.2f);
      if (BillingSheet* sheet = BillingSheet::Showing())
        dice_.Next(8) ? sheet->Buy() : sheet->Cancel();
      while (InAppPurchasesManager::inPurchaseIntent()) Live(0.1f);
      Live(dice_.Range(0, 0.5f));
    }
  }

 private:
  void DieOnceIn(int times) {
    if (isMortal_ && dice_.Next(times) == 0) raise(SIGKILL);
  }

  void Live(float seconds) {
    for (int frame = 0; frame < seconds * 60; ++frame) {
      Step();
      std::optional<std::string> book = LocalFile::Read(Device::DataFolder() + "/billing.json");
      DieOnceIn(std::exchange(book_, book) != book ? 6 : 1000);
    }
  }

  // A grant that a kill undid is made again, and noted again; one that is doubled is noted once.
  void NoteGrant(const NativePurchase& order) {
    const Decimal gain = player_.credits() - std::exchange(balance_, player_.credits());
    const OrderBook book;
    if (gain != 0) witness_.granted[book.Find(order.token) - book.Orders().data()] = gain;
  }

  std::string Audit() {
    const OrderBook book;
    Decimal balance = witness_.firstBalance;
    int paid = 0, perks = 0, subscriptions = 0;
    for (std::size_t i = 0; i < book.Orders().size(); ++i) {
      const BillingOrder& order = book.Orders()[i];
      if (!order.isPaid) continue;
      ++paid;
      perks += order.sku == "slots_credits2";
      subscriptions += order.isSubscription;
      balance += witness_.granted[i];
      if (witness_.granted[i] < witness_.promised[i])
        return Str(order.sku, " gave ", witness_.granted[i]);
      if (!order.isSubscription && !order.isConsumed) return order.sku + " is not consumed";
    }
    witness_.paidOrders = paid;
    const auto& known = SubscriptionHandler::Instance()->CurrentSubscriptions();
    if (player_.properties.numSubscriptionsPurchased != subscriptions ||
        std::ranges::count_if(known, &SubscriptionModel::IsActive) != subscriptions) {
      return "subscriptions";
    }
    if (player_.credits() != balance) return Str("has ", player_.credits(), ", not ", balance);
    if (player_.num_purchase != paid) return Str("counts ", player_.num_purchase, " of ", paid);
    if (TimedSalesHandler::GetTimeSalesPurchasedCount(EnumName(kSoldPerk)) != perks ||
        TimedSalesHandler::IsTimedSaleActive(kSoldPerk) != (perks > 0)) {
      return "perks";
    }
    return "";
  }

  Witness& witness_;
  Player& player_ = Player::Instance();
  Random dice_;
  TrackedEvents events_;
  bool isMortal_ = false;
  Decimal balance_;
  std::optional<std::string> book_ = LocalFile::Read(Device::DataFolder() + "/billing.json");
};

class KilledBuying : public testing::TestWithParam<Goods> {};

TEST_P(KilledBuying, EveryPaidPurchaseIsGrantedOnceAndNoOther) {
  LocalServer server(Json::MakeMap({{"subscription_trial_days", 0}}));
  const std::string home = Device::DataFolder();
  void* shared =
      mmap(nullptr, sizeof(Witness), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  int paidOrders = 0;
  for (int player = 0; player < kPlayers; ++player) {
    Witness& witness = *new (shared) Witness;
    Device::SetDataFolder(Str(home, "/", player));
    PowerCut disk(Device::DataFolder());
    for (int start = 0; start <= kKillsEach; ++start) {
      const bool isLast = start == kKillsEach;
      const int seed = Random::Rules().Next();
      const pid_t process = fork();
      if (process == 0) {
        DoomedGame game(witness, server.url, seed);
        const std::string amiss = game.Recover(isLast);
        amiss.copy(witness.fault, sizeof witness.fault - 1);
        if (isLast || !amiss.empty()) _exit(0);
        game.BuyUntilKilled(GetParam());
      }
      int status = 0;
      waitpid(process, &status, 0);
      if (player % 2) disk.Strike();
      ASSERT_STREQ(witness.fault, "") << "player " << player << ", start " << start;
      ASSERT_TRUE(isLast ? status == 0 : WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)
          << status;
    }
    paidOrders += witness.paidOrders;
  }
  EXPECT_GE(paidOrders, kPlayers * 2);  // they did buy
  munmap(shared, sizeof(Witness));
}

INSTANTIATE_TEST_SUITE_P(Goods, KilledBuying, testing::ValuesIn(kGoods),
                         [](const auto& info) { return info.param.name; });

}  // namespace
