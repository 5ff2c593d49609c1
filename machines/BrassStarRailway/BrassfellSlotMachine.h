#pragma once
// Brass Star Railway. Stars that carry prizes. A golden one, or six of silver, start the collect
// feature: all stars lock, each golden one gives two respins, and at the end their prizes are paid
// together. A board full of stars adds ten picks. Other paid spins may bring the express bonus.
//
// Mini and Minor follow the bet; Major and Grand are pools that all players share.
#include <vector>

#include "game/engine/machine/SlotMachine.h"
#include "game/machines/jackpots/PrizeDisplay.h"

class BrassfellSlotMachine : public SlotMachine {
 public:
  struct Prize {
    PrizeDisplay display = PrizeDisplay::NOTHING;
    Decimal value;  // of a star with a label 0: that is valued when it locks
  };
  static constexpr int kPicks = 10;

  Grid<Prize> starPrizes{};
  Decimal collectFeatureRunningTotal;
  bool collectFeatureStart = false, collectFeatureEnd = false;  // with this spin
  bool collectInFree = false;                                   // a free spin has started it
  std::vector<Prize> prizePickResults;                          // minigameCreditValue is their sum

  // minigameHitCreditValue is the whole express bonus.
  Decimal creditPrize;
  PrizeDisplay expressPrizeDisplay = PrizeDisplay::NOTHING;  // a Major or a Grand in it
  Decimal jackpotPrize() const { return minigameHitCreditValue - creditPrize; }

  bool IsBoardFull() const;
  Decimal BonusOrJackpot(PrizeDisplay label, const Decimal& betLevel) const;  // as it stands

  void RunMachineReelsSpinning() override;
  void RunJackpotSystem() override {}
  void AddMinigameScatter() override;
  void AddFreespinScatter() override;
  void AddFeature3() override;  // fills the board
  void AddFeature4() override;  // the express
  void AddFeature5() override;  // more free spins

 private:
  void InitMachineData() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyLines() override;
  void TallyScatter() override;
  void TallyMinigameFeature() override;
  void AddNearMisses() override;
  void CalcReelSpinModifiers() override {}
  void ActuateResults() override;
  void SetFinalPayout() override;
  void LogSample() override;

  using PrizeTable = std::vector<std::vector<int>>;
  template <class Visit>
  void ForUnlocked(Symbol symbol, Visit visit);
  Decimal SpinPrice() const { return PlayPriceForBetLevel(spinBetLevel); }
  Prize StarPrize(int index) const;
  bool StaffWantsJackpots(int oneIn) const;
  bool ShowsTrigger() const;
  void GildOneStar();
  void LockStars();
  void PlayPrizePick();
  void RollExpress();
  Decimal awardBonusOrJackpot(PrizeDisplay label);
  void PlantOnFirstReels();

  RandomSet prizeLevelRoller_, prizePickRoller_, expressPrizeRoller_, expressCreditsRoller_;
  RandomSet silverPrizeRoller_, normalSpinGoldPrizeRoller_, respinGoldPrizeRoller_;
  std::vector<RandomSet> gildingRollers_;  // by the silver stars beyond six
  PrizeTable silverPrizeTable_, normalSpinGoldPrizeTable_, respinGoldPrizeTable_;  // a row a level
  PrizeTable prizePickPrizeTable_;
  std::vector<int> collectPrizes_, prizePickPrizeList_;  // in prices of a spin
  int currentPrizeLevel_ = 0;                            // of a paid spin and all that it brings
  int freespinsPending_ = 0;                             // until the collect feature is over
  bool isExpressForced_ = false;
};
