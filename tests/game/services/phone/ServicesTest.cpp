#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/lobby/bars/PlayerExperienceBar.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/device/SetLangugeFromOS.h"
#include "game/phone/outside/GDPRHelper.h"
#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/phone/outside/InstalledAppsPlugin.h"
#include "game/player/NewBuyersExtra.h"
#include "game/player/Player.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/services/phone/UpdatePrompt.h"
#include "game/services/progress/ProgressWindows.h"
#include "game/sync/ServerHandler.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "platform/Device.h"
#include "platform/plugins/OtherApps.h"
#include "platform/plugins/PluginMessages.h"
#include "runtime/app/AppLife.h"
#include "runtime/input/Clipboard.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/TextInput.h"
#include "tests/game/app/AppTest.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

bool Shows(WholeGame& game, const char* window) {
  bool shown = PlayUntil([&] { return game.Find(window); }, 3000);
  game.Wait(0.6f);
  return shown;
}

bool OpenFromSettings(WholeGame& game, const char* button, const char* window) {
  return game.CloseWindows() && game.Tap("Settings") && Shows(game, "SettingsWindow") &&
         game.Tap(button) && Shows(game, window);
}

bool Arrive(WholeGame& game) {
  return game.EnterLobby() && PlayUntil([] { return Player::Instance().id != " "; });
}

TEST(Progress, TwoCodesCarryAPlayerFromOneDataFolderToAnother) {
  LocalServer server;
  std::string home = Device::DataFolder(), support, code;
  {
    WholeGame game({.server = server.url});
    ASSERT_TRUE(Arrive(game));
    game.SetLevel(17);
    Player::Instance().SetCredits(123456789);
    NewBuyersExtra::Settle(false);  // a vault, which can't pay it
    Player::Instance().total_purchased = 4.99f;
    PlayUntil([] { return false; }, 200);
    ASSERT_TRUE(OpenFromSettings(game, "SaveProgress", "SaveProgressPopUp"));
    PlayUntil([] { return false; }, 300);
    support = Player::Instance().support;
    code = Player::Instance().linkCode;
    EXPECT_TRUE(Contains(game.Read("Codes"), support) && Contains(game.Read("Codes"), code));
    ASSERT_TRUE(game.Tap("SaveProgressPopUp/Buttons/First"));
    EXPECT_TRUE(Contains(Clipboard::Read(), code));
  }
  Device::SetDataFolder(home + "/other");
  WholeGame game({.server = server.url});
  ASSERT_TRUE(Arrive(game));
  ASSERT_NE(Player::Instance().support, support);
  auto restore = [&](const std::string& id, const std::string& link) {
    game.Find("SupportIdInput")->Get<TextInput>()->SetText(id);
    game.Find("LinkCodeInput")->Get<TextInput>()->SetText(link);
    return game.Tap("RestoreProgressPopUp/Buttons/First");
  };
  ASSERT_TRUE(OpenFromSettings(game, "RestoreProgress", "RestoreProgressPopUp"));
  ASSERT_TRUE(restore(Replace(support, "-", ""), code));
  game.Wait(1);
  EXPECT_TRUE(Contains(game.Read("Error"), "with its dashes"));
  ASSERT_TRUE(restore(support, "wrong"));
  ASSERT_TRUE(Shows(game, "UpdateAppPrompt"));
  EXPECT_EQ(Player::Instance().level(), 1);

  ASSERT_TRUE(OpenFromSettings(game, "RestoreProgress", "RestoreProgressPopUp"));
  ASSERT_TRUE(restore(support, code));
  ASSERT_TRUE(Shows(game, "SuccessProgressPopup"));
  EXPECT_EQ(Player::Instance().level(), 17);
  EXPECT_EQ(Player::Instance().credits(), 123456789);
  EXPECT_TRUE(Player::Instance().total_purchased > 0 && NewBuyersExtra::IsDue());
  EXPECT_EQ(Player::Instance().uuid, Device::Id());
  EXPECT_TRUE(
      Contains(game.Find("Player")->GetBelow<PlayerExperienceBar>()->levelLabel->Text(), "17"));
  EXPECT_NE(game.Find("MachineDisplayRoot_Age4")->Get<MachineDisplayRoot_03>()->currentState,
            MachineButtonState::lockedLevel);
  ASSERT_TRUE(game.Tap("SuccessProgressPopup/Buttons/First"));
  ASSERT_TRUE(Shows(game, "SaveProgressPopUp"));
  EXPECT_TRUE(game.Read("Codes").starts_with("New"));
}

// They come some seconds after the player's last touch, and the old ones lead nowhere.
TEST(Progress, AnAutospinWaitsUntilTheNewCodesAreSeen) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("Knight") && game.CloseWindows());
  ButtonAutoSpin::Instance()->StartAutoSpin();
  game.Wait(2);
  ConnectionlessPopupManager::EnableWindow<SuccessProgressPopup>(1, true);
  game.Wait(7);
  EXPECT_TRUE(game.Find("SuccessProgressPopup"));
}

TEST(Progress, CodesThatArriveWhileTheWindowIsOpenLeadToTheProgress) {
  LocalServer server(Json::MakeMap({{"trouble", "error"}}));
  WholeGame game({.server = server.url});
  ASSERT_TRUE(game.EnterLobby());
  PlayUntil([] { return false; }, 200);
  ASSERT_EQ(Player::Instance().id, " ");
  game.SetLevel(17);
  server.Set(Json::MakeMap());
  ASSERT_TRUE(OpenFromSettings(game, "SaveProgress", "SaveProgressPopUp"));
  ASSERT_TRUE(PlayUntil([] { return Player::Instance().id != " "; }, 3000));
  Json sameDevice = Json::MakeMap({{"device", Player::Instance().uuid}});
  int level = 0;
  for (int tries = 0; tries < 50 && level == 0; ++tries) {
    level = AskServer("POST", "/api/users", sameDevice)["user"]["level"].AsInt();
  }
  EXPECT_EQ(level, 17);
}

TEST(Progress, AnAccountWithoutProgressIsNotCalledRestored) {
  LocalServer server;
  WholeGame game({.server = server.url});
  ASSERT_TRUE(Arrive(game));
  Json empty = AskServer("POST", "/api/users", Json::MakeMap({{"device", "another"}}))["user"];
  ASSERT_TRUE(OpenFromSettings(game, "RestoreProgress", "RestoreProgressPopUp"));
  game.Find("SupportIdInput")->Get<TextInput>()->SetText(empty["support"].AsText());
  game.Find("LinkCodeInput")->Get<TextInput>()->SetText(empty["link_code"].AsText());
  ASSERT_TRUE(game.Tap("RestoreProgressPopUp/Buttons/First"));
  EXPECT_TRUE(Shows(game, "UpdateAppPrompt"));
}

TEST(Progress, WithoutAServerThePlayerIsToldSo) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  for (const char* button : {"SaveProgress", "RestoreProgress"}) {
    EXPECT_TRUE(OpenFromSettings(game, button, "UpdateAppPrompt")) << button;
  }
  const LocalServer server;  // that is back is found by the next tap
  JsonApiRequester::Instance().SetServerURL(server.url);
  ASSERT_TRUE(OpenFromSettings(game, "SaveProgress", "SaveProgressPopUp"));
  EXPECT_TRUE(PlayUntil([] { return Player::Instance().id != " "; }));
  EXPECT_TRUE(game.Find("SaveProgressPopUp"));
}

TEST(Progress, AFailedSaveIsToldInPlaceOfTheCodes) {
  LocalServer server;
  WholeGame game({.server = server.url});
  ASSERT_TRUE(Arrive(game));
  server.Set(Json::MakeMap({{"trouble", "malformed"}}));
  ASSERT_TRUE(game.CloseWindows());
  ConnectionlessPopupManager::EnableWindow<SaveProgressPopUp>(1, true);
  EXPECT_TRUE(Shows(game, "UpdateAppPrompt"));
  EXPECT_FALSE(game.Find("SaveProgressPopUp"));
}

TEST(UpdatePrompts, ANewerVersionIsAnnouncedOnceAndAForcedOneCannotBeClosed) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  auto announce = [&](const char* version, const char* url = "https://store.example") {
    UpdatePrompt::Init(Json::MakeMap({{"android_version_code", version}, {"android_url", url}}));
    game.Wait(1);
    return game.Find("UpdateAppPrompt") != nullptr;
  };
  const std::pair<const char*, bool> announcements[] = {{"5", false},  // the first that one hears
                                                        {"6", true},       {"6", false},
                                                        {"skip 7", false}, {"0.9", false},
                                                        {"12", true},      {"force 1", false}};
  for (const auto& [version, prompts] : announcements) {
    EXPECT_EQ(announce(version), prompts) << version;
    ASSERT_TRUE(game.CloseWindows());
  }
  EXPECT_FALSE(announce("force 2.1.3", "file:///bin/sh"));
  ASSERT_TRUE(announce("force 2.1.3"));
  game.Press("Escape");
  game.Tap("UpdateAppPrompt/Buttons/First");
  game.Wait(1);
  EXPECT_TRUE(game.Find("UpdateAppPrompt"));
}

TEST(Support, AMessageReachesTheServerAndIsAnswered) {
  LocalServer server(Json::MakeMap({{"support_reply", "On our way"}}));
  WholeGame game({.server = server.url});
  ASSERT_TRUE(Arrive(game));
  ASSERT_TRUE(OpenFromSettings(game, "Help", "SupportWindow"));
  EXPECT_TRUE(HelpshiftPlugin::IsActive());
  HelpshiftPlugin::Instance()->ShowSupport("Where is my hat?");
  ASSERT_TRUE(Shows(game, "SupportWindow/Nothing"));
  ASSERT_TRUE(game.Tap("Send"));
  EXPECT_TRUE(PlayUntil([&] { return game.Read("Body") == "On our way"; }, 3000));
  game.Wait(1);
  ASSERT_TRUE(game.CloseWindows());
  EXPECT_FALSE(HelpshiftPlugin::IsActive());
}

TEST(Support, AHugeAnswerIsLoggedAndNotShown) {
  LocalServer server(Json::MakeMap({{"support_reply", std::string(100'000, 'x')}}));
  WholeGame game({.server = server.url});
  ASSERT_TRUE(Arrive(game));
  HelpshiftPlugin::Instance()->ShowSupport("Where is my hat?");
  ASSERT_TRUE(Shows(game, "SupportWindow/Nothing") && game.Tap("Send"));
  EXPECT_TRUE(PlayUntil([&] { return Contains(game.Complaints(), "conversation is refused"); }));
  game.Wait(1);
  EXPECT_FALSE(game.Read("Body").starts_with("xxx"));
  EXPECT_TRUE(game.CloseWindows());
}

TEST(Plugins, TapsWhileLoadingArePaidAndLateMessagesArrive) {
  const WholeGame::Options options{.save = Device::DataFolder() + "/taps.db"};
  for (bool isNew : {true, false}) {  // the bonus wheel waits for a player who returns
    WholeGame game(options);
    ASSERT_EQ(Player::Instance().firstSession, isNew);
    Decimal before = Player::Instance().credits();
    for (int i = 0; i < 3; ++i) {
      game.Step(8);
      ASSERT_TRUE(game.Tap("TapCoin")) << i;
    }
    ASSERT_TRUE(game.EnterLobby());
    NotificationCenter::PostNotification(nullptr, kLobbyLoadingComplete);
    game.Wait(8);
    EXPECT_EQ(Player::Instance().credits(), before + 3);
    EXPECT_FALSE(game.Find("TapCoin"));
  }

  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight"));
  for (const char* referral : {"first", "second"}) {
    PluginMessages::Send(PluginMessages::kCallbacks, "OnAdxReferral", referral);
  }
  PluginMessages::Send(PluginMessages::kCallbacks, "setVideoWatcher");
  game.Step();
  EXPECT_EQ(Preferences::GetText("adxReferral"), "first");
  EXPECT_EQ(Preferences::GetInt("reward_watcher"), 1);
}

TEST(Plugins, TheListOfOtherGamesOutlastsASceneLoad) {
  LocalServer server(Json::Parse(
      R"({"network_games": [{"name": "A", "package_name": " a.app "}, {"package_name": "b.app"}]})"));
  OtherApps::SetInstalled("a.app", true);
  WholeGame game({.server = server.url});
  ASSERT_TRUE(game.EnterMachine("Knight"));
  ASSERT_TRUE(PlayUntil([] { return InstalledAppsPlugin::PackagesToCheck().size() == 2; }, 3000));
  InstalledAppsPlugin::UpdateInstalledApps();
  EXPECT_TRUE(InstalledAppsPlugin::PackagesToCheck()[0].isInstalled);
  EXPECT_FALSE(InstalledAppsPlugin::PackagesToCheck()[1].isInstalled);
}

using Wrappers = AppTest;

TEST_F(Wrappers, OnlyAUsableAnswerOnConsentIsKept) {
  std::string heard;
  GDPRHelper::AddRequestListener(Object::Make("Owner"),
                                 [&](bool ask) { heard += ask ? "y" : "n"; });
  GDPRHelper::OnRequestComplete("", Json::Parse(R"({"success": false, "show": true})"));
  EXPECT_FALSE(GDPRHelper::ReceivedData());
  GDPRHelper::OnRequestComplete("", Json::Parse(R"({"success": true, "show": "true"})"));
  EXPECT_EQ(heard, "nny");
  EXPECT_FALSE(GDPRHelper::RequestLocation());
}

TEST_F(Wrappers, TheLanguageIsTheLastTableThatSuitsTheLocale) {
  const std::pair<const char*, const char*> cases[] = {
      {"pt-BR", "pt-BR"}, {"pt-PT", "pt"}, {"es-MX", "es"}, {"es", "es"}, {"fr-FR", "none"}};
  for (const auto& [locale, language] : cases) {
    EXPECT_EQ(SetLangugeFromOS::checkIfLanguageExists(locale, {"en", "es", "pt", "pt-BR"})
                  .value_or("none"),
              language);
  }
}

TEST(AppLives, TheGameResumesOnlyWhenTheLastReasonHasGone) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  AppLife::SetPaused(AppLife::Reason::Unfocused, true);
  EXPECT_NE(PlayerProperties::LastSeenDateString(), "");
  AppLife::SetPaused(AppLife::Reason::Hidden, true);
  AppLife::SetPaused(AppLife::Reason::Unfocused, false);
  EXPECT_TRUE(Player::Instance().isNew);
  AppLife::SetPaused(AppLife::Reason::Hidden, false);
  EXPECT_FALSE(Player::Instance().isNew);
}

}  // namespace
