// Sounds that come and go with an object.
#include "game/reels/behaviours/SoundOnActivate.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "runtime/scene/Describe.h"

// For popups that aren't built on a frame, which has these sounds by itself.
class PopupSounds : public Component {
 public:
  void OnEnabled() override { Play(SlotsSoundManager::general().popupOpen); }
  void OnDisabled() override { Play(SlotsSoundManager::general().popupClose); }

 private:
  static void Play(const SoundClip& clip) {
    if (!Frame::IsQuitting()) SlotsSoundManager::PlaySound(clip, "UI");
  }
};
REGISTER_COMPONENT(PopupSounds, Component)

// A sound of the played machine's own set that comes with an object.
class PlayMachineSpecificSoundOnActivate : public SoundOnActivate {
 public:
  static void Describe(ClassTable<PlayMachineSpecificSoundOnActivate>& t) {
    t.Field("customSound", &PlayMachineSpecificSoundOnActivate::customSound);
  }
  std::string customSound;

  void Activated() override {
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(customSound));
  }
};
REGISTER_COMPONENT(PlayMachineSpecificSoundOnActivate, SoundOnActivate)
