#include "core/Text.h"
#include "game/bonuses/levels/LevelRewardLooks.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/staff/StaffPage.h"

static std::string getPlayerLevelEconString() {
  const int own = Player::Instance().level();
  std::string text;
  for (int level = own; level <= 100; ++level) {
    Economy::setLevel(level, false);
    const auto reward = PlayerLevelUpEconomy::GetRewardForLevel(level);
    text += Str(level, ", Xp ", LevelRewardLooks::Amount(Economy::xpNeeded), ", ",
                EnumName(reward.levelUpRewardType), ", ", LevelRewardLooks::Amount(reward.amount),
                "\n");
  }
  Economy::setLevel(own, true);
  return text;
}

static const StaffOptions levelHuds(StaffPage::kMain, [](StaffPage& page) {
  page.Category("Debug HUDs");
  page.Button("Player Level Econ HUD",
              [] { StaffSlots::ShowHud("Player Level Econ", getPlayerLevelEconString, false); })
      .Sort(11);
  page.Button("Secret Gift HUD",
              [] { StaffSlots::ShowHud("Secret Gift HUD", Economy::BetPlacedDebugLog, true); })
      .Sort(54);
});
