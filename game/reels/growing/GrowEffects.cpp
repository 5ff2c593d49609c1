/*
 * Animates wilds that grow over a reel, and places marks on rows. Both wild effects take fresh
 * ReelMeasures whenever they are enabled, fit their parts to them, and then drive one
 * OnUpdateAnimate(t) from 0 to 1, which turns progress into a clip window. What a play depends on,
 * such as doFlip or desiredIndex, is read in OnEnabled and so must be set before that. Their
 * tweens are held as members, so that OnDisabled can end them before the next play. The row marks
 * have no motion here: a caller places a mark and switches it on by row.
 */
#include "game/reels/growing/GrowEffects.h"

#include <algorithm>

#include "game/reels/effects/ReelFXType.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/symbolfx/SharedScene.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(FullColumnGrowEffect, Component)
REGISTER_COMPONENT(FullRowGrowEffect, Component)
REGISTER_COMPONENT(FullSymbolGrowEffect, Component)

namespace {

// Falls back to the plain wild where the machine has no titled one. The symbol scale goes on the
// object, not into the sprite's size.
void ShowTitledWild(Sprite& sprite, const ReelMeasures& reel) {
  sprite.SetPicture(
      MachineLook::Picture(ReelMeasures::HasOwnPicture("wi-text") ? "wi-text" : "wi"));
  sprite.FitPicture();
  sprite.Owner()->SetScale(reel.symbolScale);
}

// The glow is sized by scale, so each side is the wanted size over the drawn one: a reel 1.5 times
// as wide as kDrawn.x gives an x scale of 1.5, times wider.
void FitGlow(Object& glow, const ReelMeasures& reel, float wider = 1) {
  constexpr Vec2 kDrawn = ReelFXType::kDrawnFor;
  glow.SetScale({wider * reel.column / kDrawn.x, reel.Height() / kDrawn.y, 1});
}

}  // namespace

// --- a column

void FullColumnGrowEffect::Describe(ClassTable<FullColumnGrowEffect>& t) {
  using Grow = FullColumnGrowEffect;
  t.Field("targetPanel", &Grow::targetPanel).Field("energyBG", &Grow::energyBG);
  t.Field("wiSprites", &Grow::wiSprites).Field("animatedTexture", &Grow::animatedTexture);
  t.Field("duration", &Grow::duration).Field("hideTopMostSymbol", &Grow::hideTopMostSymbol);
  t.Field("doFlip", &Grow::doFlip);
}

// The pictures stay hidden in later plays too: MakePixelPerfect only calls SetEnabled on one of
// them, and nothing in this class calls SetActive(true) on them.
void FullColumnGrowEffect::EnableRenderTexture(SharedScene* scene) {
  animatedTexture->scene = scene;
  animatedTexture->SetActive(true);
  for (Sprite* sprite : wiSprites) sprite->SetActive(false);
}

void FullColumnGrowEffect::OnEnabled() {
  // Must come first: all the steps below read reel_.
  reel_ = ReelMeasures::Now();
  // Both get the full size of the reel from the start. Only the panel's clip makes them seem to
  // grow.
  wiSprites.at(0)->size = animatedTexture->size = {reel_.column, reel_.Height()};
  FitGlow(*energyBG, reel_);
  MakePixelPerfect();
  ShowFullSymbol();
  SetActiveEnergyBG(true);
}

// A tween left running would go on turning the object or moving the window, and the next play
// overwrites the handle to it.
void FullColumnGrowEffect::OnDisabled() {
  SetActiveEnergyBG(false);
  moving_.Kill();
}

void FullColumnGrowEffect::MakePixelPerfect() {
  // Read even when the symbol is to be hidden, so wiSprites needs at least two entries; at()
  // throws otherwise.
  Sprite& topMost = *wiSprites.at(1);
  topMost.SetEnabled(!hideTopMostSymbol);
  if (!hideTopMostSymbol) ShowTitledWild(topMost, reel_);
}

void FullColumnGrowEffect::ShowFullSymbol() {
  // A flip that was cut short leaves the object partly turned, so each play starts from no turn.
  Owner()->SetTurn(Vec3());
  doFlip ? DoFlipAnimation() : DoExpandAnimation();
}

// The window is fully open from the start here, so animDelta() is 1 at once. At 90 degrees the
// wild stands edge on and can't be seen; after 0.45 s it turns to face the front in 0.35 s, 0.8 s
// in all. The duration field plays no part.
void FullColumnGrowEffect::DoFlipAnimation() {
  OnUpdateAnimate(1);
  Owner()->SetTurn(Vec3(0, 90, 0));
  moving_ = Tween::Turn(Owner(), Vec3(), 0.35f).Delay(0.45f).Ease(Ease::BounceOut);
}

void FullColumnGrowEffect::DoExpandAnimation() {
  // Closes the window to one symbol before the tween begins, as the clip may still be open from
  // the last play.
  OnUpdateAnimate(0);
  moving_ = Tween::Value(this, 0, 1, duration, [this](float t) { OnUpdateAnimate(t); });
  moving_.Ease(Ease::Linear);
}

// The window is centred on the panel, so it opens evenly up and down. With a spacing of 100 and a
// height of 300, t = 0.5 makes it 200 high.
void FullColumnGrowEffect::OnUpdateAnimate(float t) {
  animDelta_ = t;
  targetPanel->clip = Rect::Around({}, {reel_.column, Lerp(reel_.spacing, reel_.Height(), t)});
}

// --- rows

void FullRowGrowEffect::Describe(ClassTable<FullRowGrowEffect>& t) {
  t.Field("rowEffects", &FullRowGrowEffect::rowEffects);
  t.Field("dashEffects", &FullRowGrowEffect::dashEffects);
}

// Rows count from 0 here, while the position manager is asked for row + 1. The depth comes from
// the marker's parent, which must exist, and not from the cell. A default ReelMeasures stands for
// the size the marks are drawn for, so a column 1.2 times as wide as its default gives an x scale
// of 1.2.
void FullRowGrowEffect::Place(Object* marker, int column, int row) {
  Vec3 cell = SymbolPositionManager::Instance()->GetPosition(CameraSpace::REELS, column, row + 1);
  marker->SetWorldPosition({cell.x, cell.y, marker->Parent()->WorldPosition().z});
  ReelMeasures reel = ReelMeasures::Now(), drawnFor;
  marker->SetScale({reel.column / drawnFor.column, reel.spacing / drawnFor.spacing, 1});
}

// Counts by rowEffects alone, so dashEffects must have at least as many entries, or at() throws.
void FullRowGrowEffect::SetAllActive(bool isActive) {
  for (int row = 0; row < std::ssize(rowEffects); ++row) {
    SetBadActive(row, isActive);
    SetDashActive(row, isActive);
  }
}

// --- a symbol

void FullSymbolGrowEffect::Describe(ClassTable<FullSymbolGrowEffect>& t) {
  using Grow = FullSymbolGrowEffect;
  t.Field("targetPanel", &Grow::targetPanel).Field("moveRoot", &Grow::moveRoot);
  t.Field("grid", &Grow::grid).Field("wildSprites", &Grow::wildSprites);
  t.Field("spriteFade", &Grow::spriteFade).Field("energyBG", &Grow::energyBG);
  t.Field("duration", &Grow::duration).Field("desiredIndex", &Grow::desiredIndex);
  t.Field("useFullySpannedSprite", &Grow::useFullySpannedSprite);
}

// Has to run before the effect is enabled, since AdjustSymbols picks its pictures and sizes by
// this flag.
void FullSymbolGrowEffect::DetectAvailableSprite() {
  useFullySpannedSprite = ReelMeasures::HasOwnPicture("wi_ex");
}

void FullSymbolGrowEffect::OnEnabled() {
  reel_ = ReelMeasures::Now();
  AdjustSymbols();
  // Keeps the starting row on the reel: with 3 rows, an index of 5 becomes 2.
  ShowFullySymbol(std::clamp(desiredIndex, 0, reel_.rows - 1));
  // The last play left this wild faded, so it is made opaque again. The fade waits 0.35 s and then
  // takes the whole duration, so with a duration of 1 it ends at 1.35 s, after the growth is done.
  spriteFade->SetAlpha(1);
  fading_ = Tween::Alpha(spriteFade, 0, duration).Delay(0.35f).Ease(Ease::Linear);
  SetActiveEnergyBG(true);
}

void FullSymbolGrowEffect::OnDisabled() {
  SetActiveEnergyBG(false);
  growing_.Kill();
  fading_.Kill();
}

void FullSymbolGrowEffect::AdjustSymbols() {
  // Clones join wildSprites and are used again by later plays; the list grows but doesn't shrink.
  // Three sprites on a reel of 5 rows get two more. There must be at least one to copy.
  while (std::ssize(wildSprites) < reel_.rows) {
    Object* another = Template::Clone(wildSprites.at(0)->Owner(), grid->Owner());
    wildSprites.emplace_back(another->Get<Sprite>());
  }
  for (Sprite* wild : wildSprites) {
    wild->SetPicture(MachineLook::Picture(useFullySpannedSprite ? "wi_ex" : "wi"));
    wild->size = useFullySpannedSprite ? Vec2{reel_.column, reel_.Height()}
                                       : reel_.symbol * reel_.symbolScale;
  }
  // Brings back the stack that ExpandComplete switched off at the end of an earlier play.
  ToggleSpritesActive(true);
  grid->cell = {0, useFullySpannedSprite ? reel_.Height() : reel_.spacing};
  // Half a cell down, so that the upper edge of the first cell, not its middle, lies at the
  // parent's origin. ShowFullySymbol counts on this when it places moveRoot.
  grid->Owner()->SetPosition(Vec2{0, -grid->cell.y / 2});
  grid->Arrange();
  ShowTitledWild(*spriteFade, reel_);
  FitGlow(*energyBG, reel_, MachineLook::Current().winBoxWidthScale);
}

// A tall wild needs one sprite, a stack one for each row. Sprites beyond that stay off: of 5 left
// from a taller reel, a reel of 3 rows shows the first 3.
void FullSymbolGrowEffect::ToggleSpritesActive(bool state) {
  int shown = !state ? 0 : useFullySpannedSprite ? 1 : reel_.rows;
  for (int i = 0; i < std::ssize(wildSprites); ++i) wildSprites[i]->SetActive(i < shown);
}

// Heights are measured from the middle of the reel, and row 0 is at the top. With a spacing of 100
// and a height of 300, row 2 puts the upper edge of the wilds at 150 - 200 = -50 and the middle of
// the window at -100, which is the middle of that row.
void FullSymbolGrowEffect::ShowFullySymbol(int index) {
  tweenStartValue_ = reel_.Height() / 2 - reel_.spacing * static_cast<float>(index);
  clipStartValue_ = tweenStartValue_ - reel_.spacing / 2;
  // The landed wild lies over its own row and isn't moved by the growth; it only fades.
  spriteFade->Owner()->SetPosition(Vec2{0, clipStartValue_});
  OnUpdateAnimate(0);
  growing_ = Tween::Value(this, 0, 1, duration, [this](float t) { OnUpdateAnimate(t); });
  growing_.Ease(Ease::Linear).OnComplete(this, [this] { ExpandComplete(); });
}

// The upper edges of the wilds and of the window rise together. From row 2 in the example above, t
// = 0.5 puts moveRoot at 50, and the window, 200 high around -50, reaches from -150 to 50. At t =
// 1 the window is the whole reel, centred on 0. Changing one of these formulas alone would uncover
// a gap or cut off the first wild.
void FullSymbolGrowEffect::OnUpdateAnimate(float t) {
  moveRoot->SetPosition(Vec2{0, Lerp(tweenStartValue_, reel_.Height() / 2, t)});
  targetPanel->clip = Rect::Around({0, clipStartValue_ * (1 - t)},
                                   {reel_.column, Lerp(reel_.spacing, reel_.Height(), t)});
}

void FullSymbolGrowEffect::ExpandComplete() {
  if (!useFullySpannedSprite) ToggleSpritesActive(false);
}

void FullSymbolGrowEffect::MoveToReel(int reel) {
  // Two glides at once would both move the object, each towards its own reel.
  Stop(gliding_);
  auto* places = SymbolPositionManager::Instance();
  gliding_ = Start(Glide(places->GetCenterOfReelPosition(CameraSpace::GAME, reel)));
}

// Covers half of the remaining way each frame, so the pace follows the frame rate. From 8 units
// away it takes 10 frames, as 8 / 1024 is the first distance under 0.01. It ends within that
// distance and not exactly on the target; an object already that near isn't moved.
Routine FullSymbolGrowEffect::Glide(Vec3 target) {
  constexpr float kThere = 0.01f;
  while ((Owner()->WorldPosition() - target).Length() > kThere) {
    co_await EndOfFrame();
    Owner()->SetWorldPosition(Lerp(Owner()->WorldPosition(), target, 0.5f));
  }
}

void FullSymbolGrowEffect::ResetPosition() {
  // Comes first, or the glide would pull the object away again on the next frame.
  Stop(gliding_);
  Owner()->SetPosition(Vec3());
}
