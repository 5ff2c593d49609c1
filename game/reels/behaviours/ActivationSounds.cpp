// Sounds that come with an object.
#include <utility>

#include "game/reels/sound/SlotsSoundManager.h"
#include "runtime/scene/Describe.h"

// One that is hidden before its delay is over stays silent.
class SoundOnActivate : public Component {
 public:
  static void Describe(ClassTable<SoundOnActivate>& t) {
    // OnEnabled passes this same name to CallLater, so the two must be changed together.
    t.Field("delay", &SoundOnActivate::delay).Call("Activated", &SoundOnActivate::Activated);
    t.Field("dontPlayOnFirstEnable", &SoundOnActivate::dontPlayOnFirstEnable);
  }
  float delay = 0;
  bool dontPlayOnFirstEnable = false;

  virtual void Activated() = 0;
  void OnEnabled() override {
    // The exchange clears firstEnable whatever dontPlayOnFirstEnable says, so only the very first
    // enabling can be passed over. With dontPlayOnFirstEnable set, the first showing schedules
    // nothing and the second calls Activated after the delay.
    if (!std::exchange(firstEnable, false) || !dontPlayOnFirstEnable) CallLater("Activated", delay);
  }
  // This drops the call that OnEnabled has scheduled, which would otherwise still sound for an
  // object no longer seen.
  void OnDisabled() override { CancelCalls(); }

 private:
  bool firstEnable = true;
};
REGISTER_COMPONENT(SoundOnActivate, Component)

class PlaySoundOnActivate : public SoundOnActivate {
 public:
  static void Describe(ClassTable<PlaySoundOnActivate>& t) {
    t.Field("sound", &PlaySoundOnActivate::sound);
  }
  SoundClips sound;  // one of them

  void Activated() override { SlotsSoundManager::PlaySound(sound, "UI"); }
};
REGISTER_COMPONENT(PlaySoundOnActivate, SoundOnActivate)

class PlayMachineSpecificSoundOnActivate : public SoundOnActivate {
 public:
  static void Describe(ClassTable<PlayMachineSpecificSoundOnActivate>& t) {
    t.Field("customSound", &PlayMachineSpecificSoundOnActivate::customSound);
  }
  std::string customSound;

  void Activated() override {
    // customSound is a name that is looked up at each activation, so the same object can sound
    // different on another machine.
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(customSound));
  }
};
REGISTER_COMPONENT(PlayMachineSpecificSoundOnActivate, SoundOnActivate)
