/*
 * Changes a symbol's picture in one of three ways: a fold, an explosion or an opening door. Play
 * folds the cell by tweens and reports the end through Swapped, while the other two run as
 * coroutines around an effect object and report nothing. A symbol that lies on top of the strip
 * passes folds and doors on to the cell below it, so both show the same when the top one goes.
 * SetupReelPos has to come first, since the cell below and the report both depend on its numbers.
 */
#include "game/reels/reel/AnimatedReelSymbol.h"

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(AnimatedReelSymbol, Component)

namespace {
// In seconds: the new symbol appears after 0.5, and the explosion is hidden again after 1.5.
constexpr float kShake = 0.5f, kExplosion = 1;
}  // namespace

void AnimatedReelSymbol::Describe(ClassTable<AnimatedReelSymbol>&) {}

void AnimatedReelSymbol::OnCreated() {
  symbol_ = Get<ReelSymbol>();
  originalScale_ = Owner()->Scale();
}

void AnimatedReelSymbol::SetupReelPos(int posX, int posY, bool topSymbol) {
  reelPosX = posX;
  reelPosY = posY;
  isTopSymbol = topSymbol;
}

AnimatedReelSymbol* AnimatedReelSymbol::BackReelSymbol() {
  ReelsManager* reels = ReelsManager::Instance();
  // Looked up on first need and then kept; while nothing is found, the next call tries again.
  if (isTopSymbol && !backReelSymbol_ && reels) {
    ReelSymbol* below = reels->GetSymbolObject(reelPosX, reelPosY);
    if (below) backReelSymbol_ = below->Get<AnimatedReelSymbol>();
  }
  return backReelSymbol_;
}

void AnimatedReelSymbol::Show(const std::string& symbol) { symbol_->SetSprite(symbol, true, true); }

void AnimatedReelSymbol::Play(const std::string& newSymbol, AnimatedSwapStyle animatedStyle,
                              bool skipAnimate) {
  Tween::Kill(Owner());
  // A fold cut short by the kill would otherwise leave the cell thin, and the next one would start
  // from there.
  Owner()->SetScale(originalScale_);
  if (AnimatedReelSymbol* back = BackReelSymbol()) {
    back->Play(newSymbol, AnimatedSwapStyle::AnimatedFlipX, false);
  }
  ReelsManager* reels = ReelsManager::Instance();
  bool slammed = !skipAnimate && reels && reels->spinCancelled &&
                 reels->currentmachineReelsHandler()->SwapsAtOnceAfterSlam();
  // A hidden cell skips the fold as well, but the swap is still reported.
  if (slammed || !IsActive()) {
    TurnOver(newSymbol);
    return Swapped();
  }

  Vec3 flat = originalScale_;
  (animatedStyle == AnimatedSwapStyle::AnimatedFlipX ? flat.x : flat.y) *= 0.01f;
  Tween::Scale(Owner(), flat, 0.2f).Ease(Ease::QuadIn).OnComplete(this, [this, newSymbol] {
    TurnOver(newSymbol);
    Tween::Scale(Owner(), originalScale_, 0.35f).Ease(Ease::BackOut).OnComplete(this, [this] {
      Swapped();
    });
  });
}

void AnimatedReelSymbol::TurnOver(const std::string& symbol) {
  Show(symbol);
  ReelsManager* reels = ReelsManager::Instance();
  if (isTopSymbol && reels) reels->reelFX()->Stop<ReelFXTypeColorOscilate>(reelPosX);
}

void AnimatedReelSymbol::Swapped() {
  ReelsManager* reels = ReelsManager::Instance();
  // Only the cell of the strip reports, so a symbol and its copy on top count as one swap.
  if (isTopSymbol || !reels || !reels->currentmachineReelsHandler()) return;
  Survive([&] { reels->currentmachineReelsHandler()->OnSymbolSwapped(reelPosX, reelPosY); });
}

// --- with an effect of the machine's own

Object* AnimatedReelSymbol::MakeEffect(Ref<Object>& effect, const std::string& path) {
  if (!effect && !path.empty()) effect = Template::Make(path, Owner());
  // Also hides an effect kept from an earlier run, so that the caller decides when it shows.
  if (effect) effect->SetActive(false);
  return effect;
}

void AnimatedReelSymbol::PlayExplosion(const std::string& toSymbol) {
  if (!IsActive()) return Show(toSymbol);
  Start(Explode(toSymbol));
}

// The name is taken by value because the coroutine runs on after the caller's string may be gone.
Routine AnimatedReelSymbol::Explode(std::string toSymbol) {
  Ref<Object> explosion = MakeEffect(explosion_, MachineLook::Current().VidavezoReelsEffect);
  Tween::ShakePosition(Owner(), {8, 8, 0}, kShake);
  co_await Seconds(kShake);
  if (explosion) explosion->SetActive(true);
  Show(toSymbol);
  co_await Seconds(kExplosion);
  if (explosion) explosion->SetActive(false);
}

void AnimatedReelSymbol::PlayOpenDoor(const std::string& toSymbol) {
  if (AnimatedReelSymbol* back = BackReelSymbol()) back->PlayOpenDoor(toSymbol);
  if (!IsActive()) return Show(toSymbol);
  Start(OpenDoor(toSymbol));
}

Routine AnimatedReelSymbol::OpenDoor(std::string toSymbol) {
  Ref<Object> door = MakeEffect(door_, MachineLook::Current().AnimatedReelSymbol);
  if (!door) {
    Show(toSymbol);
    co_return;
  }
  ReelsManager* reels = ReelsManager::Instance();
  bool slammed = reels && reels->spinCancelled;  // the player is in a hurry
  // At triple speed the waits below shrink to about a third as well, from 1.31 seconds in all to
  // 0.423, so the symbol still changes behind the moving door.
  if (auto* animator = door->Get<StateMachine>()) animator->speed = slammed ? 3 : 1;
  door->SetActive(true);
  co_await Seconds(slammed ? 0.003f : 0.01f);
  Show("bl");
  co_await Seconds(slammed ? 0.15f : 0.5f);
  Show(toSymbol);
  co_await Seconds(slammed ? 0.27f : 0.8f);
  door->SetActive(false);
}
