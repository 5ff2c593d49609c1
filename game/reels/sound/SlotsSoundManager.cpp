/*
 * Decides which sound the machine screen uses and starts music and effects. When a level is about
 * to load, sets_ is rebuilt from the machine's own set, its type's and the default, and look-ups
 * take the first that has an answer. When the scene is known, the standard sounds are reset, the
 * machine's overrides are written into them, the music starts and the clips are prepared. That
 * step reads sets_, so the sets have to be in place before it.
 */
#include "game/reels/sound/SlotsSoundManager.h"

#include <algorithm>
#include <initializer_list>
#include <map>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/PlayerSlots.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Music.h"

static constexpr Notice<bool> kSoundTurnOn{"OnSoundTurnOn", "state"};

REGISTER_COMPONENT(SlotsSoundManager, Component)

void SlotsSoundManager::Describe(ClassTable<SlotsSoundManager>& t) {
  t.Call(kLevelLoadingSoon, &SlotsSoundManager::OnLevelLoadingSoon);
  t.Call(kCurrentSceneDetected, &SlotsSoundManager::OnCurrentSceneDetected);
  t.Call(kSoundTurnOn, &SlotsSoundManager::OnSoundTurnOn);
}

void SlotsSoundManager::OnCreated() {
  // The sets, sounds and observers have to last from one scene to the next.
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(this, kLevelLoadingSoon);
  NotificationCenter::AddObserver(this, kCurrentSceneDetected);
  NotificationCenter::AddObserver(this, kSoundTurnOn);
  // Each pair is a playlist and the beginning of its pieces' names: "lobby-harbour-lights" joins
  // "lobby" as "music/lobby-harbour-lights". A list without pieces isn't set, so that HasPlaylist
  // says no and the fallbacks in PlaySceneMusic and PlayConnection work.
  for (auto [list, start] : {std::pair{"play", "moods/"},
                             {"lobby", "lobby-"},
                             {"leagues", "leagues-"},
                             {"adventure", "adventure-"},
                             {"store", "store-"},
                             {"wheels", "wheels-"}}) {
    SoundClips pieces;
    for (const std::string& name : Resources::List("music", ".score")) {
      if (name.starts_with(start)) pieces.push_back("music/" + name);
    }
    if (!pieces.empty()) Music::SetPlaylist(list, std::move(pieces));
  }
  // Fills sets_ right away instead of waiting for the first notice.
  OnLevelLoadingSoon();
}

void SlotsSoundManager::OnLevelLoadingSoon() {
  // The sets are owned here alone, so a reference from GetMachineSound or GetMachineSounds must
  // not be kept across this call.
  sets_.clear();
  const LevelDefinition* level = LevelManager::CurrentLevel();
  std::string type(level ? EnumName(level->machineType) : "");
  // The order is the order of precedence. A name without a set is left out, so sets_ may hold
  // fewer than three.
  for (const std::string& name : {MachineSlots::currentLevelName(), type, std::string("Default")}) {
    if (auto set = MachineSoundSet::Load(name)) sets_.push_back(std::move(set));
  }
  if (level) PrepareMachineSounds();
}

static void AddFolder(const std::string& folder, SoundClips& clips) {
  for (const std::string& name : Resources::List("sounds/" + folder, ".score")) {
    clips.push_back(Str(folder, '/', name));
  }
}
static void AddFolders(std::initializer_list<const char*> folders, SoundClips& clips) {
  for (const char* folder : folders) AddFolder(folder, clips);
}

// While the curtain is down, as a new installation has to make them: first what each spin needs. Of
// the music, which is made beside them, first what plays soonest.
void SlotsSoundManager::PrepareMachineSounds() {
  SoundClips clips;
  // Asked through GetMachineSound, so it is the clip that will really play, from whichever set
  // supplies it. It comes again among AllClips below, only later.
  for (auto music :
       {MachineSoundNormalType::backgroundMusic, MachineSoundNormalType::freeSpinsMusic}) {
    if (const SoundClip& clip = GetMachineSound(music); !clip.empty()) clips.push_back(clip);
  }
  for (const auto& set : sets_) {
    // AllClips returns a fresh list, so moving out of it leaves the set intact.
    for (std::string& clip : set->AllClips()) clips.push_back(std::move(clip));
  }
  AddFolder(MachineFolder(MachineSlots::currentLevelName()), clips);
  AddFolders({"ui", "wins", "reels", "coins", "rewards"}, clips);
  Sound::Prepare(clips);
}

// All that isn't a machine's, as any window may open: first what a new player hears at once.
static void PrepareLobbySounds() {
  SoundClips clips;
  AddFolders({"ui", "wheels", "coins"}, clips);
  for (const std::string& name : Resources::List("sounds", ".score")) {
    if (!name.starts_with("machines/") && !name.starts_with("moods/")) clips.push_back(name);
  }
  Sound::Prepare(clips);
}

void SlotsSoundManager::OnSoundTurnOn(const Notification& notice) {
  // Turning the sound on runs the whole scene set-up again; turning it off does nothing here.
  if (notice.Get(kSoundTurnOn)) OnCurrentSceneDetected();
}

void SlotsSoundManager::OnCurrentSceneDetected() {
  Sound::StopEffects();
  // Drops the overrides of the machine played before, which would otherwise be heard in the next
  // one or in the lobby.
  sounds_ = {};
  const bool isMachine = GameLevelLoadLogic::GetCurrentLoadedScene() == GameScenes::game;
  // Must come before PlaySceneMusic: it registers the machine's playlist, without which
  // PlayConnection would take the common one.
  if (isMachine) ApplyMachineSounds();
  PlaySceneMusic();
  isMachine ? PrepareMachineSounds() : PrepareLobbySounds();
}

void SlotsSoundManager::PlaySceneMusic() {
  switch (GameLevelLoadLogic::GetCurrentLoadedScene()) {
    case GameScenes::mainMenu:
      return PlayConnection("lobby");
    case GameScenes::clubs:
      return PlayConnection(Music::HasPlaylist("leagues") ? "leagues" : "lobby");
    case GameScenes::game:
      return PlayConnection(MachineSlots::currentLevelName());
    case GameScenes::adventure:
      return PlayConnection("adventure");
    case GameScenes::unknown:
      Music::Stop();
  }
}

void SlotsSoundManager::ApplyMachineSounds() {
  using Type = MachineSoundNormalType;
  auto take = [](Type type, SoundClip& clip) {
    if (const SoundClip& own = GetMachineSound(type); !own.empty()) clip = own;
  };
  auto takeAll = [](Type type, SoundSequence& sequence) {
    if (const SoundClips& own = GetMachineSounds(type); !own.empty()) sequence.sounds = own;
  };
  take(Type::wildSoundOverride, sounds_.rewards.getWild);
  take(Type::expandingWildOverride, sounds_.reels.expandingWild);
  takeAll(Type::scatterSoundOverride, sounds_.reels.scatterStop);
  takeAll(Type::bonusSoundOverride, sounds_.reels.bonusStop);
  take(Type::betLockedWarm, sounds_.controls.betLockedWarm);
  take(Type::betLockedFire, sounds_.controls.betLockedFire);
  take(Type::betUnlocked, sounds_.controls.betUnlocked);
  const SoundClip& music = GetMachineSound(Type::backgroundMusic);
  // A playlist of one piece under the level's name, which is how PlaySceneMusic asks for it.
  if (!music.empty()) Music::SetPlaylist(MachineSlots::currentLevelName(), {music});
}

void SlotsSoundManager::PlayConnection(const std::string& levelName) {
  // Lets the music run on when its list is already playing, instead of starting another piece.
  if (Music::IsPlaying() && Music::CurrentPlaylist() == levelName) return;
  const std::string list = Music::HasPlaylist(levelName) ? levelName : "play";
  static std::map<std::string, int> turns;
  // Each list has its own counter, begun at random below 100 and raised by one at each start: 41,
  // then 42. Machines without a playlist share the counter of "play". try_emplace keeps the first
  // number; those drawn later are thrown away.
  int& turn = turns.try_emplace(list, Random::Looks().Next(100)).first->second;
  Music::PlayPlaylist(list, turn++);
}

// --- the machine's own

template <class Key>
const SoundClip& SlotsSoundManager::FindClip(const Key& key) {
  static const SoundClip none;
  // Goes by precedence and treats an empty clip like an absent one. The reference points into the
  // set that answered.
  for (const auto& set : sets_) {
    if (const SoundClip& clip = set->GetClip(key); !clip.empty()) return clip;
  }
  return none;
}
template <class Key>
const SoundClips& SlotsSoundManager::FindClips(const Key& key) {
  static const SoundClips none;
  for (const auto& set : sets_) {
    if (const SoundClips& clips = set->GetClips(key); !clips.empty()) return clips;
  }
  return none;
}

// The flag counts only together with the spinning sounds it belongs to. If the machine's set says
// true but lists none, and its type's set lists some and says false, the answer is false.
bool SlotsSoundManager::loopSpinningSounds() {
  for (const auto& set : sets_) {
    if (!set->GetClips(MachineSoundNormalType::spinningSounds).empty()) {
      return set->loopSpinningSounds;
    }
  }
  return false;
}
const SoundClip& SlotsSoundManager::GetMachineSound(MachineSoundNormalType type) {
  return FindClip(type);
}
const SoundClip& SlotsSoundManager::GetMachineSound(std::string_view soundName) {
  return FindClip(soundName);
}
const SoundClips& SlotsSoundManager::GetMachineSounds(MachineSoundNormalType type) {
  return FindClips(type);
}
const SoundClips& SlotsSoundManager::GetMachineSounds(std::string_view soundGroupName) {
  return FindClips(soundGroupName);
}

bool SlotsSoundManager::PlayMachineSound(MachineSoundNormalType type, bool loop,
                                         std::function<void()> runOnEndFunction) {
  const SoundClip& clip = GetMachineSound(type);
  // Nothing starts without a clip, and runOnEndFunction is then not called; a caller that waits
  // for it has to look at the result.
  if (clip.empty()) return false;
  Music::Play(clip, {.loop = loop, .onEnd = std::move(runOnEndFunction)});
  return true;
}
bool SlotsSoundManager::PlayMachineSoundImmediately(MachineSoundNormalType type, bool loop,
                                                    std::function<void()> runOnEndFunction) {
  const SoundClip& clip = GetMachineSound(type);
  if (clip.empty()) return false;
  Music::Play(clip, {.loop = loop, .atOnce = true, .onEnd = std::move(runOnEndFunction)});
  return true;
}

// --- effects

bool SlotsSoundManager::PlaySound(const SoundClip& clip, std::string_view cappedID,
                                  bool randomPitch) {
  if (clip.empty()) return false;
  // A slight random change of pitch, from 0.96 to 1.03, keeps a sound that is often repeated from
  // seeming mechanical.
  PitchRange pitch = randomPitch ? PitchRange(0.96f, 1.03f) : PitchRange(1);
  return Sound::Play(clip, {.pitch = pitch, .group = cappedID}).IsPlaying();
}
bool SlotsSoundManager::PlaySound(const SoundClips& clips, std::string_view cappedID) {
  if (clips.empty()) return false;
  return PlaySound(clips[Random::Looks().Next(static_cast<int>(clips.size()))], cappedID);
}
SoundHandle SlotsSoundManager::PlaySFX(const SoundClip& clip, SoundOptions options) {
  return clip.empty() ? SoundHandle() : Sound::Play(clip, std::move(options));
}

namespace {
// Ties a looping sound to the life of an object: it stops when the time is up or when the object
// is destroyed, whichever comes first.
struct LoopKeeper : Component {
  Routine StopAfter(float seconds) {
    co_await Seconds(seconds);
    loop.Stop();
  }
  void OnDestroyed() override { loop.Stop(); }
  SoundHandle loop;
};
}  // namespace

REGISTER_COMPONENT(LoopKeeper, Component)

SoundHandle SlotsSoundManager::PlaySFXLoop(Object* object, const SoundClip& clip, float maxDuration,
                                           SoundOptions options) {
  options.loop = true;
  // Each call adds a keeper of its own, so several loops on one object end independently.
  auto* keeper = object->Add<LoopKeeper>();
  keeper->loop = PlaySFX(clip, std::move(options));
  // Started after the handle is stored, since StopAfter stops what the keeper holds. A duration of
  // 0 or less sets no limit, and the loop ends with the object.
  if (maxDuration > 0) keeper->Start(keeper->StopAfter(maxDuration));
  return keeper->loop;
}

void SlotsSoundManager::ResetSoundSequences() {
  for (SoundSequence* sequence :
       {&reels().stop, &reels().stairwayStop, &reels().scatterStop, &reels().bonusStop}) {
    sequence->Reset();
  }
}

// Moves one clip further at each call and stays on the last. From the reset value of -1, three
// clips give 0, 1, 2, 2 and so on until ResetGrenadeSound. With no clips the index doesn't move.
const SoundClip& SlotsSoundManager::GetGrenadeSound() {
  static const SoundClip none;
  const SoundClips& clips = reels().grendeSymbolSounds;
  if (clips.empty()) return none;
  grenadeSoundIndex_ = std::min(grenadeSoundIndex_ + 1, static_cast<int>(clips.size()) - 1);
  return clips[grenadeSoundIndex_];
}
