#pragma once
// What sets wilds, bonuses and jackpots apart on the reels. For a symbol S, the art may have
// "S-text", a title that leaps when it lands; "S-text-glow", "S-symbol-glow", "S-top" and
// "S-underglow" are made by rule where it has none (art/variants.json).
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

class ClipPlayer;
class Particles;
class ReelSymbol;
class Sprite;
class StateMachine;
class Widget;

NAMED_ENUM(ATLAS_TYPE, ORIGINAL = 0, FX = 1, TIER = 2)

// Below every symbol of a strip, and dresses it anew whenever that changes.
class SpecialSymbolAnimation : public Component {
 public:
  static void Describe(ClassTable<SpecialSymbolAnimation>& t);

  struct SpecialSymbolColors {
    Colour jpGlowColor{0.8f, 0.8f, 0.5f, 1}, boGlowColor{1, 0.1f, 0.1f, 1};
    Colour scGlowColor{1, 0.8f, 0.5f, 1}, wiGlowColor{1, 0.7f, 0.5f, 1};
  };
  static ATLAS_TYPE GetAtlasType(std::string_view symbolCode);
  Colour GetSymbolColor(std::string_view name) const;
  void SetupCustomMachineColors(bool applyNow);

  void OnCreated() override;
  void OnLateFrame() override;
  void OnDisabled() override { ResetRewindAnimation(); }

 private:
  void OnSymbolChanged();
  void SetColors();
  void SetEffectActive(bool textState, bool spriteGlowState);
  void ResetRewindAnimation();
  std::string AtlasFor(ATLAS_TYPE type) const;

  Ref<ReelSymbol> reelSymbol;
  Ref<Object> dress, textRoot;  // all of it, and the title
  Ref<Sprite> symbolSprite, symbolSpriteGlow, textSprite, textGlowSprite, textShadowSprite;
  Ref<ClipPlayer> textAnimation;
  Ref<Particles> boxParticles;
  // Titles and glows of the jackpot, by the size of the machine's symbols.
  std::string jackpotSpecialSymbolAtlas200x200 = "machine",
              jackpotSpecialSymbolAtlas250x200 = "machine",
              jackpotSpecialSymbolAtlas200x150 = "machine";
  SpecialSymbolColors defaultColors;
  std::string symbolName = "bo";
  bool isSpecial_ = false;
};

// One cell of a reel, lit up from below while rays break out of it.
class SpecialSymbolHighlightEffect : public Component {
 public:
  static void Describe(ClassTable<SpecialSymbolHighlightEffect>& t);

  void SetSymbol(const std::string& symbolName);
  void OnPlay(const std::string& symbolName);
  void PrepAnchor(int column, int row);
  void DisableAnchor();

 private:
  Routine AnchorSoon();

  Ref<Widget> glowMesh;
  Ref<Sprite> symbolSpriteTop, symbolSpriteUnderglow;
  Ref<StateMachine> lightraysAnimator;
};
