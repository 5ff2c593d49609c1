#pragma once
// Credits that the player has won, and that a window still holds. Should the game be killed before
// the window pays them, they are paid when the lobby next opens.
//
//   constexpr UnpaidPrize kCard{Events::SCRATCHERS};
//   kCard.Note(amount);   ...   player.AddCredits(kCard.Take(), Events::SCRATCHERS);
//
// Change the balance and save the player in the same frame: both are then written, or neither.
#include <string_view>

#include "core/Decimal.h"

struct UnpaidPrize {
  std::string_view source;  // of the credits, for analytics; one prize for each

  void Note(const Decimal& amount) const;  // in place of what was noted before
  Decimal Take() const;                    // 0 the second time
  static void PayAll();
};
