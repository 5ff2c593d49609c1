#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <set>

#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "tests/game/whole/WholeGame.h"

namespace {

const std::set<std::string> kStays = {
    // Shows, which end by themselves.
    "BigWinEffect2", "BigWinEffect4", "BigWinMaxBetUI", "CreditsGainedFrictionless",
    "JackPotWinEffect", "JackPotWinEffectEpic", "JackPotWinEffectMega", "JackpotWrapper",
    // Games: the key turns a card at a time, or leaves the choice to the player.
    "ChestPickerQueueOccupier", "CompsJackpotPopup", "MysteryBoxMiniGame",
    "MysteryBoxProgressUpdate",
    "DonationReceivedWindow",  // here it has no donor whom it could thank
};

// For a window that closes itself, since here it has nothing to show.
bool HasWayOut(const Component* window) {
  const Object* close = window->Owner()->FindBelow("Close");
  if ((close && close->IsOn()) || window->Class()->FindOperation("OnBackKey")) return true;
  auto isOn = [&](const Button* button) {
    for (const Object* at = button->Owner(); at != window->Owner(); at = at->Parent()) {
      if (!at->IsOn()) return false;
    }
    return true;
  };
  return std::ranges::count_if(window->Owner()->GetAllBelow<Button>(Inactive::Include), isOn) < 2;
}

std::vector<Object*> Windows() {
  std::vector<Object*> windows = WindowStack::FromTop();
  std::erase_if(windows, std::not_fn(WindowStack::TakesTheScreen));
  return windows;
}

void ExpectAWayOutOfEveryWindow(WholeGame& game) {
  const bool inMachine = WholeGame::InMachine();
  for (const auto& file :
       std::filesystem::directory_iterator(Resources::Root() + "/templates/windows")) {
    const std::string name = file.path().stem();
    if (inMachine && name == "RecoupYourLossesPopup") continue;  // shows while leaving already
    const Ref<Component> window = ConnectionlessPopupManager::EnableWindow(name, 1, true);
    game.Wait(0.7f);  // some see only after half a second that they have nothing to show
    if (window && !window->IsActive()) {
      EXPECT_TRUE(HasWayOut(window)) << name;
    }
    for (int press = 0; press < 4 && !Windows().empty(); ++press) {
      game.Press("Escape");
      game.Wait(0.5f);
    }
    // Some wait for their coins.
    game.WaitUntil([] { return Windows().empty(); }, 3);
    ASSERT_EQ(WholeGame::InMachine(), inMachine) << name << " leads away";
    for (Object* open : Windows()) {
      EXPECT_TRUE(kStays.contains(name)) << name << " leaves " << open->Name();
      open->SetActive(false);
    }
    game.Step(3);
  }
}

TEST(BackKey, LeadsOutOfEveryWindowInTheLobby) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(30);
  ASSERT_TRUE(game.CloseWindows());
  ExpectAWayOutOfEveryWindow(game);
}

TEST(BackKey, LeadsOutOfEveryWindowInAMachine) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(30);
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  ExpectAWayOutOfEveryWindow(game);
}

}  // namespace
