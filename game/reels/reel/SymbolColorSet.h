#pragma once
// The colours of the tiles behind a machine's symbols: <SymbolColorSet colors="wi #ffcc00, bo
// #ff00ff"/>
#include <string>
#include <string_view>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class SymbolColorSet : public Component {
 public:
  static void Describe(ClassTable<SymbolColorSet>& t);
  struct SymbolColorSetDef {
    std::string symbolName;
    Colour tileColor;
  };
  std::vector<SymbolColorSetDef> colors;

  Colour GetColor(std::string_view symbol) const;  // the first that fits, else white
};

template <>
struct TextForm<SymbolColorSet::SymbolColorSetDef> {
  static std::optional<SymbolColorSet::SymbolColorSetDef> Read(std::string_view text);
  static std::string Write(const SymbolColorSet::SymbolColorSetDef& def);
};
