/*
 * Works out the spins of a machine that remembers, for each bet level, four growing jackpots and
 * the spins since the last bonus. That count picks the strips, the tally rolls the bonus wheel
 * and, if it says so, the jackpot wheel, and SetFinalPayout then resets what was won and saves.
 * The tally has to read the jackpot before the payout step sets it back. While the machine is
 * sampled, a separate list takes the changes and nothing is saved.
 */
#include "machines/PinwheelKiteHill/BoostedBonusSlotMachine.h"

#include <algorithm>

#include "core/Text.h"
#include "game/engine/machine/LocalJackpots.h"

REGISTER_MACHINE(BoostedBonus, BoostedBonusSlotMachine)

namespace {
// Progress is found again by this key; with another one, players would start anew.
constexpr std::string_view BOOSTED_BONUS_PREF_KEY = "bo_bo_save";
}

void BoostedBonusSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  int reel = 0;
  for (const Json& rows : data().Table("rowsOnReel").Items()) rowsOnReel_[reel++] = rows.AsInt();
  for (const Json& wedge : data().Table("bonusWheel").Items()) {
    const int spins = wedge["freeSpins"].AsInt(), bets = wedge["bets"].AsInt();
    // Free spins go before bets if a wedge has both. One with neither is the way to the jackpot
    // wheel, which is the default of Wedge.
    bonusWheelWedges.push_back(spins > 0  ? Wedge{Wedge::Kind::FreeSpins, spins}
                               : bets > 0 ? Wedge{Wedge::Kind::Credits, bets}
                                          : Wedge{});
  }
  for (const Json& jackpot : data().Table("jackpotWheel").Items()) {
    // The number is used as it stands and later indexes the four jackpots, so the table may hold 0
    // to 3.
    jackpotWheelWedges.push_back(static_cast<Jackpot>(jackpot.AsInt()));
  }
  jackpotIncrease_ = data().Table("jackpotIncrease").AsDecimal();
  bonusWheelRoller_ = data().Weights("bonusWheel");
  bonusWheelWeakRoller_ = data().Weights("bonusWheelWeak");
  jackpotWheelRoller_ = data().Weights("jackpotWheel");
  LoadFeatures();
}

// --- what each bet keeps

BoostedBonusSlotMachine::BetRecord& BoostedBonusSlotMachine::RecordForBet(const Decimal& betLevel) {
  std::vector<BetRecord>& records = sampling ? sampledProgress_ : featureProgress_;
  const auto found = std::ranges::find(records, betLevel, &BetRecord::betLevel);
  if (found != records.end()) return *found;
  BetRecord& added = records.emplace_back();
  // SetUpJackpot reads the bet level from the record, so it is filled in first.
  added.betLevel = betLevel;
  for (int jackpot = 0; jackpot < std::ssize(added.jackpots); ++jackpot) {
    SetUpJackpot(added, jackpot);
  }
  return added;
}

// The start is given in bets: 10 bets at a price of 50 make 500. Used both for a new record and
// after a win.
void BoostedBonusSlotMachine::SetUpJackpot(BetRecord& record, int jackpot) const {
  const int bets = data().Table("jackpotStart").Items()[jackpot].AsInt();
  record.jackpots[jackpot] = bets * PlayPriceForBetLevel(record.betLevel);
}

// All four jackpots grow by the same amount. With an increase of 0.01 and a price of 50, each
// gains 0.5.
void BoostedBonusSlotMachine::AccumulateJackpot() {
  const Decimal growth = jackpotIncrease_ * PlayPriceForBetLevel(spinBetLevel);
  for (Decimal& jackpot : RecordForBet(spinBetLevel).jackpots) jackpot += growth;
}

// Goes by the bet now selected, which can differ from the spin's bet that GetJackpotWinnings uses.
Decimal BoostedBonusSlotMachine::GetJackpotValueForCurrentBet(Jackpot jackpot) {
  return RecordForBet(host().betLevelSelection()).jackpots[static_cast<int>(jackpot)];
}

Decimal BoostedBonusSlotMachine::GetJackpotWinnings(Jackpot jackpot) {
  return RecordForBet(spinBetLevel).jackpots[static_cast<int>(jackpot)];
}

int BoostedBonusSlotMachine::GetSpinsSinceBonus(const Decimal& betLevel) {
  // The limit is 70, the start of the seventh boost: 63 stays 63, and 85 gives 70. It is applied
  // before the conversion, so a long count can't overflow the int.
  const Decimal most = kSpinsPerBoost * kMostBoosts;
  return static_cast<int>(std::min(RecordForBet(betLevel).spinsSinceBonus, most).ToDouble());
}

// One list of sixes. A record that isn't whole starts anew.
void BoostedBonusSlotMachine::LoadFeatures() {
  const std::vector<Decimal> list =
      LocalJackpots::ReadAmounts(host().GetText(BOOSTED_BONUS_PREF_KEY, "[]"));
  // An incomplete tail is left out: of 13 amounts, 12 make two records and the last is ignored.
  for (std::size_t i = 0; i + 5 < list.size(); i += 6) {
    const BetRecord record{
        list[i], list[i + 1], {list[i + 2], list[i + 3], list[i + 4], list[i + 5]}};
    // A skipped bet isn't lost for good; RecordForBet sets it up afresh when it is next needed.
    if (record.betLevel.IsZero() || std::ranges::any_of(record.jackpots, &Decimal::IsZero))
      continue;
    featureProgress_.push_back(record);
  }
}

void BoostedBonusSlotMachine::SaveFeatures() const {
  std::vector<Decimal> list;
  for (const BetRecord& record : featureProgress_) {
    // Bet level, spins, then the jackpots: LoadFeatures reads the six by position, so both must
    // change together.
    list.insert(list.end(), {record.betLevel, record.spinsSinceBonus});
    list.insert(list.end(), record.jackpots.begin(), record.jackpots.end());
  }
  host().SetText(BOOSTED_BONUS_PREF_KEY, LocalJackpots::WriteAmounts(list));
}

// --- a spin

void BoostedBonusSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  if (spinType == SpinType::FREESPIN) return;
  // Whole tens count: 37 spins pick set 3. The limit in GetSpinsSinceBonus makes 7 the highest
  // set.
  currentReelData = GetSpinsSinceBonus(spinBetLevel) / kSpinsPerBoost;
}

Decimal BoostedBonusSlotMachine::WedgeCredits(const Wedge& wedge) const {
  if (wedge.kind != Wedge::Kind::Credits) return 0;
  return wedge.value * PlayPriceForBetLevel(spinBetLevel);
}

void BoostedBonusSlotMachine::TallyFreespinFeature() {
  // Cleared ahead of the early return, so a spin without the bonus doesn't keep the results of the
  // one before.
  freespinsGained = 0;
  freespinHitCreditValue = minigameHitCreditValue = minigameCreditValue = 0;
  minigameFeatureTriggered = false;
  freespinFeatureTriggered = numFreespinSymbols >= freespinSymbolsToTrigger;
  if (!freespinFeatureTriggered) return;
  anyFeatureHit = true;
  MarkScatters(SYMBOL_FREESPIN);

  const bool isStrong = PlayPriceForBetLevel(spinBetLevel) >= StrongBonusMinBet;
  // Both rollers index the same wedges, so their weights must follow the order of
  // bonusWheelWedges.
  bonusWheelRolledIndex = (isStrong ? bonusWheelRoller_ : bonusWheelWeakRoller_).roll();
  const Wedge& wedge = bonusWheelWedges[bonusWheelRolledIndex];
  switch (wedge.kind) {
    case Wedge::Kind::FreeSpins:
      freespinsGained = wedge.value;
      break;
    case Wedge::Kind::Credits:
      freespinHitCreditValue = WedgeCredits(wedge);
      break;
    case Wedge::Kind::JackpotWheel:
      minigameFeatureTriggered = true;
      jackpotWheelRolledIndex = jackpotWheelRoller_.roll();
      // The amount is copied here, which lets SetFinalPayout reset the jackpot without changing
      // the prize.
      minigameHitCreditValue = GetJackpotWinnings(jackpotWheelWedges[jackpotWheelRolledIndex]);
      break;
  }
}

void BoostedBonusSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return reel == 2 ? 3.f : 5.f; });
}

void BoostedBonusSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  BetRecord& record = RecordForBet(spinBetLevel);
  // Free spins don't lengthen the wait, but a bonus won in one still ends it.
  if (freespinFeatureTriggered)
    record.spinsSinceBonus = 0;
  else if (spinType == SpinType::NORMAL)
    record.spinsSinceBonus += 1;
  if (minigameFeatureTriggered) {
    SetUpJackpot(record, static_cast<int>(jackpotWheelWedges[jackpotWheelRolledIndex]));
  }
  if (!sampling) SaveFeatures();
}

void BoostedBonusSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::FREESPIN) return;
  for (int reel : data().freeSpins.reels) {
    // A reel that shows the symbol already is left alone; the others get one in a drawn row.
    if (HasSymbolInReel(SYMBOL_FREESPIN, reel)) continue;
    SetSymbol(reel, RandomSet::singleInRange(0, 2), SYMBOL_FREESPIN);
  }
}

void BoostedBonusSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (spinType != SpinType::NORMAL) return;
  const Decimal prize = freespinHitCreditValue + minigameHitCreditValue;
  // Set 3 becomes "30 spins since feat". The wheel's prize is taken off here and counted under the
  // trigger, so the two can be compared.
  const std::string set = Str(currentReelData, "0 spins since feat");
  sample.Count(set, finalCreditPayout - prize);
  if (!freespinFeatureTriggered) return;
  sample.Count(set + ", triggers", prize);
  sample.Count(minigameFeatureTriggered ? "wheel: jackpot"
               : freespinsGained > 0    ? "wheel: free spins"
                                        : "wheel: credits",
               prize);
}
