#pragma once
// The large piles of a big win: coins rain down one by one, sparkle as they land, and glow when
// the last is in. Lengths are in the pile's own units; coins/Pile scales it to the screen.
//
//   pile->Reset();  pile->Play();  ...  pile->CashOutFlying();
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/motion/Curve.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class Particles;
class Widget;

class Coin3D : public Component {
 public:
  static void Describe(ClassTable<Coin3D>& t);

  Vec3 originalPosition, destinationPosition;  // where it starts, and rests
  float tweenDuration = 1, tweenDelay = 0;
  Ref<Widget> shadowSprite;  // of the lowest one
  Event onCoinLanded;
  Ease flyEaseType = Ease::QuadIn;
  float pathRandomness = 0.25f;

  void SetupOriginalPositon(Vec3 start, Vec3 rest);
  void Reset();  // to its start, unseen
  void TweenPosition(Curve curve, Vec3 from, Vec3 to);
  void FlyTo(Vec3 world, float flyTime);
  void ScaleOut();
  void FadeOutShadow(float fadeTime);
  void OnDisabled() override;

 private:
  Routine Tweening(Curve curve, Vec3 from, Vec3 to);
  void Halt();
  void SetShadow(float alpha);
  Vec3 originalRotation_, originalScale_;
};

// The light in a pile, and the shine that climbs it.
class Coin3DGlowEffect : public Component {
 public:
  static void Describe(ClassTable<Coin3DGlowEffect>& t);

  Ref<Object> baseScaleRoot;  // as many units high as there are coins
  Ref<Widget> shineRenderer;  // below that, so 1 is the top of the pile
  Vec2 shineStartOffset, shineEndOffset{0, 1};
  float shineTime = 1.4f, shineDelay = 0;

  void SetNumberOfCoins(int coins);
  void Shine(bool playNow);
  void Hide();
};

// Takes a particle for each coin that goes, and then draws them all to the balance.
class FlyingParticles : public Component {
 public:
  static void Describe(ClassTable<FlyingParticles>& t);

  bool useBaseCoinDestination = true;
  Ref<Object> destination;
  float flyDuration = 2;

  void AddParticle(Vec3 world);
  void FlyToDestination() { Start(FlyingToDestination()); }
  void OnFrame() override;  // for whoever tunes it: Shift P adds one, Shift [ sends them

 private:
  Routine FlyingToDestination();
};

class CoinStacks3D : public Component {
 public:
  static void Describe(ClassTable<CoinStacks3D>& t);

  std::string coinTemplate;
  int numberOfCoins = 16;
  Vec3 initialPosition{0, -4, 0}, randomPosition{2, 0, 2};
  float coinHeight = 0.064f;
  float delay = 0, delayBetweenCoins = 0.2f, duration = 3;
  // At 1 a coin is at rest, so a template sets a curve that ends there.
  Curve fallCurve{std::vector<Curve::Key>{{0, 1}, {1, 0}}};
  bool playNow = false, playShineOnComplete = false;
  // Each may be missing.
  Ref<Object> cashOutDestination;  // else the screen's place for coins
  Ref<Widget> shadowSprite;
  Ref<Coin3DGlowEffect> coin3DGlowEffect;
  Ref<Particles> sparkleRing;
  Ref<FlyingParticles> cashOutParticleSystem;

  void Reset();
  void Play();
  void CashOutFlying();
  void CashOutAsParticles(FlyingParticles* particleSystem = nullptr);
  void CashOutNoAnimation();

  void OnCreated() override { Reset(); }
  void OnFrame() override;

 private:
  void Build();
  void OnCoinLanded(Coin3D* coin);
  Routine CashOut(bool flying);

  std::vector<Ref<Coin3D>> coins_;  // from the bottom
};
