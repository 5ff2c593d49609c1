/*
 * Reads and writes pairs of symbol name and tile colour as text, and looks up the colour for a
 * symbol.
 */
#include "game/reels/reel/SymbolColorSet.h"

#include "core/Text.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SymbolColorSet, Component)

using Def = SymbolColorSet::SymbolColorSetDef;

void SymbolColorSet::Describe(ClassTable<SymbolColorSet>& t) {
  t.Field("colors", &SymbolColorSet::colors);
}

std::optional<Def> TextForm<Def>::Read(std::string_view text) {
  // Trimmed first, so that the first blank found is the one after the name: " wi #ffcc00" gives
  // "wi" and the colour. Text without a blank, or with an unreadable colour, gives nothing.
  text = Trim(text);
  auto blank = text.find(' ');
  if (blank == text.npos) return std::nullopt;
  auto colour = TextForm<Colour>::Read(Trim(text.substr(blank)));
  return colour ? std::optional(Def{std::string(text.substr(0, blank)), *colour}) : std::nullopt;
}
std::string TextForm<Def>::Write(const Def& def) {
  return Str(def.symbolName, " ", TextForm<Colour>::Write(def.tileColor));
}

Colour SymbolColorSet::GetColor(std::string_view symbol) const {
  for (const Def& def : colors) {
    if (def.symbolName == symbol) return def.tileColor;
  }
  return {};
}
