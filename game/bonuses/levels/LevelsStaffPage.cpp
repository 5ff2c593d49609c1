#include "core/Text.h"
#include "game/bonuses/levels/PlayerLevelUpEconomy.h"
#include "game/player/Economy.h"
#include "game/player/LevelCurve.h"
#include "game/staff/HudRow.h"

static std::string getPlayerLevelEconString() {
  int level = Economy::currentLevel;
  std::string text;
  for (const Decimal& xpNeeded : ExperienceOfLevelsUpTo(100)) {
    const auto reward = PlayerLevelUpEconomy::GetRewardForLevel(level);
    text += Format("{0}, Xp {1:#,##0}, <size=75%>{2}</size>, {3:#,##0}\n",
                   {level++, xpNeeded, EnumName(reward.levelUpRewardType), reward.amount});
  }
  return text;
}

static const StaffOptions levelHuds("DebugOptions_DebugHUDs", [](StaffPage& page) {
  page.Category("Debug HUDs");
  page.Button("Player Level Econ HUD",
              [] { StaffSlots::ShowHud("Player Level Econ", getPlayerLevelEconString, false); })
      .Sort(11);
  AddHud(page, "Secret Gift HUD", Economy::BetPlacedDebugLog).Sort(54);
});
