#pragma once
// The factory: one machine type that plays six small classics. Each is the rules.json of its own
// machine, whose `tables` hold:
//
//   symbols    code: {"bit", "multiplier", "trigger"}
//   rules      [masks, pay, multiplied, description, trigger]; the first that matches a line pays
//   reels      for each strip {code: stops}; shuffled anew on every visit where there are no strips
//   features   what it plugs in (BlazingFeatures.h)
#include <string>
#include <vector>

#include "game/engine/machine/SlotMachine.h"
#include "game/machines/factory/BlazingFeatures.h"

class ZovozidAruzideSlotMachine : public SlotMachine {
 public:
  FactoryMode mode = FactoryMode::RivOrereres;
  std::vector<BlazingSymbol> blazingSymbols;
  std::vector<BlazingPayout> blazingPayouts;
  std::vector<BlazingReel> blazingReels;
  std::vector<Held<BlazingFeature>> blazingFeatures;
  std::vector<BlazingPayout*> linePayouts;  // the rule that each line has won, or none

  void SetFactoryMode(FactoryMode fm) override;
  void regenerateReels();  // those of paid spins

  const BlazingFeature* Feature(BlazingFeatureType feature) const;  // none if the game lacks it
  const BlazingSymbol& SymbolAt(int reel, int row) const;
  bool HasWinningRule() const;  // even one that pays nothing
  int LinesThatTrigger(BlazingFeatureType feature) const;
  bool IsFeatureForced() const { return isForced_ || host().Debug().debugForceMinigame; }

  void RunMachineReelsSpinning() override;
  void RunMachineReelsStopped() override;
  void RunMachinePayout() override;
  using SlotMachine::Tally;  // for features that have changed the grid

  // It has no scatters to plant. Staff get a spin that starts the game's feature instead.
  void AddMinigameScatter() override {}
  void AddFreespinScatter() override {}
  void AddFeature3() override;

  // --- reports
  void ResetSampling() override;
  void PrintSampling() override;
  // The PARS sheet: what the rules pay over the reels' counts, without features or a single spin.
  void CalcAndPrintRTP(bool print);
  std::int64_t totalCycle = 1, totalHitCycle = 0;
  Decimal totalRTP;  // what one cycle pays

 protected:
  void InitMachineData() override { BuildMode(); }
  void InitSymbols() override;
  void AnalyzeRNGControl() override;
  void TallyLines() override;
  void TallyScatter() override {}
  void TallyFreespinFeature() override { freespinFeatureTriggered = false; }
  void TallyMinigameFeature() override {}
  Decimal PotentialLinePayout(int) override { return 0; }
  void AddJackpotSymbols(int count, bool onLine) override;
  void LogSample() override;

 private:
  void BuildMode();
  void Draw(const std::vector<int>* forcedStops);
  void Call(void (BlazingFeature::*hook)());
  void TallyLine(int index);
  std::string StripsText() const;

  SymbolTable<const BlazingSymbol*> symbolsByCode_;
  bool isForced_ = false;  // this spin, by AddFeature3
};
