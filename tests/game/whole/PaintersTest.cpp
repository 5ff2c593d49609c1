/*
 * Plays from the lobby through a forced win to the paytable and draws the scene after every twelve
 * steps onto one ScreenOfBothPainters. The body itself asserts only that the play gets from place
 * to place.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "runtime/widgets/SceneView.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/WholeGame.h"
#include "tests/runtime/draw/ScreenOfBothPainters.h"

namespace {

TEST(Painters, ShowTheSameGame) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(30);
  game.Resize(640, 360);
  setenv("SKARNHOLT_PICTURES", "", 1);  // stills hold fonts to the end, which the tests' Main knows
  ScreenOfBothPainters screen(640, 360);
  auto watch = [&](int pictures) {
    // Thirty sights after the spin thus span 360 steps.
    while (pictures-- > 0) {
      game.Step(12);
      screen.Begin();
      SceneView::Draw(screen);
      screen.End();
    }
  };
  watch(3);
  ASSERT_TRUE(game.EnterMachine("RerudUve") && game.CloseWindows());
  ASSERT_TRUE(ForceWin(10, 40));
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  watch(30);
  game.Tap("Paytable");
  watch(4);
}

}  // namespace
