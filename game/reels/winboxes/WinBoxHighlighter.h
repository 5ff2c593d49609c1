#pragma once
// One box of WinBoxes: the symbol that lies over the reels, its frame and light, its value, its
// lock.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "core/Enum.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"

class AnimatedReelSymbol;
class AnimatedSpinReelSymbol;
class BoxSymbolFX;
class Label;
class Particles;
class ReelSymbol;
class Sprite;
class SymbolHighlightScaleAnimation;
class TweenScale;
class WinBoxAnimatedEffect;
class WinBoxes;
struct ReelWinProperties;
struct WinBoxFXDefinition;

NAMED_ENUM(WinBoxParticles, GLOW_MIST = 0, ARCANE_SPARKS_BURST = 1, FLASHING_RAYS = 2)

class WinBoxHighlighter : public Component {
 public:
  static void Describe(ClassTable<WinBoxHighlighter>& t);

  void InitializeTopSymbol(int reel, int row, int depth);  // before its first frame
  void OnStart() override;

  int reelPosX = 0, reelPosY = 0;
  bool IsShowing() const { return showing_; }
  bool CycleWithOthers() const { return cycleWithOthers_; }
  const std::string& lastItem() const { return lastItem_; }  // the symbol shown last
  ReelSymbol* GetTopReelSymbol() const { return topSymbol_; }
  BoxSymbolFX* symbolFXDisplay() const { return symbolFXDisplay_; }  // none without
  void SetOutline(std::string_view picture);                         // in place of the square one

  // --- showing
  struct TopSymbol {
    bool setSprite = true, startEffect = true, animationEffect = true, preHighlight = false;
  };
  void ActivateTopSymbol(const std::string& symbol, TopSymbol how);
  void ActivateBoxHighlight(bool initialHighlight, bool preHighlight);
  void ConnectLineToWinBox(int lineNumber) { lineConnections_.push_back(lineNumber); }
  void ConnectNonLineToWinBox(int reelWinIndex, bool cycleWithOthers);
  void SetTopSymbolAlwaysActive(bool state) { stayActive_ = state; }  // until a final clear
  void SetTopSprite(const std::string& spriteName);
  void DoSwapAnimation(const std::string& symbol);
  void PlayOpenDoor(const std::string& symbol);
  void DoSpinAnimation();

  // --- hiding
  void DisableTopSymbol(bool finalClear);
  void Hide();
  void ResetWinProps();
  void ShowUnderneithSymbol(bool finalClear);

  // --- the value on the symbol
  void SetValue(const ReelWinProperties& win);
  void SetValue(const Decimal& value, bool abbreviate);
  void SetValue(const std::string& text);
  void ShowLabel(float delay = 0);
  void PopUpLabel();  // anew, though it says the same
  void HideLabel();
  void SetTweenScaleFrom(Vec3 scale);  // from which a new value pops up

  // --- colours
  Colour color() const { return color_; }
  void SetHighlightColor(Colour colour);
  void TweenHighlightColor(Colour colour, float seconds = 0.4f);

  // --- the lock
  bool locked() const { return locked_; }
  Object* lockEffect() const { return lockEffect_; }
  void LockSymbol(bool lockSymbol, bool forceLock, bool dontShowEffect);
  void HideLock();
  void ShowLocked(bool state);
  void SynchronizeEffect();

  // --- effects
  void PlayEffect(WinBoxParticles effect, bool looping);
  void StopEffect(WinBoxParticles effect);
  void ModifyEffectColor(WinBoxParticles effect, Colour startColour, bool preserveAlpha);
  void StopAllEffectTypes();
  void PlayWinBoxParticleEffect(bool play);
  void AddAnimatedEffect(const WinBoxFXDefinition& look);  // once; it is kept
  void SetAnimatedEffect(const WinBoxFXDefinition& look);  // of those that were added
  WinBoxAnimatedEffect* currentWinBoxFX() const { return currentWinBoxFX_; }

  // --- along with a reel that bounces
  void SetBouncePosition(float y);
  void SetFinalPosition() { SetBouncePosition(0); }

 private:
  void OnWinningLineColorChange();
  void ShowStillSymbol();
  void ShowSymbolOrFX(const std::string& symbol, bool mayMove);
  void DisableHighlight();
  Routine DisableUnderneithSymbol();
  void PlayStartParticles(bool preHighlight);
  void ColourUnderlay(bool initial, bool preHighlight);
  void ColourLabel();
  void ShowLabelNow();
  Colour CyclingColour() const;
  Particles* Effect(WinBoxParticles effect) const;
  WinBoxes& Boxes() const;

  // Its parts.
  Ref<Sprite> highlightSprite_, lit_;
  Ref<Sprite> lockGround_;  // hides what runs behind a held symbol
  Ref<ReelSymbol> topSymbol_;
  Ref<AnimatedReelSymbol> animatedReelSymbol_;
  Ref<AnimatedSpinReelSymbol> spinReelSymbol_;
  Ref<SymbolHighlightScaleAnimation> highlightPulse_;
  Ref<Particles> glowMist_, arcaneSparksBurst_, flashingRays_;
  Ref<Object> winBoxParticleEffect_, lockEffect_;
  Ref<BoxSymbolFX> symbolFXDisplay_;
  std::map<std::string, Ref<WinBoxAnimatedEffect>> loadedWinBoxFX_;  // by the name of the look
  Ref<WinBoxAnimatedEffect> currentWinBoxFX_;
  Ref<Label> label_;
  Ref<TweenScale> labelScaleTween_;
  // Of the reel below it.
  Ref<ReelSymbol> reelSymbol_;
  Ref<Sprite> boxShadow_;

  bool showing_ = false, cycleWithOthers_ = true, stayActive_ = false;
  bool locked_ = false, wasLocked_ = false, doTextScaleEffect_ = false;
  std::vector<int> lineConnections_, reelWinIndices_;  // the wins that include this cell
  int nonLineReelWinIndex_ = -1;                       // the one that claimed it last
  std::string lastItem_;
  Colour color_{0, 0, 0, 0}, originalBoxShadowColor_;
  Tween colouring_, underlayColouring_;
  Vec3 originalPosition_;
};
