#pragma once
// Plays sounds by name: "ui/click" is the score assets/sounds/ui/click.score, "music/..." one below
// assets/music; with a "!" at its end it is the piece's encore. (How scores are written: Score.h.)
//
//   Sound::Play("ui/click");
//   SoundHandle spin = Sound::Play("reels/spin-loop", {.volume = 0.6f, .loop = true});
//   spin.FadeOut(0.2f);
//
// Without a sound card, and before Open, everything but the air moves just the same: sounds take
// their time and their end is told. A missing sound is logged once and takes no time; one that is
// left out, as too many play or it wasn't ready in time, leaves a line in the log.
// For the main thread; nothing here waits.
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Speaker;

// One sound that plays. Does nothing once it has ended, like a handle that never held any.
class SoundHandle {
 public:
  SoundHandle() = default;
  bool IsPlaying() const;  // also while it waits or is paused
  bool IsHeard() const;    // false while it waits for its time, or is still being made
  explicit operator bool() const { return IsPlaying(); }

  void Stop();
  void FadeOut(float seconds);  // then stops
  void Fade(float volume, float seconds);
  void SetVolume(float volume);
  void Pause(bool paused);

  float Volume() const;
  float Position() const;  // seconds from the start of the sound
  float Length() const;    // seconds at pitch 1
  void SetPosition(float seconds);

 private:
  friend struct SoundDesk;
  explicit SoundHandle(std::uint32_t number) : number_(number) {}
  std::uint32_t number_ = 0;
};

// One pitch, or any between two.
struct PitchRange {
  float low = 1, high = 1;
  constexpr PitchRange(float pitch) : low(pitch), high(pitch) {}
  constexpr PitchRange(float low, float high) : low(low), high(high) {}
};

struct SoundOptions {
  float volume = 1;
  PitchRange pitch = 1;
  float pan = 0;    // -1 left to 1 right
  float delay = 0;  // seconds
  bool loop = false;
  std::string_view group = {};          // only so many of a group at once, and all fanfares
  std::function<void()> onEnd = {};     // when it has played out, not when it was stopped
  float duckVolume = 1, duckPitch = 1;  // the music's while this plays
  bool music = false;                   // follows the volume of the music
};

enum class SoundVolume { All, Effects, Music };

namespace Sound {
bool Open();  // false without a sound card
void Open(std::unique_ptr<Speaker> speaker);
void Close();              // stops everything and forgets all that was set
void Step(float seconds);  // once a frame: delays, fades, ends

// None when the group is full. The same sound twice in a frame is heard once.
SoundHandle Play(std::string_view name, SoundOptions options = {});
void StopEffects();
// In the background, ahead of their first use. Of music only what was named last is prepared.
void Prepare(const std::vector<std::string>& names);
void FinishPreparing();  // waits for it, as a loading screen or a test may
bool Exists(std::string_view name);
float Length(std::string_view name);  // seconds

inline constexpr int kVoicesOfGroup = 8;

void SetVolume(SoundVolume which, float volume);
float Volume(SoundVolume which);
void Pause(bool paused);  // all of it, as when the game is left for a while

void LogAll(bool on);  // what begins, ends and is stopped, each with a line
}  // namespace Sound
