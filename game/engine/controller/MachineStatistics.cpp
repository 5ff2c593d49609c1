#include "game/engine/controller/MachineStatistics.h"

#include <algorithm>

#include "game/app/config/CompanyDevices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSettlement.h"
#include "game/engine/machine/SlotMachine.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char *kSpins = "totalSpins_", *kSpent = "totalSpent_", *kWon = "totalWon_",
                     *kWonFreeSpins = "totalWonFreeSpins_", *kWonMiniGame = "totalWonMiniGame_",
                     *kMiniGames = "totalPlaysMiniGame_";

Decimal Amount(const char* key, const std::string& level) {
  return Decimal::ParseOr(Preferences::GetText(key + level), 0);
}

// As text: a float of a large sum would swallow small wins.
void Grow(const char* key, const std::string& level, const Decimal& by) {
  if (by.Sign() > 0) Preferences::Set(key + level, (Amount(key, level) + by).ToText());
}

void Count(const char* key, const std::string& level) {
  Preferences::Set(key + level, Preferences::GetInt(key + level) + 1);
}

}  // namespace

MachineStatistics MachineStatistics::Of(const std::string& level) {
  return {.spins = Preferences::GetInt(kSpins + level),
          .miniGames = Preferences::GetInt(kMiniGames + level),
          .spent = Amount(kSpent, level),
          .won = Amount(kWon, level),
          .wonFreeSpins = Amount(kWonFreeSpins, level),
          .wonMiniGame = Amount(kWonMiniGame, level)};
}

void MachineStatistics::Add(const SettledSpin& spin) {
  if (!CompanyDevices::CompanyDevice() || spin.type == SpinType::TOURNAMENT) return;
  const SlotMachine& machine = spin.machine;
  const Decimal prize =
      std::min(spin.payout, (machine.minigameHitCreditValue + machine.minigameCreditValue) *
                                machine.creditWinningsMult);
  const bool isFree = spin.type != SpinType::NORMAL;

  Count(kSpins, spin.level);
  if (!isFree) Grow(kSpent, spin.level, spin.engine.creditsSpentThisSpin);
  Grow(kWonMiniGame, spin.level, prize);
  Grow(isFree ? kWonFreeSpins : kWon, spin.level, spin.payout - prize);
  if (machine.minigameFeatureTriggered) Count(kMiniGames, spin.level);
}
