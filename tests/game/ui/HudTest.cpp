#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerSlots.h"
#include "game/ui/behaviours/StatusBars.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/effects/ParticleAttraction.h"
#include "game/ui/hud/BetControls.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/text/Ordinal.h"
#include "game/ui/text/TimeTool.h"
#include "game/ui/windows/Monolith.h"
#include "game/ui/windows/WindowSlots.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "tests/game/player/PlayerTest.h"

namespace {

TEST(NumberTextTest, LargeAmountsTakeFewFigures) {
  struct {
    Decimal number;
    const char* rounded;
    const char* cut;
  } cases[] = {{0, "0", "0"},
               {999, "999", "999"},
               {1000, "1K", "1K"},
               {1234567, "1.23M", "1.23M"},
               {1205000, "1.2M", "1.2M"},
               {1299000, "1.3M", "1.29M"},
               {123456, "123K", "123K"},
               {999999, "1000K", "999K"},
               {2'500'000'000'000, "2.5T", "2.5T"},
               {Decimal::Max(), "79228S", "79228S"}};
  for (const auto& c : cases) {
    EXPECT_EQ(MetricSystem::Abbreviate(c.number, 3, true, false), c.rounded);
    EXPECT_EQ(MetricSystem::Abbreviate(c.number, 3, false, false), c.cut);
  }
  EXPECT_EQ(MetricSystem::Abbreviate(2500000), "2.5[7bdaff]M[-]");
  EXPECT_EQ(MetricSystem::Abbreviate(2500000, 3, true, true, 1000, true, true),
            "2.5<color=#7bdaff> M</color>");
  EXPECT_EQ(MetricSystem::Abbreviate(1234.5_d, 3, true, false, 10000), "1235");
  EXPECT_EQ(MetricSystem::ColorToHex(MetricSystem::GetMetricColor(5000)), "ACA4F4");
}

TEST(NumberTextTest, RanksAndClocks) {
  std::string ranks;
  for (int i : {1, 2, 3, 4, 11, 12, 13, 21, 111, 1022}) ranks += Ordinal::GetOrdinalFormat(i) + " ";
  EXPECT_EQ(ranks, "1st 2nd 3rd 4th 11th 12th 13th 21st 111th 1,022nd ");
  auto clock = [](double s) { return TimeTool::FormatTimeRemainingFlexible(TimeSpan::Seconds(s)); };
  EXPECT_EQ(clock(2529), "42:09");
  EXPECT_EQ(clock(3600), "1:00:00");
  EXPECT_EQ(clock(86400 + 7384), "1:02:03:04");
  EXPECT_EQ(TimeTool::FormatTimeRemainingMinute(TimeSpan::Hours(26)), "1560:00");
}

class HudTest : public PlayerTest {
 protected:
  HudTest() {
    Player::Instance().SetCredits(1000);
    view = Template::Make("hud/Balance")->Get<CurrencyStatView>();
    Frame::Step();
  }
  std::string Shown() const { return view->tickUpLabel()->Get<Label>()->Text(); }
  static void SetBalance(int credits) {
    Player::Instance().SetCredits(credits);
    NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
  }
  CurrencyStatView* view;
};

TEST_F(HudTest, AGainTicksUpAndAPriceIsGoneAtOnce) {
  EXPECT_EQ(Shown(), "1,000");
  SetBalance(5000);
  EXPECT_FLOAT_EQ(view->GetTickTimeLeft(), 2);
  Wait(1);
  EXPECT_NEAR(view->tickUpLabel()->CurrentValue().ToDouble(), 3000, 100);
  SetBalance(5000);  // told again, it still arrives in time
  Wait(1.1f);
  EXPECT_EQ(Shown(), "5,000");
  SetBalance(9000);
  Wait(1);
  SetBalance(6000);  // on from there
  SetBalance(8000);
  Wait(2.1f);
  EXPECT_EQ(Shown(), "8,000");
  EXPECT_EQ(view->GetTickTimeLeft(), 0);
  SetBalance(4000);
  EXPECT_EQ(Shown(), "4,000");
}

// Or the window that greets the player as it rises would cover the count.
TEST_F(HudTest, BehindTheCurtainAGainIsThereAtOnce) {
  WindowSlots::IsCurtainDown.Replace([] { return true; });
  SetBalance(5000);
  EXPECT_EQ(Shown(), "5,000");
  WindowSlots::IsCurtainDown.Restore();
}

TEST_F(HudTest, AHeldOrHiddenBalanceCatchesUpLater) {
  view->HoldDisplayValue(true);
  SetBalance(1050);
  Wait(1);
  EXPECT_EQ(Shown(), "1,000");
  view->HoldDisplayValue(false);
  Wait(0.6f);
  EXPECT_EQ(Shown(), "1,050");
  view->SetActive(false);
  SetBalance(9000);
  EXPECT_FALSE(view->IsActive());  // nobody but its owner shows it again
  view->SetActive(true);
  Wait(2.1f);
  EXPECT_EQ(Shown(), "9,000");
}

TEST_F(HudTest, ABalanceThatHidItselfComesBackUnlessItsOwnerHasTakenOver) {
  static bool sold;
  auto refresh = [this](bool isSold) {
    sold = isSold;
    view->ForceUpdate();
    return view->IsActive();
  };
  HudSlots::IsSold.Replace([](VariableSpriteType) { return sold; });
  EXPECT_FALSE(refresh(false));
  EXPECT_TRUE(refresh(true));
  EXPECT_FALSE(refresh(false));
  view->SetHoldDisplayValue(true);  // as a popup shows its copy, and hides it
  view->SetActive(true);
  view->SetActive(false);
  EXPECT_FALSE(refresh(true));
  HudSlots::IsSold.Restore();
}

TEST_F(HudTest, CollectedCoinsFlyIntoAPurseThatShowsTheBalanceBefore) {
  auto* coins = Monolith::Instance() ? CoinsEffectsManager::Instance() : nullptr;
  ASSERT_TRUE(coins);
  Frame::Step(2);
  int finished = 0;
  Object* button = Object::Make("Collect");
  Player::Instance().AddCredits(4000, "Not Tracked");
  coins->PlayEffect(button, button, true, 2.5f, button, [&] { ++finished; });
  Wait(0.4f);
  EXPECT_EQ(coins->StatView->tickUpLabel()->CurrentValue(), 1000);
  Wait(1);
  EXPECT_TRUE(coins->StatIsCountingUp() && coins->effect->IsActive());
  coins->PlayEffect(button, nullptr, false, 2.5f, button,
                    [&] { ++finished; });  // into the same purse
  Wait(1.3f);
  EXPECT_EQ(finished, 1);
  EXPECT_TRUE(coins->effect->IsActive());  // the second one still flies
  EXPECT_EQ(Shown(), "5,000");             // below, without counting the same coins again
  Wait(2);
  EXPECT_EQ(finished, 2);
  EXPECT_FALSE(coins->effect->IsActive());
  coins->HideBank();
  Wait(0.5f);
  EXPECT_FALSE(coins->StatView->IsActive());
}

TEST_F(HudTest, BetsClimbTheLadderAndStayWhereTheyAreWhenShown) {
  SlotsEngine* engine = SlotsEngine::Instance();
  Wait(0.5f);  // until it has chosen a first bet
  Economy::recalcPercentageBets();
  int last = Economy::getBetCount() - 1;
  ASSERT_GT(last, 1);
  engine->SetBetLevel(Economy::getBet(last), true);
  auto* controls = Template::Make("hud/BetControls")->Get<BetControls>();
  Frame::Step(2);
  EXPECT_EQ(SlotsEngine::betLevelSelection, Economy::getBet(last));  // as the player left it
  EXPECT_FALSE(controls->buttonPlus->IsUsable());
  controls->BetMinusButton();
  EXPECT_EQ(SlotsEngine::betLevelSelection, Economy::getBet(last - 1));
  EXPECT_EQ(controls->betPopupLabel->Text(),
            MetricSystem::Abbreviate(EngineSlots::PlayPrice(Economy::getBet(last - 1))));
  EXPECT_TRUE(controls->buttonPlus->IsUsable());
  NotificationCenter::PostNotification(nullptr, kBetButtonLock);
  EXPECT_FALSE(controls->buttonPlus->IsUsable() || controls->buttonMinus->IsUsable());
}

TEST_F(HudTest, ANewLevelPaysItsRewardOnce) {
  BonusSlots::GetFreeCoinAmountForLevel.Replace([](int) { return Decimal(500); });
  Object* panel = Template::Make("hud/LevelUp");
  NotificationCenter::PostNotification(nullptr, kLevelUp);
  Wait(2);
  EXPECT_EQ(panel->FindBelow("Amount")->Get<Label>()->Text(), "+500");
  EXPECT_EQ(Player::Instance().credits(), 1000);
  Wait(3);
  EXPECT_EQ(Player::Instance().credits(), 1500);
  EXPECT_FALSE(panel->Child("SlideIn")->IsOn());
  NotificationCenter::PostNotification(nullptr, kLevelUp);
  panel->DestroyNow();  // as when the player leaves the machine
  EXPECT_EQ(Player::Instance().credits(), 2000);
  BonusSlots::GetFreeCoinAmountForLevel.Restore();
}

TEST_F(HudTest, PlusWakesWhenTheLadderGrows) {
  SlotsEngine* engine = SlotsEngine::Instance();
  Wait(0.5f);
  bool byBalance = std::exchange(Economy::usingPercentageBets, false);
  std::vector<Decimal> ladder = std::exchange(Economy::bets, {10, 20});
  engine->SetBetLevel(20, true);
  auto* controls = Template::Make("hud/BetControls")->Get<BetControls>();
  Frame::Step(2);
  EXPECT_FALSE(controls->buttonPlus->IsUsable());
  Economy::bets.push_back(50);
  ScreenSlots::UpdateBetPopupChoices();
  EXPECT_TRUE(controls->buttonPlus->IsUsable());
  Economy::bets = ladder;
  Economy::usingPercentageBets = byBalance;
}

TEST_F(HudTest, AFullScreenGivesEachPartItsOwnAlphaBack) {
  Object* bar = Template::MakeFromText(R"(<Object>
      <SetAlphaOnFullScreen doRecursively="true" alphaOverrides="#Shade" alphaValues="0.4"/>
      <Object name="Shade"><Panel/></Object><Object name="Plain"><Panel/></Object></Object>)");
  auto alpha = [&](const char* part) { return bar->Child(part)->Get<Panel>()->Alpha(); };
  for (bool full : {true, false}) {
    NotificationCenter::PostNotification(nullptr, kFullScreenToggle, full);
    Wait(2);
    EXPECT_FLOAT_EQ(alpha("Shade"), full ? 0 : 0.4f);
    EXPECT_FLOAT_EQ(alpha("Plain"), full ? 0 : 1);
  }
}

TEST_F(HudTest, BarsFollowTheirNoticesUnlessLocked) {
  Object* bar = Object::Make("Bar");
  auto* fade = bar->Add<ToggleStatusBarAlpha>();
  auto* panel = bar->Add<Panel>();
  Object* other = Template::MakeFromText(
      "<Object name='Other'><ToggleStatusBarActive controlType='TopStatusBar' targets='#Target'/>"
      "<Object name='Target'/></Object>");
  auto post = [](const char* name, NotificationData data = {}) {
    NotificationCenter::PostNotification({nullptr, name, std::move(data)});
    Wait(0.5f);
  };
  post("OnHideBottomStatusBar");
  EXPECT_EQ(panel->Alpha(), 0);
  post("OnShowBottomStatusBar");
  EXPECT_EQ(panel->Alpha(), 1);
  post("OnHideTopStatusBar");
  EXPECT_FALSE(other->Child("Target")->IsOn());
  NotificationData bars{{"ControlsType", std::vector<ControlsType>{fade->controlType}}};
  post("OnHideStatusBar", bars);
  post("OnShowBottomStatusBar");
  EXPECT_EQ(panel->Alpha(), 0);
  post("OnShowStatusBar", bars);
  EXPECT_EQ(panel->Alpha(), 1);
}

}  // namespace
