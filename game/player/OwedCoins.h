#pragma once
// A reward that is earned, but waits in a window to be collected. It is stored from the start, so
// that it can be paid later when the window is never seen or the game ends first:
//
//   constexpr OwedCoins kReward("rating_coins_owed");
//   kReward.Add(bonus);               when it is earned
//   kReward.Pay("RatingFeedback");    at its button, and again when the lobby opens
#include <string>

#include "core/Decimal.h"

class OwedCoins {
 public:
  explicit constexpr OwedCoins(const char* preferenceKey) : key_(preferenceKey) {}

  Decimal Amount() const;
  void Add(const Decimal& coins) const;
  void Pay(const std::string& source) const;  // all of it, once

 private:
  const char* key_;
};
