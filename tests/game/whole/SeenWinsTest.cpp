// No window covers a win before the balance has counted it.
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/ads/AdsManager.h"
#include "game/ads/AdsSlots.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Object.h"
#include "tests/game/bonuses/NoSurpriseCards.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// The rows are told apart by comparing these pointers, not their text, so a row with special
// preparations must use the constant and not spell the name out again.
constexpr const char* kLevel = "PlayerLevelUpPopup";
constexpr const char* kCards = "EarnedCards";
constexpr const char* kFreeSpins = "StartBar";
constexpr const char* kWheel = "MultiplierWheelPopup";
constexpr const char* kNoAdverts = "NoAdsPopup";
constexpr const char* kGoals = "DailyGoalsUnlockedPopup";

// `low` and `high` bound the forced win, `next` is the kind of spin it must lead to, and `window`
// is what has to come up after it.
constexpr struct {
  const char* win;
  int low, high;  // in prices of a spin
  SpinType next;
  const char* window;
  const char* machine = "Dragonkeep";
} kRows[] = {
    {"a small win", 1, 3, SpinType::NONE, kLevel},
    {"a small win", 1, 3, SpinType::NONE, kCards},
    {"a small win", 1, 3, SpinType::NONE, kNoAdverts},
    {"BIG WIN", 4, 8, SpinType::NONE, kLevel},
    {"BIG WIN", 4, 8, SpinType::FREESPIN, kFreeSpins},
    {"MEGA WIN", 8, 12, SpinType::NONE, kWheel},
    {"the greatest win", 12, 40, SpinType::NONE, kCards},
    {"free spins", 1, 4, SpinType::FREESPIN, kLevel},
    {"a gift that pays as it closes", 0, 1, SpinType::NONE, kGoals},
    {"free spins", 1, 9, SpinType::FREESPIN, "VuzuriZevazuBonusWheelPopup", "CipherWheelBureau"},
};

TEST(SeenWins, EachWindowComesWhenTheBalanceStands) {
  for (const auto& row : kRows) {
    SCOPED_TRACE(Str(row.window, " after ", row.win));
    WholeGame game;
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(14);
    // One level short of the bonus, so the level gained by the spin lands right on it.
    if (row.window == kGoals) game.SetLevel(Economy::nextSecretCreditBonusLevel() - 1);
    Player::Instance().SetCredits(1'000'000'000);
    ASSERT_TRUE(game.EnterMachine(row.machine) && game.CloseWindows());
    MachineFront& machine = *SlotsEngine::Instance()->machine();
    // Fixed here so that the rows fit whatever the machine's own factors are: a win of 4 to 8
    // prices is big, one of 8 to 12 is the next size, and from 12 on it is the greatest.
    machine.bigWinSmallFactor = 4, machine.bigWinMediumFactor = 8, machine.bigWinLargeFactor = 12;
    ASSERT_TRUE(ForceWin(row.low, row.high, row.next));
    DailyGoalsManager::opensWindows = row.window == kGoals;
    if (row.window == kLevel || row.window == kGoals) {
      BonusSlots::HandleLevelUpRewards.Restore();
      // One point short, so the coming spin is sure to raise the level.
      Player::Instance().SetExperience(Economy::xpNeeded - 1);
    }
    if (row.window == kNoAdverts) {
      game.SetLevel(26);
      AdsManager::Instance()->Read(
          Json::Parse(R"({"video_ad_reward": "500000", "n_a": {"sts": 1}})"));
      RemoveAdsSlots::GetDefaultPackage.Replace(
          [] { return std::optional<RemoveAdsSlots::Package>({"id_removeAds2", "$1", 1}); });
    }
    if (row.window == kCards) CardPackSlots::CanGetSpinEndCardPack.Replace([] { return true; });
    // Clears the way at each poll and answers whether the awaited window is there. That is asked
    // first, so the window itself isn't pressed away.
    auto comes = [&] {
      if (game.Find(row.window)) return true;
      const FreeSpinStatus status = FreeSpinSlots::Status();
      // A choice is made in any row; in other states of the free spins the button is pressed too,
      // except where the start bar is what the row waits for.
      if (status == FreeSpinStatus::WaitingForUserChoice ||
          (status != FreeSpinStatus::Disabled && row.window != kFreeSpins)) {
        ReelsManager::Instance()->SpinButtonPressedFromWeb();
      }
      // The wheel may come up after other wins as well, and would stand in the way.
      if (row.window != kWheel && game.Find(kWheel)) game.Press("Escape");
      // The level's popup comes before the goals, which can follow only once it is closed.
      if (row.window == kGoals && game.Find(kLevel)) {
        game.Wait(2);  // what comes next is due by then
        game.Press("Escape");
      }
      return false;
    };
    ASSERT_TRUE(game.Tap("Controls/Spin"));
    ASSERT_TRUE(game.WaitUntil(comes, 200));
    // Read as soon as the window is found, with no step between: a number still counting up would
    // differ from the player's credits.
    EXPECT_EQ(game.Read("Balance/Number"),
              FormatNumber(Player::Instance().credits(), Game::numberFormatInt));
    // These outlive the game of this row and would otherwise reach into the next one.
    RemoveAdsSlots::GetDefaultPackage.Restore();
    DealCardPacks(false);
    DailyGoalsManager::opensWindows = false;
  }
}

}  // namespace
