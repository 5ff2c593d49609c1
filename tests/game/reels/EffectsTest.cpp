#include <gmock/gmock.h>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/MachineType.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/flights/FlyingExperience.h"
#include "game/reels/growing/ExpandingHandlers.h"
#include "game/reels/lights/LineEffects.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/symbolfx/SymbolFX.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxEffects.h"
#include "game/reels/winboxes/WinBoxFXDefinition.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Panel.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

struct GrowingHandler : MachineReelsHandler {
  void Init() override {
    ReelsEffectsManager::Instance()->Setup<ExpandingWildHandler>();
    ReelsEffectsManager::Instance()->Setup<ExpandingColumnHandler>();
    ReelsEffectsManager::Instance()->Setup<ExpandingRowHandler>();
  }
};

class ReelEffectsTest : public testing::Test {
 protected:
  void Enter(const char* machine) {
    Random::Rules().Seed(5);
    ASSERT_TRUE(game.EnterMachine(machine));
    ASSERT_TRUE(game.CloseWindows());
    reels = ReelsManager::Instance();
    boxes = WinBoxes::Instance();
  }
  void EnterWithGrowingWilds(const char* machine, MachineType type) {
    auto own = ReplaceReelsHandler(type, []() -> std::unique_ptr<MachineReelsHandler> {
      return std::make_unique<GrowingHandler>();
    });
    Enter(machine);
    ReplaceReelsHandler(type, own);
  }
  void TearDown() override { EXPECT_EQ(game.Complaints(), ""); }
  float RowY(int row) const { return reels->GetSymbolObject(0, row)->Owner()->WorldPosition().y; }
  int Flyers() const { return std::ssize(game.Find("Flights")->Children()) - 1; }

  WholeGame game;
  Ref<ReelsManager> reels;
  Ref<WinBoxes> boxes;
};

TEST_F(ReelEffectsTest, AWildGrowsFromItsRowOverTheWholeReel) {
  for (auto [machine, type, row] : {std::tuple{"Knight", MachineType::Knight, 2},
                                    std::tuple{"VaveViriz", MachineType::VaveViriz, 5}}) {
    EnterWithGrowingWilds(machine, type);
    auto* wilds = ReelsEffectsManager::Instance()->Handler<ExpandingWildHandler>();
    wilds->ExpandSymbol(3, row);
    Panel* window =
        reels->reelFX()->GetReelFX<ReelFXTypeExpandingSymbol>(3)->fullSymbolGrowEffect->targetPanel;
    auto shownRows = [&] {
      std::string rows;
      for (int i = 0; i < PlayedMachine().numberOfRows; ++i) {
        if (window->IsVisible(reels->GetSymbolObject(3, i)->Owner()->WorldPosition()))
          rows += Str(i);
      }
      return rows;
    };
    EXPECT_EQ(shownRows(), Str(row));
    game.Wait(0.4f);
    TakePicture(Str("growing-", machine));
    game.Wait(1);
    EXPECT_EQ(std::ssize(shownRows()), PlayedMachine().numberOfRows);
    EXPECT_TRUE(wilds->IsShowing(3));
    EXPECT_FALSE(wilds->IsShowing(2));
    wilds->HideAll();
    EXPECT_FALSE(wilds->IsShowing(3));
  }
}

TEST_F(ReelEffectsTest, RowsAreMarkedWhereTheMachineSays) {
  EnterWithGrowingWilds("Knight", MachineType::Knight);
  auto* rows = ReelsEffectsManager::Instance()->Handler<ExpandingRowHandler>();
  const int badSymbolReels[] = {2, -1, 2};
  boxes->AddWinBox({.reel = 0, .row = 2});
  for (int reel : {1, 2}) rows->ExpandBadSymbol(reel, badSymbolReels);
  rows->ExpandDashSymbol(badSymbolReels);
  ReelsEffectsManager::Instance()->Handler<ExpandingColumnHandler>()->Show(4, false);
  game.Wait(0.5f);
  TakePicture("rows");
  EXPECT_FALSE(boxes->IsWinboxShowing(0, 2));
  EXPECT_NEAR(game.Find("Bad2")->WorldPosition().y, RowY(2), 1);
  EXPECT_NEAR(game.Find("Bad0")->WorldPosition().x, 0, 1);
  EXPECT_NEAR(game.Find("Dash1")->WorldPosition().y, RowY(1), 1);
  EXPECT_FALSE(game.Find("Bad1") || game.Find("Dash0"));
  rows->HideAll();
  EXPECT_FALSE(game.Find("Bad2") || game.Find("Dash1"));
}

TEST_F(ReelEffectsTest, ALockStaysUntilASpinEndsWithItsReelFree) {
  Enter("Knight");
  auto* lock = reels->reelFX()->GetReelFX<ReelFXTypeReelLock>(1);
  lock->Play();
  for (bool isLocked : {true, false}) {
    PlayedMachine().reelsLocked[1] = isLocked;
    NotificationCenter::PostNotification(nullptr, kSpinEnded);
    EXPECT_EQ(lock->IsActive(), isLocked);
  }
  lock->machineTypeExceptions = {MachineType::Knight};
  lock->Play();
  EXPECT_FALSE(lock->IsActive());
}

TEST_F(ReelEffectsTest, ASymbolsSceneMovesOnlyWhileABoxShowsIt) {
  Enter("Knight");
  auto awake = [](const char* symbol) {
    return SymbolFXRenderManager::Instance()->GetSymbolFXRenderToTexture(symbol)->IsActive();
  };
  EXPECT_FALSE(awake("wi"));
  for (int reel : {0, 1}) boxes->ActivateTopSymbolPreview(reel, 0, "wi");
  boxes->SwapTopSprite(0, 0, "bo");
  EXPECT_TRUE(awake("wi") && awake("bo"));
  boxes->SwapTopSprite(1, 0, "xp");
  EXPECT_FALSE(awake("wi"));
  EXPECT_TRUE(boxes->GetWinBoxHighlighter(1, 0)->GetTopReelSymbol()->IsActive());
  boxes->HideAll(true);
  game.Wait(0.2f);
  EXPECT_FALSE(awake("bo"));
}

TEST_F(ReelEffectsTest, BoxesWearTheirMachinesLookAndKeepThoseTheyHaveWorn) {
  Enter("Knight");
  WinBoxHighlighter& box = *boxes->GetWinBoxHighlighter(0, 0);
  Ref<WinBoxAnimatedEffect> own = box.currentWinBoxFX();
  int ownNumber = boxes->currentAnimatedEffect();
  EXPECT_EQ(own->Name(), "Fire");
  boxes->SetWinBoxFX(99);
  EXPECT_EQ(boxes->currentAnimatedEffect(), WinBoxFXDefinitionDebug::numberOfWinBoxFX() - 1);
  EXPECT_FALSE(own->Owner()->IsOn());
  boxes->SetWinBoxFX(ownNumber);
  EXPECT_EQ(box.currentWinBoxFX(), own.Get());
  EXPECT_TRUE(own->Owner()->IsOn());
}

TEST_F(ReelEffectsTest, ALookWithoutAnOutlineStillShowsItsEffect) {
  Enter("Knight");
  boxes->showWinBoxes = false;
  boxes->AddWinBox({.reel = 0, .row = 0});
  game.Wait(0.2f);
  WinBoxAnimatedEffect* effect = boxes->GetWinBoxHighlighter(0, 0)->currentWinBoxFX();
  EXPECT_TRUE(effect->IsActive());
  EXPECT_FALSE(effect->Owner()->Parent()->Get<Widget>()->IsEnabled());
}

TEST_F(ReelEffectsTest, WhatFliesArrivesAndGoesThoughTheBoxesAreHidden) {
  Enter("Knight");
  Object* bar = Object::Make("Bar");
  boxes->CreateFlyingStarEffect({.reel = 1, .target = {400, -400}, .receiver = bar});
  boxes->CreateFlyingPowerUpEffect(2, 1, {-400, 400}, bar);
  FlyingExpSymbolHandler::Instance()->CreateFlyingEffect(0, 2);
  EXPECT_EQ(Flyers(), 5);
  boxes->HideAll(true);
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("Rubies"); }, 2));
  EXPECT_NEAR(game.Find("Rubies")->WorldPosition().x, game.Find("PlayerLevel")->WorldPosition().x,
              1);
  game.Wait(2);
  EXPECT_EQ(Flyers(), 0);
}

TEST_F(ReelEffectsTest, FiveOfAKindClosesByItselfAndKeepsNobodyFromSpinning) {
  Enter("Stacked");
  do {
    ASSERT_TRUE(ForceWin(1, 4) && game.CloseWindows() && game.Spin());
  } while (PlayedMachine().fullWinningLines.empty());
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("FiveOfAKind"); }, 2));
  game.Wait(0.9f);
  TakePicture("five-of-a-kind");
  EXPECT_TRUE(game.Tap("Controls/Spin"));
  EXPECT_TRUE(game.WaitUntil([&] { return reels->GetReelsSpinning() > 0; }, 0.5f));
  EXPECT_TRUE(game.WaitUntil([&] { return !game.Find("FiveOfAKind"); }, 1.2f));
}

TEST_F(ReelEffectsTest, OnlyTouchesOfSpinningReelsAreLuckTaps) {
  Enter("Knight");
  constexpr Vec2 kOnReels{640, 340}, kBeside{20, 360};
  auto touch = [&](Vec2 from, Vec2 to) {
    Pointer::Down(from);
    game.Step(2);
    Pointer::Move(to);
    game.Step(2);
    Pointer::Up(to);
    game.Step();
    return ReelsViewSlots::LuckTaps();
  };
  ReelsViewSlots::LuckTaps();
  EXPECT_EQ(touch(kOnReels, kOnReels), 0);
  game.Tap("Controls/Spin");
  ASSERT_TRUE(game.WaitUntil([&] { return reels->GetReelsSpinning() > 0; }, 1));
  EXPECT_EQ(touch(kBeside, kBeside), 0);
  EXPECT_EQ(touch(kOnReels, kOnReels), 1);
  EXPECT_EQ(touch(kOnReels, kBeside), 1);
}

TEST_F(ReelEffectsTest, ButtonsRestForTheirOwnReasons) {
  Enter("Knight");
  auto make = [](const char* fields) {
    return Template::MakeFromText(
               Str("<Object><Button/><DisableButtonDuringSpins ", fields, "/></Object>"))
        ->Get<Button>();
  };
  Button *plain = make(""),
         *ofBet = make("disableDuringSpins=\"false\" disableDuringBetLocked=\"true\"");
  game.Tap("Controls/Spin");
  game.Wait(0.6f);
  EXPECT_FALSE(plain->IsUsable());
  EXPECT_TRUE(ofBet->IsUsable());
  SlotsEngine::Instance()->LockBetSelection();
  EXPECT_TRUE(game.WaitUntil([&] { return plain->IsUsable(); }, 20));
  EXPECT_FALSE(ofBet->IsUsable());
}

TEST_F(ReelEffectsTest, TheSkyIsDarkFromTheFirstRespinToTheSpinAfterTheLast) {
  Enter("Knight");
  Object* sky = Template::MakeFromText(
      R"(<Object base="reelfx/parts/DarkSky"><RespinBgDarker BG="#Dark"/></Object>)");
  game.Step();
  MachineFront& machine = PlayedMachine();
  std::string dark;
  for (auto [type, follows] : {std::pair{SpinType::NORMAL, true},
                               {SpinType::RESPIN, true},
                               {SpinType::RESPIN, false},
                               {SpinType::NORMAL, false}}) {
    machine.spinType = type;
    machine.tokens.clear();
    if (follows) machine.InsertToken(SpinType::RESPIN, 1, 1);
    for (const char* notice : {"OnSpinStarted", "OnSpinEnded"}) {
      sky->Send(notice, Notification{.name = notice});
      dark += sky->Child("Dark")->IsOn() ? '#' : '.';
    }
  }
  EXPECT_EQ(dark, ".#####..");
}

TEST(LightningTest, ItsBendsNarrowTowardsItsEnds) {
  std::vector<Vec3> path = WinBoxes::CreateLightningPath({0, 0}, {0, 100}, 4, 4);
  const float widest[] = {0, 4, 8, 8, 4, 0};
  ASSERT_EQ(path.size(), std::size(widest));
  for (std::size_t i = 0; i < path.size(); ++i) {
    EXPECT_LE(std::abs(path[i].x), widest[i]);
    EXPECT_NEAR(path[i].y, 20.f * static_cast<float>(i), 0.81f);
  }
}

TEST(LightningTest, ABoltGrowsInStepsAndGoes) {
  Stage stage;
  auto* bolt = stage.Make("reelfx/parts/Lightning")->Get<LineRendererPoints>();
  std::vector<std::size_t> lengths;
  int frames = 0;
  for (; bolt->IsActive() && frames < 200; ++frames, stage.Step()) {
    std::size_t length = bolt->linePoints().size();
    if (lengths.empty() || lengths.back() != length) lengths.push_back(length);
  }
  EXPECT_THAT(lengths, testing::ElementsAre(3, 5, 7, 10));
  EXPECT_NEAR(frames, 58, 5);
}

}  // namespace
