/*
 * Runs one win box: it lifts the winning symbol above its reel, frames and colours it, shows its
 * value, and puts the reel's own symbol back afterwards. InitializeTopSymbol gives the box its
 * place and has to come before OnStart, which looks up the reel symbol there. ActivateTopSymbol
 * then goes before ActivateBoxHighlight, since the second judges by the symbol that the first has
 * stored. While wins take turns, the cycler's event either lights the box again or hides it,
 * depending on the wins it is connected to. Hiding is partly delayed, and showing the box again
 * cancels it.
 */
#include "game/reels/winboxes/WinBoxHighlighter.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/reels/reel/AnimatedReelSymbol.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/reel/Reel2DSymbolsStrip.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/LinesManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/AnimatedSpinReelSymbol.h"
#include "game/reels/winboxes/SymbolHighlightScaleAnimation.h"
#include "game/reels/winboxes/WinBoxEffects.h"
#include "game/reels/winboxes/WinBoxFXDefinition.h"
#include "game/reels/winboxes/WinBoxParts.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(WinBoxHighlighter, Component)

void WinBoxHighlighter::Describe(ClassTable<WinBoxHighlighter>& t) {
  using Box = WinBoxHighlighter;
  t.Field("highlightSprite", &Box::highlightSprite_).Field("lit", &Box::lit_);
  t.Field("topSymbol", &Box::topSymbol_).Field("highlightPulse", &Box::highlightPulse_);
  t.Field("glowMist", &Box::glowMist_).Field("arcaneSparksBurst", &Box::arcaneSparksBurst_);
  t.Field("flashingRays", &Box::flashingRays_);
  t.Field("winBoxParticleEffect", &Box::winBoxParticleEffect_);
  t.Field("lockEffect", &Box::lockEffect_).Field("lockGround", &Box::lockGround_);
  t.Field("label", &Box::label_).Field("labelScaleTween", &Box::labelScaleTween_);
  // These names are what CallLater and CancelCall use. "ShowLabel" leads to ShowLabelNow, the part
  // that comes after the delay.
  t.Call("DisableHighlight", &Box::DisableHighlight).Call("ShowLabel", &Box::ShowLabelNow);
}

namespace {

constexpr float kMargin = 10;  // of the frame around its symbol
constexpr float kHideDelay = 0.06f;
constexpr int kDancing = 8;  // above the still symbols next to it, and below what shines on it
constexpr Colour kPreHighlight{0.62f, 0.62f, 0.62f, 0.7f},
    kJackpotPreHighlight{1, 0.62f, 0.1f, 0.7f};

// Switches the whole object, with everything below it, not just the component. Parts that a box
// doesn't have are null and skipped.
void SetOn(const Component* component, bool on) {
  if (component) component->Owner()->SetActive(on);
}
void SetOn(const Ref<Object>& object, bool on) {
  if (object) object->SetActive(on);
}

}  // namespace

WinBoxes& WinBoxHighlighter::Boxes() const { return *WinBoxes::Instance(); }

// --- set-up

void WinBoxHighlighter::InitializeTopSymbol(int reel, int row, int depth) {
  reelPosX = reel;
  reelPosY = row;
  topSymbol_->sprite->depth = depth;
  topSymbol_->SetupReelPos(reel, row);
  animatedReelSymbol_ = topSymbol_->Get<AnimatedReelSymbol>();
  if (animatedReelSymbol_) animatedReelSymbol_->SetupReelPos(reel, row, true);
  spinReelSymbol_ = topSymbol_->Get<AnimatedSpinReelSymbol>();
  SetOn(topSymbol_, false);
  symbolFXDisplay_ = Owner()->GetBelow<BoxSymbolFX>(Inactive::Include);
  if (symbolFXDisplay_) {
    // What dances grows over its neighbours, and keeps their order: words stay readable.
    for (Widget* part : symbolFXDisplay_->Owner()->GetAllBelow<Widget>(Inactive::Include)) {
      // With the top symbol at depth 20, these parts stand at 28.
      part->depth = depth + kDancing;
    }
  }
  SetOn(symbolFXDisplay_, false);
  PlayWinBoxParticleEffect(false);
}

void WinBoxHighlighter::OnStart() {
  const MachineLook& look = MachineLook::Current();
  if (!look.TopSymbolLockEffectTemplate.empty()) {
    lockEffect_ = Template::Make(look.TopSymbolLockEffectTemplate, Owner());
  }
  if (auto* effect = lockEffect_ ? lockEffect_->Get<BoxLockEffect>() : nullptr) effect->Init(*this);
  SetOn(lockEffect_, false);
  if (auto* cycler = ReelWinCycler::Instance()) {
    cycler->onWinLineHighlighted.Add(this, [this] { OnWinningLineColorChange(); });
  }
  // The margin makes the frame larger than the cell, and the shimmer stays inside it: for a cell
  // of 200 by 180 the frame is 210 by 190, and the particles' area 180 by 160.
  Vec2 cell{look.CellWidth() + kMargin, look.CellHeight() + kMargin};
  for (Sprite* sprite : {highlightSprite_.Get(), lit_.Get(), lockGround_.Get()}) {
    if (sprite) sprite->size = cell;
  }
  if (auto* shimmer = winBoxParticleEffect_ ? winBoxParticleEffect_->Get<Particles>() : nullptr) {
    shimmer->area = cell - Vec2{3 * kMargin, 3 * kMargin};
  }
  if (label_) {
    label_->size = {cell.x, 0};
    // A position of zero counts as not given. The label then goes a third of the framed height
    // down the y axis, -70 for a height of 210.
    bool isPlaced = look.textLocalPos != Vec3();
    label_->Owner()->SetPosition(isPlaced ? look.textLocalPos : Vec3(0, -cell.y / 3));
    ColourLabel();
  }
  // SetBouncePosition counts from here, so this has to be taken while the box is at rest.
  originalPosition_ = Owner()->Position();
  if (ReelsManager* reels = ReelsManager::Instance()) {
    reelSymbol_ = reels->GetSymbolObject(reelPosX, reelPosY);
  }
  if (reelSymbol_) boxShadow_ = reelSymbol_->winBoxShadow;
  // Kept before the first highlight tints the shadow, because ColourUnderlay fades back to it.
  if (boxShadow_) originalBoxShadowColor_ = boxShadow_->colour;
  if (ReelsManager* reels = ReelsManager::Instance()) {
    // This comes last, so that the machine's handler gets a box whose label, position and reel
    // symbol are already set.
    Survive([&] { reels->currentmachineReelsHandler()->OnWinBoxCreated(*this); });
  }
}

void WinBoxHighlighter::SetOutline(std::string_view picture) {
  if (highlightSprite_) highlightSprite_->SetPicture(std::string(picture));
}

// In the machine's colours, where it names some.
void WinBoxHighlighter::ColourLabel() {
  const MachineLook& look = MachineLook::Current();
  if (look.textColor == Colour()) return;
  TextStyle style = label_->CurrentStyle();
  // One colour from top to bottom, unless the style is a gradient, which replaces the bottom one
  // below.
  style.top = style.bottom = look.textColor;
  style.middle.a = 0;
  if (look.fillColorStyle == FILL_COLOR_STYLE::gradient) style.bottom = look.textColorBottom;
  style.outlineColour = look.textOutlineColor;
  label_->SetOwnStyle(style);
}

// --- showing

void WinBoxHighlighter::ActivateTopSymbol(const std::string& symbol, TopSymbol how) {
  CancelCall("DisableHighlight");  // of a win that was just hidden
  if (spinReelSymbol_) spinReelSymbol_->ClearAnimation();
  // This has to be set before DisableUnderneithSymbol starts, as that gives up when the box isn't
  // showing.
  showing_ = true;
  ShowSymbolOrFX(symbol, !how.preHighlight);
  // SetTopSprite also hides the label, so it has to run before any value is shown further down.
  if (how.setSprite) SetTopSprite(symbol);
  if (!how.startEffect) {
    StopAllEffectTypes();
    PlayWinBoxParticleEffect(false);
  }
  Start(DisableUnderneithSymbol());

  auto* cycler = ReelWinCycler::Instance();
  const ReelWinProperties* win =
      cycler ? cycler->GetReelWinPropertyByIndex(nonLineReelWinIndex_) : nullptr;
  // The value is shown at once only when play moves on by itself: in autospin, in a spin that
  // isn't a normal one, or when another is due. Otherwise it appears when the win has its turn in
  // OnWinningLineColorChange.
  bool goesOn = SlotsEngine::Instance()->HasState(SlotsEngineState::AUTOSPIN) ||
                PlayedMachine().spinType != SpinType::NORMAL ||
                PlayedMachine().NextToken() != SpinType::NONE;
  if (win && goesOn) {
    SetValue(*win);
    ShowLabel();
  }
  // This comes after the win's value and replaces it if both apply.
  if (symbol == "xp") {
    SetValue(Economy::rubyPerSymbol().Round(), true);
    ShowLabel();
  }
  lastItem_ = symbol;
  ReelsManager* reels = ReelsManager::Instance();
  if (reels && reels->currentmachineReelsHandler()) {
    // The handler may move the symbol only if the caller wants it, the symbol has won, and it is
    // one that can be animated.
    const bool mayMove = how.animationEffect && !how.preHighlight && animatedReelSymbol_;
    Survive([&] { reels->currentmachineReelsHandler()->OnSymbolLifted(*this, symbol, mayMove); });
  }
  ShowLocked(locked_);
  // The symbol in the strip is hidden too, and DisableTopSymbol shows it again at the same row.
  if (Reel* reel = reels ? reels->GetReel(reelPosX) : nullptr) {
    reel->GetSymbolStrip()->HideSymbol(reelPosY);
  }
}

void WinBoxHighlighter::ShowSymbolOrFX(const std::string& symbol, bool mayMove) {
  bool hasFX = symbolFXDisplay_ && mayMove && symbolFXDisplay_->HasSymbolFX(symbol);
  // Below the one that dances its tile stays, where the machine lays one.
  SetOn(topSymbol_, !hasFX || topSymbol_->symbolBackground());
  // Only the picture is switched off here, so a background on the same object can stay visible
  // behind the effect.
  topSymbol_->sprite->SetEnabled(!hasFX);
  SetOn(symbolFXDisplay_, hasFX);
  if (hasFX) symbolFXDisplay_->SetSymbol(symbol);
}

// The reel's own symbol would show behind the one that dances, or move out from behind a lock.
Routine WinBoxHighlighter::DisableUnderneithSymbol() {
  // Most of the conditions are checked after this wait, because within that frame the box may have
  // been hidden or the reels may have started.
  if (!MachineTypeDefinition::Current().hidesSymbolsAtOnce) co_await NextFrame();
  ReelsManager* reels = ReelsManager::Instance();
  if (!reels || !reelSymbol_ || !showing_) co_return;
  ReelsSpinState state = reels->GetSpinState();
  const bool moves = state == ReelsSpinState::Windup || state == ReelsSpinState::Spin;
  // A moving reel keeps its symbols visible, except under a lock, where the symbol would slide out
  // from behind.
  if (moves && !locked_) co_return;
  reelSymbol_->SetActiveSprite(false);
}

void WinBoxHighlighter::ActivateBoxHighlight(bool initialHighlight, bool preHighlight) {
  const MachineLook& look = MachineLook::Current();
  WinBoxes& boxes = Boxes();
  // An empty symbol name means the option holds for every symbol. With a name, it hides the part
  // only when that symbol is in the box.
  auto isHidden = [this](bool hides, const std::string& onlyFor) {
    return hides && (onlyFor.empty() || onlyFor == lastItem_);
  };
  // The look's effect stands below the frame, and shows also where the look has no outline.
  bool framed = !isHidden(look.HideWinBoxHighlighter, look.HideWinBoxHighlighterForSymbol);
  SetOn(highlightSprite_, framed);
  if (highlightSprite_) {
    // Only the sprite is disabled, not its object: AddAnimatedEffect hangs the look's effect below
    // that object, and it would vanish too.
    highlightSprite_->SetEnabled(boxes.showWinBoxes && !look.HideWinBoxHighlighterColor);
  }
  SetOn(lit_, framed && boxes.showWinBoxes);
  SetOn(boxShadow_,
        boxes.showWinBoxShadow && !isHidden(look.HideWinBoxShadow, look.HideWinBoxShadowForSymbol));
  bool isJackpot = MachineFront::IsJackpotSymbol(Symbol::Parse(lastItem_));
  // Chosen before ColourUnderlay, which reads it. A symbol that hasn't won yet gets a muted
  // colour, or the jackpot's own.
  color_ = !preHighlight ? look.winLineColor : isJackpot ? kJackpotPreHighlight : kPreHighlight;
  if (boxes.showWinBoxShadow) ColourUnderlay(initialHighlight, preHighlight);
  if (auto* lines = LinesManager::Instance(); lines && boxes.showWinBoxes && !preHighlight) {
    lines->SetLit(reelPosX, reelPosY, true);
  }
  // The first highlight of a win uses the machine's line colour, unless all lines are shown at
  // once. Later turns use the colour of the win that has its turn. A highlight before the win
  // never does.
  bool ofCycle = !preHighlight && (boxes.showAllWinLinesOnWin || !initialHighlight);
  Colour colour = ofCycle ? CyclingColour() : color_;
  if (boxes.tweenHighlightColor && !preHighlight)
    TweenHighlightColor(colour);
  else
    SetHighlightColor(colour);
  if (boxes.playWinParticles) PlayWinBoxParticleEffect(true);
  // The burst and the starting particles belong to the first highlight alone. On later turns
  // OnWinningLineColorChange plays the gentler pulse itself.
  if (!initialHighlight) return;
  if (SymbolHighlightScaleAnimation::scaleOnWinOption && highlightPulse_)
    highlightPulse_->Play(true);
  if (boxes.playWinParticles) PlayStartParticles(preHighlight);
}

void WinBoxHighlighter::ColourUnderlay(bool initial, bool preHighlight) {
  if (!boxShadow_) return;
  bool glow = Boxes().colorWinBoxShadow;
  // On the first highlight a glow fades at once to the box's colour at half its alpha, so 1
  // becomes 0.5. A plain shadow starts in the box's colour and, after 0.2 seconds, returns to its
  // own.
  Colour white, to = glow ? color_.WithAlpha(color_.a / 2) : originalBoxShadowColor_;
  Colour from = glow ? white : color_;
  float delay = glow ? 0 : 0.2f;
  if (preHighlight) {
    to = color_;
  } else if (!initial) {
    // On later turns both start from the cycling win's colour, and the delays are swapped: the
    // glow holds it for 0.2 seconds, the shadow fades at once.
    from = CyclingColour();
    if (glow) to = from.WithAlpha(from.a / 2);
    delay = glow ? 0.2f : 0;
  }
  // The old tween has to end first, or it would go on writing over the colour set here.
  underlayColouring_.Kill();
  boxShadow_->colour = from;
  underlayColouring_ = Tween::Colour(boxShadow_, to, 0.4f).Delay(delay);
}

void WinBoxHighlighter::PlayStartParticles(bool preHighlight) {
  const std::string& symbol = lastItem_;
  auto once = [this](WinBoxParticles effect) { PlayEffect(effect, false); };
  // Line symbols, "sc" and "bo" get both effects once. "mg" gets one burst and a mist that loops,
  // and jackpots just the looping mist, as does "wi" where the machine has no special effect for
  // it. What loops goes on until StopAllEffectTypes.
  bool isLine = PlayedMachine().IsLineSymbol(Symbol::Parse(symbol));
  if (preHighlight || isLine || symbol == "sc" || symbol == "bo") {
    once(WinBoxParticles::ARCANE_SPARKS_BURST);
    once(WinBoxParticles::GLOW_MIST);
  } else if (symbol == "mg") {
    once(WinBoxParticles::ARCANE_SPARKS_BURST);
    PlayEffect(WinBoxParticles::GLOW_MIST, true);
  } else if ((symbol == "wi" && !MachineLook::Current().useSpecialSymbolFX()) ||
             MachineFront::IsJackpotSymbol(Symbol::Parse(symbol))) {
    PlayEffect(WinBoxParticles::GLOW_MIST, true);
  }
}

void WinBoxHighlighter::ConnectNonLineToWinBox(int reelWinIndex, bool cycleWithOthers) {
  // An index is listed once however often it is connected, while the latest one becomes the win
  // whose value ActivateTopSymbol shows.
  if (std::ranges::find(reelWinIndices_, reelWinIndex) == reelWinIndices_.end()) {
    reelWinIndices_.push_back(reelWinIndex);
  }
  nonLineReelWinIndex_ = reelWinIndex;
  cycleWithOthers_ = cycleWithOthers;
}

void WinBoxHighlighter::SetTopSprite(const std::string& spriteName) {
  // If an effect is standing in for the symbol, it has to change too. It gives way to the still
  // picture when it knows nothing of the new symbol.
  if (symbolFXDisplay_ && symbolFXDisplay_->IsActive()) ShowSymbolOrFX(spriteName, true);
  topSymbol_->SetSprite(spriteName, true, true);
  HideLabel();  // until it has a value for this one
}

// A living symbol can't flip, open or spin: the still one takes its place for that.
void WinBoxHighlighter::ShowStillSymbol() {
  if (symbolFXDisplay_ && symbolFXDisplay_->IsActive()) ShowSymbolOrFX(lastItem_, false);
}

void WinBoxHighlighter::DoSwapAnimation(const std::string& symbol) {
  if (!animatedReelSymbol_) return;
  ShowStillSymbol();
  animatedReelSymbol_->Play(symbol, AnimatedSwapStyle::AnimatedFlipX, false);
}
void WinBoxHighlighter::PlayOpenDoor(const std::string& symbol) {
  if (!animatedReelSymbol_) return;
  ShowStillSymbol();
  animatedReelSymbol_->PlayOpenDoor(symbol);
}
void WinBoxHighlighter::DoSpinAnimation() {
  if (!spinReelSymbol_) return;
  ShowStillSymbol();
  spinReelSymbol_->Play();
}

// Another win has its turn.
void WinBoxHighlighter::OnWinningLineColorChange() {
  auto* cycler = ReelWinCycler::Instance();
  const ReelWinProperties* win = cycler->currentCyclingWin();
  if (!showing_ || !win) return;
  int index = cycler->currentCyclingIndex();
  // A win belongs to this box by its index in the cycler or by its line number; either is enough.
  bool isMine = std::ranges::find(reelWinIndices_, index) != reelWinIndices_.end() ||
                std::ranges::find(lineConnections_, win->lineNumber) != lineConnections_.end();
  if (!isMine) {
    // A box that doesn't cycle with the others is left as it is. One with stayActive_ set goes on
    // from here but loses only its particles and label, since DisableTopSymbol(false) returns
    // early for it.
    if (!cycleWithOthers_ && !stayActive_) return;
    PlayWinBoxParticleEffect(false);
    DisableTopSymbol(false);
    HideLabel();
    return;
  }
  // Set before ActivateTopSymbol, which looks up the win by this index.
  nonLineReelWinIndex_ = index;
  color_ = win->highlightColor();
  if (Boxes().playWinParticles) PlayWinBoxParticleEffect(true);
  // The symbol is the same as before, so neither its picture nor its movement is started again.
  ActivateTopSymbol(lastItem_,
                    {.setSprite = false, .startEffect = false, .animationEffect = false});
  ActivateBoxHighlight(false, false);
  if (SymbolHighlightScaleAnimation::scaleWhileCyclingOption && highlightPulse_) {
    highlightPulse_->Play(false);
  }
  // ActivateTopSymbol may just have shown the label, so a win without a value has to hide it
  // again.
  if (win->isDisplayValueEmpty()) return HideLabel();
  SetValue(*win);
  ShowLabel(MachineTypeDefinition::Current().winLabelDelay);
}

// --- hiding

void WinBoxHighlighter::DisableTopSymbol(bool finalClear) {
  // Only a final clear takes away a box that is to stay, and it drops that wish as well.
  if (stayActive_ && !finalClear) return;
  stayActive_ = false;
  ReelsManager* reels = ReelsManager::Instance();
  if (Reel* reel = reels ? reels->GetReel(reelPosX) : nullptr) {
    reel->GetSymbolStrip()->ShowSymbol(reelPosY);
  }
  if (reelSymbol_) reelSymbol_->SetActiveSprite(true);
  // The reel's symbol is back already, and the box covers it for 0.06 seconds more. If the next
  // win uses this box within that time, ActivateTopSymbol cancels the call and nothing flickers. A
  // locked box isn't switched off.
  if (!locked_) CallLater("DisableHighlight", kHideDelay);
}

void WinBoxHighlighter::DisableHighlight() {
  // During a respin a locked "mg" or "sc" keeps its lifted symbol, while the frame, shadow and
  // effects still go.
  bool stays = locked_ && PlayedMachine().spinType == SpinType::RESPIN &&
               (lastItem_ == "mg" || lastItem_ == "sc");
  if (!stays) SetOn(topSymbol_, false);
  SetOn(symbolFXDisplay_, false);
  StopAllEffectTypes();
  SetOn(highlightSprite_, false);
  SetOn(lit_, false);
  SetOn(boxShadow_, false);
  if (auto* lines = LinesManager::Instance()) lines->SetLit(reelPosX, reelPosY, false);
}

void WinBoxHighlighter::Hide() {
  // A colour tween still running would bring the alpha back after it is set to 0.
  colouring_.Kill();
  if (highlightSprite_) highlightSprite_->SetAlpha(0);
  PlayWinBoxParticleEffect(false);
  // With this off and the connections cleared, later turns of the cycler no longer light the box.
  showing_ = false;
  lineConnections_.clear();
  reelWinIndices_.clear();
}

void WinBoxHighlighter::ResetWinProps() {
  // The connected indices stay in their list; Hide is what clears them.
  cycleWithOthers_ = true;
  nonLineReelWinIndex_ = -1;
  StopAllEffectTypes();
  HideLabel();
}

void WinBoxHighlighter::ShowUnderneithSymbol(bool finalClear) {
  if (finalClear && reelSymbol_) reelSymbol_->SetActiveSprite(true);
}

// --- the value on the symbol

void WinBoxHighlighter::SetValue(const ReelWinProperties& win) {
  // A win's own text goes before its amount.
  if (win.symbolText.empty())
    SetValue(win.rewardValue, win.abbreviateText);
  else
    SetValue(win.symbolText);
}

void WinBoxHighlighter::SetValue(const Decimal& value, bool abbreviate) {
  // Zero or less empties the label instead of showing a number, and asks for no scale effect.
  if (value.Sign() <= 0) return SetValue("");
  doTextScaleEffect_ = true;
  label_->SetText(abbreviate ? MetricSystem::Abbreviate(
                                   value, 4, false, MachineLook::Current().abbreviatedMetricColors)
                             : FormatNumber(value, Game::numberFormatInt));
}

void WinBoxHighlighter::SetValue(const std::string& text) {
  // A text scales up only if it is new, whereas an amount does so each time it is set.
  if (!text.empty() && text != label_->Text()) doTextScaleEffect_ = true;
  label_->SetText(text);
}

void WinBoxHighlighter::ShowLabel(float delay) {
  // An earlier delayed call is dropped, so the label appears once, at the time asked for last.
  CancelCall("ShowLabel");
  if (delay > 0)
    CallLater("ShowLabel", delay);
  else
    ShowLabelNow();
}

void WinBoxHighlighter::PopUpLabel() {
  doTextScaleEffect_ = true;
  ShowLabel();
}

void WinBoxHighlighter::ShowLabelNow() {
  SetOn(label_, true);
  if (doTextScaleEffect_ && labelScaleTween_) labelScaleTween_->Restart(true);
  // The wish for the effect is used up here. Showing the same label again doesn't make it jump,
  // unless a new value or PopUpLabel asks for it.
  doTextScaleEffect_ = false;
}

void WinBoxHighlighter::SetTweenScaleFrom(Vec3 scale) {
  if (labelScaleTween_) labelScaleTween_->from = scale;
}

void WinBoxHighlighter::HideLabel() {
  // Without this, a label still waiting for its delay would appear after it was hidden.
  CancelCall("ShowLabel");
  SetOn(label_, false);
}

// --- colours

Colour WinBoxHighlighter::CyclingColour() const {
  auto* cycler = ReelWinCycler::Instance();
  const ReelWinProperties* win = cycler ? cycler->currentCyclingWin() : nullptr;
  // Between turns, or without a cycler, the box keeps the colour it has.
  return win ? win->highlightColor() : color_;
}

void WinBoxHighlighter::SetHighlightColor(Colour colour) {
  // Ends a running tween first, which would otherwise replace this colour on its next step.
  colouring_.Kill();
  color_ = colour;
  if (highlightSprite_) highlightSprite_->colour = colour;
  if (currentWinBoxFX_) currentWinBoxFX_->SetColor(colour);
}

void WinBoxHighlighter::TweenHighlightColor(Colour colour, float seconds) {
  // This gives the final colour to color_ and to the look's effect at once. Only the frame's
  // sprite is then set back to the default colour and fades in.
  SetHighlightColor(colour);
  if (!highlightSprite_) return;
  highlightSprite_->colour = Colour();
  colouring_ = Tween::Colour(highlightSprite_, colour, seconds);
}

// --- the lock

void WinBoxHighlighter::LockSymbol(bool lockSymbol, bool forceLock, bool dontShowEffect) {
  // Locking twice does nothing unless forced; a forced call shows the box again, for instance
  // after its symbol has changed.
  if (locked_ == lockSymbol && !forceLock) return;
  // The previous state is kept because a symbol that was locked already shouldn't play its
  // movement again below.
  wasLocked_ = std::exchange(locked_, lockSymbol);
  if (!locked_) return ShowLocked(false);  // free spins may go on after a lock has ended
  const MachineFront& machine = PlayedMachine();
  // Only what has won dances, and the wins of a spin that has just begun are still to come.
  const bool hasWon = !SlotsEngine::Instance()->HasState(SlotsEngineState::SPINNING) &&
                      machine.slotWinningSymbols.Has(reelPosX, reelPosY);
  // A lock on a symbol that hasn't won counts as a highlight before the win, so ShowSymbolOrFX
  // picks the still picture.
  ActivateTopSymbol(machine.GetSymbol(reelPosX, reelPosY).ToText(),
                    {.startEffect = false,
                     .animationEffect = !wasLocked_ && !dontShowEffect,
                     .preHighlight = !hasWon});
}

void WinBoxHighlighter::HideLock() {
  if (!lockEffect_) return;
  // Only the lock goes; the lifted symbol and the frame are left as they are.
  ShowLocked(false);
  wasLocked_ = std::exchange(locked_, false);
}

void WinBoxHighlighter::ShowLocked(bool state) { SetOn(lockEffect_, state); }

// All locks shine in step.
void WinBoxHighlighter::SynchronizeEffect() {
  // Starting the tweens over in all boxes in the same moment puts them in the same phase. A lock
  // that is off is skipped.
  if (!lockEffect_ || !lockEffect_->IsOn()) return;
  for (Tweener* tweener : lockEffect_->GetAllBelow<Tweener>()) tweener->Restart(true);
  lockEffect_->SendToAllBelow("SynchronizeUVs");
}

// --- effects

Particles* WinBoxHighlighter::Effect(WinBoxParticles effect) const {
  switch (effect) {
    case WinBoxParticles::GLOW_MIST:
      return glowMist_;
    case WinBoxParticles::ARCANE_SPARKS_BURST:
      return arcaneSparksBurst_;
    case WinBoxParticles::FLASHING_RAYS:
      return flashingRays_;
  }
  // Like a box without that particle system, an unlisted value gives null, which the callers below
  // check for.
  return nullptr;
}

void WinBoxHighlighter::PlayEffect(WinBoxParticles effect, bool looping) {
  Particles* particles = Effect(effect);
  if (!particles) return;
  // Set before each start, because the same system is used both once and looping.
  particles->loop = looping;
  particles->Play();
}

void WinBoxHighlighter::StopEffect(WinBoxParticles effect) {
  if (Particles* particles = Effect(effect)) particles->Stop();
}

void WinBoxHighlighter::ModifyEffectColor(WinBoxParticles effect, Colour startColour,
                                          bool preserveAlpha) {
  Particles* particles = Effect(effect);
  if (!particles) return;
  particles->startColour =
      preserveAlpha ? startColour.WithAlpha(particles->startColour.a) : startColour;
}

void WinBoxHighlighter::StopAllEffectTypes() {
  // Just the two that PlayStartParticles starts; the rays are stopped through StopEffect.
  StopEffect(WinBoxParticles::ARCANE_SPARKS_BURST);
  StopEffect(WinBoxParticles::GLOW_MIST);
}

void WinBoxHighlighter::PlayWinBoxParticleEffect(bool play) {
  // Mechanical wins refuse only the start. Switching off goes through for every spin type.
  if (play && LinesManager::IsMechanicalWinType(PlayedMachine().spinType)) return;
  SetOn(winBoxParticleEffect_, play);
}

void WinBoxHighlighter::AddAnimatedEffect(const WinBoxFXDefinition& look) {
  // Each look is made once for a box. This also matters for SetReel, which would enlarge the
  // effect again on a second call.
  if (loadedWinBoxFX_.contains(look.name)) return;
  WinBoxAnimatedEffect* effect = nullptr;
  if (!look.animatedEffect.empty()) {
    Object* made = Template::Make(look.animatedEffect, highlightSprite_->Owner());
    effect = made ? made->Get<WinBoxAnimatedEffect>() : nullptr;
    if (!effect) return Log::Error(Str("Unable to make the win box effect of ", look.name));
    // It stays off until SetAnimatedEffect chooses it, so several looks can be ready below one
    // frame.
    effect->SetActive(false);
    effect->SetReel(this,
                    {MachineLook::Current().CellWidth(), MachineLook::Current().CellHeight()});
  }
  // A look without an effect is stored as null, which lets SetAnimatedEffect tell it from one that
  // was never added. One whose template failed has returned above and isn't stored.
  loadedWinBoxFX_[look.name] = effect;
}

void WinBoxHighlighter::SetAnimatedEffect(const WinBoxFXDefinition& look) {
  auto found = loadedWinBoxFX_.find(look.name);
  if (found == loadedWinBoxFX_.end()) {
    return Log::Error(
        Str("Error ", look.name, " has not been loaded. Use AddAnimatedEffect before setting."));
  }
  // This comes before the early return below, since two looks may share the same effect, or have
  // none, and still differ in their multiplier.
  if (highlightPulse_) highlightPulse_->SetReel(reelPosX, reelPosY, look.popoutEffectMultiplier);
  if (currentWinBoxFX_.Get() == found->second.Get()) return;
  SetOn(currentWinBoxFX_, false);
  currentWinBoxFX_ = found->second;
  // The new effect gets the box's present colour before it is switched on, so it doesn't appear in
  // an old one.
  if (currentWinBoxFX_) currentWinBoxFX_->SetColor(color_);
  SetOn(currentWinBoxFX_, true);
}

void WinBoxHighlighter::SetBouncePosition(float y) {
  // Counted from the place at rest, not from the last position, so repeated calls don't add up and
  // 0 brings the box back.
  Owner()->SetPosition(originalPosition_ + Vec3(0, y));
}
