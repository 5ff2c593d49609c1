/*
 * Forces a spin that sets off a chain of respins, then reads the screen frame by frame until X5 is
 * announced. The shown win may never fall on the way, and the announced multipliers are joined
 * into one string to check their order.
 */
#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/celebrations/LastWinLabel.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "tests/game/whole/WholeGame.h"

namespace {

TEST(RespinChain, EachRespinIsAnnouncedAndTheWinOnlyGrows) {
  WholeGame game;
  game.SetLevel(20);
  ASSERT_TRUE(game.EnterMachine("RuzudarUveroz"));
  ASSERT_TRUE(game.CloseWindows());
  const Label* win = nullptr;
  for (LastWinLabel* label : Scenes::FindAll<LastWinLabel>()) {
    // The win is read over many frames, so the label that fades out by itself won't do.
    if (!label->autoFadeOutAfterDuration) win = label->lastWinLabel;
  }
  ASSERT_TRUE(win);
  DebugSwitches& debug = SlotsEngine::Instance()->debug;
  debug.debugForceFixed = true;
  debug.debugReelStops = {10, 11, 0, 0, 0};  // phoenixes fill two reels
  ASSERT_TRUE(game.Tap("Spin"));
  game.Wait(1);
  debug.debugReelStops = {13, 9, 0, 0, 0};  // and so on the strips of the respins

  std::string announced;
  double highest = 0;
  for (int frame = 0; frame < 4000 && !announced.ends_with("X5"); ++frame) {
    game.Step();
    std::string digits = win->Text();
    // std::stod stops at a comma and would read "1,250" as 1.
    std::erase(digits, ',');
    ASSERT_GE(std::stod(digits), highest);
    highest = std::stod(digits);
    if (Object* announcement = game.Find("Announcement")) {
      Object* multiplier = announcement->FindBelow("Multiplier");
      const std::string text = multiplier->Get<Label>()->Text();
      // An announcement stays for many frames but is added once.
      if (multiplier->IsActive() && !announced.ends_with(text)) announced += text;
    }
  }
  EXPECT_EQ(announced, "X2X3X5");
  EXPECT_GT(highest, 0);
  EXPECT_EQ(game.Complaints(), "");
}

}  // namespace
