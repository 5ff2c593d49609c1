#pragma once
// Crab Pot Harbour. Any reel may carry a sticker on one of its cells; three, four or five of them
// win the mini, major or mega jackpot. Three "bo" let the player choose, after the spin is paid:
//
//   SelectFreeGames
//   SelectPrizePick, SubselectPrizeCount, PickPrize..., RemainingPrize..., CollectPrizes
//
// A call out of its turn changes nothing. Until it is collected, the bonus is kept on the device.
#include <vector>

#include "game/engine/machine/OwnAnswers.h"
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"

// What the analytics of a visit learn of this machine.
struct VeziRidorTracking {
  int NumBonusPickGame = 0, NumBonusFreeSpin = 0;
  Decimal Jackpot;

  void ChooseBonusPickGame() { ++NumBonusPickGame; }
  void ChooseFreeGame() { ++NumBonusFreeSpin; }
  void WinJackpot(const Decimal& amount) { Jackpot += amount; }
};

class VeziRidorSlotMachine : public LocalJackpotSlotMachine, public OwnAnswers {
 public:
  enum class BonusPhase {
    None,
    SelectBonus,
    FreespinSelected,
    ChoosingNumPicks,
    MakingPicks,
    RemainingPicks
  };

  // --- jackpots, numbered by the stickers that win them
  PerReel<int> reelJackpotPositions{};  // the row of each reel's sticker; -1 for none
  int numJackpotStickers() const;
  std::optional<int> WonPool() const override;

  // --- the bonus. Its running total is freespinHitCreditValue.
  BonusPhase bonusPhase = BonusPhase::None;
  int prizePicks = 0, unpickedPrizes = 0;
  std::vector<Decimal> wheelValues;
  int wheelResultIndex = -1;

  int OfferedSpins() const { return data().freeSpinAwards.front(); }
  void SelectFreeGames();
  void RetryFreespins() override;
  void SelectPrizePick();
  void SubselectPrizeCount();
  Decimal PickPrize();       // 0: the wheel was spun instead; -1 out of turn
  Decimal RemainingPrize();  // one that was not won; likewise
  Decimal CollectPrizes();   // the total, which is owed no longer: credit it in the same step
  // Takes up a bonus that the end of the game cut short. An open choice is open again, the free
  // spins that were left are queued, the picks that were left are made. False if there was none.
  bool ResumeBonus();
  bool ResumesWonSpins() const override { return true; }

  VeziRidorTracking tracking;

  void AddMinigameScatter() override { AddStickers(3); }
  void AddFeature3() override { AddStickers(4); }
  void AddFeature4() override { AddStickers(5); }
  void InsertSessionData(Json& summary) const override;

 protected:
  void InitMachineData() override;
  void OneTimeSpinPrep() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyFreespinFeature() override;
  void TallyMinigameFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void SetFinalPayout() override;
  void LogSample() override;

 private:
  Decimal TotalBet() const { return spinBetLevel * scatterPayoutMult(); }
  void PriceWheel();
  void AddStickers(int count);
  void MakeAllPicks();
  void ChooseForSampler();
  void SaveBonus();
  void SaveFreeSpins();
  void Store(const std::vector<Decimal>& record);

  int jackpotStickerPercCh_ = 0;
  RandomSet numPicksRoller_, prizeRoller_, wheelRoller_;
  std::vector<int> wheelValueFactors_;
  std::vector<int> pickedPrizes_;
  bool isTournaments_ = false;  // the bonus: nobody has paid its bet, so it is not kept
};
