#pragma once
// Credits that a league request costs or brings. They are noted on the device before the request
// goes out, and move when the server has confirmed it. An answer may be lost, so the server knows
// each such request by its id, and can be asked what came of it: nothing is paid twice or never.
#include <set>
#include <string>
#include <vector>

#include "core/Decimal.h"

class LeaguesPayments {
 public:
  // Returns the id that the request carries.
  std::string Begin(const Decimal& credits, const std::string& source);
  void End(const std::string& id, bool done);
  void Leave(const std::string& id) { underWay_.erase(id); }  // without an answer, for now
  std::vector<std::string> TakeUnanswered();                  // these are under way again

 private:
  std::set<std::string> underWay_;
};
