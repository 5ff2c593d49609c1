/*
 * Picks the English suffix of a rank from its last digits, either to follow the number in one text
 * or to stand alone on a label.
 */
#include "game/ui/text/Ordinal.h"

#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(Ordinal, Component)

void Ordinal::Describe(ClassTable<Ordinal>& t) {
  t.Field("ordinalLabel", &Ordinal::ordinalLabel);
  t.Call("SetOrdinalString", &Ordinal::SetOrdinalString);
}

std::string Ordinal::AddOrdinal(int num) {
  int last = num % 10, lastTwo = num % 100;
  // Checked before the last digit, or 111 would become "111st" and 12 "12nd".
  if (lastTwo >= 11 && lastTwo <= 13) return "th";
  return last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th";
}

std::string Ordinal::GetOrdinalFormat(int num) {
  return FormatNumber(num, "#,##0") + AddOrdinal(num);
}

void Ordinal::SetOrdinalString(int num) {
  if (ordinalLabel) ordinalLabel->SetText(AddOrdinal(num));
}
