/*
 * Schedules a sound each time its object is enabled, and leaves it to the derived class to play
 * it. OnEnabled calls Activated by its registered name once the delay is over, and
 * PlaySoundOnActivate answers with a clip in the "UI" group.
 */
#include "game/reels/behaviours/SoundOnActivate.h"

#include <utility>

#include "game/reels/sound/SlotsSoundManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SoundOnActivate, Component)
void SoundOnActivate::Describe(ClassTable<SoundOnActivate>& t) {
  t.Field("delay", &SoundOnActivate::delay).Call("Activated", &SoundOnActivate::Activated);
  t.Field("dontPlayOnFirstEnable", &SoundOnActivate::dontPlayOnFirstEnable);
}

void SoundOnActivate::OnEnabled() {
  // The flag is used up even when dontPlayOnFirstEnable is off.
  if (!std::exchange(firstEnable, false) || !dontPlayOnFirstEnable) CallLater("Activated", delay);
}

class PlaySoundOnActivate : public SoundOnActivate {
 public:
  static void Describe(ClassTable<PlaySoundOnActivate>& t) {
    t.Field("sound", &PlaySoundOnActivate::sound);
  }
  SoundClips sound;  // one of them

  void Activated() override { SlotsSoundManager::PlaySound(sound, "UI"); }
};
REGISTER_COMPONENT(PlaySoundOnActivate, SoundOnActivate)
