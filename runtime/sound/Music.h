#pragma once
// The music: one piece at a time, alone or from a playlist, with cross-fades between them. A piece
// plays on until the next can be heard, as that may have to be made first; one that doesn't loop is
// a fanfare, and plays to its end.
// Playlists have names, so that a screen or a machine can bring its own.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct MusicOptions {
  bool loop = true;
  float volume = 1;
  bool atOnce = false;               // cuts off whatever plays
  std::function<void()> onEnd = {};  // of a piece that doesn't loop
};

namespace Music {
void Play(std::string_view name, MusicOptions options = {});

void SetPlaylist(std::string_view playlist, std::vector<std::string> names);
bool HasPlaylist(std::string_view playlist);
// Around and around; false for an unknown or empty one. `keepTime` begins where the piece before
// had got to, for two forms of the same piece.
bool PlayPlaylist(std::string_view playlist, int first = 0, bool keepTime = false);

void Stop();
void Pause(bool paused);  // also what is started meanwhile
bool IsPlaying();
std::string_view Current();          // the piece; empty when none plays
std::string_view CurrentPlaylist();  // empty when none plays
void SetCrossFade(float seconds);    // 0 at the start

void Step();   // Sound::Step calls it
void Reset();  // Sound::Close too
}  // namespace Music
