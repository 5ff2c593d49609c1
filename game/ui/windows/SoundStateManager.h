#pragma once
// Whether the player wants to hear sounds, and whether music. Kept across starts; the persistent
// root puts it in force at once.
namespace SoundStateManager {
bool isSoundEnabled();
bool isMusicEnabled();
void OnSoundOnOffPressed(bool on);  // also tells the others: kSoundOnOffToggled, {"state", on}
void OnMusicOnOffPressed(bool on);  // kMusicOnOffToggled
void Apply();
}  // namespace SoundStateManager
