#pragma once
// Whether the player wants to hear sounds and music. Kept across starts; the persistent root puts
// it in force at once.
namespace AudioSettings {
bool IsSoundOn();
bool IsMusicOn();
void SetSoundOn(bool on);  // also tells the others: "OnSoundOnOffToggled", {"state", on}
void SetMusicOn(bool on);  // "OnMusicOnOffToggled"
void Apply();
}  // namespace AudioSettings
