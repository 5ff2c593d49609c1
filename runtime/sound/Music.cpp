#include "runtime/sound/Music.h"

#include <algorithm>
#include <map>

#include "runtime/sound/Sound.h"

namespace {

// A piece that gives way to the next takes this breath, even without a cross-fade.
constexpr float kBreath = 0.8f;

struct Player {
  std::map<std::string, std::vector<std::string>, std::less<>> playlists;
  std::string playlist;            // the one that plays
  std::vector<std::string> names;  // its pieces
  std::size_t track = 0;
  std::string current;
  SoundHandle sound;
  bool leaving = false;  // fades before the next piece begins
  float crossFade = 0;
};

Player& Get() {
  static Player player;
  return player;
}

void Start(const std::string& name, MusicOptions options) {
  Player& player = Get();
  float fade = options.atOnce ? 0 : player.crossFade;
  player.sound.FadeOut(fade);
  player.leaving = false;
  player.current = name;
  player.sound = Sound::Play(name, {.volume = fade > 0 ? 0 : options.volume,
                                    .loop = options.loop,
                                    .onEnd = std::move(options.onEnd),
                                    .music = true});
  if (fade > 0) player.sound.Fade(options.volume, fade);
}

void StartTrack(std::size_t track) {
  Player& player = Get();
  player.track = track % player.names.size();
  bool alone = player.names.size() == 1;
  Start(player.names[player.track], {.loop = alone});
  if (!alone) Sound::Prepare({player.names[(player.track + 1) % player.names.size()]});
}

void LeavePlaylist() {
  Get().playlist.clear();
  Get().names.clear();
}

}  // namespace

void Music::Play(std::string_view name, MusicOptions options) {
  LeavePlaylist();
  Start(std::string(name), std::move(options));
}

void Music::SetPlaylist(std::string_view playlist, std::vector<std::string> names) {
  Get().playlists.insert_or_assign(std::string(playlist), std::move(names));
}

bool Music::HasPlaylist(std::string_view playlist) { return Get().playlists.contains(playlist); }

bool Music::PlayPlaylist(std::string_view playlist, int first, bool keepTime) {
  Player& player = Get();
  auto found = player.playlists.find(playlist);
  if (found == player.playlists.end() || found->second.empty()) return false;
  float position = player.sound.Position();
  player.playlist = found->first;
  player.names = found->second;
  StartTrack(static_cast<std::size_t>(std::max(first, 0)));
  if (keepTime) player.sound.SetPosition(position);
  return true;
}

void Music::Stop() {
  LeavePlaylist();
  Get().sound.FadeOut(Get().crossFade);
  Get().current.clear();
}

void Music::Pause(bool paused) { Get().sound.Pause(paused); }
bool Music::IsPlaying() { return !Current().empty(); }

std::string_view Music::Current() {
  const Player& player = Get();
  return player.sound.IsPlaying() ? std::string_view(player.current) : std::string_view();
}

std::string_view Music::CurrentPlaylist() { return Get().playlist; }
void Music::SetCrossFade(float seconds) { Get().crossFade = std::max(seconds, 0.f); }

void Music::Step() {
  Player& player = Get();
  if (player.names.size() < 2) return;
  float left = player.sound.Length() - player.sound.Position();
  if (!player.sound.IsPlaying() || (player.crossFade > 0 && left <= player.crossFade)) {
    // A missing piece takes no time, and a list of them must not spin within one frame.
    StartTrack(player.track + 1);
  } else if (left <= kBreath && !player.leaving) {
    player.leaving = true;
    player.sound.Fade(0, left);
  }
}

void Music::Reset() { Get() = {}; }
