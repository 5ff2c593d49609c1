/*
 * Adds a growing jackpot for each bet, and strewn wilds, to a slot machine. A spin adds one step
 * to the jackpot of its bet, compares it with the secret goal, and at the payout starts it anew if
 * it has paid. For the wilds, TallyMinigameFeature only picks the cells; ActuateResults puts them
 * in and tallies the lines again.
 */
#include "machines/BulgingPinataYard/MustHitByJackpotSlotMachine.h"

#include <algorithm>

#include "core/Text.h"
#include "game/engine/machine/LocalJackpots.h"
#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(MustHitByJackpot, MustHitByJackpotSlotMachine)

FILL_SLOTS { StaffGrid::Add("wildScatter", &MustHitByJackpotSlotMachine::wildScatter); }

namespace {
constexpr std::string_view kMustHitByKey = "mhb_jp_save";
}

void MustHitByJackpotSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  const Json& jackpot = data().Table("jackpot");
  rangeStart_ = jackpot["start"].AsDecimal();
  increase_ = jackpot["increase"].AsDecimal();
  for (const Json& band : jackpot["bands"].Items()) {
    // Each step gets an entry of its own: bands of 3 and 2 spins give the steps 0 to 4, the first
    // three with the first band's weight.
    for (int i = 0; i < band["spins"].AsInt(); ++i) {
      jackpotMustHitRoller_.add(jackpotMustHitRoller_.count(), band["weight"].AsInt());
    }
  }
  wildAppearChance_ = data().Table("wildAppearChance").AsInt();
  wildCountRoller_ = data().Weights("wildCount");
  wildScatterRoller_.addIntRange(0, numberOfReels * numberOfRows - 1);
  LoadJackpots();
}

// --- the jackpots

MustHitByJackpotSlotMachine::Jackpot& MustHitByJackpotSlotMachine::JackpotForBet(
    const Decimal& betLevel) {
  std::vector<Jackpot>& jackpots = sampling ? sampledJackpots_ : jackpotsProgress_;
  const auto found = std::ranges::find(jackpots, betLevel, &Jackpot::betLevel);
  if (found != jackpots.end()) return *found;
  // Adding can move the whole list, so a reference from an earlier call must not be kept across a
  // call for a new bet.
  Jackpot& added = jackpots.emplace_back();
  added.betLevel = betLevel;
  SetUpJackpot(added);
  return added;
}

void MustHitByJackpotSlotMachine::SetUpJackpot(Jackpot& jackpot) {
  const Decimal bet = PlayPriceForBetLevel(jackpot.betLevel);
  // With a start of 10, an increase of 0.5, a roll of 4 and a bet of 2, the jackpot starts at 20
  // and pays at 24. AccumulateJackpot adds 1 a spin, so the fourth spin hits.
  jackpot.mustHitBy = (rangeStart_ + increase_ * jackpotMustHitRoller_.roll()) * bet;
  jackpot.value = rangeStart_ * bet;
}

Decimal MustHitByJackpotSlotMachine::JackpotRangeEnd() const {
  return rangeStart_ + increase_ * (jackpotMustHitRoller_.count() - 1);
}

Decimal MustHitByJackpotSlotMachine::GetJackpotValueForCurrentBet() {
  return JackpotForBet(host().betLevelSelection()).value;
}

Decimal MustHitByJackpotSlotMachine::GetJackpotWinnings() {
  return JackpotForBet(spinBetLevel).value;
}

bool MustHitByJackpotSlotMachine::IsJackpotHit() {
  const Jackpot& jackpot = JackpotForBet(spinBetLevel);
  return jackpot.value >= jackpot.mustHitBy;
}

void MustHitByJackpotSlotMachine::AccumulateJackpot() {
  JackpotForBet(spinBetLevel).value += increase_ * PlayPriceForBetLevel(spinBetLevel);
}

void MustHitByJackpotSlotMachine::TallyScatter() {
  // A value above zero also marks the hit for SetFinalPayout and LogSample.
  scatterCreditValue = IsJackpotHit() ? GetJackpotWinnings() : Decimal();
}

void MustHitByJackpotSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  // The win is already in scatterCreditValue, so the jackpot can be drawn anew. The save below
  // follows with or without a hit, as the value grows either way.
  if (scatterCreditValue.Sign() > 0) ResetJackpot();
  if (!sampling) SaveJackpots();
}

// One list of threes. A jackpot that isn't whole starts anew.
void MustHitByJackpotSlotMachine::LoadJackpots() {
  const std::vector<Decimal> list = LocalJackpots::ReadAmounts(host().GetText(kMustHitByKey, "[]"));
  // A tail of fewer than three numbers is dropped: 7 numbers give two jackpots.
  for (std::size_t i = 0; i + 2 < list.size(); i += 3) {
    if (list[i].IsZero() || list[i + 1].IsZero() || list[i + 2].IsZero()) continue;
    jackpotsProgress_.push_back({list[i], list[i + 1], list[i + 2]});
  }
}

void MustHitByJackpotSlotMachine::SaveJackpots() const {
  std::vector<Decimal> list;
  for (const Jackpot& jackpot : jackpotsProgress_) {
    list.insert(list.end(), {jackpot.betLevel, jackpot.mustHitBy, jackpot.value});
  }
  host().SetText(kMustHitByKey, LocalJackpots::WriteAmounts(list));
}

// --- the wilds

void MustHitByJackpotSlotMachine::TallyMinigameFeature() {
  wildCount = 0;
  wildScatter.Clear();
  minigameFeatureTriggered =
      RandomSet::singleInRange(1, wildAppearChance_) == 1 || host().Debug().debugForceFreespin;
  if (!minigameFeatureTriggered) return;
  wildCount = wildCountRoller_.roll();
  wildScatterRoller_.reset();
  // Ends when enough cells are found or none is left to draw, so a grid full of wilds can't hold
  // it up.
  while (wildScatter.Count() < wildCount && wildScatterRoller_.count() > 0) {
    const int cell = wildScatterRoller_.roll();
    // Cells are numbered row by row: with 5 reels, cell 7 is reel 2 in row 1.
    const int reel = cell % numberOfReels, row = cell / numberOfReels;
    if (slotResults[reel][row] != SYMBOL_WILD) wildScatter.Add(reel, row);
  }
}

void MustHitByJackpotSlotMachine::ActuateResults() {
  if (minigameFeatureTriggered) {
    for (int reel = 0; reel < numberOfReels; ++reel) {
      for (int row = 0; row < numberOfRows; ++row) {
        if (wildScatter.Has(reel, row)) SetSymbol(reel, row, SYMBOL_WILD);
      }
    }
    // The new wilds change the wins, so the lines are tallied before the base class acts on the
    // results.
    TallyLines();
  }
  SlotMachine::ActuateResults();
}

void MustHitByJackpotSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (spinType != SpinType::NORMAL) return;
  // The jackpot is taken out here and counted on its own below, so that it doesn't swell the
  // figures for the wilds.
  sample.Count(Str(wildCount < 10 ? " " : "", wildCount, " wilds"),
               finalCreditPayout - scatterCreditValue);
  if (scatterCreditValue.Sign() > 0) sample.Count("jackpot", scatterCreditValue);
}
