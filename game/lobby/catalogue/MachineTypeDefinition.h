#pragma once
// What the screens of all machines of one type have in common: the part "lobby" of
// machines/TITLE/rules.json.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineTypeFwd.h"

enum class FeatureNames;

// What is said of one symbol: "bo reel1_bo_info", and whatever follows.
struct SymbolNote {
  std::string symbol, text;
  std::vector<std::string> more;
};

struct MachineTypeDefinition {
  static void Describe(ClassTable<MachineTypeDefinition>& t);
  // All defaults when it has none.
  static const MachineTypeDefinition& Get(MachineType type, FactoryMode mode = {});
  static const MachineTypeDefinition& OfRules(const std::string& rulesName);
  static const MachineTypeDefinition& Current();  // of the machine that is played

  // Templates.
  std::vector<std::string> freeSpinUITemplates, additionalUITemplates;
  std::string freeSpinStatusUI;
  std::vector<std::string> reelFX;
  std::string winBoxFXDefinition;
  bool hasAssetBundle = false;  // its art comes from the content server

  // What is told of it on the way in (SymbolTransitionInfo.h), where its level has no words of its
  // own: "bo reel1_bo_info", with numbers for that text after it; "-" for none. Or only this list.
  std::vector<SymbolNote> hints, onlyHints;
  // The paytable.
  int paytableAbove = 0;             // so many entries stand apart, above the others
  std::vector<SymbolNote> partPays;  // "sc 3 0.5": 3 pay half a bet, and pays are whole numbers

  bool isVideoJackpot = false;  // videos pay its spins
  // Features of the game that stay away from its screen.
  std::vector<FeatureNames> withoutFeatures;
  bool Lacks(FeatureNames feature) const;

  // The reels.
  int reelsPerLine = 0;             // 0: all side by side; else its pay lines name reels, not rows
  bool shadesWholeColumns = false;  // with wins, and not only where symbols stand
  bool upperSymbolsAbove = false;   // where they overlap
  std::vector<std::string> wideSymbols;   // that lie above the next reel's
  std::vector<SymbolNote> symbolHeights;  // "04 0.5", "any 0.6": in rows, where not 1
  float HeightOf(std::string_view symbol) const;
  bool effectsOnScreen = false;  // those of the reels are placed on the screen, and not on them

  // Wins.
  bool drawsLines = true;
  bool darkensReels = true;         // around them
  bool darkensRespins = false;      // and the whole screen meanwhile
  bool keepsFrames = false;         // those that stand when a spin ends
  bool hidesSymbolsAtOnce = false;  // below those that win boxes show
  float winLabelDelay = 0;

  // Free spins.
  std::string freeSpinsText = "you_earned_x_bonus_spins";
  bool repeatsFreeSpins = true;  // for players who have bought that
};
