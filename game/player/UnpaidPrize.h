#pragma once
// Credits that the player has won, and that a window still holds. Should he leave before the window
// pays them, the next scene pays them; after a kill, the lobby of the next start.
//
//   constexpr UnpaidPrize kCard{Events::SCRATCHERS};
//   kCard.Note(amount);   when it is won
//   kCard.Pay();          at the window's button
//
// Each prize has a row in tests/game/whole/EveryPrizeTest.cpp, which tries what may happen between
// the two.
//
// To pay in another way, take the amount, change the balance and save the player in the same frame:
// both are then written, or neither.
#include <string>
#include <string_view>

#include "core/Decimal.h"

struct UnpaidPrize {
  std::string_view source;  // of the credits, for analytics; one prize for each

  Decimal Amount() const;
  void Note(const Decimal& amount) const;  // in place of what was noted before
  void Add(const Decimal& amount) const { Note(Amount() + amount); }
  Decimal Take() const;  // 0 the second time
  void Pay() const;
  static void PayAll();
};

// A prize that waits until the player takes it. It may grow, but is never less than a window has
// shown, though a boost ends, or the server has sent other numbers since a kill.
struct ShownPrize {
  std::string name;

  Decimal Show(const Decimal& amount) const;  // the larger of that and what was shown before
  Decimal Take() const;                       // what was shown; 0 the second time
};
