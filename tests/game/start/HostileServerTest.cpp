#include <gtest/gtest.h>

#include <optional>

#include "game/ads/AdsManager.h"
#include "game/net/NetworkCheck.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/storage/KnobsModel.h"
#include "game/sync/ServerAwards.h"
#include "game/sync/ServerHandler.h"
#include "game/sync/ServerMessages.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class HostileServer : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    ASSERT_TRUE(PlayUntil([] { return Player::Instance().id != " "; }));
  }

  // Syncs until the game complains, and a little longer.
  std::string ComplaintsAt(const Json& settings) {
    server.Set(settings);
    std::string complaints;
    for (int tries = 0; tries < 100 && complaints.empty(); ++tries) {
      ServerHandler::RequestDataFlush();
      AskServer("GET", "/api/health");
      complaints = game.Complaints();
    }
    server.Set(Json::MakeMap());
    PlayUntil([] { return false; }, 30);
    game.Complaints();
    return complaints;
  }

  // The dice are left to the knobs, so the spin may win free spins, which wait for the player.
  bool SpinAndPlayOut() {
    auto inFreeSpins = [] { return FreeSpinSlots::Status() != FreeSpinStatus::Disabled; };
    if (!game.Spin() && !inFreeSpins()) return false;
    for (int seconds = 0; seconds < 600 && inFreeSpins(); ++seconds) {
      game.Press("Space");
      game.Wait(1);
    }
    return !inFreeSpins();
  }

  LocalServer server;
  WholeGame game{{.server = server.url}};
};

TEST_F(HostileServer, WhatCannotBeRightIsLoggedAndChangesNothing) {
  auto state = [] {
    const Player& player = Player::Instance();
    return Str(player.level(), " ", player.credits(), " ", player.vipPoints(), " ", player.support,
               " ", ServerAwards::Awards().size(), " ", ServerMessages::First().has_value(), " ",
               KnobsModel::getKnobsData().Write());
  };
  const std::string before = state(), huge(100'000, 'x');
  std::vector<std::string> awards;
  for (int id = 0; id < 101; ++id) {
    awards.push_back(Str(R"({"kind": "credits", "amount": 1, "id": )", id, "}"));
  }
  const std::pair<std::string, const char*> cases[] = {
      {R"({"trouble": "malformed"})", "No JSON object"},
      {R"({"knobs": {"gameplay": 5}})", "gameplay"},
      {R"({"knobs": {"gameplay": {"a": ")" + huge + R"("}}})", "gameplay"},
      {R"({"knobs": {"gameplay": {"dg_e": [{}]}}})", "dg_e"},
      {R"({"knobs": {"gameplay": {"lpp": {"en": "perhaps"}}}})", "perhaps"},
      {R"({"knobs": {"gameplay": {"lpp": 5}}})", "lpp"},
      {R"({"knobs": {"ad_display": {"android_games_to_show": true}}})", "games_to_show"},
      {R"({"knobs": {"ad_display": {"ac_gsb": 7}}})", "ac_gsb"},
      {R"({"user": {"level": 50, "credits": "-5"}})", "credits"},
      {R"({"user": {"level": 50, "credits": "79228162514264337593543950335"}})", "credits"},
      {R"({"user": {"level": 50, "experience_bind": []}})", "experience_bind"},
      {R"({"user": {"level": -3, "credits": "0", "override_user_data": true}})", "level"},
      {R"({"user": {"support": "../[ff0000]"}})", "support"},
      {R"({"user": {"id": "0123", "level": 50, "credits": "123"}})", "another player"},
      {R"({"awards": [{"kind": "credits", "amount": -1000000}]})", "award"},
      {R"({"awards": [)" + Join(awards, ",") + "]}", "awards"},
      {R"({"notices": [{"id": "n", "msg": ")" + huge + R"("}]})", "notice"}};
  for (const auto& [settings, logged] : cases) {
    SCOPED_TRACE(settings.substr(0, 80));
    EXPECT_TRUE(Contains(ComplaintsAt(Json::Parse(settings)), logged));
    ASSERT_EQ(state(), before);
  }
}

TEST_F(HostileServer, ANumberAsPeopleWriteItIsNoMalformedKnob) {
  server.Set(Json::Parse(R"({"knobs": {"ad_display": {"android_games_to_show": "1,000"}}})"));
  EXPECT_TRUE(PlayUntil([] {
    ServerHandler::RequestDataFlush();
    return AdsManager::Instance()->SpinsToShowInterstitial() == 1000;
  }));
}

TEST_F(HostileServer, ATextThatWasOnceSentAsANumberIsPutRight) {
  for (const char* sent : {"28", "\"28b\""}) {
    server.Set(Json::Parse(Str(R"({"knobs": {"gameplay": {"lkc": {"ver": )", sent, "}}}}")));
    EXPECT_TRUE(PlayUntil([&] {
      ServerHandler::RequestDataFlush();
      return KnobsModel::getGameplayKnobs().getData()["lkc"]["ver"].Write() == sent;
    })) << sent;
  }
}

TEST_F(HostileServer, AHighestBetBindsFromTheAnswerThatBringsIt) {
  const std::size_t before = Economy::bets.size();
  const Decimal cap = Economy::bets[before - 3];
  server.Set(Json::MakeMap(
      {{"knobs", Json::MakeMap({{"gameplay", Json::MakeMap({{"maxbet", cap.ToText()}})}})}}));
  ASSERT_TRUE(PlayUntil([&] {
    ServerHandler::RequestDataFlush();
    return KnobsModel::maxBet() == cap;
  }));
  EXPECT_EQ(Economy::bets.back(), cap);
}

TEST_F(HostileServer, NoValueOfAKnobStopsThePlay) {
  for (const char* value : {"2147483647", "-2147483648", "0", "7e28"}) {
    SCOPED_TRACE(value);
    std::string knobs = Replace(R"({"knobs": {"features": {"x": @}, "gameplay": {
        "nrng_threshold": @, "nrng_percent": @, "rng_postupdate_spins": @, "maxbet": @, "lvl_c": @,
        "n_mch_day": @, "n_m": {"en": true, "p_l_d": @},
        "rng_deg": {"en": "true", "lb": @, "vlb": @, "dtn": @, "mx": @, "bsc": @, "c": @}}}})",
                                "@", value);
    Json settings = Json::Parse(knobs);
    server.Set(settings);
    ASSERT_TRUE(PlayUntil([&] {
      ServerHandler::RequestDataFlush();
      return KnobsModel::getGameplayKnobs().getData()["maxbet"].Write() ==
             settings["knobs"]["gameplay"]["maxbet"].Write();
    }));
    ASSERT_TRUE(game.EnterMachine("Knight"));
    ASSERT_TRUE(game.CloseWindows());
    ASSERT_TRUE(SpinAndPlayOut());
    ASSERT_TRUE(game.EnterLobby());
    std::string complaints = game.Complaints();
    for (std::string_view line : Split(complaints, '\n')) {
      EXPECT_TRUE(line.empty() || Contains(line, "rng_deg") || Contains(line, "FD knob")) << line;
    }
  }
}

TEST_F(HostileServer, TheImmediateCheckTellsTheTruth) {
  for (const char* trouble : {"", "error", "malformed", ""}) {
    server.Set(Json::MakeMap({{"trouble", trouble}}));
    std::optional<bool> heard;
    App::CheckNetWorkImmediatly(ServerHandler::Instance(), [&](bool is) { heard = is; });
    ASSERT_TRUE(PlayUntil([&] { return heard.has_value(); }));
    EXPECT_EQ(*heard, !*trouble) << trouble;
  }
}

}  // namespace
