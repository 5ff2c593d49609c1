#include "game/reels/flights/Arrivals.h"

#include <algorithm>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(DestinationReachedEffect, Component)
REGISTER_COMPONENT(PlayCoinHighlight, Component)

void DestinationReachedEffect::Describe(ClassTable<DestinationReachedEffect>& t) {
  using Effect = DestinationReachedEffect;
  t.Field("sprite", &Effect::sprite).Field("particles", &Effect::particles);
  t.Field("postNotification", &Effect::postNotification, "notice");
  t.Field("destroySelf", &Effect::destroySelf).Field("destroyDelay", &Effect::destroyDelay);
  t.Field("immediatelyDisableOnReached", &Effect::immediatelyDisableOnReached);
  t.Field("delayDisable", &Effect::delayDisable);
  t.Call("DestinationReached", &Effect::DestinationReached);
  t.Call("DisableReached", &Effect::DisableReached);
}

void DestinationReachedEffect::DestinationReached() {
  if (sprite) sprite->SetAlpha(0);
  if (particles) particles->Play();
  if (!postNotification.empty()) NotificationCenter::PostNotification({this, postNotification, {}});
  if (destroySelf) Owner()->Destroy(std::max(destroyDelay, 0.f));
  bool isHurried = ReelsManager::Instance() && ReelsManager::Instance()->spinCancelled;
  delayDisable <= 0 || isHurried ? DisableReached() : CallLater("DisableReached", delayDisable);
}

void DestinationReachedEffect::DisableReached() {
  if (immediatelyDisableOnReached) immediatelyDisableOnReached->SetActive(false);
}

void PlayCoinHighlight::Describe(ClassTable<PlayCoinHighlight>& t) {
  t.Call("Play", &PlayCoinHighlight::Play);
}

void PlayCoinHighlight::OnCreated() {
  Object* place = Scenes::FindTag("CoinDestinationParticle");
  if (!place) return Log::Warning("CoinDestinationParticle object not found, no object with tag?");
  coinHighlight = place->Get<Particles>();
  if (!coinHighlight) Log::Warning("CoinDestinationParticle <ParticleSystem> not found");
}

void PlayCoinHighlight::Play() {
  coinHighlight ? coinHighlight->Play() : Log::Info("ain't no particle");
}
