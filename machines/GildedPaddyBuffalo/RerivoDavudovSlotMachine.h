#pragma once
// Gilded Paddy Buffalo pays 1,024 ways. It sells enhanced spins, whose strips carry golden
// buffaloes that count as the top symbol. In free spins two "bo" are enough to add some.
#include "game/engine/machine/SlotMachine.h"
#include "game/machines/locks/EnhancedSpins.h"

class RerivoDavudovSlotMachine : public SlotMachine, public SellsEnhancedSpins {
 public:
  static constexpr Symbol SYMBOL_GOLDEN{"sc"}, SYMBOL_BUFFALO{"10"};

  RerivoDavudovSlotMachine() : SellsEnhancedSpins(static_cast<SlotMachine&>(*this)) {}

  void InsertSessionData(Json& summary) const override;
  void AddMinigameScatter() override {}
  void AddFreespinScatter() override;
  void AddFeature3() override;

 protected:
  void InitMachineData() override;
  void OneTimeSpinPrep() override { CountDownEnhanced(); }
  void PrepMachine() override;
  void TallyWays() override;
  void TallyFreespinFeature() override;
  void SetNearHit() override;
  void SetFinalPayout() override;

 private:
  static constexpr int kEnhancedStrips = 1;
  static constexpr int kSymbolsForFewMore = 2, kFewMoreSpins = 3;
};
