#pragma once
// The base of machines whose jackpot symbols lock and are respun for. Each free cell draws a symbol
// or a blank by itself, a new symbol brings the respins back to three, and nothing is paid before
// the last. The table "respins" of its data:
//
//   symbols       the jackpot symbols; respins land the first
//   hits, stops   the chance of a free cell
//
// While respins are left, the board is kept on the device.
#include <vector>

#include "game/engine/machine/OwnAnswers.h"
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"

class HoldAndRespinSlotMachine : public LocalJackpotSlotMachine, public OwnAnswers {
 public:
  static constexpr int kRespins = 3;

  bool respinRefresh = false;  // this spin locks symbols: it starts the respins, or refills them

  virtual CellSet FeatureCells() const;  // with a jackpot symbol that counts
  int numFeatureSymbols() const { return FeatureCells().Count(); }
  virtual Decimal RespinTotal() const = 0;  // what the locked symbols would pay

  // Once the reels have stopped.
  bool BeginsRespins() const {
    return spinType != SpinType::RESPIN && NextToken() == SpinType::RESPIN;
  }
  bool EndsRespins() const {
    return spinType == SpinType::RESPIN && NextToken() != SpinType::RESPIN;
  }

  // Puts back the board and the respins that the end of the game cut off. False if there were none.
  bool ResumeRespins();
  bool ResumesWonSpins() const override { return true; }

 protected:
  static constexpr Symbol SYMBOL_BLANK{"bl"};

  void InitMachineData() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyMinigameFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void SetFinalPayout() override;
  void LogSample() override;

  virtual bool OnEnoughSymbols(CellSet cells) = 0;  // in a paid spin; true if respins follow
  virtual bool CanLand(int /*reel*/, int /*row*/) const { return true; }
  virtual CellSet ExcitingCells() const { return FeatureCells(); }  // that slow the later reels
  virtual void LockSymbols() { symbolsLocked = FeatureCells(); }
  virtual void PayJackpots() = 0;  // by Award
  // What is kept of a cell beside its symbol: a small number, 0 or more.
  virtual int NoteOfCell(int /*reel*/, int /*row*/) const { return 0; }
  virtual void RestoreNote(int /*reel*/, int /*row*/, int /*note*/) {}

  void Award(int pool, int previousOfThisNum = 0);
  // For staff, in a paid spin: until there are enough.
  void PlantFeature(Symbol symbol, int firstRow, int lastRow);

  // Reel by reel, from the top.
  template <class Work>
  void ForEachCell(CellSet cells, Work work) const {
    for (int reel = 0; reel < numberOfReels; ++reel) {
      if (!cells.AnyOnReel(reel)) continue;
      for (int row = 0; row < numberOfRows; ++row) {
        if (cells.Has(reel, row)) work(reel, row);
      }
    }
  }

 private:
  void MarkWinning(CellSet cells);
  std::string BoardKey() const;
  void SaveBoard();

  SymbolTable<bool> isJackpot_{};
  std::vector<Symbol> boardSymbols_;  // the blank, then the table's
  Symbol landing_;
  int hits_ = 0, stops_ = 1;
  int symbolsAtStart_ = 0;  // of the respins, for the sampler
};
