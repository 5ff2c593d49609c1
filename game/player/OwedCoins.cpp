/*
 * A debt is one number under the owner's key: adding sums onto it, paying moves it whole into the
 * player's balance.
 */
#include "game/player/OwedCoins.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/player/Player.h"
#include "runtime/Preferences.h"

Decimal OwedCoins::Amount() const { return Decimal::ParseOr(Preferences::GetText(key_), 0); }

void OwedCoins::Add(const Decimal& coins) const {
  Preferences::Set(key_, (Amount() + coins).ToText());
  Preferences::Save();
}

// Debt and balance go to the disk in one write.
void OwedCoins::Pay(const std::string& source) const {
  const Decimal amount = Amount();
  if (amount.Sign() <= 0) return;
  // Removed before the credits are added, so that a second call finds nothing and returns.
  Preferences::Remove(key_);
  Player::Instance().AddCredits(amount, source);
  Player::Instance().SaveState(true);
  NotificationCenter::PostNotification(nullptr, "UpdatePlayerStats");
}
