#include <filesystem>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/phone/links/DeeplinkComponent.h"
#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/player/Player.h"
#include "game/services/phone/DeeplinkDelegate.h"
#include "platform/Device.h"
#include "platform/plugins/LinkInbox.h"
#include "runtime/draw/Art.h"
#include "tests/game/app/AppTest.h"
#include "tests/game/whole/WholeGame.h"

namespace {

std::string Payload(std::string_view json) { return DeeplinkAction::Base64ForUrlEncode(json); }
void SendLink(std::string_view json) {
  ASSERT_TRUE(LinkInbox::Put("skarnholt://" + Payload(json)));
}
Decimal Purse() { return Player::Instance().credits(); }

using LinkDocuments = AppTest;

TEST_F(LinkDocuments, PayloadsAreReadFromEveryFormOfAddress) {
  const std::string document = R"({"ref":"a>>>?"})";  // has "+", "/" or "=" once encoded
  const std::string payload = Payload(document);
  ASSERT_TRUE(Contains(payload, "%2B") || Contains(payload, "%3D"));
  const std::pair<std::string, bool> cases[] = {
      {"https://host.example/?x=1&g=" + payload, true},
      {"https://host.example/" + payload + "/more?x=1", true},
      {"skarnholt://" + payload + "?x=1", true},
      {"skarnholt://" + payload + "/", true},
      {"https://host.example/?g=e30=", false},  // "{}" without its padding
      {"https://host.example", false},
      {"skarnholt://not*base64", false},
      {payload, false}};
  for (const auto& [url, carries] : cases) {
    DeeplinkComponent component;
    component.CheckForDeeplinkUrl(url, DeeplinkSource::Adjust);
    component.DequeueDeeplinkAction();
    EXPECT_EQ(component.Requests().referal, carries ? "a>>>?" : "") << url;
  }
  EXPECT_EQ(DeeplinkAction(R"({"action":"e30%3D","parameters":{"g":"W10%3D"}})").decodedAction,
            "[]");
  EXPECT_FALSE(DeeplinkAction(R"({"action":"e30%3D","parameters":[]})").IsValidAction());
  EXPECT_EQ(DeeplinkUri("app://abc/def?x=1", true).ToString(),
            "DeeplinkUri: scheme=app host=abc query=?x=1 absolutePath=/abc/def/");
}

TEST_F(LinkDocuments, AHostileOneAsksForNothingAndHoldsUpNoOther) {
  DeeplinkComponent component;
  auto take = [&](const std::string& json) {
    complaints.clear();
    component.ParseDeeplink(DeeplinkAction(Payload(json)), DeeplinkSource::PlainDeeplink);
    EXPECT_TRUE(component.DequeueDeeplinkAction()) << json;
  };
  for (std::string flaw :
       {R"("tickets":-5)", R"("tickets":"1e40")", R"("tickets":1000000001)", R"("tickets":[1])",
        R"("powerups":1.5)", R"("perk":"many")", R"("perk_duration":99999999)",
        R"("promo_price":0)", R"("url":"file:///etc/passwd")", R"("url":"mailto:a@b.c")",
        R"("url":"http://a b")", R"("expires":1)", R"("expires":"soon")", "cut off"}) {
    take(R"({"onetimekey":"k","credits":10,"scene":"Knight",)" + flaw + "}");
    EXPECT_FALSE(component.HasCurrentReward() || component.HasScene()) << flaw;
    EXPECT_NE(complaints, "") << flaw;
  }
  take(R"({"onetimekey":"j,k","credits":10})");
  EXPECT_FALSE(component.HasCurrentReward());
  take(
      R"({"onetimekey":"k","credits":"1,000","tickets":5,"powerups":2,"url":"https://a.example"})");
  ASSERT_EQ(component.Requests().currentRewards.size(), 3u);
  EXPECT_EQ(component.Requests().currentRewards[0].amount, 1000);
  EXPECT_EQ(component.Requests().currentRewards[2].consumable, Consumable::powerups);
  EXPECT_FALSE(LinkInbox::Put("skarnholt://" + std::string(LinkInbox::kLongestLink, 'A')));
}

TEST(LinksInTheGame, EveryWayInPaysAndAOneTimeLinkPaysOnce) {
  SendLink(R"({"ref":"only a referral"})");
  SendLink(R"({"credits":1000,"onetimekey":123})");
  WholeGame game;
  Decimal before = Purse();
  ASSERT_TRUE(game.EnterLobby());
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("StoreReceiptQueue"); }, 20));
  game.Wait(1.5f);
  EXPECT_EQ(Purse(), before + 1000);
  game.Press("Escape");
  game.Wait(1);
  EXPECT_FALSE(game.Find("StoreReceiptQueue"));
  ASSERT_TRUE(game.CloseWindows());

  SendLink(R"({"credits":1000,"onetimekey":123})");
  SendLink(R"({"credits":200,"onetimekey":12})");
  for (const char* junk :
       {"skarnholt://%%%", "skarnholt://\xff\x01?\xfe=\"", "file:///etc/passwd"}) {
    LinkInbox::Put(junk);
  }
  LinkInbox::Put("https://host.example/" + Payload(R"({"credits":30})"));
  LinkInbox::PutTappedNotice(R"({"credits":"1"})");
  LinkInbox::PutTappedNotice(R"({"credits":"3","promo":5,"notification_type":"11"})");
  game.Wait(15);
  ASSERT_TRUE(game.CloseWindows());  // a receipt for each
  EXPECT_EQ(Purse(), before + 1234);
  EXPECT_FALSE(DeeplinkComponent::Instance()->HasPromo());  // the sales have taken it
  EXPECT_TRUE(std::filesystem::is_empty(Device::DataFolder() + "/links"));
}

TEST(LinksInTheGame, AColdStartOpensTheMachineAndASceneLoadLosesNoLink) {
  SendLink(R"({"scene":"Knight"})");
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  ASSERT_TRUE(game.WaitUntil(WholeGame::InMachine, 30));
  EXPECT_EQ(LevelManager::currentLevelName(), "Knight");
  ASSERT_TRUE(game.WaitUntil([] {
    Art::Prepare({});
    return !TransitionUI::Instance()->IsActivated();
  }));

  SendLink(R"({"notification_type":"helpshift"})");
  game.Wait(0.6f);
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_TRUE(game.WaitUntil(HelpshiftPlugin::IsActive));
}

TEST(LinksInTheGame, OneThatLeadsToAnotherMachineWaitsForTheSpinAndWhatItWins) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(40);
  ASSERT_TRUE(game.EnterMachine("Stacked"));
  ASSERT_TRUE(game.CloseWindows());
  SlotsEngine& engine = *SlotsEngine::Instance();
  engine.debug.debugForceFreespin = true;
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([&] { return !engine.IsIdle(); }));
  engine.debug.debugForceFreespin = false;
  SendLink(R"({"scene":"Age4"})");
  DeeplinkComponent::Instance()->PerformAction();
  DeeplinkDelegate::Instance()->DoDeeplinkLogic();

  int spinsLeft = 0;
  ASSERT_TRUE(game.WaitUntil(
      [&] {
        if (LevelManager::currentLevelName() == "Age4") return true;
        if (game.Tap("Start")) engine.machine()->tokens.resize(2);  // the others take time
        game.Tap("Continue");
        spinsLeft = engine.machine()->GetTokenCount(SpinType::FREESPIN);
        return false;
      },
      120));
  EXPECT_EQ(spinsLeft, 0);
}

}  // namespace
