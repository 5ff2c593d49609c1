#pragma once
// For a machine whose paid spins depend on more than their dice, such as cells that an earlier one
// has left, or the player's pace. It derives from this, too, and lists the fields that hold it:
//
//   void CarryOver(Luggage& each) override { each(spinsTilUnlock).LockedCells(*this); }
//
// They are stored with each paid spin, as it is drawn and as its reels stop. If the game is killed
// in the midst of one, the next visit begins with them; any other begins anew. New fields go to the
// end of the list: an older save hasn't got them, and they keep their values.
#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "core/Text.h"
#include "game/engine/machine/MachineFront.h"

class Luggage {
 public:
  Luggage() = default;  // takes the values of the fields
  // Gives them back.
  explicit Luggage(std::string_view packed) : isPacked_(true) {
    for (std::string_view part : Split(packed, ' ')) values_.push_back(Decimal::ParseOr(part, 0));
  }
  std::string Packed() const {
    std::string text;
    for (const Decimal& value : values_) text += value.ToText() + ' ';
    return text;
  }

  Luggage& operator()(Decimal& value) {
    if (!isPacked_) {
      values_.push_back(value);
    } else if (next_ < values_.size()) {
      value = values_[next_++];
    }
    return *this;
  }
  Luggage& operator()(int& value) {
    Decimal number = value;
    (*this)(number);
    if (isPacked_)
      value = static_cast<int>(std::clamp(number, Decimal(-1000), Decimal(1000000)).ToDouble());
    return *this;
  }
  Luggage& operator()(bool& value) {
    int number = value;
    (*this)(number);
    value = number != 0;
    return *this;
  }
  template <class T, std::size_t size>
  Luggage& operator()(std::array<T, size>& values) {
    for (T& value : values) (*this)(value);
    return *this;
  }
  Luggage& LockedCells(MachineFront& machine) {
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        Symbol& shown = machine.slotResults[reel][row];
        int code = machine.symbolsLocked.Has(reel, row) ? shown.Code() : 0;
        (*this)(code);
        for (Symbol symbol : machine.allSymbols) {
          if (!isPacked_ || symbol.Code() != code) continue;
          shown = symbol;
          machine.symbolsLocked.Add(reel, row);
        }
      }
    }
    return *this;
  }

 private:
  bool isPacked_ = false;
  std::vector<Decimal> values_;
  std::size_t next_ = 0;
};

class CarriesOver {
 public:
  virtual ~CarriesOver() = default;
  virtual void CarryOver(Luggage& each) = 0;  // to store them, and to bring them back
};
