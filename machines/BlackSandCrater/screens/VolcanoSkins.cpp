/*
 * Turns a count of stickers into a growing sign of the eruption to come, and a count of wilds into
 * bursts of particles. AddStickers raises the count and arms a flag; the first hit after it spends
 * the flag and has the skin redraw through PlayAnticipation, unless the volcano is already active.
 * Activate and Deactivate set the base's flag before the skin redraws, because the lava skin reads
 * that flag to choose what plays. The eruption skins supply only burst numbers, and the shared
 * Play does the rest.
 */
#include "machines/BlackSandCrater/screens/VolcanoSkins.h"

#include <algorithm>
#include <utility>

#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Object.h"

REGISTER_COMPONENT(VolcanoAnticipationEffect, Component)
REGISTER_COMPONENT(VolcanoEruptionEffect, Component)

void VolcanoAnticipationEffect::Describe(ClassTable<VolcanoAnticipationEffect>& t) {
  t.Field("minorSplash", &VolcanoAnticipationEffect::minorSplash);
}

void VolcanoAnticipationEffect::AddStickers(int count) {
  stickerCount += count;
  playOnce = true;
}

void VolcanoAnticipationEffect::OnNormalStickerHit() {
  if (minorSplash) minorSplash->Play();
  // The exchange comes first, so the flag is spent even while the volcano is active. Three
  // stickers that arrive one after another give three small splashes but one redraw.
  if (std::exchange(playOnce, false) && !volcanoActive) PlayAnticipation();
}

void VolcanoEruptionEffect::Describe(ClassTable<VolcanoEruptionEffect>& t) {
  t.Field("stickerParticle", &VolcanoEruptionEffect::stickerParticle);
  t.Field("splashParticle", &VolcanoEruptionEffect::splashParticle);
}

void VolcanoEruptionEffect::Play(int wilds) {
  constexpr float kCycleSeconds = 0.07f;
  // Up to 2 wilds take the small table, exactly 3 the middle one, 4 or 5 the high one, and 6 or
  // more the largest.
  const Bursts& table = wilds < 3    ? smallBursts
                        : wilds == 3 ? midBursts
                        : wilds < 6  ? highBursts
                                     : maxiBursts;
  for (Particles* particles : {stickerParticle.Get(), splashParticle.Get()}) {
    if (!particles) continue;
    // Starts a new list, so nothing is left of the last eruption. Cycle 0 also falls at time 0 and
    // joins the opening burst: {7, 7, 3} throws 14 at once, then 7 at 0.07 s and 7 at 0.14 s, 28
    // in all.
    particles->bursts = {{0, static_cast<float>(table.first)}};
    for (int cycle = 0; cycle < table.cycles; ++cycle) {
      particles->bursts.push_back(
          {static_cast<float>(cycle) * kCycleSeconds, static_cast<float>(table.again)});
    }
    particles->Play();
  }
}

// --- lava: a plume of smoke for every two stickers, then sparks

class VolcanoAnticipationEffectVaririrEvaviv : public VolcanoAnticipationEffect {
 public:
  static void Describe(ClassTable<VolcanoAnticipationEffectVaririrEvaviv>& t) {
    using Self = VolcanoAnticipationEffectVaririrEvaviv;
    t.Field("smoke", &Self::smoke).Field("smoke2", &Self::smoke2).Field("smoke3", &Self::smoke3);
    t.Field("normalSplash", &Self::normalSplash).Field("activeSplash", &Self::activeSplash);
    t.Field("sideLavaStatic", &Self::sideLavaStatic).Field("sideLavaActive", &Self::sideLavaActive);
    t.Field("volcanoLight", &Self::volcanoLight).Field("flowLava", &Self::flowLava);
  }
  Ref<Particles> smoke, smoke2, smoke3, normalSplash, activeSplash, flowLava;
  Ref<Object> sideLavaStatic, sideLavaActive, volcanoLight;

  void OnStart() override { Show(); }
  void Activate() override {
    VolcanoAnticipationEffect::Activate();
    Show();
  }
  void Deactivate() override {
    VolcanoAnticipationEffect::Deactivate();
    // Passes 0 and not stickerCount, which still holds the old number here: the handler clears it
    // only after this call.
    Show(0);
  }

 private:
  void PlayAnticipation() override { Show(stickerCount); }
  // Sets every part anew from the count and the active flag, so it can be called in any state.
  // Five stickers play two plumes and eight add the sparks, while an active volcano plays all
  // plumes whatever the count.
  void Show(int stickers = 0) {
    auto play = [](Particles* particles, bool on) { on ? particles->Play() : particles->Stop(); };
    const bool erupts = VolcanoActive();
    play(smoke, erupts || stickers >= 2);
    play(smoke2, erupts || stickers >= 4);
    play(smoke3, erupts || stickers >= 6);
    play(normalSplash, !erupts && stickers >= 8);
    play(activeSplash, erupts);
    play(flowLava, erupts);
    sideLavaStatic->SetActive(!erupts);
    sideLavaActive->SetActive(erupts);
    volcanoLight->SetActive(erupts);
  }
};
REGISTER_COMPONENT(VolcanoAnticipationEffectVaririrEvaviv, VolcanoAnticipationEffect)

class VolcanoEruptioneffectVaririrEvaviv : public VolcanoEruptionEffect {
 public:
  VolcanoEruptioneffectVaririrEvaviv() {
    // Only the two lower tables are set, since the base leaves them at zero. The high and the
    // largest keep the base's numbers.
    smallBursts = {7, 7, 3};
    midBursts = {5, 10, 3};
  }
};
REGISTER_COMPONENT(VolcanoEruptioneffectVaririrEvaviv, VolcanoEruptionEffect)

// --- popcorn: a heap that rises in the kettle

class VolcanoAnticipationEffectDevidurEReredo : public VolcanoAnticipationEffect {
 public:
  static void Describe(ClassTable<VolcanoAnticipationEffectDevidurEReredo>& t) {
    using Self = VolcanoAnticipationEffectDevidurEReredo;
    t.Field("popcornStack", &Self::popcornStack).Field("maxEffectLevel", &Self::maxEffectLevel);
    t.Field("stackYMin", &Self::stackYMin).Field("stackYMax", &Self::stackYMax);
    t.Field("activeLighting", &Self::activeLighting).Field("tweenScales", &Self::tweenScales);
  }
  Ref<Object> popcornStack, activeLighting;
  std::vector<Ref<TweenScale>> tweenScales;  // of the lights
  float stackYMin = 0, stackYMax = 0;
  int maxEffectLevel = 8;  // stickers that fill it

  void OnStart() override {
    popcornStack->SetPosition(Vec2{popcornStack->Position().x, stackYMin});
    activeLighting->SetActive(false);
  }
  void Activate() override {
    VolcanoAnticipationEffect::Activate();
    // A dimming still under way would otherwise switch the lights off beneath a volcano that has
    // just woken.
    Stop(dimming_);
    activeLighting->SetActive(true);
    for (TweenScale* light : tweenScales) light->PlayForward();
    MoveHeap(1, Ease::Linear);
  }
  void Deactivate() override {
    VolcanoAnticipationEffect::Deactivate();
    MoveHeap(0, Ease::Linear);
    // The handle is kept so that Activate can stop the routine during its 1.7 s.
    dimming_ = Start(TurnLightsOff());
  }

 private:
  static constexpr float kHeapSeconds = 1, tweenOffDuration = 1.7f;

  void PlayAnticipation() override {
    if (stickerCount == 0) return;
    const float share = static_cast<float>(stickerCount) / static_cast<float>(maxEffectLevel);
    // Six stickers of 8 raise the heap to 0.75 of its way; 12 would give 1.5 and are held at 1, so
    // the target never lies above stackYMax.
    MoveHeap(std::min(share, 1.0f), Ease::BackOut);
  }
  void MoveHeap(float share, Ease ease) {
    // Only one move may pull at the heap. The new one sets out from wherever the old one left it,
    // towards a height reckoned from the fixed ends.
    Tween::Kill(popcornStack);
    Tween::MoveY(popcornStack, stackYMin + share * (stackYMax - stackYMin), kHeapSeconds)
        .Ease(ease);
  }
  Routine TurnLightsOff() {
    for (TweenScale* light : tweenScales) light->PlayBackward();
    // The lights need this time to play backward; switched off at once, they would vanish without
    // fading.
    co_await Seconds(tweenOffDuration);
    activeLighting->SetActive(false);
  }

  RoutineHandle dimming_;
};
REGISTER_COMPONENT(VolcanoAnticipationEffectDevidurEReredo, VolcanoAnticipationEffect)

class VolcanoEruptioneffectDevidurEReredo : public VolcanoEruptionEffect {
 public:
  VolcanoEruptioneffectDevidurEReredo() {
    smallBursts = {15, 7, 3};
    midBursts = {5, 15, 3};
  }
};
REGISTER_COMPONENT(VolcanoEruptioneffectDevidurEReredo, VolcanoEruptionEffect)
