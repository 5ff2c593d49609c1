#include "game/reels/reel/AnimatedReelSymbol.h"

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(AnimatedReelSymbol, Component)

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
  Owner()->SetScale(originalScale_);
  if (AnimatedReelSymbol* back = BackReelSymbol()) {
    back->Play(newSymbol, AnimatedSwapStyle::AnimatedFlipX, false);
  }
  ReelsManager* reels = ReelsManager::Instance();
  bool slammed = !skipAnimate && reels && reels->spinCancelled &&
                 SlotsEngine::Instance()->machine()->type != MachineType::DerazudIdudaz2;
  if (slammed || !IsActive()) return Show(newSymbol);

  Vec3 flat = originalScale_;
  (animatedStyle == AnimatedSwapStyle::AnimatedFlipX ? flat.x : flat.y) *= 0.01f;
  Tween::Scale(Owner(), flat, 0.2f).Ease(Ease::QuadIn).OnComplete(this, [this, newSymbol] {
    Show(newSymbol);
    Tween::Scale(Owner(), originalScale_, 0.35f).Ease(Ease::BackOut);
  });
}

void AnimatedReelSymbol::PlayExplosion(const std::string& toSymbol) { Show(toSymbol); }

void AnimatedReelSymbol::PlayOpenDoor(const std::string& toSymbol) {
  if (AnimatedReelSymbol* back = BackReelSymbol()) back->PlayOpenDoor(toSymbol);
  Show(toSymbol);
}
