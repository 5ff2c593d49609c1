#include "game/reels/celebrations/FiveOfAKind.h"

#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(FiveOfAKind, Component)

void FiveOfAKind::Describe(ClassTable<FiveOfAKind>& t) {
  t.Field("blast", &FiveOfAKind::blast).Field("sparks", &FiveOfAKind::sparks);
  t.Field("delay", &FiveOfAKind::delay);
}

void FiveOfAKind::Blast() {
  blast->Emit(1);
  if (sparks) sparks->Play();
  SlotsSoundManager::PlaySound(SoundClip("wins/five-of-a-kind"), "UI");
}

Routine FiveOfAKind::Show() {
  // Once the line itself has been seen, or the next spin takes it away.
  const Ref<ReelsManager> reels = ReelsManager::Instance();
  for (float time = 0; time < delay; time += Time::Delta()) {
    if (reels && reels->GetReelsSpinning() > 0) break;
    co_await NextFrame();
  }
  Blast();
  co_await Until([this] { return blast->Count() == 0; });
  SetActive(false);
}

void FiveOfAKind::OnDisabled() {
  if (blast) blast->Clear();
}
