#include "machines/CoconutCatapult/screens/ZuvivivaReelEffect.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ZuvivivaMarkGroup, Component)
REGISTER_COMPONENT(ZuvivivaReelEffect, Component)
REGISTER_COMPONENT(ReelFXTypeZuvivivaReel, ReelFXType)
REGISTER_COMPONENT(ZuvivivaReelEffectHandler, Component)

void ZuvivivaMarkGroup::Describe(ClassTable<ZuvivivaMarkGroup>& t) {
  t.Field("tweenColors", &ZuvivivaMarkGroup::tweenColors);
  t.Field("checkMarks", &ZuvivivaMarkGroup::checkMarks);
}

void ZuvivivaReelEffect::Describe(ClassTable<ZuvivivaReelEffect>& t) {
  using Self = ZuvivivaReelEffect;
  t.Field("targetPanel", &Self::targetPanel).Field("easeType", &Self::easeType);
  t.Field("duration", &Self::duration).Field("lockedUI", &Self::lockedUI);
  t.Field("unlockUI", &Self::unlockUI).Field("lockSprite", &Self::lockSprite);
  t.Field("unlockTweenPos", &Self::unlockTweenPos);
  t.Field("markGroupPanelAlpha", &Self::markGroupPanelAlpha);
  t.Field("markGroup3", &Self::markGroup3).Field("markGroup6", &Self::markGroup6);
  t.Field("particles", &Self::particles).Field("bottomParticleTween", &Self::bottomParticleTween);
  t.Field("scaleRoot", &Self::scaleRoot).Field("scale", &Self::scale);
  t.Field("foliageParent", &Self::foliageParent).Field("veil", &Self::veil);
}

void ReelFXTypeZuvivivaReel::Describe(ClassTable<ReelFXTypeZuvivivaReel>& t) {
  t.Field("zuvivivaReelEffect", &ReelFXTypeZuvivivaReel::zuvivivaReelEffect);
}

void ZuvivivaReelEffectHandler::Describe(ClassTable<ZuvivivaReelEffectHandler>& t) {
  t.Call(kReelsInitialized, &ZuvivivaReelEffectHandler::OnReelsInitialized);
}

namespace {

constexpr int kCoconutsInRow = 3;
constexpr int kLockedCovers = 2;  // from the right
constexpr int kFirstOpeningState = 2;

}  // namespace

void ZuvivivaMarkGroup::SetState(int rowsWon) {
  for (int i = 0; i < std::ssize(checkMarks); ++i) {
    if (!checkMarks[i]->IsActive()) checkMarks[i]->Restart(true);  // it pops in when shown
    checkMarks[i]->SetActive(i < rowsWon);
  }
  for (int i = 0; i < std::ssize(tweenColors); ++i) {
    tweenColors[i]->Play(i < kCoconutsInRow * rowsWon);
  }
}

// --- one cover

void ZuvivivaReelEffect::OnCreated() {
  const MachineLook& look = MachineLook::Current();
  scaleRoot->SetScale(scale);
  expandingFullBodyScale = {scale * static_cast<float>(look.symbolWidth),
                            scale * static_cast<float>(look.symbolHeight) * 6};
  for (Tweener* tween : foliageParent->GetAllBelow<Tweener>(Inactive::Include)) {
    foliageTweens.emplace_back(tween);
  }
  ShowFullSymbol();
}

void ZuvivivaReelEffect::SetUp(int index) {
  const bool isLast = index > 3;
  markGroup3->SetActive(!isLast);
  markGroup6->SetActive(isLast);
}

void ZuvivivaReelEffect::ShowFullSymbol() {
  Stop(opening_);
  Tween::Kill(this);
  isRevealed = false;
  targetPanel->SetActive(true);
  OnUpdateAnimate(0);
}

void ZuvivivaReelEffect::ShowLock() {
  markGroupPanelAlpha->Restart(false);
  markGroupPanelAlpha->Finish();
  lockedUI->SetActive(true);
  lockSprite->SetActive(true);
  unlockUI->SetActive(false);
}

void ZuvivivaReelEffect::HideLock() {
  unlockUI->SetActive(false);
  lockedUI->SetActive(false);
}

void ZuvivivaReelEffect::SetCheckMarks(int count) {
  markGroup3->SetState(count);
  markGroup6->SetState(count);
}

void ZuvivivaReelEffect::PlayBrushFoliage(bool forward) {
  for (Tweener* tween : foliageTweens) tween->Play(forward);
}

void ZuvivivaReelEffect::AnimatedReveal() {
  if (!std::exchange(isRevealed, true)) opening_ = Start(Open());
}

Routine ZuvivivaReelEffect::Open() {
  co_await Seconds(0.5f);
  unlockUI->SetActive(true);
  lockSprite->SetActive(false);
  markGroupPanelAlpha->PlayForward();
  const float unlocking = unlockTweenPos->duration + unlockTweenPos->delay + 0.1f;
  PlayParticles(unlocking);
  co_await Seconds(unlocking);
  unlockUI->SetActive(false);
  co_await Finished(Tween::Value(this, 0.f, 1.f, duration, [this](float t) {
                      OnUpdateAnimate(t);
                    }).Ease(easeType));
  targetPanel->SetActive(false);
}

void ZuvivivaReelEffect::PlayParticles(float delay) {
  for (Particles* system : particles) system->Play();
  bottomParticleTween->delay = delay;
  bottomParticleTween->Restart(true);
}

void ZuvivivaReelEffect::OnUpdateAnimate(float rolledUp) {
  const float width = expandingFullBodyScale.x;
  const float height = std::lerp(expandingFullBodyScale.y, 0.01f, std::clamp(rolledUp, 0.f, 1.f));
  targetPanel->clip = {-width / 2, -height / 2, width, height};
}

// --- all of them

void ZuvivivaReelEffectHandler::OnCreated() {
  NotificationCenter::AddObserver(this, kReelsInitialized);
}

void ZuvivivaReelEffectHandler::OnReelsInitialized() {
  const ReelsManager& reels = *ReelsManager::Instance();
  zuvivivaReels.resize(reels.reels().size());
  for (int reel = 0; reel < std::ssize(zuvivivaReels); ++reel) {
    // The root names a missing one in the log.
    auto* effect = reels.reelFX()->GetReelFX<ReelFXTypeZuvivivaReel>(reel);
    if (effect) zuvivivaReels[reel] = effect->zuvivivaReelEffect;
  }
  SetState(0);
}

ZuvivivaReelEffect* ZuvivivaReelEffectHandler::OpenedBy(int state) const {
  const auto reel = std::ssize(zuvivivaReels) - kLockedCovers + state - kFirstOpeningState;
  return state >= kFirstOpeningState && reel >= 0 && reel < std::ssize(zuvivivaReels)
             ? zuvivivaReels[reel].Get()
             : nullptr;
}

void ZuvivivaReelEffectHandler::SetState(int state) {
  if (std::exchange(prevState, state) == state) return;
  for (int reel = 0; reel < std::ssize(zuvivivaReels); ++reel) {
    ZuvivivaReelEffect* cover = zuvivivaReels[reel];
    if (!cover) continue;
    ReelsManager::Instance()->reelFX()->Play<ReelFXTypeZuvivivaReel>(reel);
    cover->SetUp(reel);
    if (reel >= std::ssize(zuvivivaReels) - kLockedCovers) {
      ApplyState(*cover, state);
    } else {
      cover->AnimatedReveal();
      cover->PlayBrushFoliage(true);
      cover->HideLock();
    }
  }
  GameControlUI* controls = GameControlUI::Instance();
  if (state != 1 || !controls) return;
  controls->HideStatusBar(ControlsType::BottomStatusBar);
  controls->HideStatusBar(ControlsType::BetControls);
}

void ZuvivivaReelEffectHandler::ApplyState(ZuvivivaReelEffect& cover, int state) {
  if (&cover == OpenedBy(state) || &cover == OpenedBy(state - 1)) {
    cover.AnimatedReveal();
  } else {
    cover.ShowFullSymbol();
    cover.ShowLock();
  }
  cover.SetCheckMarks(std::max(state - 1, 0));
  if (state < kFirstOpeningState) cover.PlayBrushFoliage(state == 1);
}
