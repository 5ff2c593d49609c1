/*
 * Keeps a count of stickers for each kind of free spins and each bet level, and adds it to the
 * spins that the kind gives. A paid spin rolls the wheel and the stickers in the tally;
 * ActuateResults counts the stickers and fixes the spins won; SetFinalPayout then empties the
 * count that was used and saves the rest. Sampling works on a second list and never saves, so the
 * player's counts stay as they were.
 */
#include "machines/ThreeSuitcaseAirport/ProgressiveFreeSpinsSlotMachine.h"

#include <algorithm>

#include "core/Text.h"
#include "game/engine/machine/LocalJackpots.h"

REGISTER_MACHINE(ProgressiveFreeSpins, ProgressiveFreeSpinsSlotMachine)

namespace {
// A list of numbers: a bet level, its three counts, the next bet level, ...
constexpr std::string_view PROG_FREESPIN_PREF_KEY = "pr_fs_save";
constexpr int kMostStickers = 10000;  // more is damage
}  // namespace

void ProgressiveFreeSpinsSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  for (int reel = 0; const Json& rows : data().Table("rowsOnReel").Items()) {
    // ReelHeight answers from these numbers.
    rowsOnReel[reel++] = rows.AsInt();
  }
  lineStrings.resize(rowsOnReel[0]);  // jackpots and opponents keep to the rows of all reels
  for (const Json& kind : data().Table("kinds").Items()) {
    const std::string name = Str(kind["name"].AsText());
    kinds_.push_back({kind["spins"].AsInt(), kind["multiplier"].AsInt(),
                      kind["stickerChance"].AsInt(), name + " triggers", name + " free spins"});
  }
  freeSpinRoller = data().Weights("selectorWheel");
  stickerLocationRoller.addIntRange(0, numberOfReels * numberOfRows - 1);
  LoadFreespins();
}

void ProgressiveFreeSpinsSlotMachine::TallyFreespinFeature() {
  SlotMachine::TallyFreespinFeature();
  // Rolled on normal spins whether or not the wheel is won. Free spins leave it alone, so
  // currentFreeSpinType goes on naming the kind being played.
  if (spinType == SpinType::NORMAL) wheelPosition = freeSpinRoller.roll();
}

void ProgressiveFreeSpinsSlotMachine::TallyMinigameFeature() {
  // Cleared on every spin, before the return, or free spins would count the last paid spin's
  // stickers again.
  freeSpinStickers = {};
  if (spinType != SpinType::NORMAL) return;
  stickerLocationRoller.reset();
  for (FreeSpinType kind : kKinds) {
    const int cell = stickerLocationRoller.roll();
    // The roll runs from 0 to 99, so a chance of 5 lets 0 to 4 through.
    if (RandomSet::singleInRange(0, 99) >= kinds_[kind].stickerChance) continue;
    // Cells are numbered along the rows: with five reels, cell 13 is reel 3, row 2.
    freeSpinStickers[kind] = {kind, cell % numberOfReels, cell / numberOfReels};
  }
}

void ProgressiveFreeSpinsSlotMachine::SetMultiplier() {
  creditWinningsMult = spinType == SpinType::FREESPIN ? multForFreeSpins(currentFreeSpinType()) : 1;
}

// From the second reel on, each "bo" makes the next reel spin longer, the last one too.
void ProgressiveFreeSpinsSlotMachine::SetNearHit() {
  static constexpr int kWalked[] = {1, 2, 3, 4};
  ExciteTrigger(SYMBOL_FREESPIN, std::size(kWalked), kWalked,
                [](int reel, int) { return static_cast<float>(reel + 1); });
}

void ProgressiveFreeSpinsSlotMachine::ActuateResults() {
  // Stickers are counted first, so one that lands on the triggering spin is already among the
  // spins won. A kind with 8 spins and 2 stickers gives 11 if a third lands now.
  for (const Sticker& sticker : freeSpinStickers) {
    if (sticker.type != None) ++StickersAtSpinBet(sticker.type);
  }
  if (freespinsGained > 0) freespinsGained = GetFreespinCount(currentFreeSpinType(), spinBetLevel);
  SlotMachine::ActuateResults();
}

void ProgressiveFreeSpinsSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  // The stickers have been turned into spins by now, so the kind starts again from none at this
  // bet.
  if (freespinsGained > 0) StickersAtSpinBet(currentFreeSpinType()) = 0;
  if (!sampling) SaveFreespins();
}

// --- the counts

int ProgressiveFreeSpinsSlotMachine::GetFreespinCount(FreeSpinType kind,
                                                      const Decimal& betLevel) const {
  return kinds_[kind].spins + StickersAt(kind, betLevel);
}

int ProgressiveFreeSpinsSlotMachine::StickersAt(FreeSpinType kind, const Decimal& betLevel) const {
  const std::vector<Counts>& all = sampling ? sampledCounts_ : freeSpinCounts;
  const auto counts = std::ranges::find(all, betLevel, &Counts::betLevel);
  // A bet level without an entry has no stickers; looking it up adds none.
  return counts == all.end() ? 0 : counts->stickers[kind];
}

// Adds an entry with zero counts for a new bet level. The reference points into the vector, and a
// later insertion may leave it dangling, so use it at once.
int& ProgressiveFreeSpinsSlotMachine::StickersAtSpinBet(FreeSpinType kind) {
  std::vector<Counts>& all = sampling ? sampledCounts_ : freeSpinCounts;
  auto counts = std::ranges::find(all, spinBetLevel, &Counts::betLevel);
  if (counts == all.end()) counts = all.insert(counts, {spinBetLevel});
  return counts->stickers[kind];
}

void ProgressiveFreeSpinsSlotMachine::SaveFreespins() const {
  std::vector<Decimal> numbers;
  for (const Counts& counts : freeSpinCounts) {
    numbers.push_back(counts.betLevel);
    // Written in the order of kKinds: bet level 50 with 2, 0 and 1 stickers becomes 50, 2, 0, 1.
    // LoadFreespins relies on this order.
    for (int stickers : counts.stickers) numbers.emplace_back(stickers);
  }
  host().SetText(PROG_FREESPIN_PREF_KEY, LocalJackpots::WriteAmounts(numbers));
}

// A damaged list is dropped whole, and overwritten after the next spin.
void ProgressiveFreeSpinsSlotMachine::LoadFreespins() {
  const std::string text = host().GetText(PROG_FREESPIN_PREF_KEY, "");
  if (text.empty()) return;
  const std::vector<Decimal> numbers = LocalJackpots::ReadAmounts(text);
  // An entry takes four numbers, one bet level and three counts, so a list of seven is refused.
  if (numbers.size() % (1 + kKinds.size()) != 0) return;
  for (auto next = numbers.begin(); next != numbers.end();) {
    Counts& counts = freeSpinCounts.emplace_back(Counts{*next++});
    for (int& stickers : counts.stickers) {
      // Entries already read are dropped too. The limit is checked before the conversion to int.
      if (counts.betLevel.IsZero() || *next > kMostStickers) return freeSpinCounts.clear();
      stickers = static_cast<int>(next++->ToDouble());
    }
  }
}

// --- sampling

void ProgressiveFreeSpinsSlotMachine::ResetSampling() {
  SlotMachine::ResetSampling();
  // Each sampling starts without stickers from the one before.
  sampledCounts_.clear();
}

void ProgressiveFreeSpinsSlotMachine::LogSample() {
  SlotMachine::LogSample();
  // The wheel position holds from the trigger through the free spins, so both counts go to the
  // same kind.
  const KindRules& kind = kinds_[currentFreeSpinType()];
  if (freespinFeatureTriggered) sample.Count(kind.triggersName);
  if (spinType == SpinType::FREESPIN) sample.Count(kind.spinsName, finalCreditPayout);
}
