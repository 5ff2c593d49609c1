// What the painter leaves standing is what it would have painted, to the last bit.
#include <gtest/gtest.h>

#include "runtime/widgets/SceneView.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/WholeGame.h"
#include "tests/runtime/draw/ScreenPaintedTwice.h"

namespace {

TEST(Repaint, WhatHasntChangedIsWhatItWas) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(30);
  ScreenPaintedTwice screen(640, 360);
  auto watch = [&](int frames) {
    while (frames-- > 0) {
      game.Step();
      screen.Begin();
      SceneView::Draw(screen);
      screen.End();
    }
  };
  watch(10);
  ASSERT_TRUE(game.EnterMachine("RerudUve") && game.CloseWindows());
  ASSERT_TRUE(ForceWin(10, 40));
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  watch(150);
  game.Tap("Paytable");
  watch(20);
  EXPECT_EQ(screen.wrong, 0) << "of " << screen.frames;
}

}  // namespace
