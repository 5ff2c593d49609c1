// The power fails right after the store or the server was told of something. What the game had not
// synced by then is gone; they won't tell it again.
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>

#include <csignal>

#include "core/Text.h"
#include "game/leagues/LeaguesManager.h"
#include "game/phone/links/DeeplinkAction.h"
#include "game/player/Player.h"
#include "game/social/profiles/ProfilesManager.h"
#include "platform/Device.h"
#include "platform/billing/OrderBook.h"
#include "platform/plugins/LinkInbox.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/whole/WholeGame.h"
#include "tests/runtime/files/PowerCut.h"

namespace {

// Asks for the controller at each call, so no reference to it is kept from one game to the next.
LeaguesDataController& Leagues() { return *LeaguesManager::DAO(); }

// The club counts as founded when the player has one, not when the request was sent.
bool FoundsAClub(WholeGame&) {
  Leagues().PurchaseGuild(3, "Owls", "", false, 0, {});
  return PlayUntil([] { return Leagues().MyGuild() != nullptr; });
}

// The steps build on each other: a club, the order for its pass, the confirmation at the till, and
// the pass being active. The balance is noted only after those, so the rise that ends the wait
// comes from collecting.
bool TakesTheCoinsOfAPass(WholeGame& game) {
  if (!FoundsAClub(game) || !Leagues().BuyProMembership(2) || !Till::Confirm(game)) return false;
  if (!PlayUntil([] { return Leagues().MyProfile()->isProMembershipActive; })) return false;
  const Decimal before = Player::Instance().credits();
  Leagues().CollectProMembership({});
  return PlayUntil([&] { return Player::Instance().credits() > before; });
}

// Waits beyond the sale until the order is consumed, since from then on the store has been told
// that the goods were handed over.
bool Buys(WholeGame& game) {
  return Till::Buy(game, "id_credits3") &&
         game.WaitUntil([] { return OrderBook().Orders().back().isConsumed; });
}

// Packs a gift of 1000 credits into a link as the phone would hand it over, and waits for the
// balance to rise.
bool FollowsALink(WholeGame& game) {
  const Decimal before = Player::Instance().credits();
  LinkInbox::Put("skarnholt://" + DeeplinkAction::Base64ForUrlEncode(R"({"credits": 1000})"));
  return game.WaitUntil([&] { return Player::Instance().credits() > before; }, 30);
}

// Coins on the balance are only half of it. The second wait asks the server for the message until
// no "false" is left in its answer, so the kill comes after the server has heard of the gift.
bool IsGivenCoins(WholeGame&) {
  const std::string inbox = Str("/api/profiles/", Player::Instance().id, "/inbox/?m_id=601");
  const Decimal before = Player::Instance().credits();
  InboxSlots::CanShowProfileWindow.Replace([] { return false; });
  ProfilesManager::PROFILES()->GetHeadlines();
  return PlayUntil([&] { return Player::Instance().credits() > before; }) &&
         PlayUntil([&] { return !Contains(AskServer("GET", inbox).Write(), "false"); }, 50);
}

// One deal to be cut short: `happens` carries it through and returns true once the other side
// knows of it.
struct Told {
  const char* name;
  bool (*happens)(WholeGame&);
  bool isOnline = true;  // each request to the server also saves whatever else came before it
};

class PowerCutAfter : public testing::TestWithParam<Told> {};

// A child process makes the deal, notes its balance and kills itself; the parent then strikes the
// disk and opens the same save. The balance has to match exactly: less means that something was
// lost, more that it was paid twice.
TEST_P(PowerCutAfter, NothingIsLostAndNothingIsFree) {
  LocalServer server(
      Json::Parse(R"({"inbox_gifts": [{"id": 1, "gift": "credits", "value": 5000}]})"));
  WholeGame::Options options{.save = Device::DataFolder() + "/save.db"};
  if (GetParam().isOnline) options.server = server.url;
  PowerCut disk(Device::DataFolder());
  // Shared between the processes, so the parent can read what the child wrote before it died; an
  // ordinary variable would be copied by the fork. This works only while a Decimal keeps its value
  // within itself.
  auto* credits = new (mmap(nullptr, sizeof(Decimal), PROT_READ | PROT_WRITE,
                            MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Decimal(-1);
  const pid_t process = fork();
  if (process == 0) {
    WholeGame game(options);
    game.EnterLobby();
    game.SetLevel(20);
    Player::Instance().SetCredits(10'000'000'000);
    // Saves the starting wealth before the deal, so that only the deal itself is at stake.
    Player::Instance().SaveState(true);
    game.CloseWindows();
    auto isReady = [] { return LeaguesManager::DAO() && !Leagues().GuildsToJoin().empty(); };
    // An exit is no signal, so the parent's WIFSIGNALED fails and tells a deal that didn't happen
    // from one that was lost.
    if (GetParam().isOnline && !PlayUntil(isReady)) _exit(1);
    if (!GetParam().happens(game)) _exit(1);
    *credits = Player::Instance().credits();
    // No destructor runs after this, so nothing gets a last chance to be saved.
    raise(SIGKILL);
  }
  int status = 0;
  waitpid(process, &status, 0);
  ASSERT_TRUE(WIFSIGNALED(status)) << "it never happened";
  // Only once the child is dead and before the next game opens the save.
  disk.Strike();

  WholeGame game(options);
  ASSERT_TRUE(game.EnterLobby());
  // Waits, because what is still owed may be paid only some time after the lobby has opened.
  EXPECT_TRUE(PlayUntil([&] { return Player::Instance().credits() == *credits; }))
      << Str(Player::Instance().credits(), " instead of ", *credits);
}

// The name of a row ends the name of its test, so it must be unique and made of letters and
// digits.
INSTANTIATE_TEST_SUITE_P(Deals, PowerCutAfter,
                         testing::Values(Told{"APurchase", &Buys, false},
                                         Told{"ALink", &FollowsALink, false},
                                         Told{"AGift", &IsGivenCoins},
                                         Told{"APaymentToAClub", &FoundsAClub},
                                         Told{"ThePaymentOfAPass", &TakesTheCoinsOfAPass}),
                         [](const auto& info) { return info.param.name; });

}  // namespace
