/*
 * Keeps the two switches in the preferences and derives the volumes from them; a switch that was
 * never stored counts as on.
 */
#include "game/ui/windows/AudioSettings.h"

#include "game/app/bus/NotificationCenter.h"
#include "runtime/Preferences.h"
#include "runtime/sound/Sound.h"

static constexpr const char* kSound = "AudioPlaybackEnabled";
static constexpr const char* kMusic = "MusicEnabled";

static void Set(const char* preference, const char* notice, bool on) {
  // Apply reads the preferences back, so the value must be stored first; the notice goes last,
  // when the new volume is already set.
  Preferences::Set(preference, on ? 1 : 0);
  Preferences::Save();
  AudioSettings::Apply();
  NotificationCenter::PostNotification(nullptr, notice, {{"state", on}});
}

bool AudioSettings::IsSoundOn() { return Preferences::GetInt(kSound, 1) != 0; }
bool AudioSettings::IsMusicOn() { return Preferences::GetInt(kMusic, 1) == 1; }
void AudioSettings::SetSoundOn(bool on) { Set(kSound, "OnSoundOnOffToggled", on); }
void AudioSettings::SetMusicOn(bool on) { Set(kMusic, "OnMusicOnOffToggled", on); }

void AudioSettings::Apply() {
  Sound::SetVolume(SoundVolume::Effects, IsSoundOn() ? 1 : 0);
  Sound::SetVolume(SoundVolume::Music, IsMusicOn() ? 1 : 0);
}
