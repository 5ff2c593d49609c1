#include "game/reels/celebrations/FiveOfAKind.h"

#include "game/reels/sound/SlotsSoundManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"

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
  co_await Seconds(delay);
  Blast();
  co_await Until([this] { return blast->Count() == 0; });
  SetActive(false);
}

void FiveOfAKind::OnDisabled() {
  if (blast) blast->Clear();
}
