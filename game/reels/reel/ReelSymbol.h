#pragma once
// One symbol: a cell of a reel, of a win box, or of a page of the paytable. It shows a picture of
// the machine's art, and what the machine adds behind and above it.
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class ReelSymbolFrame;
class Sprite;
class SymbolBackground;
class SymbolDecoration;

NAMED_ENUM(ReelSymbolMode, NONE = 0, INSTRIP = 1, INWINBOX = 2, INPAYTABLE = 3)

class ReelSymbol : public Component {
 public:
  static void Describe(ClassTable<ReelSymbol>& t);
  void OnCreated() override;

  ReelSymbolMode Mode = ReelSymbolMode::NONE;
  bool includeSymbolScale = true;  // as large as the machine's cells
  bool IsInPayTablePage = false;   // always fully shown
  int reelPosX = 0, reelPosY = 0;  // row -1 lies above the window
  Ref<Sprite> sprite;
  Ref<Sprite> winBoxShadow;    // hidden until a win box uses it
  Ref<Sprite> backgroundTile;  // given by the strip
  Signal<> OnSymbolChanged;

  void SetSprite(const std::string& spriteName, int depth, bool changeDeco, bool changeBG);
  void SetSprite(const std::string& spriteName, bool changeDeco, bool changeBG);
  std::string SpriteName() const;
  void RefreshTint();  // as the machine's handler wants it now
  void SetAlpha(float alpha);
  void ActiveReelSymbolSprite(bool active);  // the objects
  void SetActiveSprite(bool isActive);       // the picture alone, and what goes with it
  void HideDecoration();
  void SetupReelPos(int reelPosx, int reelPosy) { reelPosX = reelPosx, reelPosY = reelPosy; }
  // 1 to 3 for the three most precious line symbols, else 99.
  static int GetSymbolRank(std::string_view symbol);

  void BlinkSymbol();
  Routine BlinkSymbolIterate(int iterations, float delay);
  void StopBlinkingSymbols();
  void OnReelColunmStop();

  SymbolBackground* symbolBackground() const { return symbolBackground_; }
  SymbolDecoration* symbolDecoration() const { return symbolDecoration_; }

 private:
  Ref<SymbolBackground> symbolBackground_;
  Ref<SymbolDecoration> symbolDecoration_;
  Ref<ReelSymbolFrame> reelSymbolFrame_;
};
