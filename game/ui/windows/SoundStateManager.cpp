#include "game/ui/windows/SoundStateManager.h"

#include "game/app/bus/NotificationCenter.h"
#include "runtime/Preferences.h"
#include "runtime/sound/Sound.h"

static constexpr const char* kSound = "AudioPlaybackEnabled";
static constexpr const char* kMusic = "MusicEnabled";
static constexpr Notice<bool> kSoundOnOffToggled{"OnSoundOnOffToggled", "state"};
static constexpr Notice<bool> kMusicOnOffToggled{"OnMusicOnOffToggled", "state"};

static void Set(const char* preference, Notice<bool> notice, bool on) {
  Preferences::Set(preference, on ? 1 : 0);
  Preferences::Save();
  SoundStateManager::Apply();
  NotificationCenter::PostNotification(nullptr, notice, on);
}

bool SoundStateManager::isSoundEnabled() { return Preferences::GetInt(kSound, 1) != 0; }
bool SoundStateManager::isMusicEnabled() { return Preferences::GetInt(kMusic, 1) == 1; }
void SoundStateManager::OnSoundOnOffPressed(bool on) { Set(kSound, kSoundOnOffToggled, on); }
void SoundStateManager::OnMusicOnOffPressed(bool on) { Set(kMusic, kMusicOnOffToggled, on); }

void SoundStateManager::Apply() {
  Sound::SetVolume(SoundVolume::Effects, isSoundEnabled() ? 1 : 0);
  Sound::SetVolume(SoundVolume::Music, isMusicEnabled() ? 1 : 0);
}
