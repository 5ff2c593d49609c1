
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
