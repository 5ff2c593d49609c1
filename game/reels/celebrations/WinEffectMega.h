#pragma once
// The celebration of smaller big wins: the headline slams in, coins spring up, the amount is
// counted, and all goes by itself. A tap hurries it. Two things work together: a window for the
// scene's queue, and the effect that it makes from a template on first use and that outlasts it by
// a second. All must have faded when that window goes, for the next one opens at once.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"
#include "runtime/sound/Sound.h"

class CoinStacks3D;
class CountUpLabel;
class FlyingParticles;
class Panel;
class Particles;
class StateMachine;
class Tweener;
class WinEffectMega;

class WinEffectMegaInstantiator : public Component {
 public:
  static void Describe(ClassTable<WinEffectMegaInstantiator>& t);

  std::string effectTemplate;
  WinEffectMega* winEffectInstance();  // made on first use; none, and an error, when it can't be

  void Skip();
  void DisableSelf() { SetActive(false); }
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 protected:
  virtual void PlaySoundOnEnable() {}
  void PlayFanfare(const std::vector<std::string>& clips);  // one of them; the music steps back

 private:
  Ref<WinEffectMega> winEffectInstance_;
  SoundHandle fanfare_;
};

// Level 1, and level 2.
class BigWinEffect4 : public WinEffectMegaInstantiator {
  void PlaySoundOnEnable() override;
};
class BigWinEffect2 : public WinEffectMegaInstantiator {
 public:
  static void Describe(ClassTable<BigWinEffect2>& t);

 private:
  void PlaySoundOnEnable() override;
  void PlaySound1Delayed();
  void PlaySound2Delayed();
};

// How the piles leave: at once, coin by coin, or as sparks.
NAMED_ENUM(CashOutStyle, None, Flying, Particles)

class WinEffectMega : public Component {
 public:
  static void Describe(ClassTable<WinEffectMega>& t);

  float textDelay = 1.9f;     // until the headline plays
  float countUpDelay = 1.5f;  // then until the count, ...
  bool countUpLate = true;    // ... which else starts with the effect
  float cashOutDelay = 1;     // after the count
  bool setDoneOnCountUpComplete = true;
  float animatorDoneDelay = 0;
  float countUpFadeOutDelay = 0.7f;  // after the count, where the amount has a panel of its own
  Colour countUpCompleteOutlineColor{0, 0, 0, 1};
  float disableSelfTime = 5;  // of the whole effect
  CashOutStyle cashOutStyle = CashOutStyle::Particles;
  Ref<WinEffectMegaInstantiator> myInstantiator;

  void PlayEffect();
  void Hurry();  // what has won and the headline are seen, and the rest takes but a moment
  void DisableSelf();

  void OnCreated() override;
  void OnEnabled() override;
  void OnStart() override;
  void OnDisabled() override;

 private:
  Routine Play();
  void StartCountUp();
  void OutlineAmount(Colour colour);
  void OnCountUpComplete();
  void AnimationDone();
  void CashOut();
  void SendParticlesToDestination();

  // Its parts.
  Ref<StateMachine> textAnimator_;  // hears "Play" and "Done"
  Ref<CountUpLabel> countUpLabel_;
  Colour originalCountUpOutlineColor_;
  Ref<Panel> countUpPanel_;
  Ref<Object> countUpRoot_;
  Ref<Panel> panel_;
  std::vector<Ref<Particles>> coins_;  // off, but from the headline until they are cashed out
  std::vector<Ref<CoinStacks3D>> coinStacks_;
  Ref<FlyingParticles> cashOutParticleSystem_;
  std::vector<Ref<Tweener>> playTweeners_;

  bool firstEnable_ = true, counting_ = false, hurried_ = false;
  SoundHandle countSound_;
};
