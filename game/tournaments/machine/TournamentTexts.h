#pragma once
// How tournaments write their numbers.
#include <string>

#include "core/Text.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/text/Ordinal.h"

namespace TournamentTexts {

inline std::string Place(int place) {  // with a small suffix
  return Str(place, "<size=55%>", Ordinal::AddOrdinal(place), "</size>");
}
inline std::string Coins(const Decimal& amount) { return FormatNumber(amount, "#,##0"); }
inline std::string Short(const Decimal& amount) {
  return Replace(MetricSystem::Abbreviate(amount, 3, true, false), " ", "");
}

}  // namespace TournamentTexts
