/*
 * Keeps the credits and keys that displays should subtract from the balances they show. Reading is
 * not passive: each getter compares its amount with what the player owns, and an excess clears
 * both amounts and posts a notice.
 */
#include "game/store/receipts/PlayerStatsUIDeductibles.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"

template <class Amount>
static void RaiseDeduction(Amount& held, const Amount& by) {
  if (by < 0) return Log::Error("Cannot add negative here.");
  held += by;
}

template <class Amount>
static void LowerDeduction(Amount& held, const Amount& by) {
  if (by < 0) return Log::Error("Cannot remove negative here.");
  // Stops at zero: removing 500 from 300 leaves 0, not -200.
  held -= std::min(held, by);
}

static void CheckDeduction(const char* what, const Decimal& held, const Decimal& owned) {
  // Equal amounts pass, which lets a display go down to exactly zero.
  if (held <= owned) return;
  Log::Error(Str("GUI Display Update: UI Deductible ", ToLower(what), " (", held, ") > Player ",
                 what, " (", owned, ")! Something probably messed up. Resetting Deductible."));
  PlayerStatsUIDeductibles::ClearAll();
}

Decimal PlayerStatsUIDeductibles::credits() {
  CheckDeduction("Credits", _credits, Player::Instance().credits());
  // Read after the check, so a reset returns 0 at once.
  return _credits;
}

int PlayerStatsUIDeductibles::keys() {
  CheckDeduction("Keys", _keys, Player::Instance().properties.keys);
  return _keys;
}

void PlayerStatsUIDeductibles::AddCreditsDeduction(const Decimal& amount) {
  RaiseDeduction(_credits, amount);
}

void PlayerStatsUIDeductibles::RemoveCreditsDeduction(const Decimal& amount) {
  LowerDeduction(_credits, amount);
}

void PlayerStatsUIDeductibles::AddKeysDeduction(int amount) { RaiseDeduction(_keys, amount); }

void PlayerStatsUIDeductibles::RemoveKeysDeduction(int amount) { LowerDeduction(_keys, amount); }

void PlayerStatsUIDeductibles::ClearAll() {
  // Both amounts are cleared before the notice, so that a listener reading them finds zeros and
  // not the old values.
  _credits = 0;
  _keys = 0;
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
}
