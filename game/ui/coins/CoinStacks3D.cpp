#include "game/ui/coins/CoinStacks3D.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/Random.h"
#include "game/ui/hud/HudSlots.h"
#include "game/ui/layout/OutOfSight.h"
#include "runtime/input/Keys.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Camera.h"

namespace {

constexpr float kShadowFade = 0.33f;

float Stray(float most) { return Random::Looks().Range(-most, most); }

// Where `object` sees the screen's place for coins.
std::optional<Vec3> PurseAsSeenBy(const Object* object) {
  const Object* purse = HudSlots::GetPosition("CoinDestination");
  if (!purse) return std::nullopt;
  return Camera::Convert(purse->WorldPosition(), Camera::For(purse), Camera::For(object));
}

}  // namespace

// --- a coin

REGISTER_COMPONENT(Coin3D, Component)
void Coin3D::Describe(ClassTable<Coin3D>& t) {
  t.Field("flyEaseType", &Coin3D::flyEaseType).Field("pathRandomness", &Coin3D::pathRandomness);
}

void Coin3D::SetupOriginalPositon(Vec3 start, Vec3 rest) {
  originalPosition = start;
  destinationPosition = rest;
  originalRotation_ = Owner()->Turn();
  originalScale_ = Owner()->Scale();
}

void Coin3D::Halt() {
  StopAll();
  Tween::Kill(Owner());
}

void Coin3D::OnDisabled() {
  Halt();
  SetShadow(0);
  Owner()->SetScale(originalScale_);
}

void Coin3D::Reset() {
  SetActive(false);
  SetShadow(0);
  Owner()->SetPosition(originalPosition);
  Owner()->SetTurn(originalRotation_);
}

void Coin3D::SetShadow(float alpha) {
  if (!shadowSprite) return;
  Tween::Kill(shadowSprite);
  shadowSprite->SetAlpha(0.7f * std::clamp(alpha, 0.f, 1.f));
}

void Coin3D::FadeOutShadow(float fadeTime) {
  if (shadowSprite) Tween::Alpha(shadowSprite, 0, fadeTime).Ease(Ease::Linear);
}

void Coin3D::TweenPosition(Curve curve, Vec3 from, Vec3 to) {
  Halt();
  Owner()->SetPosition(from);
  SetShadow(0);
  Start(Tweening(curve, from, to));
}

Routine Coin3D::Tweening(Curve curve, Vec3 from, Vec3 to) {
  co_await Seconds(tweenDelay);
  for (float progress = 0; progress < 1; co_await NextFrame()) {
    progress += Time::Delta() / tweenDuration;
    const float fallen = curve.At(std::min(progress, 1.f));
    Owner()->SetPosition(Lerp(from, to, std::clamp(fallen, 0.f, 1.f)));
    if (progress > 0.66f) SetShadow((fallen - 0.66f) * 3);
  }
  Owner()->SetPosition(to);
  onCoinLanded.Fire();
}

void Coin3D::FlyTo(Vec3 world, float flyTime) {
  Halt();
  FadeOutShadow(kShadowFade);
  const float p = pathRandomness;
  const Vec3 from = Owner()->Position(), to = Owner()->Parent()->ToLocal(world);
  const Vec3 way[] = {Lerp(from, to, 0.25f) + Vec3{Stray(p), Random::Looks().Range(0, p) + 0.2f, 0},
                      Lerp(from, to, 0.5f) + Vec3{Stray(p), Stray(p), 0}, to};
  Tween::Path(Owner(), way, flyTime).Ease(flyEaseType).OnComplete(this, [this] {
    SetActive(false);
  });
}

void Coin3D::ScaleOut() {
  Halt();
  FadeOutShadow(kShadowFade);
  Tween::Scale(Owner(), 0.1f, 0.4f).Ease(Ease::BackIn).OnComplete(this, [this] {
    SetActive(false);
  });
}

// --- the glow

REGISTER_COMPONENT(Coin3DGlowEffect, Component)
void Coin3DGlowEffect::Describe(ClassTable<Coin3DGlowEffect>& t) {
  using G = Coin3DGlowEffect;
  t.Field("baseScaleRoot", &G::baseScaleRoot).Field("shineRenderer", &G::shineRenderer);
  t.Field("shineStartOffset", &G::shineStartOffset).Field("shineEndOffset", &G::shineEndOffset);
  t.Field("shineTime", &G::shineTime).Field("shineDelay", &G::shineDelay);
}

void Coin3DGlowEffect::SetNumberOfCoins(int coins) {
  const Vec3 scale = baseScaleRoot->Scale();
  baseScaleRoot->SetScale(Vec3(scale.x, coins, scale.z));
}

void Coin3DGlowEffect::Shine(bool playNow) {
  SetActive(true);
  if (!playNow) return;
  Tween::Kill(this);
  shineRenderer->SetAlpha(0);
  Tween::Value(
      this, 0, 1, shineTime,
      [this](float climbed) {
        shineRenderer->Owner()->SetPosition(Lerp(shineStartOffset, shineEndOffset, climbed));
        shineRenderer->SetAlpha(std::max(0.f, std::sin(climbed * std::numbers::pi_v<float>)));
      })
      .Ease(Ease::Linear)
      .Delay(shineDelay);
}

void Coin3DGlowEffect::Hide() {
  Tween::Kill(this);
  SetActive(false);
}

// --- particles

REGISTER_COMPONENT(FlyingParticles, Component)
void FlyingParticles::Describe(ClassTable<FlyingParticles>& t) {
  t.Field("useBaseCoinDestination", &FlyingParticles::useBaseCoinDestination);
  t.Field("destination", &FlyingParticles::destination)
      .Field("flyDuration", &FlyingParticles::flyDuration);
  t.Call("FlyToDestination", &FlyingParticles::FlyToDestination);
}

void FlyingParticles::AddParticle(Vec3 world) { Get<Particles>()->EmitAt(world); }

void FlyingParticles::OnFrame() {
  if (!Keys::IsHeld("Left Shift") && !Keys::IsHeld("Right Shift")) return;
  if (Keys::WasPressed("P"))
    AddParticle(Owner()->WorldPosition() + Vec3{Stray(200), Stray(200), 0});
  if (Keys::WasPressed("[")) FlyToDestination();
}

Routine FlyingParticles::FlyingToDestination() {
  if (auto purse = PurseAsSeenBy(Owner()); purse && useBaseCoinDestination)
    destination->SetWorldPosition(*purse);
  Ref<Particles> particles = Get<Particles>();
  for (float t = 0; t < 1; t += Time::Delta() / flyDuration) {
    const Vec3 world = destination->WorldPosition();
    const Vec2 to = (particles->inWorld ? world : Owner()->ToLocal(world)).XY();
    for (Particle& particle : particles->Live()) {
      particle.position = Lerp(particle.position, to, t);
      if (t > 0.15f) particle.size *= 1 - t;
    }
    co_await NextFrame();
  }
  particles->Clear();
}

// --- the pile

REGISTER_COMPONENT(CoinStacks3D, Component)
void CoinStacks3D::Describe(ClassTable<CoinStacks3D>& t) {
  using S = CoinStacks3D;
  t.Field("coinTemplate", &S::coinTemplate, "template").Field("numberOfCoins", &S::numberOfCoins);
  t.Field("initialPosition", &S::initialPosition).Field("randomPosition", &S::randomPosition);
  t.Field("coinHeight", &S::coinHeight).Field("fallCurve", &S::fallCurve);
  t.Field("delay", &S::delay).Field("delayBetweenCoins", &S::delayBetweenCoins);
  t.Field("duration", &S::duration).Field("playNow", &S::playNow);
  t.Field("playShineOnComplete", &S::playShineOnComplete).Field("shadowSprite", &S::shadowSprite);
  t.Field("cashOutDestination", &S::cashOutDestination)
      .Field("coin3DGlowEffect", &S::coin3DGlowEffect);
  t.Field("sparkleRing", &S::sparkleRing).Field("cashOutParticleSystem", &S::cashOutParticleSystem);
  t.Call("Reset", &S::Reset).Call("Play", &S::Play).Call("CashOutFlying", &S::CashOutFlying);
  t.Call("CashOutNoAnimation", &S::CashOutNoAnimation);
}

void CoinStacks3D::Build() {
  for (int i = 0; i < numberOfCoins; ++i) {
    Object* made = Template::Make(coinTemplate, Owner());
    if (!made) return;
    Coin3D* coin = coins_.emplace_back(made->GetOrAdd<Coin3D>());
    made->Get<Widget>()->depth += i;
    coin->tweenDelay = delay + delayBetweenCoins * i;
    coin->tweenDuration = duration;
    const Vec3 rest{Stray(randomPosition.x), Stray(randomPosition.y) + coinHeight * i,
                    Stray(randomPosition.z)};
    coin->SetupOriginalPositon(initialPosition + rest, rest);
    coin->onCoinLanded.Add(this, [this, coin] { OnCoinLanded(coin); });
    if (i > 0 || !shadowSprite) continue;
    coin->shadowSprite = shadowSprite;
    Object* shadow = shadowSprite->Owner();
    shadow->SetWorldPosition({Owner()->ToWorld(rest).x, shadow->WorldPosition().y, 0});
  }
  if (coin3DGlowEffect) coin3DGlowEffect->SetNumberOfCoins(numberOfCoins);
}

void CoinStacks3D::Reset() {
  if (coins_.empty()) Build();
  StopAll();
  for (Coin3D* coin : coins_) coin->Reset();
  if (coin3DGlowEffect) coin3DGlowEffect->Hide();
}

void CoinStacks3D::OnFrame() {
  if (std::exchange(playNow, false)) Play();
}

void CoinStacks3D::Play() {
  if (!IsActive()) {  // what celebrates with it wakes before it
    playNow = true;
    return;
  }
  Reset();
  constexpr float kCoin = 0.3f;
  const Vec3 higher{0, std::max(0.f, AboveWindow(Owner(), kCoin) - initialPosition.y), 0};
  for (Coin3D* coin : coins_) {
    coin->SetActive(true);
    coin->TweenPosition(fallCurve, coin->originalPosition + higher, coin->destinationPosition);
  }
}

void CoinStacks3D::OnCoinLanded(Coin3D* coin) {
  if (sparkleRing) sparkleRing->EmitAt(coin->Owner()->WorldPosition());
  if (coin == coins_.back() && coin3DGlowEffect) coin3DGlowEffect->Shine(playShineOnComplete);
}

void CoinStacks3D::CashOutFlying() { Start(CashOut(true)); }

void CoinStacks3D::CashOutAsParticles(FlyingParticles* particleSystem) {
  if (particleSystem) cashOutParticleSystem = particleSystem;
  Start(CashOut(false));
}

void CoinStacks3D::CashOutNoAnimation() { Reset(); }

// From the top, ever faster.
Routine CoinStacks3D::CashOut(bool flying) {
  if (coin3DGlowEffect) coin3DGlowEffect->Hide();
  const Vec3 purse = cashOutDestination ? cashOutDestination->WorldPosition()
                                        : PurseAsSeenBy(Owner()).value_or(Vec3());
  float gap = 0.1f;
  for (auto coin = coins_.rbegin(); coin != coins_.rend(); ++coin) {
    if (!(*coin)->IsActive()) continue;
    if (flying) {
      (*coin)->FlyTo(purse, 0.75f);
    } else {
      (*coin)->ScaleOut();
      if (cashOutParticleSystem)
        cashOutParticleSystem->AddParticle((*coin)->Owner()->WorldPosition());
    }
    gap *= 0.75f;
    co_await Seconds(gap + Random::Looks().Range(0, gap));
  }
}
