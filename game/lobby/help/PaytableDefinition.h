#pragma once
// The pages of a machine type's help: "paytable" in the part "lobby" of its rules.json. Most need
// none, and have the three pages that fill themselves.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/lobby/content/PaytableLineAssets.h"

struct PaytableDefinition {
  static void Describe(ClassTable<PaytableDefinition>& t);
  static PaytableDefinition Current();  // of the machine that is played
  static PaytableDefinition LoadAsset(const std::string& rulesName);

  std::vector<std::string> pages{"help/PaysPage", "help/FeaturesPage", "help/LinesPage"};
  std::vector<PaytableLineType> paytableLines;  // none: drawn from the machine's rules
};
