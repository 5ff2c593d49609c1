// Blazing Pepper Bazaar. Jackpot stacks on lines. Free spins double what the lines pay, but not the
// jackpots.
#include "core/Text.h"
#include "game/app/logs/TMRLogger.h"
#include "game/machines/jackpots/JackpotStacksSlotMachine.h"
#include "game/storage/KnobsModel.h"

class DuvudidIrarezSlotMachine : public JackpotStacksSlotMachine {
  void InitMachineData() override {
    // The base goes first, so that the knob overrides what it has set up. Without a readable
    // number, that setting stays.
    JackpotStacksSlotMachine::InitMachineData();
    if (&host() != &MachineHost::None()) ReadFromKnobs();  // running alone it has none
  }

  void ReadFromKnobs() {
    const JsonDictionary knobs = KnobsModel::getGameplayKnobs();
    const std::optional<int> step = ParseInt(knobs.getData()["jmbl"]["J_S"].AsText());
    if (!step) return;
    // A knob of 3 gives tier 2 and 1 gives tier 0, while 0 and anything negative both give -1.
    jackpots.minBetLevelTier = std::max(*step, 0) - 1;  // the knob counts from 1
    TMRLogger::Log(
        Str("DuvudidIrarezSlotMachine: Overriding min bet level to ", *jackpots.minBetLevelTier));
  }

  void SetMultiplier() override { creditWinningsMult = spinType == SpinType::FREESPIN ? 2 : 1; }

  void SetNearHit() override {
    if (spinType == SpinType::FREESPIN) return;
    ExciteJackpot(SYMBOL_SCATTER, 2, ReelSpinEffect::JACKPOT, 1);
    ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                  [](int, int found) { return 5.0f * static_cast<float>(found); });
  }

  void ActuateResults() override {
    jackpots.ResetJackpot(numScatterSymbols);
    SlotMachine::ActuateResults();
  }

  Decimal CalcPayout() const override {
    // The base's total has the jackpot multiplied as well, so the surplus is taken off. In a free
    // spin with 10 from lines and 50 from the jackpot, 120 - 50 * (2 - 1) leaves 70, which is 20 +
    // 50. With a multiplier of 1, nothing is taken off.
    return SlotMachine::CalcPayout() - scatterCreditValue * (creditWinningsMult - 1);
  }
};
REGISTER_MACHINE(DuvudidIrarez, DuvudidIrarezSlotMachine)
