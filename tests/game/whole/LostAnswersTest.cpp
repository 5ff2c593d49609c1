// The server has given something, and the game never hears the answer, as it was killed or the line
// broke just then.
#include <gtest/gtest.h>

#include "game/app/bus/NotificationCenter.h"
#include "game/bonuses/friendship/FriendshipPrizeManager.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/player/Player.h"
#include "game/sync/ServerAwards.h"
#include "game/sync/ServerHandler.h"
#include "game/sync/ServerMessages.h"
#include "runtime/scene/Describe.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class EndOfRequests : public Component {
 public:
  static void Describe(ClassTable<EndOfRequests>& t) {
    t.Call(kServerResponded, &EndOfRequests::Count).Call(kServerFailed, &EndOfRequests::Count);
    t.Call(kFriendshipPrizeSync, &EndOfRequests::Count);
  }
  void OnCreated() override {
    NotificationCenter::AddObserver(this, {kServerResponded, kServerFailed, kFriendshipPrizeSync});
  }
  void Count() { ++count; }
  int count = 0;
};
REGISTER_COMPONENT(EndOfRequests, Component)

struct Given {
  const char* name;
  void (*ask)();
  bool (*take)();  // false when nothing waits
  int count;
};

void AskForPrizes() { FriendshipPrizeManager::Instance()->TrySyncFriendshipPrize(); }
bool TakePrize() { return FriendshipPrizeManager::Instance()->CollectFriendshipPrize(); }
bool TakeNotice() {
  const bool waits = ServerMessages::First().has_value();
  ServerMessages::PopFirstMessage();
  return waits;
}

bool TakeAwardOrNotice() {
  const auto awards = ServerAwards::Awards();
  if (awards.empty()) return TakeNotice();
  ServerAwards::CashOutAward(awards[0].id);
  return true;
}

const Given kGiven[] = {
    {"awards and notices", &ServerHandler::RequestDataFlush, &TakeAwardOrNotice, 3},
    {"prizes", &AskForPrizes, &TakePrize, 3}};

TEST(LostAnswers, CostNothingThatTheServerGivesAndDoubleNothing) {
  LocalServer server;
  WholeGame game({.server = server.url});
  ASSERT_TRUE(game.EnterLobby() && PlayUntil([] { return Player::Instance().id != " "; }));
  auto* ends = Object::Make("Ends")->Add<EndOfRequests>();
  FacebookPlugin::LogInStandIn(Player::Instance().id, {"standin-1", "standin-2"});
  Json settings =
      Json::Parse(R"({"awards": [{"kind": "credits", "amount": 5}, {"kind": "eggs", "amount": 1}],
                                  "notices": [{"msg": "Hello"}]})");
  auto set = [&](const char* trouble, int hours) {
    settings.Merge(Json::MakeMap({{"trouble", trouble}, {"time_shift", hours * 3600}}));
    server.Set(settings);
  };
  // Two of them from the same friend, who return what they are sent.
  int hours = 0;
  for (const char* to : {"standin-1", "standin-1", "standin-2"}) {
    set("", hours += 21);
    ASSERT_TRUE(AskServer("POST", "/api/prizes/" + Player::Instance().id,
                          Json::MakeMap({{"frnd", to}}))["success"]
                    .AsBool());
  }

  for (const Given& given : kGiven) {
    auto ask = [&](const char* trouble) {
      set(trouble, hours);
      const int before = ends->count;
      given.ask();
      EXPECT_TRUE(PlayUntil([&] { return ends->count > before; })) << given.name;
    };
    ask("lost");
    EXPECT_FALSE(given.take()) << given.name;
    int taken = 0;
    for (int i = 0; i < 4; ++i) {
      ask("");
      ask("");
      while (given.take()) ++taken;
      ask("lost");  // the server has heard what the game has
    }
    EXPECT_EQ(taken, given.count) << given.name;
  }
  FacebookPlugin::LogOutStandIn();
}

}  // namespace
