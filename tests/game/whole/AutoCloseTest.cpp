/*
 * Checks how autospin changes a window's countdown and a tap on the paytable button. Both tests
 * enter a machine first and clear its windows, so that the popup or the tap is met by nothing
 * else.
 */
#include <gtest/gtest.h>

#include "game/lobby/help/HelpDisplayBook.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "tests/game/whole/WholeGame.h"

TEST(AutoClose, AWindowClosesByItselfOnlyDuringAutospinAndUntouched) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("Knight") && game.CloseWindows());
  auto open = [] {
    return Ref<Object>(Template::MakeFromText(R"(<Object name="Popup"><Button onClick="HideSelf"/>
      <HideSelfAfterTweens duration="99"/><AutoClose closeButton="#Popup" countdownTime="1"/></Object>)"));
  };
  // Without autospin even 1.2 seconds, longer than the countdown of 1, leave the window open.
  Ref<Object> popup = open();
  game.Wait(1.2f);
  EXPECT_TRUE(popup->IsOn());

  ButtonAutoSpin::Instance()->StartAutoSpin();
  popup = open();
  // 0.9 and then 0.2 seconds enclose the countdown's end.
  game.Wait(0.9f);
  EXPECT_TRUE(popup->IsOn());
  game.Wait(0.2f);
  EXPECT_FALSE(popup->IsOn());

  // If autospin had stopped, the window would stay open for that reason and the tap would prove
  // nothing.
  ASSERT_TRUE(ButtonAutoSpin::Instance()->autoSpinActive());
  popup = open();
  Pointer::Down({});  // a tap that is over within a frame
  Pointer::Up({});
  game.Wait(1.2f);
  EXPECT_TRUE(popup->IsOn());
}

TEST(Help, DuringAutospinATapOnlyEndsThat) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("Knight") && game.CloseWindows());
  ButtonAutoSpin::Instance()->StartAutoSpin();
  game.Wait(0.5f);
  // The first tap ends autospin, the second opens the help.
  for (bool opens : {false, true}) {
    ASSERT_TRUE(game.Tap("Paytable"));
    game.Wait(0.6f);
    EXPECT_FALSE(ButtonAutoSpin::Instance()->autoSpinActive());
    EXPECT_EQ(Scenes::Find<HelpDisplayBook>() != nullptr, opens);
  }
}
