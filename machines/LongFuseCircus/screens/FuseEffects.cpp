#include "machines/LongFuseCircus/screens/FuseEffects.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/ui/textures/SpritesheetAnimation.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "machines/LongFuseCircus/VidavezoSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Music.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(DidedezoReruvFuseEffect, Component)
REGISTER_COMPONENT(ZazUravedFuseEffect, DidedezoReruvFuseEffect)
REGISTER_COMPONENT(TrailingFuseEffect, DidedezoReruvFuseEffect)
REGISTER_COMPONENT(BrisalineFuseEffect, TrailingFuseEffect)
REGISTER_COMPONENT(ZeruziVaradiFuseEffect, TrailingFuseEffect)
REGISTER_COMPONENT(VuvuvOzivFuseEffect, TrailingFuseEffect)

void DidedezoReruvFuseEffect::Describe(ClassTable<DidedezoReruvFuseEffect>& t) {
  using Self = DidedezoReruvFuseEffect;
  t.Field("fuseLength", &Self::fuseLength).Field("incrementTime", &Self::incrementTime);
  t.Field("thumb", &Self::thumb).Field("progressEffect", &Self::progressEffect);
  t.Field("container", &Self::container).Field("mask", &Self::mask);
  t.Field("countLabel", &Self::countLabel).Field("yTransitionPoints", &Self::yTransitionPoints);
  t.Call(kFreeSpinsStart, &Self::OnFreeSpinsStart);
  t.Call(kSpinEnded, &Self::OnSpinEnded).Call(kFreeSpinsEnd, &Self::Setup);
  t.Call(kDidedezoReruvPostSpinAnimations, &Self::DidedezoReruvPostSpinAnimations);
}

void TrailingFuseEffect::Describe(ClassTable<TrailingFuseEffect>& t) {
  t.Field("fillBar", &TrailingFuseEffect::fillBar);
  t.Field("fillBarHeight", &TrailingFuseEffect::fillBarHeight);
}

void BrisalineFuseEffect::Describe(ClassTable<BrisalineFuseEffect>& t) {
  t.Field("flyingAnimation", &BrisalineFuseEffect::flyingAnimation);
  t.Field("blink", &BrisalineFuseEffect::blink);
  t.Call("blinkAnimPlay", &BrisalineFuseEffect::blinkAnimPlay);
}

void ZeruziVaradiFuseEffect::Describe(ClassTable<ZeruziVaradiFuseEffect>& t) {
  t.Field("paddleAnimation", &ZeruziVaradiFuseEffect::paddleAnimation);
}

void VuvuvOzivFuseEffect::Describe(ClassTable<VuvuvOzivFuseEffect>& t) {
  t.Field("blink", &VuvuvOzivFuseEffect::blink);
  t.Field("mouthClose", &VuvuvOzivFuseEffect::mouthClose);
  t.Call("BlinkWhileWaiting", &VuvuvOzivFuseEffect::BlinkWhileWaiting);
}

namespace {

// The whole way of the marker and of the cut-out, in their first distances from the middle.
constexpr float kThumbWay = 1.92f, kClipWay = 2.61f;
constexpr float kAfterglow = 0.5f;
constexpr int kExplosionPriority = 128;

const VidavezoSlotMachine& FuseMachine() {
  return dynamic_cast<const VidavezoSlotMachine&>(PlayedMachine());
}

void LoopWhile(bool moving, SpritesheetAnimation& animation) {
  if (moving) return animation.PlayLoop();
  animation.Pause();
  animation.Reset();
}

}  // namespace

void DidedezoReruvFuseEffect::OnCreated() {
  NotificationCenter::AddObserver(
      this, {kSpinEnded, kDidedezoReruvPostSpinAnimations, kFreeSpinsStart, kFreeSpinsEnd});
  InitialSetup();
}

void DidedezoReruvFuseEffect::InitialSetup() {
  const auto steps = static_cast<float>(fuseLength);
  initialThumbTransform = thumb->Position().XY();
  incrementPerTick = initialThumbTransform.x * kThumbWay / steps;
  if (!mask) return;
  clippingInitialDimesions = mask->clip;
  clippingIncrementPerTick = mask->clip.Centre().x * kClipWay / steps;
}

void DidedezoReruvFuseEffect::Setup() {
  Stop(movement_);
  SetMoving(false);
  progressEffect->SetActive(false);
  Owner()->SetScale(0.7f);
  Owner()->SetPosition(Vec2{7, 92});
  PlaceThumb(initialThumbTransform);
  fuseProgress = 0;
  fuseLength = VidavezoSlotMachine::fuseLength;
  inFreespins = false;
  ShowCount();
  Tween::Kill(container->Get<Panel>());
  Tween::Alpha(container->Get<Panel>(), 1, 0.5f);
}

void DidedezoReruvFuseEffect::OnSpinEnded() {
  ProgressTheBar();
  inFreespins |= FuseMachine().freespinFeatureTriggered;
}

// A set that is played again begins without an explosion.
void DidedezoReruvFuseEffect::OnFreeSpinsStart() { Tween::Alpha(container->Get<Panel>(), 0, 0.5f); }

void DidedezoReruvFuseEffect::DidedezoReruvPostSpinAnimations() {
  if (!FuseMachine().freespinFeatureTriggered) return;
  ProgressTheBar();  // when this spin ends, the meter is gone
  TriggerFreespinsAnimation();
}

void DidedezoReruvFuseEffect::ProgressTheBar() {
  if (FuseMachine().fuseProgress <= fuseProgress) return;
  fuseProgress = FuseMachine().fuseProgress;
  ShowCount();
  Stop(movement_);
  movement_ = Start(MoveTo(ThumbTarget()));
}

Routine DidedezoReruvFuseEffect::MoveTo(Vec2 target) {
  const Vec2 from = thumb->Position().XY();
  progressEffect->SetActive(true);
  SetMoving(true);
  for (float time = 0; time < incrementTime; time += Time::Delta()) {
    PlaceThumb(Lerp(from, target, time / incrementTime));
    co_await NextFrame();
  }
  PlaceThumb(target);
  SetMoving(false);
  co_await Seconds(kAfterglow);
  progressEffect->SetActive(false);
}

float DidedezoReruvFuseEffect::CalculateYPosition(int progress) const {
  const std::size_t point = progress < fuseLength ? progress % yTransitionPoints.size() : 0;
  return static_cast<float>(yTransitionPoints[point]);
}

Vec2 DidedezoReruvFuseEffect::ThumbTarget() const {
  return {initialThumbTransform.x - incrementPerTick * static_cast<float>(fuseProgress),
          CalculateYPosition(fuseProgress)};
}

void DidedezoReruvFuseEffect::PlaceThumb(Vec2 at) {
  thumb->SetPosition(at);
  if (!mask) return;
  const float steps = (initialThumbTransform.x - at.x) / incrementPerTick;
  mask->clip.x = clippingInitialDimesions.x - clippingIncrementPerTick * steps;
}

void DidedezoReruvFuseEffect::ShowCount() {
  if (countLabel) countLabel->SetText(Str(fuseProgress, "/", fuseLength));
}

void DidedezoReruvFuseEffect::Explode(const std::string& window, float fadeSeconds) {
  Music::Stop();
  Tween::Alpha(container->Get<Panel>(), 0, fadeSeconds);
  ConnectionlessPopupManager::EnableWindow(window, kExplosionPriority, true);
}

// --- the pipe

void ZazUravedFuseEffect::InitialSetup() {
  DidedezoReruvFuseEffect::InitialSetup();
  incrementPerTick = clippingIncrementPerTick = -mask->clip.width / static_cast<float>(fuseLength);
}

void ZazUravedFuseEffect::Setup() {
  DidedezoReruvFuseEffect::Setup();
  container->SetActive(true);
}

void ZazUravedFuseEffect::TriggerFreespinsAnimation() {
  container->SetActive(false);
  Explode("ZazUravedExplosion", 0);
}

Vec2 ZazUravedFuseEffect::ThumbTarget() const {
  return {DidedezoReruvFuseEffect::ThumbTarget().x, initialThumbTransform.y};
}

// --- the creatures

void TrailingFuseEffect::Setup() {
  DidedezoReruvFuseEffect::Setup();
  Owner()->SetPosition(Vec2{7, 75});
}

Vec2 TrailingFuseEffect::ThumbTarget() const {
  return {DidedezoReruvFuseEffect::ThumbTarget().x, 10};
}

void TrailingFuseEffect::PlaceThumb(Vec2 at) {
  thumb->SetPosition(at);
  fillBar->SetScale(Vec3{at.x - initialThumbTransform.x, fillBarHeight, 1});
}

void BrisalineFuseEffect::InitialSetup() {
  TrailingFuseEffect::InitialSetup();
  CallEvery("blinkAnimPlay", 10, 10);
}

void BrisalineFuseEffect::blinkAnimPlay() { blink->PlayOnce(); }

void BrisalineFuseEffect::SetMoving(bool moving) { LoopWhile(moving, *flyingAnimation); }

void ZeruziVaradiFuseEffect::SetMoving(bool moving) { LoopWhile(moving, *paddleAnimation); }

void VuvuvOzivFuseEffect::SetMoving(bool moving) {
  isMoving_ = moving;
  if (auto* bob = thumb->Get<TweenScale>()) bob->SetEnabled(moving);
  if (moving && !nibbling_.IsRunning()) nibbling_ = Start(MouseNom());
}

void VuvuvOzivFuseEffect::BlinkWhileWaiting() {
  if (!isMoving_) Start(MouseBlink(0.15f));
}

Routine VuvuvOzivFuseEffect::MouseBlink(float seconds) {
  blink->SetActive(true);
  co_await Seconds(seconds);
  blink->SetActive(false);
}

Routine VuvuvOzivFuseEffect::MouseNom() {
  Start(MouseBlink(0.3f));
  while (isMoving_) {
    for (bool closed : {true, false}) {
      mouthClose->SetActive(closed);
      co_await Seconds(0.15f);
    }
  }
}
