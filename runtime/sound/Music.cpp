#include "runtime/sound/Music.h"

#include <algorithm>
#include <map>
#include <utility>

#include "runtime/sound/Sound.h"

namespace {

// A piece that gives way to the next takes this breath, even without a cross-fade.
constexpr float kBreath = 0.8f;

struct Piece {
  SoundHandle sound;
  bool isOnce = false;  // as a fanfare: the next piece lets it end
};

struct Player {
  std::map<std::string, std::vector<std::string>, std::less<>> playlists;
  std::string playlist;            // the one that plays
  std::vector<std::string> names;  // its pieces
  std::size_t track = 0;
  std::string current;
  int number = 0;  // of the piece that was begun last
  Piece now, former;
  bool leaving = false;  // fades before the next piece begins
  bool paused = false;
  float crossFade = 0;
};

Player& Get() {
  static Player player;
  return player;
}

// What plays gives its place to the next, but goes on until that can be heard.
void Withdraw(Player& player) {
  if (player.now.sound.IsHeard()) {
    player.former.sound.FadeOut(player.crossFade);
    player.former = player.now;
  } else {
    player.now.sound.Stop();
  }
  player.now = {};
}

void EndFormer(Player& player) { std::exchange(player.former, {}).sound.FadeOut(player.crossFade); }

void Start(const std::string& name, MusicOptions options, bool isOnce) {
  Player& player = Get();
  if (options.atOnce) {
    player.now.sound.Stop();
    player.former.sound.Stop();
  }
  Withdraw(player);
  player.leaving = false;
  player.current = name;
  auto end = [number = ++player.number, toDo = std::move(options.onEnd)] {
    if (toDo && number == Get().number) toDo();
  };
  const SoundHandle& last = player.former.sound;
  const float fade = options.atOnce ? 0 : player.crossFade;
  const float wait = player.former.isOnce && last ? last.Length() - last.Position() : 0;
  player.now = {Sound::Play(name, {.volume = fade > 0 ? 0 : options.volume,
                                   .delay = wait,
                                   .loop = options.loop,
                                   .onEnd = std::move(end),
                                   .music = true}),
                isOnce};
  if (fade > 0) player.now.sound.Fade(options.volume, fade);
  if (player.paused) player.now.sound.Pause(true);
  if (player.now.sound.IsHeard()) EndFormer(player);
}

void StartTrack(std::size_t track) {
  Player& player = Get();
  player.track = track % player.names.size();
  bool alone = player.names.size() == 1;
  Start(player.names[player.track], {.loop = alone}, false);
  if (!alone) Sound::Prepare({player.names[(player.track + 1) % player.names.size()]});
}

void LeavePlaylist() {
  Get().playlist.clear();
  Get().names.clear();
}

}  // namespace

void Music::Play(std::string_view name, MusicOptions options) {
  LeavePlaylist();
  const bool isOnce = !options.loop;
  Start(std::string(name), std::move(options), isOnce);
}

void Music::SetPlaylist(std::string_view playlist, std::vector<std::string> names) {
  Get().playlists.insert_or_assign(std::string(playlist), std::move(names));
}

bool Music::HasPlaylist(std::string_view playlist) { return Get().playlists.contains(playlist); }

bool Music::PlayPlaylist(std::string_view playlist, int first, bool keepTime) {
  Player& player = Get();
  auto found = player.playlists.find(playlist);
  if (found == player.playlists.end() || found->second.empty()) return false;
  float position = player.now.sound.Position();
  player.playlist = found->first;
  player.names = found->second;
  StartTrack(static_cast<std::size_t>(std::max(first, 0)));
  if (keepTime) player.now.sound.SetPosition(position);
  return true;
}

void Music::Stop() {
  Player& player = Get();
  LeavePlaylist();
  Withdraw(player);
  if (!player.former.isOnce) EndFormer(player);
  player.current.clear();
}

void Music::Pause(bool paused) {
  Player& player = Get();
  player.paused = paused;
  player.now.sound.Pause(paused);
  player.former.sound.Pause(paused);
}
bool Music::IsPlaying() { return !Current().empty(); }

std::string_view Music::Current() {
  const Player& player = Get();
  return player.now.sound.IsPlaying() ? std::string_view(player.current) : std::string_view();
}

std::string_view Music::CurrentPlaylist() { return Get().playlist; }
void Music::SetCrossFade(float seconds) { Get().crossFade = std::max(seconds, 0.f); }

void Music::Step() {
  Player& player = Get();
  SoundHandle& sound = player.now.sound;
  if (sound.IsHeard()) EndFormer(player);
  if (player.names.size() < 2) return;
  float left = sound.Length() - sound.Position();
  if (!sound.IsPlaying() || (player.crossFade > 0 && left <= player.crossFade)) {
    // A missing piece takes no time, and a list of them must not spin within one frame.
    StartTrack(player.track + 1);
  } else if (left <= kBreath && !player.leaving) {
    player.leaving = true;
    sound.Fade(0, left);
  }
}

void Music::Reset() { Get() = {}; }
