#pragma once
// Snowdrift Chalet. Snow piles up on each reel by ones, twos and threes. A reel that holds three is
// wild for the next three spins. Free spins have piles of their own, which start at two, and don't
// end while a reel is wild.
#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/SlotMachine.h"

class VaduRiveSlotMachine : public SlotMachine, public CarriesOver {
 public:
  static constexpr int kFullPile = 3;
  static constexpr Symbol SYMBOL_SPECIAL1{"s1"}, SYMBOL_SPECIAL2{"s2"}, SYMBOL_SPECIAL3{"s3"};
  static int TokensOf(Symbol symbol);

  // From 0 up what a reel has collected; below 0 its wild spins whose reels have yet to stop.
  PerReel<int> wildReelTokens{};

  void RunMachinePayout() override;
  void RetryFreespins() override;
  void AddMinigameScatter() override;
  void CarryOver(Luggage& each) override { each(wildReelTokens); }

 private:
  void OneTimeSpinPrep() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyMinigameFeature() override {}
  void SetNearHit() override;
  void ActuateResults() override;
  void LogSample() override;

  int TokensOn(int reel) const;
  void StartFreeSpinPiles();
  bool FreeSpinsRanOut() const;

  PerReel<int> storedWildReelTokens{};  // of the paid spins, while free spins run
  int wildReelsIndex = 0;               // a bit for each reel that is wild in this spin
};
