#pragma once
// The machine's sound "bonusAnticipation", which lasts until the wait for a bonus symbol is over.
#include <string_view>

#include "game/reels/sound/SlotsSoundManager.h"

class BonusAnticipationSound {
 public:
  void Play() {
    bonusAudioSource_.FadeOut(0.1f);
    bonusAudioSource_ = SlotsSoundManager::PlaySFX(Clip("bonusAnticipation"));
  }
  void EndWith(std::string_view machineSound) {
    bonusAudioSource_.FadeOut(0.1f);
    SlotsSoundManager::PlaySFX(Clip(machineSound));
  }

 private:
  static const SoundClip& Clip(std::string_view name) {
    return SlotsSoundManager::GetMachineSound(name);
  }

  SoundHandle bonusAudioSource_;
};
