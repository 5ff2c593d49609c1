#include "game/reels/effects/ReelFXTypes.h"

#include <algorithm>
#include <cmath>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/lights/LineEffects.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/TextureView.h"

REGISTER_COMPONENT(ReelFXTypeColorOscilate, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeFlashAllReels, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeReelBorderRacerWild, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeReelQuickFlash, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeScrollingRainbow, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeSparklingReelBorder, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeStreakParticleBurst, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeTestEffect, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeFlamingReelBorder, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeNudge, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeReelBorderRacer, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeReelLock, ReelFXType)
REGISTER_COMPONENT(ReelFXSubEffect, Component)

// --- flames

void ReelFXTypeFlamingReelBorder::Describe(ClassTable<ReelFXTypeFlamingReelBorder>& t) {
  t.Field("fireEffects", &ReelFXTypeFlamingReelBorder::fireEffects);
  t.Field("magicEffect", &ReelFXTypeFlamingReelBorder::magicEffect);
}

void ReelFXTypeFlamingReelBorder::Play() {
  ReelFXType::Play();
  ShowFireEffect(MachineLook::Current().levelName != "VezozaroVeduriv");
}

void ReelFXTypeFlamingReelBorder::ShowFireEffect(bool isFire) {
  for (Object* fire : fireEffects) fire->SetActive(isFire);
  for (Object* magic : magicEffect) magic->SetActive(!isFire);
}

// --- the nudge

void ReelFXTypeNudge::Describe(ClassTable<ReelFXTypeNudge>& t) {
  t.Field("scrollUVs", &ReelFXTypeNudge::scrollUVs);
}

void ReelFXTypeNudge::Play() {
  ReelFXType::Play();
  bool isDown = PlayedMachine().reelNudgeSteps[reelNumber] < 0;
  scrollUVs->scroll.y = std::copysign(scrollUVs->scroll.y, isDown ? -1.f : 1.f);
  scrollUVs->SetSprite(isDown ? "nudge-down" : "nudge-up");
}

// --- the racer

void ReelFXTypeReelBorderRacer::PlayWithTimeScale(float effectTimeScale) {
  Get<LineRacer>()->SetupTimeScale(effectTimeScale);
  Play();
}

// --- the lock

void ReelFXTypeReelLock::Describe(ClassTable<ReelFXTypeReelLock>& t) {
  t.Field("machineTypeExceptions", &ReelFXTypeReelLock::machineTypeExceptions);
  t.Call(kSpinEnded, &ReelFXTypeReelLock::OnSpinEnded);
}

void ReelFXTypeReelLock::OnCreated() {
  ReelFXType::OnCreated();
  NotificationCenter::AddObserver(this, kSpinEnded);
}

void ReelFXTypeReelLock::Play() {
  const MachineFront& machine = PlayedMachine();
  if (machine.nudging || std::ranges::count(machineTypeExceptions, machine.type) > 0) return;
  ReelFXType::Play();
}

void ReelFXTypeReelLock::OnSpinEnded() {
  if (!PlayedMachine().reelsLocked[reelNumber]) Stop();
}

// --- a finale

void ReelFXSubEffect::Describe(ClassTable<ReelFXSubEffect>& t) {
  t.Field("finaleParticles", &ReelFXSubEffect::finaleParticles);
  t.Call("OnFinale", &ReelFXSubEffect::OnFinale);
}

void ReelFXSubEffect::OnFinale() {
  if (finaleParticles) finaleParticles->Play();
}
