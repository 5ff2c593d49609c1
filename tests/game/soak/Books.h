#pragma once
// The sum of all that the game says to have paid and taken. It is saved in the same write as the
// balance.
#include <deque>
#include <functional>
#include <optional>
#include <string>

#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Books : public Living {
 public:
  // After leaving in good order he finds what he left with; negative when that isn't known.
  Books(std::function<void(const std::string& fault)> report, const Decimal& leftWith);
  const Decimal& Sum() const { return sum_; }
  void Compare();                      // with the balance
  void Accept();                       // the balance was set from outside
  void TurnPage() { gains_.clear(); }  // after hours, the same present may come again
  void Begin() { hasBegun_ = true; }   // until then, the game only pays what a kill left open

 private:
  struct Gain {
    std::string source;
    Decimal amount;
    double when = 0;
    Decimal wonBefore = 0;  // by spins, all in all
  };
  void Load();
  void Add(const Decimal& amount, const std::string& source);
  void Write() const;
  void CheckTwin();

  std::function<void(const std::string&)> report_;
  Decimal sum_, leftWith_;
  bool isLoaded_ = false, hasBegun_ = false;
  std::optional<Gain> twin_;         // was followed by its like
  std::deque<Gain> gains_, before_;  // of this start, and those on the disk before
};
