/*
 * Keeps a one-or-zero mark in the preferences, so that the extra outlives a first purchase that
 * could not pay it.
 */
#include "game/player/NewBuyersExtra.h"

#include "game/player/Player.h"
#include "runtime/Preferences.h"

// Kept only for a player who has bought.
static constexpr const char* kExtraWaitsKey = "new_buyers_extra_waits";

bool NewBuyersExtra::IsDue() {
  return Player::Instance().total_purchased <= 0 || Preferences::GetInt(kExtraWaitsKey) > 0;
}

void NewBuyersExtra::Settle(bool isPaid) {
  Preferences::Set(kExtraWaitsKey, IsDue() && !isPaid ? 1 : 0);
}
