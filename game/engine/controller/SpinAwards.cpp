#include "game/engine/controller/SpinAwards.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSettlement.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/ZuzEdara.h"

void SpinAwards::RunRubySystem(SlotsEngine& engine) {
  SlotMachine& machine = *engine.rules();
  if (Economy::rubySymbolsPerSpinPercent == 0 || machine.spinType != SpinType::NORMAL ||
      machine.lineLevelSelection < machine.numberOfLines()) {
    return;
  }
  if (!engine.debug.debugForceRubies &&
      Decimal(RandomSet::singleInRange(0, 99)) >= machine.betBaseMult() * 1.2_d) {
    return;
  }
  machine.AddGameFeatureSymbol(SlotMachine::SYMBOL_XP);
}

void SpinAwards::RunJackpotSystem(SlotsEngine& engine) {
  SlotMachine& machine = *engine.rules();
  if (!machine.supportsJackpot()) return;  // its jackpotHit is about jackpots of its own
  machine.jackpotHit = false;
  if (!ProgressiveJackpotSlots::IsInitialized() ||
      !FeatureLockSlots::IsGameFeatureUnlocked("PROGRESSIVE_JACKPOT") ||
      machine.spinType != SpinType::NORMAL) {
    return;
  }
  machine.RunJackpotSystem();
  if (machine.jackpotHit) {
    Log::Info(Str("Got a JACKPOT WIN!!!! (", EnumName(machine.selectedJackpot), ")"));
  }
}

void SpinAwards::RunKeySystem(const SettledSpin& spin) {
  Player& player = Player::Instance();
  if (!hasKeys || spin.type != SpinType::NORMAL || keyLevelRequirement == 0 ||
      player.level() < keyLevelRequirement || Economy::xpNeeded.Sign() <= 0) {
    return;
  }
  Decimal base = std::min(spin.price, Economy::xpNeeded * Economy::xpThrottle);
  Decimal chance = base * Economy::keyDropRate * 1000 / Economy::xpNeeded;
  if (Decimal(RandomSet::singleInRange(0, 999)) < chance) ++player.properties.keys;
}

void SpinAwards::CheckRubySystem(const SettledSpin& spin) {
  if (spin.machine.numRubySymbols < 1) return;
  Decimal experience = spin.machine.numRubySymbols * Economy::rubyPerSymbol();
  PlayerScore::AddExp(std::max(experience, Decimal(1)).Round());
}

void SpinAwards::CheckJackpotSystem(const SettledSpin& spin) {
  if (!spin.machine.jackpotHit || !spin.machine.supportsJackpot()) return;
  ProgressiveJackpotSlots::ShowWin(spin.machine.selectedJackpot);
}

void SpinAwards::RunTwinvaleSystem(const SettledSpin& spin) {
  Decimal& stake = Game::ZuzEdara::last_awarded_amount;
  if (spin.type == SpinType::FREESPIN || spin.type == SpinType::RESPIN)
    stake += spin.payout;
  else
    stake = spin.type == SpinType::NORMAL ? spin.payout : Decimal();
}
