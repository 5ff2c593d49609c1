#pragma once
// Foggy Case Files. A theft with four suspects, one of them guilty, and the text in which it is
// stored.
#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "core/Decimal.h"
#include "core/Json.h"
#include "game/engine/machine/Symbol.h"

struct DetectiveCase {
  struct Suspect {
    static constexpr int kClues = 6;
    static int ResultMult(std::string_view result);  // 0 for a verdict: "item" or "innocent"

    void init(std::string newName);
    void setGuilt(bool isGuilty);
    bool hasAllEvidence() const;
    bool needEvidence(Symbol symbol) const;
    void gotEvidence(Symbol symbol);
    int Reveal();  // the sum of the results before the verdict

    std::string toJson() const;
    bool fromJson(std::string_view text);  // false when it is damaged

    std::string name;
    bool guilty = false, revealed = false;
    std::array<Symbol, kClues> evidence;
    std::array<bool, kClues> evidenceGot{};
    std::array<std::string, kClues> revealGameResults;  // in the order in which they are shown
  };

  // From the lists "items", "locations" and "suspectNames".
  static DetectiveCase generateCase(const Json& lists);
  static std::optional<DetectiveCase> loadJson(std::string_view text);  // none when it is damaged
  std::string getJson() const;

  int caseNumber = 0;
  std::string missingItem, missingLocation;
  std::array<Suspect, 4> suspectList;
  Decimal caseClosedMult;
};
