// The bet that the next paid spin is charged for.
#include <algorithm>
#include <optional>
#include <utility>

#include "game/ads/AdsNonBuyerScore.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/config/GameNames.h"
#include "game/engine/controller/ChosenPrice.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/CurrencyMode.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Time.h"

void SlotsEngine::SetBetLevel(const Decimal& level, bool autoadjust) {
  if (betSelectionLocked || (!autoadjust && (!IsIdle() || IsBetLent()))) return;
  loan_.reset();
  roseAt_ = -1;
  isBetChosen_ = true;
  SwitchBet(level, betLevelSelection);
}

void SlotsEngine::SwitchBet(const Decimal& level, const Decimal& before) {
  AdsNonBuyerScore::CurrentBet = before;
  betLevelSelection = level;
  CalcBetLevelIndex();
  NotificationCenter::PostNotification(this, kBetSelectionChange);
}

// The analytics hear of no change: it isn't the player's.
void SlotsEngine::SwitchBetByItself(const Decimal& level) {
  const bool rises = level > betLevelSelection;
  SwitchBet(level, level);
  if (!rises) return;
  roseAt_ = Time::RealNow();
  EndAutospin();
}

bool SlotsEngine::IsBetSeen() const {
  constexpr double kUntilItIsSeen = 0.8;
  return roseAt_ < 0 || Time::RealNow() - roseAt_ >= kUntilItIsSeen;
}

void SlotsEngine::RestoreBet(const Decimal& level) {
  if (betSelectionLocked) return;
  loan_.reset();
  SwitchBetByItself(level);
}

void SlotsEngine::LendBet(const Decimal& level, std::function<bool()> goesOn) {
  loan_ = {OwnBet(), std::move(goesOn)};
  SwitchBetByItself(level);
}

// A machine may go on to hold a lower bet than the player's own, yet never a higher one.
void SlotsEngine::TakeBetBack() {
  if (!IsBetLent() || machine_->NextToken() != SpinType::NONE) return;
  if (loan_->goesOn && loan_->goesOn()) return;
  if (betSelectionLocked && betLevelSelection <= loan_->ownBet) return;
  ReleaseHeldBet();
  EndLoan();
}

void SlotsEngine::EndLoan() {
  if (const auto loan = std::exchange(loan_, std::nullopt)) SwitchBetByItself(loan->ownBet);
}

void SlotsEngine::ReleaseHeldBet() {
  if (!std::exchange(betSelectionLocked, false)) return;
  NotificationCenter::PostNotification(nullptr, kBetButtonUnlock);
}

void SlotsEngine::CalcBetLevelIndex() {
  betLevelIndex = 0;
  for (int i = 0; i < Economy::getBetCount() && Economy::getBet(i) <= betLevelSelection; ++i) {
    betLevelIndex = i;
  }
}

static std::optional<Decimal> NextBetAbove(const Decimal& bet) {
  for (int i = 0; i < Economy::getBetCount(); ++i) {
    if (Economy::getBet(i) > bet) return Economy::getBet(i);
  }
  return std::nullopt;
}

static std::optional<Decimal> NextBetBelow(const Decimal& bet) {
  for (int i = Economy::getBetCount() - 1; i >= 0; --i) {
    if (Economy::getBet(i) < bet) return Economy::getBet(i);
  }
  return std::nullopt;
}

static Decimal HighestBet() { return Economy::getBet(Economy::getBetCount() - 1); }

void SlotsEngine::IncrementBet(bool autoadjust) {
  Economy::recalcPercentageBets();
  std::optional<Decimal> next = NextBetAbove(betLevelSelection);
  if (!next && betWrapping) next = Economy::getBet(0);
  if (next) SetBetLevel(*next, autoadjust);
}

void SlotsEngine::DecrementBet(bool autoadjust) {
  Economy::recalcPercentageBets();
  std::optional<Decimal> next = NextBetBelow(betLevelSelection);
  if (!next && betWrapping) next = HighestBet();
  if (next) SetBetLevel(*next, autoadjust);
}

bool SlotsEngine::CanIncrementBet() {
  Economy::recalcPercentageBets();
  return NextBetAbove(betLevelSelection).has_value();
}

bool SlotsEngine::CanDecrementBet() {
  Economy::recalcPercentageBets();
  return NextBetBelow(betLevelSelection).has_value();
}

void SlotsEngine::SetMaxBetLevel() {
  Economy::recalcPercentageBets();
  SetBetLevel(HighestBet(), false);
}

void SlotsEngine::DoubleBetLevel() {
  SetBetLevel(std::min(betLevelSelection * 2, HighestBet()), false);
}

bool SlotsEngine::SetHighestAffordableBet(bool autoadjust) {
  if (!machine_ || (!autoadjust && (betSelectionLocked || !IsIdle()))) return false;
  Economy::recalcPercentageBets();
  const Decimal credits = Player::Instance().credits();
  const Decimal bet = HighestBetWithin(*machine_, credits);
  if (machine_->PlayPriceForBetLevel(bet) > credits) return false;
  // A held bet gives way to a spin that can be paid: else the machine would be shut.
  ReleaseHeldBet();
  SetBetLevel(bet, autoadjust);
  return true;
}

void SlotsEngine::SetDefaultBet() {
  if (!machine_) return;
  Decimal bet = ChosenPrice::BetFor(*machine_);
  const bool wasChosen = bet.Sign() > 0;
  if (!wasChosen) {
    bet = HighestBetWithin(*machine_, Player::Instance().credits() * 0.05_d);
    // An older save knows the last level, but not what it had cost.
    const Decimal last = Decimal::ParseOr(Preferences::GetText("lastBet"), 0);
    if (last.Sign() > 0) bet = std::min(bet, last);
  }
  SetBetLevel(bet, false);
  isBetChosen_ = !wasChosen;
}

// Else each visit to a machine without just his price would lower it.
void SlotsEngine::RememberPrice() const {
  if (isBetChosen_ && !IsBetLent()) ChosenPrice::Remember(*machine_, betLevelSelection);
}

void SlotsEngine::SetPercentBetLevel(const Decimal& percent) {
  if (!machine_) return;
  SetBetLevel(HighestBetWithin(*machine_, Player::Instance().credits() * percent), false);
}

void SlotsEngine::SetBetLevelFromMode() {
  using Edition = CanopexGames::GameNames;
  switch (CanopexGames::currentGame) {
    case Edition::Skarnholt: {
      SetPercentBetLevel(0.1_d);
      Decimal cap = Economy::getBet(Economy::getBetCount() - 4);
      if (betLevelSelection > cap) SetBetLevel(cap, false);
      return;
    }
    case Edition::Kellamount:
      return SetPercentBetLevel(0.1_d);
    case Edition::Auremont:
      return SetPercentBetLevel(0.025_d);
    default:
      break;
  }
  if (Economy::getBetCount() == 0) return;
  Decimal usual = CurrencyMode::getCreditBetMode();
  Decimal bet = Economy::usingPercentageBets ? usual : std::min(usual, HighestBet());
  SetBetLevel(NextBetAbove(usual).value_or(bet), false);
}

std::vector<Decimal> SlotsEngine::GetPromptedBets() {
  promptedBetIndexes_.clear();
  std::vector<Decimal> prices;
  auto price = [this](int i) { return machine_->PlayPriceForBetLevel(Economy::getBet(i)); };
  auto add = [&](int i) {
    prices.push_back(price(i));
    promptedBetIndexes_.push_back(i);
  };
  int last = Economy::getBetCount() - 1;
  add(1);
  int i = 2;
  while (i < last && !ProgressiveJackpotSlots::IsAvailableForTotalBet(price(i))) ++i;
  add(i - 1);
  add(i);
  while (i < last && price(i) <= Game::base499CreditPackSize()) ++i;
  add(i);
  return prices;
}

void SlotsEngine::SetPromptedBet(int index) {
  if (index < 0 || index >= static_cast<int>(promptedBetIndexes_.size())) return;
  SetBetLevel(Economy::getBet(promptedBetIndexes_[index]), true);
}
