/*
 * Turns the number of a symbol into a picture name, with one list for each set of reels. Every
 * GetSpriteName hands its names, in the order of their numbers, to Numbered, which checks the
 * range and picks one. The position in the list is the number, so adding or removing a name in the
 * middle shifts all that follow. The fields are read at each call, so a changed name counts from
 * the next lookup.
 */
#pragma once
// The pictures of four sets of symbols by their numbers, from 1; "none" for any other number.
#include <initializer_list>
#include <string>
#include <vector>

#include "runtime/scene/Component.h"

struct ReelSetDef {
 protected:
  // For a list of seven names, 1 gives the first and 7 the last, while 0 and 8 give "none".
  static std::string Numbered(int num, std::initializer_list<std::string> names) {
    return num >= 1 && num <= static_cast<int>(names.size()) ? names.begin()[num - 1] : "none";
  }
};

struct ReelSetOneDef : ReelSetDef {
  std::string LowValue1 = "jack", LowValue2 = "queen", LowValue3 = "king", LowValue4 = "ace";
  std::string HighValue1 = "p1", HighValue2 = "p2", HighValue3 = "p3", HighValue4 = "p4";
  std::string Wild = "wild", Scatter = "scatter", Bonus = "bonus", PowerUp = "power";
  std::vector<std::string> Minigame{"gates"};

  std::string GetSpriteName(int num) const {
    // The literal "none" holds place 12, so that the minigame stays 13 and PowerUp 14. Minigame
    // must not be empty: at(0) is evaluated for every number and would throw.
    return Numbered(num,
                    {LowValue1, LowValue2, LowValue3, LowValue4, HighValue1, HighValue2, HighValue3,
                     HighValue4, Bonus, Wild, Scatter, "none", Minigame.at(0), PowerUp});
  }
};

struct ReelSetZovaZivuDef : ReelSetDef {
  std::string LowValue1 = "nine", LowValue2 = "ten", LowValue3 = "jack", LowValue4 = "queen",
              LowValue5 = "king", LowValue6 = "ace";
  std::string HighValue1 = "p1", HighValue2 = "p2", HighValue3 = "p3", HighValue4 = "p4";
  std::string Wild = "wild", Bonus = "bonus", PowerUp = "power";

  std::string GetSpriteName(int num) const {
    return Numbered(num, {LowValue1, LowValue2, LowValue3, LowValue4, LowValue5, LowValue6,
                          HighValue1, HighValue2, HighValue3, HighValue4, Wild, Bonus, PowerUp});
  }
};

// The same symbols and two more, in another order.
struct ReelSetStackedDef : ReelSetZovaZivuDef {
  std::string Scatter = "scatter";  // has no number
  std::vector<std::string> Minigame{"gates"};

  // Hides the base's method and doesn't override it: through a reference to the base, 1 is "nine",
  // and here it is "wild".
  std::string GetSpriteName(int num) const {
    return Numbered(
        num, {Wild, LowValue1, LowValue2, LowValue3, LowValue4, LowValue5, LowValue6, HighValue1,
              HighValue2, HighValue3, HighValue4, Minigame.at(0), Bonus, PowerUp});
  }
};

struct ReelSetSorrelwickDef : ReelSetDef {
  std::string Value1 = "bl", Value2 = "1b", Value3 = "2b", Value4 = "3b", Value5 = "r7",
              Value6 = "b7", Double = "dj";

  std::string GetSpriteName(int num) const {
    return Numbered(num, {Value1, Value2, Value3, Value4, Value5, Value6, Double});
  }
};

class ReelSetsUI : public Component {};  // marks an object, and does nothing
