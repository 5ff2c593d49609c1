/*
 * Plays each row as a hand of cards against a dealer's two. PrepMachine deals the dealer's hand;
 * in the tally GetLineValue scores a row by calcHand and leaves its total, length, factor and
 * outcome in arrays that CoveredCells and printResults read later. An ace and a jack on the first
 * two reels set gotAceJack, which wins the free spins. In those a row has to reach kBestTotal or
 * hold that pair, and freespinMult climbs with each winning spin.
 */
#include "machines/DustyCardSaloon/ZireVovIzozarSlotMachine.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"

REGISTER_MACHINE(ZireVovIzozar, ZireVovIzozarSlotMachine)

void ZireVovIzozarSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  int rank = 0;
  for (const Json& card : data().Table("cards").Items()) {
    // Values follow the order of the table: the first card counts 1, the tenth and every later one
    // 10.
    symbolValues[Symbol::Parse(card.AsText())] = std::min(++rank, 10);
  }
  for (const Json& row : data().Table("dealerPays").Items()) {
    dealerPayoutMults[row["total"].AsInt()] = row["times"].AsInt();
  }
  dealerCardRoller = data().Weights("dealerCards");
}

// Takes cards from the left until one has no value or would pass kBestTotal; that one is left out,
// so a hand never busts. The last hand in which an ace counted 11 is kept, and returned if the
// cards after it only lowered the total. With a limit of 21, ace, 6, 9 goes 11, 17, then 16 as the
// ace falls to 1; the result is 17 with two cards.
ZireVovIzozarSlotMachine::Hand ZireVovIzozarSlotMachine::calcHand(
    std::span<const Symbol> cards) const {
  constexpr int kAceBoost = 10;
  Hand hand, lastSoft;
  bool isSoft = false;  // an ace counts 11
  for (Symbol card : cards) {
    const int value = symbolValues[card];
    if (value == 0) break;
    if (hand.total + value > kBestTotal) {
      if (!isSoft) break;
      hand.total -= kAceBoost;
      isSoft = false;
    }
    hand.total += value;
    ++hand.length;
    if (!isSoft && card == SYMBOL_ACE && hand.total + kAceBoost <= kBestTotal) {
      hand.total += kAceBoost;
      isSoft = true;
    }
    if (isSoft) lastSoft = hand;
    // With a limit of 21, ace, jack, 10 would otherwise go on to 21 with three cards and lose its
    // length of two.
    if (hand.length == 2 && hand.total == kBestTotal) break;
  }
  return lastSoft.total > hand.total ? lastSoft : hand;
}

ZireVovIzozarSlotMachine::Hand ZireVovIzozarSlotMachine::HandOf(const SymbolGrid& grid,
                                                                int row) const {
  PerReel<Symbol> cards{};
  for (int reel = 0; reel < numberOfReels; ++reel) cards[reel] = grid[reel][row];
  return calcHand(cards);
}

bool ZireVovIzozarSlotMachine::IsAceJack(int row) const {
  const auto [low, high] = std::minmax(slotResults[0][row], slotResults[1][row]);
  return low == SYMBOL_ACE && high == SYMBOL_JACK;
}

void ZireVovIzozarSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  for (Symbol& card : dealerHand) {
    card = spinType == SpinType::FREESPIN ? Symbol("02") : DealerCard();
  }
  dealerHandTotal = calcHand(dealerHand).total;
}

void ZireVovIzozarSlotMachine::TallyLines() {
  // GetLineValue only ever turns it on, so it must start false at each tally.
  gotAceJack = false;
  SlotMachine::TallyLines();
}

Decimal ZireVovIzozarSlotMachine::GetLineValue(const Line& line, Line& winningSymbols) {
  constexpr int kFreeSpinPay = 5;
  // Lines have to be straight here: the row on the first reel stands for the whole line, and
  // indexes the arrays too.
  const int row = line[0];
  const auto [total, length] = HandOf(slotResults, row);
  const bool isFree = spinType == SpinType::FREESPIN;
  lineTotals[row] = total;
  lineLengths[row] = length;
  lineMults[row] = isFree ? 1 : HandMult({total, length});
  // A tie loses, 18 against 18 for one, unless the row starts with an ace and a jack.
  lineDidWin[row] = IsAceJack(row) || (isFree ? total == kBestTotal : total > dealerHandTotal);
  gotAceJack |= IsAceJack(row);

  winningSymbols.fill(-1);
  if (!lineDidWin[row]) return 0;
  for (int reel = 0; reel < length; ++reel) {  // not MarkLine: five cards aren't five of a kind
    slotWinningSymbols.Add(reel, row);
    winningSymbols[reel] = line[reel];
  }
  // Outside free spins only an ace and jack get here against such a dealer, as no total beats
  // kBestTotal: the row is marked as won and can still bring free spins, but pays nothing.
  if (dealerHandTotal == kBestTotal) return 0;
  return spinBetLevel * (isFree ? kFreeSpinPay : lineMults[row]);
}

// As the player's tournament spin: against a dealer of its own, who doesn't multiply.
int ZireVovIzozarSlotMachine::OpponentLinePays(SymbolGrid grid) {
  const int dealer = calcHand(std::array{DealerCard(), DealerCard()}).total;
  int pays = 0;
  for (int row = 0; row < spinLineLevel; ++row) {
    const Hand hand = HandOf(grid, row);
    if (hand.total > dealer) pays += HandMult(hand);
  }
  return pays;
}

// A ruby takes no card out of a hand, not of a losing one either: its total would not add up.
CellSet ZireVovIzozarSlotMachine::CoveredCells() const {
  CellSet hands;
  for (int row = 0; row < spinLineLevel; ++row) {
    // The lengths come from the last tally, so this needs GetLineValue to have run for the spin.
    for (int reel = 0; reel < lineLengths[row]; ++reel) hands.Add(reel, row);
  }
  return hands;
}

// It leaves anyFeatureHit alone: outcome control judges these spins by their pay.
void ZireVovIzozarSlotMachine::TallyFreespinFeature() {
  freespinHitCreditValue = 0;
  // No tournament spin starts free spins, and here there is no bonus symbol to wipe for that.
  const bool winsSpins = gotAceJack && spinType != SpinType::TOURNAMENT;
  freespinsGained = winsSpins ? data().freeSpinAwards.front() : 0;
  // Spins won during free spins aren't a new trigger, so the multiplier reached so far isn't set
  // back to 1.
  freespinFeatureTriggered = winsSpins && spinType != SpinType::FREESPIN;
  if (freespinFeatureTriggered) freespinMult = 1;
}

void ZireVovIzozarSlotMachine::SetMultiplier() {
  SlotMachine::SetMultiplier();
  // There is no default here, so each total that the dealer can reach needs a row in dealerPays.
  if (spinType == SpinType::NORMAL) creditWinningsMult = dealerPayoutMults.at(dealerHandTotal);
  if (spinType == SpinType::FREESPIN) creditWinningsMult = freespinMult;
}

void ZireVovIzozarSlotMachine::SetNearHit() {
  for (int row = 0; row < numberOfRows; ++row) {
    if (slotResults[0][row] != SYMBOL_ACE && slotResults[0][row] != SYMBOL_JACK) continue;
    excitedSymbols.Add(0, row);
    ReelSpinModifier& second = reelSpinModifiers[1];
    second.effect = ReelSpinEffect::FEATURE;
    second.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
    // Set and not added, so that aces or jacks in several rows still give 8.
    second.timeMultiplier = 8;
  }
}

void ZireVovIzozarSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  if (spinType != SpinType::FREESPIN) return;
  const auto pays = [](const Decimal& value) { return value.Sign() > 0; };
  // Raised after the base has settled the payout, so it counts from the next spin: the first two
  // winning spins are paid at 1 and 2.
  if (gotAceJack || std::ranges::any_of(lineCreditValues, pays)) ++freespinMult;
}

void ZireVovIzozarSlotMachine::RetryFreespins() {
  SlotMachine::RetryFreespins();
  freespinMult = 1;
}

void ZireVovIzozarSlotMachine::AddFreespinScatter() {
  if (gotAceJack || spinType == SpinType::FREESPIN) return;
  const int row = RandomSet::singleInRange(0, numberOfRows - 1);
  SetSymbol(0, row, SYMBOL_JACK);
  SetSymbol(1, row, SYMBOL_ACE);
  slotWinningSymbols.Clear();  // the row may have been a longer winning hand
}

char ZireVovIzozarSlotMachine::dispCard(Symbol card) {
  constexpr std::string_view kNames = "0A23456789TJQK";
  const std::size_t rank = card.IsNumber() ? std::stoul(card.ToText()) : 0;
  // Rank 1 gives A and 13 gives K; a rank of 14 or more, or a symbol that isn't a number, gives 0.
  return kNames[rank < kNames.size() ? rank : 0];
}

void ZireVovIzozarSlotMachine::printResults() const {
  const auto name = [](Symbol card) { return std::string{dispCard(card), ' '}; };
  Log::Error(
      Str("  Dealer:  ", name(dealerHand[0]), name(dealerHand[1]), " (", dealerHandTotal, ")"));
  for (int row = 0; row < numberOfRows; ++row) {
    std::string text = Str("Hand ", row, ":  ");
    for (int reel = 0; reel < lineLengths[row]; ++reel) text += name(slotResults[reel][row]);
    text += Str(" (", lineTotals[row], ")");
    if (lineDidWin[row]) text += lineMults[row] > 1 ? Str(" WIN x", lineMults[row]) : " WIN";
    Log::Warning(text);
  }
}
