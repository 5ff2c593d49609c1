#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/net/JsonApiRequester.h"
#include "game/sync/OlderSave.h"
#include "game/sync/ThisServer.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "tests/game/player/PlayerTest.h"

namespace {

using OlderSaveTest = PlayerTest;

TEST_F(OlderSaveTest, PaysOnceWhatAKillHadCutOff) {
  Player& player = Player::Instance();
  player.SetCredits(1000);
  Preferences::Set("claimed_jackpot", "5000");
  Preferences::Set("claimed_pools", "300");
  OlderSave::PayJackpots();
  EXPECT_EQ(player.credits(), 6300);
  OlderSave::PayJackpots();
  EXPECT_EQ(player.credits(), 6300);
}

// The player's id on his own server goes with his data folder, and those on friends' servers wait
// there.
TEST_F(OlderSaveTest, EachServerKnowsThePlayerByOneId) {
  const std::string home = Device::DataFolder();
  Preferences::Set("player_server", "http://unix:/home/ada/.local/share/skarnholt:");
  Preferences::Set("player_ids", R"({"http://unix:/tmp/skarnholt-4711:": "friend",
      "http://unix:/home/ada/.local/share/skarnholt/12-ben@tower:": "tower"})");
  Player::Instance().id = "own";
  constexpr struct {
    const char *data, *server, *id;
  } kStarts[] = {{"/home/eve/skarnholt", "/home/eve/skarnholt", "own"},
                 {"/home/eve/skarnholt", "/tmp/skarnholt-4711", "friend"},
                 {"/media/disk", "/media/disk/12-ben@tower", "tower"},
                 {"/media/disk", "/tmp/skarnholt-4712", " "},
                 {"/media/disk", "/media/disk", "own"}};
  for (const auto& [data, server, id] : kStarts) {
    Device::SetDataFolder(data);
    JsonApiRequester::Instance().SetServerURL(Str("http://unix:", server, ":"));
    ThisServer::TakeUpId();
    EXPECT_EQ(Player::Instance().id, id) << server;
  }

  // Nor does a number in the name of his own folder make it a friend's.
  Device::SetDataFolder("/home/ada/2026-skarnholt");
  JsonApiRequester::Instance().SetServerURL("http://unix:/home/ada/2026-skarnholt:");
  Preferences::Set("player_server", "http://unix:/home/ada/2026-skarnholt:");
  ThisServer::TakeUpId();
  EXPECT_EQ(Player::Instance().id, "own");
  Device::SetDataFolder(home);
}

}  // namespace
