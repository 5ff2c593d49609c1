#include "machines/CoinPressWorks/RuruVodoSlotMachine.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/machine/LocalJackpots.h"
#include "game/engine/machine/SamplersChoice.h"
#include "game/engine/machine/StaffGrid.h"
#include "game/player/PlayerSlots.h"

REGISTER_MACHINE(RuruVodo, RuruVodoSlotMachine)

FILL_SLOTS { StaffGrid::Add("reelStickers", &RuruVodoSlotMachine::reelStickers); }

namespace {

constexpr const char* kBoughtSpins = "_bought";  // after the key: feature, spins left, bet level
constexpr int kPatternsOfPaidSpins = 15;         // after the first, which has no wild reel

int StoredCount(const Decimal& stored, int most) { return std::min(stored, Decimal(most)).ToInt(); }

}  // namespace

void RuruVodoSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  currencyAmtRoller_ = data().Weights("stickers");
  for (const Json& set : data().Table("wildReelSets").Items())
    wildReelSets_.push_back(set.AsText());
  for (std::size_t i = 0; i < features_.size(); ++i) {
    const Json& rules = data().Table("features")[i];
    features_[i] = {rules["name"].AsText(),  rules["cost"].AsInt(),
                    rules["spins"].AsInt(),  rules["wildStacks"].AsInt(),
                    rules["strips"].AsInt(), data().Weights(rules["wildReels"].AsText())};
  }
  if (&host() == &MachineHost::None()) return;  // alone, it belongs to no level
  key_ = "ru_vo_save" + MachineSlots::currentLevelName();
  LoadProgress();
}

// --- the spin

void RuruVodoSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  const FGFeature played = spinType == SpinType::FREESPIN ? activeFeature : FGFeature::None;
  currentReelData = Rules(played).strips;
  wildReelsIndex_ = played == FGFeature::None && host().Debug().debugForceMinigame
                        ? RandomSet::singleInRange(1, kPatternsOfPaidSpins)
                        : Rules(played).wildReelRoller.roll();
  for (int reel = 0; reel < numberOfReels; ++reel) {
    wildStacks[reel] = wildReelSets_[wildReelsIndex_][reel] == 'w';
  }
}

void RuruVodoSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults));
    if (wildStacks[reel]) FillReel(reel, SYMBOL_WILD);
  }
  CountSymbols();
  GenerateCurrency();
}

void RuruVodoSlotMachine::GenerateCurrency() {
  reelStickers.Clear();
  if (spinType != SpinType::NORMAL) return;
  const int count = host().Debug().debugForceFreespin ? RandomSet::singleInRange(8, 10)
                                                      : currencyAmtRoller_.roll();
  while (reelStickers.Count() < count) {
    const int reel = RandomSet::singleInRange(0, numberOfReels - 1);
    reelStickers.Add(reel, RandomSet::singleInRange(0, numberOfRows - 1));
  }
}

void RuruVodoSlotMachine::ActuateResults() {
  const bool isForced = host().Debug().debugForceFreespin;
  const int earned = STICKER_VALUE * reelStickers.Count() + (isForced ? kStaffCredit : 0);
  progress().collectedCurrency += earned;
  progress().paidCurrency += spinBetLevel * earned;
  if (!sampling && earned > 0) Log::Info(Str("+", earned, "  ->  ", collectedCurrency(), " coins"));
  SlotMachine::ActuateResults();
}

void RuruVodoSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  if (!sampling) {
    SaveProgress();
    if (activeFeature != FGFeature::None) SaveBoughtSpins();
  } else if (spinType == SpinType::NORMAL) {
    BuyForSampler();
  }
}

// As soon as it can. It keeps to a path up to its finale.
void RuruVodoSlotMachine::BuyForSampler() {
  if (!samplersPath_) samplersPath_ = static_cast<Path>(SamplersChoice::Of(2));
  if (!ActivateFeature(*samplersPath_)) return;
  ++sample.mg.priTrigs;
  sample.Count(Rules(activeFeature).name + " bought");
  if (NextOffer(*samplersPath_).completed == 0) samplersPath_.reset();
}

void RuruVodoSlotMachine::RunMachinePayout() {
  SlotMachine::RunMachinePayout();
  if (spinType == SpinType::FREESPIN && NextToken() != SpinType::FREESPIN) {
    activeFeature = FGFeature::None;
  }
}

// --- buying

RuruVodoSlotMachine::Offer RuruVodoSlotMachine::NextOffer(Path path) const {
  using enum FGFeature;
  const int completed = progress().featuresCompleted[static_cast<int>(path)];
  const bool isFinale = completed >= kPurchasesBeforeFinale;
  const FGFeature feature = path == Path::Low ? (isFinale ? LowCostFinale : LowCost)
                                              : (isFinale ? HighCostFinale : HighCost);
  const Feature& rules = features_[static_cast<int>(feature)];
  return {feature, rules.cost, rules.spins, rules.wildStacks, completed};
}

bool RuruVodoSlotMachine::ActivateFeature(Path path) {
  const Offer offer = NextOffer(path);
  const bool isBusy = activeFeature != FGFeature::None ||
                      (NextToken() != SpinType::NONE && NextToken() != SpinType::BONUS) ||
                      (!sampling && host().IsSpinningOrRedeeming());
  if (isBusy || collectedCurrency() < offer.cost) return false;

  const Decimal bet = AverageBet();
  Progress& held = progress();
  held.paidCurrency = std::max(held.paidCurrency - bet * offer.cost, Decimal());
  held.collectedCurrency -= offer.cost;
  held.featuresCompleted[static_cast<int>(path)] =
      (offer.completed + 1) % (kPurchasesBeforeFinale + 1);
  activeFeature = offer.feature;
  ResetFreeSpinsOnFeatureStart();
  InsertToken(SpinType::FREESPIN, bet, offer.spins);
  if (sampling) return true;
  SaveProgress();
  SaveBoughtSpins();
  return true;
}

// Whole, where that leaves something; what is cut off stays for later purchases.
Decimal RuruVodoSlotMachine::AverageBet() const {
  const Decimal average = progress().paidCurrency / collectedCurrency();
  if (average.IsZero()) return host().getBet(0);  // of a damaged save
  return average < 1 ? average : average.Floor();
}

// Bought spins begin without the paid spin that would do this.
void RuruVodoSlotMachine::ResetFreeSpinsOnFeatureStart() {
  if (freespinRetryCount > 0) host().SetInt("got_retry_bonus", 1);
  startingFreespinCount = freespinRetryCount = 0;
  totalFreespinPayout = 0;
}

// --- on the device

void RuruVodoSlotMachine::LoadProgress() {
  constexpr int kMostCurrency = 1'000'000'000;
  std::vector<Decimal> stored = LocalJackpots::ReadAmounts(host().GetText(key_, "[]"));
  stored.resize(4);
  players_ = {StoredCount(stored[0], kMostCurrency),
              stored[1],
              {StoredCount(stored[2], kPurchasesBeforeFinale),
               StoredCount(stored[3], kPurchasesBeforeFinale)}};
}

void RuruVodoSlotMachine::SaveProgress() {
  const auto& [collected, paid, completed] = players_;
  host().SetText(key_, LocalJackpots::WriteAmounts({collected, paid, completed[0], completed[1]}));
}

void RuruVodoSlotMachine::SaveBoughtSpins() {
  const int left = GetTokenCount(SpinType::FREESPIN);
  const std::vector<Decimal> record{static_cast<int>(activeFeature), left, NextTokenBetLevel()};
  host().SetText(key_ + kBoughtSpins, left > 0 ? LocalJackpots::WriteAmounts(record) : "");
}

bool RuruVodoSlotMachine::ResumeBoughtSpins() {
  const std::vector<Decimal> record =
      LocalJackpots::ReadAmounts(host().GetText(key_ + kBoughtSpins, ""));
  if (activeFeature != FGFeature::None || record.size() != 3 || record[2].IsZero()) return false;
  const auto feature =
      static_cast<FGFeature>(StoredCount(record[0], static_cast<int>(FGFeature::HighCostFinale)));
  const int spins = StoredCount(record[1], Rules(feature).spins);
  if (spins == 0) return false;
  activeFeature = feature;
  InsertToken(SpinType::FREESPIN, record[2], spins);
  return true;
}

// --- reports

void RuruVodoSlotMachine::ResetSampling() {
  SlotMachine::ResetSampling();
  sampled_ = {};
  samplersPath_.reset();
}

void RuruVodoSlotMachine::LogSample() {
  SlotMachine::LogSample();
  const std::string& pattern = wildReelSets_[wildReelsIndex_];
  if (spinType == SpinType::NORMAL) sample.Count(pattern, finalCreditPayout);
  if (spinType != SpinType::FREESPIN) return;
  const std::string& feature = Rules(activeFeature).name;
  sample.Count(feature, finalCreditPayout);
  if (activeFeature == FGFeature::HighCostFinale) {
    sample.Count(Str(feature, " ", pattern), finalCreditPayout);
  }
}
