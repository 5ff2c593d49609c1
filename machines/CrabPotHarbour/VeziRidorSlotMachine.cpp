#include "machines/CrabPotHarbour/VeziRidorSlotMachine.h"

#include <algorithm>

#include "game/engine/machine/SamplersChoice.h"

REGISTER_MACHINE(VeziRidor, VeziRidorSlotMachine)

// The bonus that is owed. Its bet level alone while the choice is open; then also either the free
// spins that are left, or the picks that are left, the total so far, and the prizes picked.
static constexpr const char* kOwedBonusKey = "ve_ri_bonus";
static constexpr int kMostFreeSpins = 300;  // more are a damaged record

void VeziRidorSlotMachine::InitMachineData() {
  LocalJackpotSlotMachine::InitMachineData();
  jackpotStickerPercCh_ = data().Table("stickerPercent").AsInt();
  numPicksRoller_ = data().Weights("picks");
  prizeRoller_ = data().Weights("prizes", false);
  wheelRoller_ = data().Weights("wheel");
  for (const Json& bets : data().Table("wheel").Items()) wheelValueFactors_.push_back(bets.AsInt());
  wheelValues.assign(wheelValueFactors_.begin(), wheelValueFactors_.end());
}

// --- the spin

void VeziRidorSlotMachine::OneTimeSpinPrep() {
  if (spinType != SpinType::FREESPIN) isTournaments_ = spinType == SpinType::TOURNAMENT;
  PriceWheel();
  LocalJackpotSlotMachine::OneTimeSpinPrep();
}

void VeziRidorSlotMachine::PriceWheel() {
  std::ranges::transform(wheelValueFactors_, wheelValues.begin(),
                         [bet = TotalBet()](int factor) { return bet * factor; });
}

void VeziRidorSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  prizePicks = unpickedPrizes = 0;
  wheelResultIndex = -1;
  prizeRoller_.reset();
  pickedPrizes_.clear();
}

void VeziRidorSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  SlotMachine::SetSlotResults(debugResults);
  reelJackpotPositions.fill(-1);
  if (spinType == SpinType::NONE) return;  // the grid that the machine opens with
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (RandomSet::singleInRange(0, 99) >= jackpotStickerPercCh_) continue;
    reelJackpotPositions[reel] = RandomSet::singleInRange(0, numberOfRows - 1);
  }
}

void VeziRidorSlotMachine::TallyFreespinFeature() {
  SlotMachine::TallyFreespinFeature();
  bonusPhase = freespinFeatureTriggered ? BonusPhase::SelectBonus : BonusPhase::None;
  if (freespinFeatureTriggered) freespinsGained = 0;  // until they are chosen
}

void VeziRidorSlotMachine::TallyMinigameFeature() {
  minigameHitCreditValue = minigameCreditValue = 0;
  minigameFeatureTriggered = WonPool().has_value();
  if (!minigameFeatureTriggered) return;
  minigameHitCreditValue = jackpots.GetJackpotAward(*WonPool());
  progressiveWin_ = minigameHitCreditValue - jackpots.BaseValue(*WonPool()) * TotalBet();
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (reelJackpotPositions[reel] < 0) continue;
    slotWinningSymbols.Add(reel, reelJackpotPositions[reel]);
    scatterWinningSymbols.Add(reel, reelJackpotPositions[reel]);
  }
  anyFeatureHit = true;
}

// The third and the fifth reel spin longer while every "bo" before them has come.
void VeziRidorSlotMachine::SetNearHit() {
  int found = 0;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (found + numberOfReels - reel < freespinSymbolsToTrigger) break;
    if (found > 0 && reel == 2 * found) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      modifier.timeMultiplier += 3.0f * static_cast<float>(found);
    }
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] != SYMBOL_FREESPIN) continue;
      excitedSymbols.Add(reel, row);
      ++found;
    }
  }
}

void VeziRidorSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (minigameFeatureTriggered) jackpots.ResetJackpot(*WonPool());
}

void VeziRidorSlotMachine::SetFinalPayout() {
  if (sampling && bonusPhase == BonusPhase::SelectBonus) ChooseForSampler();
  LocalJackpotSlotMachine::SetFinalPayout();
  if (bonusPhase == BonusPhase::SelectBonus) SaveBonus();
  if (spinType == SpinType::FREESPIN) SaveFreeSpins();
}

// --- jackpots

int VeziRidorSlotMachine::numJackpotStickers() const {
  return static_cast<int>(
      std::ranges::count_if(reelJackpotPositions, [](int row) { return row >= 0; }));
}

std::optional<int> VeziRidorSlotMachine::WonPool() const {
  const int stickers = numJackpotStickers();
  return jackpots.Has(stickers) ? std::optional(stickers) : std::nullopt;
}

void VeziRidorSlotMachine::AddStickers(int count) {
  while (spinType == SpinType::NORMAL && numJackpotStickers() < count) {
    int& row = reelJackpotPositions[RandomSet::singleInRange(0, numberOfReels - 1)];
    if (row < 0) row = RandomSet::singleInRange(0, numberOfRows - 1);
  }
}

// --- the bonus

void VeziRidorSlotMachine::SelectFreeGames() {
  if (bonusPhase != BonusPhase::SelectBonus) return;
  bonusPhase = BonusPhase::FreespinSelected;
  freespinsGained = startingFreespinCount = OfferedSpins();
  freespinRetryCount = 0;
  InsertToken(SpinType::FREESPIN, spinBetLevel, freespinsGained);
  SaveFreeSpins();
}

void VeziRidorSlotMachine::RetryFreespins() {
  SlotMachine::RetryFreespins();
  SaveFreeSpins();
}

void VeziRidorSlotMachine::SelectPrizePick() {
  freespinFeatureTriggered = false;
  if (bonusPhase != BonusPhase::SelectBonus) return;
  bonusPhase = BonusPhase::ChoosingNumPicks;
  prizePicks = numPicksRoller_.roll();
  SaveBonus();
}

void VeziRidorSlotMachine::SubselectPrizeCount() {
  if (bonusPhase != BonusPhase::ChoosingNumPicks) return;
  bonusPhase = BonusPhase::MakingPicks;
  unpickedPrizes = prizeRoller_.remainingCount();
}

Decimal VeziRidorSlotMachine::PickPrize() {
  if (bonusPhase != BonusPhase::MakingPicks || prizePicks < 1) return -1;
  const Decimal prize = TotalBet() * pickedPrizes_.emplace_back(prizeRoller_.roll());
  --unpickedPrizes;
  freespinHitCreditValue += prize;
  if (prize.IsZero()) {
    wheelResultIndex = wheelRoller_.roll();
    freespinHitCreditValue += wheelValues[wheelResultIndex];
  }
  if (--prizePicks == 0) bonusPhase = BonusPhase::RemainingPicks;
  SaveBonus();
  return prize;
}

Decimal VeziRidorSlotMachine::RemainingPrize() {
  if (bonusPhase != BonusPhase::RemainingPicks || unpickedPrizes < 1) return -1;
  if (--unpickedPrizes == 0) bonusPhase = BonusPhase::None;
  return TotalBet() * prizeRoller_.roll();
}

Decimal VeziRidorSlotMachine::CollectPrizes() {
  Store({});
  return freespinHitCreditValue;
}

void VeziRidorSlotMachine::MakeAllPicks() {
  SubselectPrizeCount();
  while (prizePicks > 0) PickPrize();
}

void VeziRidorSlotMachine::SaveBonus() {
  std::vector<Decimal> record{spinBetLevel};
  if (bonusPhase != BonusPhase::SelectBonus) {
    record.insert(record.end(), {prizePicks, freespinHitCreditValue});
    record.insert(record.end(), pickedPrizes_.begin(), pickedPrizes_.end());
  }
  Store(record);
}

void VeziRidorSlotMachine::SaveFreeSpins() {
  const int left = GetTokenCount(SpinType::FREESPIN);
  left > 0 ? Store({spinBetLevel, left}) : Store({});
}

void VeziRidorSlotMachine::Store(const std::vector<Decimal>& record) {
  if (sampling || isTournaments_) return;
  host().SetText(kOwedBonusKey, record.empty() ? "" : LocalJackpots::WriteAmounts(record));
}

bool VeziRidorSlotMachine::ResumeBonus() {
  const std::vector<Decimal> record = LocalJackpots::ReadAmounts(host().GetText(kOwedBonusKey, ""));
  if (record.empty() || record[0].IsZero()) return false;
  const bool isChoice = record.size() == 1, isFreeSpins = record.size() == 2;
  if (isFreeSpins && (record[1] < 1 || record[1] > kMostFreeSpins)) return false;
  if (record.size() > 2 && record[1] > prizeRoller_.count() - (std::ssize(record) - 3))
    return false;
  spinBetLevel = record[0];
  spinLineLevel = lineLevelSelection;
  PriceWheel();
  if (isChoice) {
    bonusPhase = BonusPhase::SelectBonus;
    return true;
  }
  if (isFreeSpins) {
    bonusPhase = BonusPhase::FreespinSelected;
    startingFreespinCount = OfferedSpins();
    InsertToken(SpinType::FREESPIN, spinBetLevel, record[1].ToInt());
    return true;
  }
  bonusPhase = BonusPhase::ChoosingNumPicks;
  prizePicks = record[1].ToInt();
  freespinHitCreditValue = record[2];
  for (const Decimal& picked : std::span(record).subspan(3)) {
    prizeRoller_.use(pickedPrizes_.emplace_back(std::min(picked, Decimal(1000)).ToInt()));
  }
  MakeAllPicks();
  bonusPhase = BonusPhase::None;
  return true;
}

// --- reports

// Picks are paid with the spin.
void VeziRidorSlotMachine::ChooseForSampler() {
  if (SamplersChoice::Of(2) == 1) return SelectFreeGames();
  SelectPrizePick();
  MakeAllPicks();
  freespinFeatureTriggered = true;
}

void VeziRidorSlotMachine::LogSample() {
  LocalJackpotSlotMachine::LogSample();
  if (spinType != SpinType::NORMAL) return;
  if (freespinFeatureTriggered) sample.Count("bonus trig rate");
  if (freespinHitCreditValue.Sign() > 0) {
    sample.mg.win -= freespinHitCreditValue;
    sample.mg.secWin += freespinHitCreditValue;
    --sample.mg.priTrigs;  // it brought no free spins
    sample.Count("prize picker", freespinHitCreditValue);
  }
}

void VeziRidorSlotMachine::InsertSessionData(Json& summary) const {
  summary.Set("Vezi Ridor Bonus Pick", tracking.NumBonusPickGame);
  summary.Set("Vezi Ridor Bonus Free Spins", tracking.NumBonusFreeSpin);
  summary.Set("Vezi Ridor Jackpot", tracking.Jackpot);
}
