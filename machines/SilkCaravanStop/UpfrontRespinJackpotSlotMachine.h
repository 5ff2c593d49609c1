#pragma once
// Silk Caravan Stop: the jackpot respins of ZarArururorid, whose outer rows can also be bought.
// Ten enhanced spins play all five rows, on strips and lines of their own.
#include "game/machines/locks/EnhancedSpins.h"
#include "machines/BalloonCanyonDawn/ZarArururoridSlotMachine.h"

class UpfrontRespinJackpotSlotMachine : public ZarArururoridSlotMachine, public SellsEnhancedSpins {
 public:
  UpfrontRespinJackpotSlotMachine() : SellsEnhancedSpins(static_cast<SlotMachine&>(*this)) {}

  int HiddenRows() const override {
    return isEnhanced ? 0 : ZarArururoridSlotMachine::HiddenRows();
  }
  int numberOfLines() const override { return kFiveRowLines; }
  std::span<const Line> PlayedLines() const override;

  void AddFreespinScatter() override {}

 private:
  static constexpr int kFiveRowLines = 50;  // in its data they come before those of three rows
  enum Strips { kOrdinary, kEnhanced, kRespin };

  void InitMachineData() override;
  void OneTimeSpinPrep() override;
  void PrepMachine() override;
  void TallyLines() override;
  CellSet ExcitingCells() const override;
  void SetNearHit() override;
  void SetFinalPayout() override;
  void LogSample() override;

  bool wasEnhanced_ = false;  // the last paid spin, for the sampler
};
