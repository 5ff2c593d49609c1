#pragma once
// Coin Press Works. Stickers on the cells of paid spins are a currency, which buys free spins with
// wild reels at the average bet that it was earned at. There are two paths, a cheap and a dear one;
// every seventh purchase of a path is its finale, with one wild reel more. Paid spins, too, turn
// reels wild now and then.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/SlotMachine.h"

class RuruVodoSlotMachine : public SlotMachine, public OwnAnswers {
 public:
  enum class FGFeature { None, LowCost, LowCostFinale, HighCost, HighCostFinale };
  enum class Path { Low, High };

  static constexpr int STICKER_VALUE = 5;
  static constexpr int kPurchasesBeforeFinale = 6;
  static constexpr int kStaffCredit = 1050;  // of a spin on which staff force free spins

  // What the next purchase on a path would be.
  struct Offer {
    FGFeature feature;
    int cost, spins, wildStacks;
    int completed;  // purchases since its last finale
  };

  CellSet reelStickers;
  PerReel<bool> wildStacks{};
  FGFeature activeFeature = FGFeature::None;
  int collectedCurrency() const { return progress().collectedCurrency; }

  Offer NextOffer(Path path) const;
  // Queues its spins. Refused when the currency is short, and while a spin or a feature runs.
  bool ActivateFeature(Path path);
  // Queues the bought spins that the end of the game cut off. False if there were none.
  bool ResumeBoughtSpins();
  bool ResumesWonSpins() const override { return true; }

  void AddFreespinScatter() override {}
  void AddMinigameScatter() override {}
  void RunMachinePayout() override;
  void ResetSampling() override;

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void ActuateResults() override;
  void SetFinalPayout() override;
  void LogSample() override;

 private:
  struct Progress {
    int collectedCurrency = 0;
    Decimal paidCurrency;           // each unit of that times the bet level that earned it
    int featuresCompleted[2] = {};  // by path
  };
  struct Feature {
    std::string name;  // in reports
    int cost = 0, spins = 0, wildStacks = 0, strips = 0;
    RandomSet wildReelRoller;
  };

  // The sampler earns and spends a currency of its own.
  Progress& progress() { return sampling ? sampled_ : players_; }
  const Progress& progress() const { return sampling ? sampled_ : players_; }
  Feature& Rules(FGFeature feature) { return features_[static_cast<int>(feature)]; }

  void GenerateCurrency();
  Decimal AverageBet() const;
  void ResetFreeSpinsOnFeatureStart();
  void LoadProgress();
  void SaveProgress();
  void SaveBoughtSpins();
  void BuyForSampler();

  std::string key_;
  Progress players_, sampled_;
  std::array<Feature, 5> features_;  // by FGFeature; the first is the base game
  RandomSet currencyAmtRoller_;
  std::vector<std::string> wildReelSets_;  // "-ww--"
  int wildReelsIndex_ = 0;
  std::optional<Path> samplersPath_;
};
