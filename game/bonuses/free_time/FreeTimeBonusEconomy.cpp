/*
 * Copies the FREE TIME knobs into shared static numbers and derives two values from them. Until
 * GetValueFromKnobs runs, the defaults in the header apply.
 */
#include "game/bonuses/free_time/FreeTimeBonusEconomy.h"

#include "core/Random.h"
#include "game/player/Game.h"
#include "game/storage/KnobsModel.h"

void FreeTimeBonusEconomy::GetValueFromKnobs() {
  minDaysInactive = KnobsModel::GetFreeTimeInactiveDaysMin();
  maxDaysInactive = KnobsModel::GetFreeTimeInactiveDaysMax();
  freeTimeSeconds = KnobsModel::GetFreeTimeDuration();
  betMultiplier = KnobsModel::GetFreeTimeBetValue();
  retriggerSpinsCount = KnobsModel::GetFreeTimeRetriggerSpinsInitial();
  retriggerSpinsIncrement = KnobsModel::GetFreeTimeRetriggerSpinsInc();
  retriggerMinBetMultiplier = KnobsModel::GetFreeTimeRetriggerMinBet();
  retriggerTimeSeconds = KnobsModel::GetFreeTimeReTriggerWindow();
}

// Drawn at every return to the window, which must not change a seeded spin.
int FreeTimeBonusEconomy::RandomDaysToAdd() {
  // The added 1 lets the upper limit be drawn too: 3 and 5 give 3, 4 or 5 days.
  return Random::Looks().Next(minDaysInactive, maxDaysInactive + 1);
}

Decimal FreeTimeBonusEconomy::RetriggerMinBet() {
  // With a cheapest pack of 1,000,000 coins, the default share 0.003125 asks for a bet of 3,125.
  return retriggerMinBetMultiplier * Game::base199CreditPackSize();
}
