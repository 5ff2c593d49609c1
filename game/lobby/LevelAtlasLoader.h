#pragma once
// Gives the symbols on the reels the art of the machine that is played. Everything that shows a
// symbol takes it from fixed atlases ("symbols", "symbols_extra_2" ...); each machine's own stand
// in for them:
//
//   sprite->Show(ReelSymbolAtlases::CorrectAtlas("05")->Get("05"))      or SetPicture("symbols/05")
//
// A machine's art is found by its levelName:
//   art/machines/NAME_symbols, NAME_symbols_extra_2 ...   atlases of symbols
//   art/machines/NAME_BG     background of the machine screen
//   art/lobby/NAME           its picture in the lobby
#include <string>
#include <string_view>

class Atlas;
struct LevelDefinition;

class LevelAtlasLoader {
 public:
  // Of the machine that is played, unless one is given. False when it has no art.
  static bool LoadAtlases(const LevelDefinition* level = nullptr);
  static void ClearReplacementAtlases();
};

class ReelSymbolAtlases {
 public:
  static Atlas* symbolsAtlas();
  static Atlas* CorrectAtlas(std::string_view symbol);  // the one that has it
  static bool ContainsSymbol(const Atlas* atlas, std::string_view symbol);
};
