/*
 * Shows one symbol as a sprite, together with the frame, background and decoration that the
 * machine's look asks for. OnCreated makes those extras, and each may be missing, so they are
 * tested before use. SetSprite is the central path: it changes picture, depth, size or scale,
 * frame and extras, then the tint, and finally tells the listeners. Alpha and visibility are
 * passed on to the background and decoration, so that they go along with the picture. Blinking
 * runs as a routine that switches the same parts off and on.
 */
#include "game/reels/reel/ReelSymbol.h"

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/reel/ReelSymbolFrame.h"
#include "game/reels/reel/SymbolBackground.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ReelSymbol, Component)

void ReelSymbol::Describe(ClassTable<ReelSymbol>& t) {
  t.Field("mode", &ReelSymbol::Mode).Field("sprite", &ReelSymbol::sprite);
  t.Field("includeSymbolScale", &ReelSymbol::includeSymbolScale);
  t.Field("isInPayTablePage", &ReelSymbol::IsInPayTablePage);
  t.Field("winBoxShadow", &ReelSymbol::winBoxShadow);
}

namespace {
constexpr int kNoRank = 99;
constexpr float kShadowMargin = 98;

// An empty path means that the machine has no such part; the result is then null, as it is when
// the template fails or lacks the component.
template <class T>
T* MakeBelow(const std::string& path, Object* parent) {
  Object* made = path.empty() ? nullptr : Template::Make(path, parent);
  return made ? made->Get<T>() : nullptr;
}

// Switches the whole object and accepts null. Members must write ::SetActive, because the
// component's own SetActive would be found first.
void SetActive(const Component* component, bool on) {
  if (component) component->Owner()->SetActive(on);
}
}  // namespace

void ReelSymbol::OnCreated() {
  // A sprite given by the template is kept; otherwise one is looked for below, even among inactive
  // objects.
  if (!sprite) sprite = Owner()->GetBelow<Sprite>(Inactive::Include);
  const MachineLook& look = MachineLook::Current();
  if (winBoxShadow) {
    winBoxShadow->size = {look.CellWidth() + kShadowMargin, look.CellHeight() + kShadowMargin};
    winBoxShadow->SetActive(false);
  }
  if (look.useSymbolRankFrames) {
    // Hidden until SetSprite finds a symbol that has a rank.
    reelSymbolFrame_ = MakeBelow<ReelSymbolFrame>("reels/ReelSymbolFrame", Owner());
    ::SetActive(reelSymbolFrame_, false);
  }
  symbolBackground_ = MakeBelow<SymbolBackground>(look.SymbolBackground, Owner());
  if (symbolBackground_) symbolBackground_->Init(this);
  symbolDecoration_ = MakeBelow<SymbolDecoration>(look.SymbolDecoration, Owner());
  if (symbolDecoration_) symbolDecoration_->Init(this);
}

void ReelSymbol::SetSprite(const std::string& spriteName, bool changeDeco, bool changeBG) {
  SetSprite(spriteName, sprite->depth, changeDeco, changeBG);
}

void ReelSymbol::SetSprite(const std::string& spriteName, int depth, bool changeDeco,
                           bool changeBG) {
  const MachineLook& look = MachineLook::Current();
  // "bl" is a place that stays empty.
  sprite->SetPicture(spriteName == "bl" ? "" : MachineLook::Picture(spriteName));
  sprite->depth = depth;
  // In the paytable the picture gets a fixed size; elsewhere its object is scaled, unless
  // includeSymbolScale is off.
  if (Mode == ReelSymbolMode::INPAYTABLE) {
    sprite->size = {static_cast<float>(look.symbolWidth), static_cast<float>(look.symbolHeight)};
  } else if (includeSymbolScale) {
    sprite->Owner()->SetScale(look.symbolScale);
  }
  if (reelSymbolFrame_) {
    int rank = GetSymbolRank(spriteName);
    ::SetActive(reelSymbolFrame_, rank != kNoRank);
    if (rank != kNoRank) reelSymbolFrame_->SetFrame(rank);
  }
  // One step above the picture, so that the decoration is drawn over it.
  if (changeDeco && symbolDecoration_) symbolDecoration_->SetDecoration(spriteName, depth + 1);
  if (changeBG && symbolBackground_) symbolBackground_->SetBackground(spriteName, depth);
  // Must follow SetPicture, since the tint is looked up by the name that the sprite now carries.
  RefreshTint();
  // Comes last, so listeners find the symbol complete.
  OnSymbolChanged.Emit();
}

// In the paytable, or with no handler to ask, the picture gets the default colour and the
// background full alpha. The background's alpha is set anew here, replacing what SetAlpha gave it.
void ReelSymbol::RefreshTint() {
  ReelsManager* reels = IsInPayTablePage ? nullptr : ReelsManager::Instance();
  MachineReelsHandler* handler = reels ? reels->currentmachineReelsHandler() : nullptr;
  sprite->colour = handler ? handler->SymbolTint(SpriteName()) : Colour();
  if (symbolBackground_) {
    symbolBackground_->SetAlpha(handler ? handler->SymbolBackgroundAlpha(SpriteName()) : 1);
  }
}

std::string ReelSymbol::SpriteName() const { return sprite->SpriteName(); }

void ReelSymbol::SetAlpha(float alpha) {
  if (IsInPayTablePage) alpha = 1;
  sprite->SetAlpha(alpha);
  if (symbolBackground_) symbolBackground_->SetAlpha(alpha);
  if (symbolDecoration_) symbolDecoration_->SetAlpha(alpha);
}

void ReelSymbol::ActiveReelSymbolSprite(bool active) {
  ::SetActive(sprite, active);
  ::SetActive(symbolBackground_, active);
  ::SetActive(symbolDecoration_, active);
}

void ReelSymbol::SetActiveSprite(bool isActive) {
  // Disables the sprite component and leaves its object active, unlike ActiveReelSymbolSprite.
  sprite->SetEnabled(isActive);
  ::SetActive(symbolBackground_, isActive);
  ::SetActive(symbolDecoration_, isActive);
}

void ReelSymbol::HideDecoration() {
  if (symbolDecoration_) symbolDecoration_->HideAllElements();
}

int ReelSymbol::GetSymbolRank(std::string_view symbol) {
  MachineFront* machine = SlotsEngine::Instance()->machine();
  if (!machine) return kNoRank;
  const std::vector<Symbol>& symbols = machine->lineSymbols;
  for (std::size_t rank = 1; rank <= 3 && rank <= symbols.size(); ++rank) {
    // Counts from the end of lineSymbols, where the most precious stand: of 8 symbols, index 7 has
    // rank 1 and index 5 rank 3. A shorter list just ends the loop sooner.
    if (symbols[symbols.size() - rank].ToText() == symbol) return static_cast<int>(rank);
  }
  return kNoRank;
}

// --- blinking

void ReelSymbol::BlinkSymbol() { Start(BlinkSymbolIterate(2, 0.4f)); }

Routine ReelSymbol::BlinkSymbolIterate(int iterations, float delay) {
  for (; iterations > 0; --iterations) {
    co_await NextFrame();
    SetActiveSprite(false);
    co_await Seconds(delay);
    if (ReelsManager* reels = ReelsManager::Instance()) reels->PlaySymbolFlashingSound();
    SetActiveSprite(true);
    co_await Seconds(delay);
  }
}

void ReelSymbol::StopBlinkingSymbols() {
  StopAll();
  // The routine may have been stopped in its dark phase, which would leave the symbol hidden.
  SetActiveSprite(true);
}

void ReelSymbol::OnReelColunmStop() {
  if (symbolDecoration_) symbolDecoration_->OnReelColunmStop();
}
