/*
 * Opens real scenes on a Stage and measures where things end up in the world. BoxOf turns a
 * ScreenPlace into a world rectangle, which is then held against the visible part of the scene or
 * against another box. Positions are read only after some steps or a wait, because the layout has
 * to follow a new scene, window size or height first. The player and, for a machine, the current
 * level are set before the scene is opened.
 */
#include <gtest/gtest.h>

#include "game/lobby/bars/TopMenu.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Player.h"
#include "game/reels/layout/ReelColumnsBG.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/layout/ScreenPlace.h"
#include "game/ui/layout/UIRoot.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

// In the world, without a rim for what is rounded.
static Rect BoxOf(const ScreenPlace& place) {
  // One unit goes from each side: a place of 100 by 50 is measured as 98 by 48, so a rounding
  // error at the edge of the window doesn't fail a test.
  Vec2 half = place.size / 2 - Vec2{1, 1};
  Vec2 low = place.Owner()->ToWorld(half * -1).XY(), high = place.Owner()->ToWorld(half).XY();
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// A guest is a UIAttachToMountPoint and names its seat by id. Guests that are switched off are
// checked as well, since they would otherwise miss their seat only once they show up.
TEST(Places, EveryFeatureFindsItsSeatAndAllAreSeenInAnyWindow) {
  for (const char* scene : {"Generic_MainMenu", "Generic_Game"}) {
    Stage stage;
    Player::Instance().Load();
    LevelManager::Instance()->SetCurrentLevel("Stacked", false);
    stage.OpenScene(scene);
    stage.Wait(2);
    for (auto* guest : Scenes::FindAll<UIAttachToMountPoint>(Inactive::Include)) {
      EXPECT_TRUE(UIMountPoint::Find(guest->idToAttachTo)) << guest->Owner()->Path();
    }
    // From slightly taller than wide to more than twice as wide as high, all on the same stage, so
    // the places must also follow a change of size.
    for (Vec2 window : {Vec2{900, 1000}, Vec2{1024, 768}, Vec2{1280, 720}, Vec2{1680, 720}}) {
      stage.Resize(static_cast<int>(window.x), static_cast<int>(window.y));
      stage.Step(2);
      for (const ScreenPlace* place : Scenes::FindAll<ScreenPlace>()) {
        Rect box = BoxOf(*place), seen = SceneView::Visible();
        // Two opposite corners are enough, as both boxes have sides parallel to the axes.
        EXPECT_TRUE(seen.Contains({box.x, box.y}) && seen.Contains({box.Right(), box.Top()}))
            << place->id << " in " << window.x;
        // Find gives one owner for an id, so if two places shared it, the other of them would fail
        // here.
        EXPECT_EQ(UIMountPoint::Find(place->id), place->Owner()) << place->id << " is there twice";
      }
    }
  }
}

TEST(Places, AllButtonsOfTheTopMenuFitBesideTheSigns) {
  Stage stage;
  Player::Instance().Load();
  stage.OpenScene("Generic_MainMenu");
  stage.Wait(1);
  const auto buttons = Scenes::FindAll<UILobbyTopMenuButton>(Inactive::Include);
  for (auto* button : buttons) button->SetActiveStateAndHanldeGrid(true);
  Scenes::Find<UILobbyTopMenuController>()->myGrid->Arrange();  // before any goes again
  EXPECT_GT(buttons.size(), 8u);
  const Rect room = BoxOf(*stage.Find("TopMenu")->Get<ScreenPlace>());
  for (auto* button : buttons) {
    // Looks at the button's origin, not its box; the 30 units at either end stand in for its
    // extent.
    const float x = button->Owner()->ToWorld({}).x;
    EXPECT_TRUE(x > room.x + 30 && x < room.Right() - 30) << button->Name();
  }
}

// Opens a reward over the lobby and pays it at once, then compares the purse with the ribbon of
// the headline. Each window size gets a stage of its own.
TEST(Places, ThePurseHangsClearOfAPrizesHeadlineInAnyWindow) {
  for (Vec2 window : {Vec2{720, 1280}, Vec2{1024, 768}, Vec2{1280, 720}}) {
    Stage stage(static_cast<int>(window.x), static_cast<int>(window.y));
    Player::Instance().Load();
    stage.OpenScene("Generic_MainMenu");
    Object* prize = stage.Make("frames/Reward");
    WindowStack::Open(prize, WindowStack::Through::Nothing);
    prize->Get<WindowFrame>()->PayAndClose([] {});  // while it still grows
    stage.Wait(1);
    const Object* purse = CoinsEffectsManager::Instance()->StatView->Owner();
    const Rect ribbon = Widget::Bounds(prize->Child("Title")->Child("Ribbon"));
    // An overlap passes if it is narrower than a quarter of the ribbon: at a width of 400, 99 will
    // do and 100 won't.
    const Rect covered = ribbon.Intersect(Widget::Bounds(purse));
    // No more than its end.
    EXPECT_TRUE(covered.height == 0 || covered.width < ribbon.width / 4) << window.x;
  }
}

TEST(Places, TheGroundsOfTheReelsGlowAndComeBackToTheirColour) {
  Stage stage;
  Player::Instance().Load();
  LevelManager::Instance()->SetCurrentLevel("Stacked", false);
  stage.OpenScene("Generic_Game");
  stage.Wait(2);
  const auto* ground = stage.Find("Columns/Column4")->Get<Sprite>();
  EXPECT_EQ(stage.Find("Lanes/Lane4")->Position(), ground->Owner()->Position());
  EXPECT_EQ(stage.Find("Columns")->GetAllBelow<Sprite>().size(), 10u);  // a ground and a lane each
  // A copy, taken before the first glow, as the sprite's own colour is about to change.
  Colour own = ground->colour;
  // If the second start took the tinted colour for the ground's own, the stop below would bring
  // back the wrong one.
  for (int starts = 0; starts < 2; ++starts) {  // the second while the first still runs
    ReelColumnsBG::startBgEffect.Emit(Colour{1, 0, 0, 1});
    stage.Wait(0.5f);
    // The glow is pure red, so green must fall on the way to it.
    EXPECT_LT(ground->colour.g, own.g);
  }
  ReelColumnsBG::stopBgEffect.Emit();
  stage.Wait(0.5f);
  EXPECT_EQ(ground->colour, own);
}

TEST(Places, TheMachineScreenMakesRoomForTheBanner) {
  Stage stage;
  Player::Instance().Load();
  LevelManager::Instance()->SetCurrentLevel("Stacked", false);
  stage.OpenScene("Generic_Game");
  stage.Wait(2);
  Scenes::Find<UIRoot>()->manualHeight = 1189;
  stage.Step(2);
  auto box = [](const char* id) { return BoxOf(*UIMountPoint::Find(id)->Get<ScreenPlace>()); };
  // World y grows upwards, so the top of each sign must lie below the lower edge of the banner.
  for (const char* id : {"Purse", "Crown", "Level"})
    EXPECT_LT(box(id).Top(), box("Banner").y) << id;
  EXPECT_TRUE(stage.Tap("Controls/Spin"));
}
