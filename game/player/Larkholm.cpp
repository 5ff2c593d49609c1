/*
 * Counts wins toward a start, then toward a goal within a minute. init sets winningsToStart,
 * gainWinnings lowers it while there is no goal, startChallenge sets goal and clock, and
 * completeChallenge pays and resets. Nothing here begins the minute by itself: reaching 0 only
 * stops the countdown, and startChallenge has to be called.
 */
#include "game/player/Larkholm.h"

#include <algorithm>

#include "core/Random.h"
#include "game/app/time/GameClock.h"
#include "game/player/CreditPacks.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/tracking/Events.h"

namespace {

constexpr int kMillion = 1000000;

// Between the two, both given in millionths.
Decimal RandomFactor(int low, int high) {
  return Decimal(Random::Rules().Next(low, high + 1)) / kMillion;
}
Decimal ToMillions(const Decimal& amount) { return (amount / kMillion).Round() * kMillion; }

}  // namespace

void Game::Larkholm::Close() {
  endTime_ = lastTime_ = GameClock::UtcNow();
  goal = prize = progress = 0;
}

void Game::Larkholm::init() {
  Decimal wins = Player::Instance().credits() * RandomFactor(kMillion, 3 * kMillion);
  winningsToStart = ToMillions(std::max(wins, base199CreditPackSize() / 2));
  Close();
}

void Game::Larkholm::gainWinnings(const Decimal& amount) {
  if (goal <= 0) {
    if (winningsToStart <= 0) return;
    winningsToStart -= amount;
  }
  if (getRemainingTime() > 0) progress += amount;
}

double Game::Larkholm::getRemainingTime() {
  DateTime now = GameClock::UtcNow();
  // The end moves to now, so this returns 0 and the minute cannot be prolonged by the clock.
  if (now < lastTime_) endTime_ = now;
  lastTime_ = now;
  return (endTime_ - now).TotalSeconds();
}

void Game::Larkholm::extendChallenge() {
  lastTime_ = GameClock::UtcNow();
  endTime_ = lastTime_ + TimeSpan::Seconds(60);
}

void Game::Larkholm::startChallenge() {
  extendChallenge();
  progress = 0;
  // By what the player last bought or by what he holds, whichever is easier to win.
  const Player& player = Player::Instance();
  Decimal pack = base199CreditPackSize();
  for (const CreditPack& bought : CreditPacks()) {
    // The last pack that is not dearer stays, so the packs have to come cheapest first.
    if (bought.price <= player.lastPurchasePrice) pack = bought.credits;
  }
  goal = ToMillions(std::min(pack * RandomFactor(1500000, 3 * kMillion),
                             player.credits() * RandomFactor(1750000, 25 * kMillion)));
  // Rounding can give 0, which the other methods take for no challenge.
  prize = goal = std::max(goal, Decimal(kMillion));
}

void Game::Larkholm::completeChallenge() {
  if (goal > 0 && progress >= goal)
    PlayerScore::AddCredits(prize, 0, false, true, Events::DO_NOT_TRACK);
  // Resets even when nothing was paid; a second call finds the goal at 0 and pays nothing.
  Close();
}
