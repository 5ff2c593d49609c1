#include "game/app/bus/NotificationCenter.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/ui/coins/CanvasGenericCoinsGainedAnim.h"
#include "game/ui/coins/CoinStacks3D.h"
#include "game/ui/coins/GeneralCoinStack.h"
#include "game/ui/effects/shake.h"
#include "game/ui/text/CountUpLabel.h"
#include "game/ui/text/DynamicCountdownLabel.h"
#include "runtime/Preferences.h"
#include "runtime/app/Stage.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/SceneView.h"
#include "tests/game/player/PlayerTest.h"

namespace {

class CoinsTest : public PlayerTest {
 protected:
  Stage stage{320, 180};
};

TEST_F(CoinsTest, ARowStepsDownAndKeepsOneMarkOfItsTarget) {
  Object* purse = Template::MakeFromText(
      R"(<Object name="Bar"><Object name="Purse" tag="CoinDestinationParticle" at="0 400"/></Object>)");
  Object* made = stage.Make("coins/Row");
  auto* row = made->Get<GeneralCoinStackManager>();
  row->coinStacks.resize(3);
  row->stackVariance = 5;
  row->BuildStacks(0, 1);
  for (auto [pile, coins] : {std::pair{0, 5u}, {1, 3u}, {2, 1u}}) {
    EXPECT_EQ(row->coinStacks[pile]->Owner()->GetAllBelow<FlyingCoin>().size(), coins);
  }
  const std::size_t marks = purse->Children().size();
  made->SetActive(false);
  made->SetActive(true);
  EXPECT_EQ(purse->Children().size(), marks);

  row->coinStacks.resize(2);  // too few for the glow
  row->PlayStackAnimation(1000000);
  Ref<Object> coin = made->GetBelow<FlyingCoin>()->Owner();
  ASSERT_TRUE(stage.WaitUntil([&] { return !made->Child("A")->GetBelow<FlyingCoin>(); }, 4));
  EXPECT_NEAR(coin->WorldPosition().y, 400, 0.1);
  EXPECT_EQ(stage.Complaints(), "");
}

TEST_F(CoinsTest, ALargePileCanBePlayedAgainAfterEveryWayOut) {
  auto* pile = stage.Make("coins/Pile")->GetBelow<CoinStacks3D>();
  auto* gold = stage.Make("coins/FlyingGold")->Get<FlyingParticles>();
  for (float standing : {3.f, 0.6f}) {  // the second time they are still falling
    for (bool flying : {false, true}) {
      pile->Play();
      stage.Wait(standing);
      flying ? pile->CashOutFlying() : pile->CashOutAsParticles(gold);
      stage.Wait(1.6f);
      EXPECT_FALSE(pile->Owner()->GetBelow<Coin3D>());
      EXPECT_EQ(gold->Get<Particles>()->Count(), flying ? 0 : 16);
      gold->FlyToDestination();
      stage.Wait(1.4f);
    }
  }
  pile->SetActive(false);
  pile->Play();  // as a celebration does that wakes before its piles
  pile->SetActive(true);
  stage.Wait(3);
  for (int i = 0; Object * coin : pile->Owner()->Children()) {
    EXPECT_NEAR(coin->Position().y, 0.064 * i++, 1e-4);
    EXPECT_EQ(coin->Scale().x, 1);
  }
  EXPECT_TRUE(stage.Find("Pile/Glow"));
}

TEST_F(CoinsTest, CoinsOfALargePileWaitOutOfSightHoweverTallTheWindow) {
  for (Vec2 window : {Vec2{320, 180}, Vec2{180, 400}}) {
    stage.Resize(static_cast<int>(window.x), static_cast<int>(window.y));
    auto* pile = stage.Make("coins/Pile")->GetBelow<CoinStacks3D>();
    pile->Play();
    stage.Step();
    const std::vector<Coin3D*> coins = pile->Owner()->GetAllBelow<Coin3D>();
    ASSERT_EQ(coins.size(), 16u);
    for (std::size_t i = 1; i < coins.size(); ++i) {  // the first is on its way
      EXPECT_GT(coins[i]->Owner()->WorldPosition().y, SceneView::Visible().Top() + 50);
    }
  }
}

TEST_F(CoinsTest, ACountGoesOnFromTheAmountThatALabelWasGivenAsleep) {
  auto* label = Object::Make("Total")->Add<CountUpLabel>();
  label->resetOnEnable = false;
  label->SetActive(false);
  label->SetText(1000, 1000);
  label->SetActive(true);
  label->SetText(3000);
  stage.Wait(1);
  EXPECT_NEAR(label->mStartValue.ToDouble(), 2000, 50);
}

TEST_F(CoinsTest, GainedCoinsCountUpAndCloseOnce) {
  auto* gained = stage.Make("coins/Gained")->Get<CanvasGenericCoinsGainedAnim>();
  int closed = 0;
  gained->OnClosedCallback.Add(gained, [&] { ++closed; });
  gained->Play(1, 2, 5);
  stage.Wait(1);
  gained->Play(1000, 2000, 1);
  stage.Wait(0.4f);
  EXPECT_EQ(stage.Read("Number"), "1,000");
  stage.Wait(2.4f);
  EXPECT_EQ(stage.Read("Number"), "2,000");
  EXPECT_EQ(closed, 0);
  stage.Wait(0.4f);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(gained->IsActive());
}

TEST_F(CoinsTest, ACountdownFollowsItsBonus) {
  Restart().properties.last_more_games_bonus = DateTimeCheat::UtcNow() - TimeSpan::Seconds(90000);
  Template::MakeFromText(
      R"(<Object name="Timer"><Label/><DynamicCountdownLabel timerLabel="#Timer"/></Object>)");
  EXPECT_EQ(stage.Read("Timer"), "00:00:00");
  Player::Instance().properties.last_more_games_bonus =
      DateTimeCheat::UtcNow() - TimeSpan::Seconds(0.5);
  NotificationCenter::PostNotification(nullptr, kBonusCollected);
  stage.Wait(2.2f);
  EXPECT_EQ(stage.Read("Timer"), "READY IN:\n23:59:56");
}

TEST_F(CoinsTest, TheKnobsOfTheAdsChooseBetweenStoreAndFreeCoins) {
  const std::tuple<const char*, bool, bool> cases[] = {
      {R"({"a": 1, "video_ads": {"fb_l": "True"}})", true, true},
      {R"({"a": 1, "video_ads": {"fb_l": true}})", true, true},
      {R"({"video_ads": {"fb_l": true}})", true, false},
      {R"({"a": 1, "video_ads": {"gsb_ver": "2"}})", false, true},
      {R"({"a": 1, "video_ads": {"gsb_ver": 1, "fb_l": true}})", false, false},
      {"damaged", true, false}};
  for (auto [knobs, inLobby, isFree] : cases) {
    Preferences::Set("ad_display", std::string(knobs));
    Object* button =
        Template::MakeFromText(std::string(R"(<Object><Object name="Store"/><Object name="Free"/>
      <FreeCoinButtonReplacer storeOnlyGroup="#Store" freeCoinGroup="#Free" isLobbyButton=")") +
                               (inLobby ? "true" : "false") + "\"/></Object>");
    EXPECT_EQ(button->Child("Free")->IsOn(), isFree) << knobs;
    EXPECT_NE(button->Child("Store")->IsOn(), isFree) << knobs;
  }
}

TEST_F(CoinsTest, WhatIsShakenOrThrownLeavesNoTrace) {
  Object* made =
      Template::MakeFromText(R"(<Object at="5 7"><shake shakePosition="true" startDelay="0"/>
    <RigidBodyLauncher body="coins/Coin" playOnAwake="true" duration="1" emission="4"/></Object>)");
  EXPECT_TRUE(stage.WaitUntil([&] { return made->Position() != Vec3(5, 7); }, 0.3f));
  made->Get<shake>()->SetEnabled(false);
  stage.Wait(1.5f);
  EXPECT_EQ(made->Position(), Vec3(5, 7));
  EXPECT_EQ(made->Children().size(), 3u);
  stage.Wait(2);
  EXPECT_TRUE(made->Children().empty());
}

}  // namespace
