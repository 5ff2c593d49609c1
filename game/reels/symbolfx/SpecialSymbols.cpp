/*
 * Dresses special symbols on the reels with text, glow and particles, and runs a separate
 * highlight. SpecialSymbolAnimation subscribes to its symbol; each change picks the art, switches
 * the parts and restarts the colour tweens, and OnLateFrame then keeps the dress in step with the
 * symbol's sprite. The particle component takes its colours from there. The highlight is driven
 * from outside: SetSymbol chooses its pictures, OnPlay starts it and PrepAnchor places it.
 */
#include "game/reels/symbolfx/SpecialSymbols.h"

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/layout/ReelAnchors.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/draw/Atlas.h"
#include "runtime/motion/ClipPlayer.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(SpecialSymbolAnimation, Component)
REGISTER_COMPONENT(SpecialSymbolHighlightEffect, Component)

// --- on the reels

void SpecialSymbolAnimation::Describe(ClassTable<SpecialSymbolAnimation>& t) {
  using S = SpecialSymbolAnimation;
  t.Field("reelSymbol", &S::reelSymbol).Field("dress", &S::dress).Field("textRoot", &S::textRoot);
  t.Field("symbolSprite", &S::symbolSprite).Field("symbolSpriteGlow", &S::symbolSpriteGlow);
  t.Field("textSprite", &S::textSprite).Field("textGlowSprite", &S::textGlowSprite);
  t.Field("textShadowSprite", &S::textShadowSprite).Field("textAnimation", &S::textAnimation);
  t.Field("boxParticles", &S::boxParticles);
  t.Field("jackpotSpecialSymbolAtlas200x200", &S::jackpotSpecialSymbolAtlas200x200);
  t.Field("jackpotSpecialSymbolAtlas250x200", &S::jackpotSpecialSymbolAtlas250x200);
  t.Field("jackpotSpecialSymbolAtlas200x150", &S::jackpotSpecialSymbolAtlas200x150);
}

void SpecialSymbolAnimation::OnCreated() {
  const MachineLook& look = MachineLook::Current();
  // Leaves before subscribing, so OnSymbolChanged can count on having both the symbol and the
  // manager.
  if (!reelSymbol || !ReelsManager::Instance() || !look.useSpecialSymbolFX()) {
    SetEnabled(false);
    return SetActive(false);
  }
  reelSymbol->OnSymbolChanged.Add(this, [this] { OnSymbolChanged(); });
  symbolSpriteGlow->SetEnabled(!look.disableSpecialSymbolFXGlow());
  boxParticles->area = {static_cast<float>(look.symbolWidth),
                        static_cast<float>(look.symbolHeight)};
  Owner()->SetScale(look.symbolScale);
  // No symbol has been read yet, so the colours are only stored; SetColors follows with the first
  // special symbol.
  SetupCustomMachineColors(false);
}

// Each colour held so far is passed along with its code and replaced by the answer. With applyNow
// the symbol on show takes the new colours at once.
void SpecialSymbolAnimation::SetupCustomMachineColors(bool applyNow) {
  auto take = [](const char* symbol, Colour& colour) {
    colour = MachineLook::Current().GetSpecialSymbolColor(symbol, colour);
  };
  take("bo", defaultColors.boGlowColor);
  take("wi", defaultColors.wiGlowColor);
  take("sc", defaultColors.scGlowColor);
  take("jp", defaultColors.jpGlowColor);
  if (applyNow) SetColors();
}

Colour SpecialSymbolAnimation::GetSymbolColor(std::string_view name) const {
  if (name == "jp") return defaultColors.jpGlowColor;
  // "sp" has no colour of its own and shares that of "bo". Codes not named here get the default
  // Colour.
  if (name == "sp" || name == "bo") return defaultColors.boGlowColor;
  if (name == "wi") return defaultColors.wiGlowColor;
  return name == "sc" ? defaultColors.scGlowColor : Colour();
}

void SpecialSymbolAnimation::SetColors() {
  for (Sprite* glow : {textGlowSprite.Get(), symbolSpriteGlow.Get()}) {
    auto* tween = glow->Owner()->GetOrAdd<TweenColour>();
    tween->from = GetSymbolColor(symbolName);
    // Takes the symbol's colour but keeps the tween's own end alpha, so the glow fades without
    // changing hue. `from` must be set first.
    tween->to = tween->from.WithAlpha(tween->to.a);
    tween->Restart(true);
  }
}

// Only FX leads AtlasFor away from the machine's atlas; TIER and ORIGINAL both end there.
ATLAS_TYPE SpecialSymbolAnimation::GetAtlasType(std::string_view symbolCode) {
  if (symbolCode == "jp") return ATLAS_TYPE::FX;
  bool isTier = symbolCode == "js" || symbolCode == "jm" || symbolCode == "je";
  return isTier ? ATLAS_TYPE::TIER : ATLAS_TYPE::ORIGINAL;
}

std::string SpecialSymbolAnimation::AtlasFor(ATLAS_TYPE type) const {
  if (type != ATLAS_TYPE::FX) return "machine";
  const MachineLook& look = MachineLook::Current();
  // Width is tested first: 250 by 150 takes the 250x200 atlas, 200 by 150 its own, and sizes not
  // matched here fall back to 200x200.
  if (look.symbolWidth == 250) return jackpotSpecialSymbolAtlas250x200;
  return look.symbolHeight == 150 ? jackpotSpecialSymbolAtlas200x150
                                  : jackpotSpecialSymbolAtlas200x200;
}

void SpecialSymbolAnimation::SetEffectActive(bool textState, bool spriteGlowState) {
  // Either part alone is enough to keep the dress on.
  isSpecial_ = textState || spriteGlowState;
  textRoot->SetActive(textState);
  symbolSprite->SetActive(spriteGlowState);
  symbolSpriteGlow->SetActive(spriteGlowState);
  // Brings the dress in line now, instead of leaving it as it was for the last symbol until the
  // next late frame.
  OnLateFrame();
}

void SpecialSymbolAnimation::OnSymbolChanged() {
  const MachineFront& machine = PlayedMachine();
  symbolName = reelSymbol->SpriteName();
  Symbol symbol = Symbol::Parse(symbolName);
  // Names that don't parse, numbers and line symbols get no dress. The old pictures stay set but
  // hidden.
  if (!symbol || symbol.IsNumber() || machine.IsLineSymbol(symbol)) {
    return SetEffectActive(false, false);
  }
  std::string atlas = AtlasFor(GetAtlasType(symbolName));
  // Sets the picture and answers whether the atlas has it: "machine" and "wi" with "-text" look
  // for "wi-text" and give "machine/wi-text".
  auto show = [&](Sprite& sprite, const char* suffix) {
    const Atlas* art = Atlas::Find(atlas);
    std::string name = symbolName + suffix;
    bool isThere = art && art->Has(name);
    sprite.SetPicture(isThere ? Str(atlas, "/", name) : "");
    return isThere;
  };
  bool hasText = show(*textSprite, "-text");
  show(*textGlowSprite, "-text-glow");
  show(*textShadowSprite, "-text-glow");
  symbolSprite->SetPicture(MachineLook::Picture(symbolName));
  const MachineReelsHandler* handler = ReelsManager::Instance()->currentmachineReelsHandler();
  // Without a handler each special symbol counts as titled.
  const bool isTitled = !handler || handler->HasTitle(symbol);
  // The call to show sets the glow's picture and its answer decides whether the sprite parts are
  // on, so a symbol without glow art shows its text alone.
  SetEffectActive(isTitled, show(*symbolSpriteGlow, "-symbol-glow"));
  SetColors();
  // The text moves only if it has art and a title, and not during pre-highlighting.
  if (hasText && isTitled && !ReelsManager::Instance()->isPreHighlighting) textAnimation->Play();
}

// It goes with its symbol, which a win box may hide and a respin may dim.
void SpecialSymbolAnimation::OnLateFrame() {
  if (!isSpecial_) return dress->SetActive(false);
  const Sprite& symbol = *reelSymbol->sprite;
  // A colour other than the default counts as dimmed, and the dress goes off until the symbol has
  // its plain colour again.
  dress->SetActive(symbol.IsOn() && symbol.Owner()->IsOn() && symbol.colour == Colour());
  // Follows the symbol's depth, so that the copy moves with it when the symbol is raised or
  // lowered.
  symbolSprite->depth = symbol.depth;
}

void SpecialSymbolAnimation::ResetRewindAnimation() {
  // A text that has already finished is left as it is; only one caught in motion goes back to its
  // start.
  if (!textAnimation || !textAnimation->IsPlaying()) return;
  textAnimation->Stop();
  textAnimation->Rewind();
}

// Gives the particles of its object the colour of the symbol that they surround.
class SpecialSymbolParticleColor : public Component {
 public:
  static void Describe(ClassTable<SpecialSymbolParticleColor>& t) {
    t.Field("reelSymbol", &SpecialSymbolParticleColor::reelSymbol);
    t.Field("specialSymbolAnimation", &SpecialSymbolParticleColor::specialSymbolAnimation);
  }

  void OnCreated() override {
    if (!reelSymbol || !MachineLook::Current().useSpecialSymbolFX()) return SetEnabled(false);
    reelSymbol->OnSymbolChanged.Add(this, [this] { OnSymbolChanged(); });
    // The symbol may have been set before the subscription, so the first colour is fetched here.
    OnSymbolChanged();
  }

 private:
  void OnSymbolChanged() {
    // Uses the animation's colour table, so the particles match the glow, machine colours
    // included.
    Get<Particles>()->startColour =
        specialSymbolAnimation->GetSymbolColor(reelSymbol->SpriteName());
  }

  Ref<ReelSymbol> reelSymbol;
  Ref<SpecialSymbolAnimation> specialSymbolAnimation;
};
REGISTER_COMPONENT(SpecialSymbolParticleColor, Component)

// --- the highlight

void SpecialSymbolHighlightEffect::Describe(ClassTable<SpecialSymbolHighlightEffect>& t) {
  using S = SpecialSymbolHighlightEffect;
  t.Field("glowMesh", &S::glowMesh).Field("symbolSpriteTop", &S::symbolSpriteTop);
  t.Field("symbolSpriteUnderglow", &S::symbolSpriteUnderglow);
  t.Field("lightraysAnimator", &S::lightraysAnimator);
  t.Call("SetSymbol", &S::SetSymbol).Call("OnPlay", &S::OnPlay);
}

void SpecialSymbolHighlightEffect::SetSymbol(const std::string& symbolName) {
  // "wi" becomes "wi-top" here and "wi-underglow" below, so both pictures must exist under these
  // names.
  symbolSpriteTop->SetSprite(symbolName + "-top");
  symbolSpriteUnderglow->SetSprite(symbolName + "-underglow");
}

void SpecialSymbolHighlightEffect::OnPlay(const std::string& symbolName) {
  glowMesh->colour = MachineLook::Current().GetSpecialSymbolColor(symbolName, {});
  // The light rays are optional; the mesh above is not.
  if (lightraysAnimator) lightraysAnimator->Trigger("OutwardsFadeOut");
}

void SpecialSymbolHighlightEffect::PrepAnchor(int column, int row) {
  auto* anchor = Owner()->GetOrAdd<AnchorToSymbolPosition2D>();
  anchor->reel = column;
  // The points are counted one further than the rows: row 0 goes to point 1.
  anchor->pointIndex = row + 1;
  Start(AnchorSoon());
}

Routine SpecialSymbolHighlightEffect::AnchorSoon() {
  // Puts the anchoring off by a frame, after the column and point have been set. PrepAnchor has
  // added the anchor by then, which the next line relies on.
  co_await NextFrame();
  Get<AnchorToSymbolPosition2D>()->AnchorDown();
}

void SpecialSymbolHighlightEffect::DisableAnchor() {
  // The anchor is switched off but stays on the object, where a later PrepAnchor finds it again.
  // If none was ever added, nothing happens.
  if (auto* anchor = Get<AnchorToSymbolPosition2D>()) anchor->SetEnabled(false);
}
