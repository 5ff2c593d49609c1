#pragma once
// All sounds of the machine screen: the standard ones in their groups, and those of the machine
// that is open.
//
//   SlotsSoundManager::PlaySound(SlotsSoundManager::rewards().getStar, "UI");
//   SlotsSoundManager::PlayMachineSound(MachineSoundNormalType::freeSpinsMusic, true);
//
// Of the sounds with one cap id only so many are heard at once. Pitch, delay and ducking are
// options of PlaySFX; volumes, playlists and stopping are asked of Sound and Music themselves.
#include <memory>
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/reels/sound/MachineSoundSet.h"
#include "game/reels/sound/SlotsSounds.h"

class SlotsSoundManager : public SelfGeneratingSingleton<SlotsSoundManager> {
 public:
  static void Describe(ClassTable<SlotsSoundManager>& t);
  void OnCreated() override;

  static SlotsSounds& slotsSounds() { return sounds_; }
  static SoundEffectsRewards& rewards() { return sounds_.rewards; }
  static SoundEffectsWins& wins() { return sounds_.wins; }
  static SoundEffectsReels& reels() { return sounds_.reels; }
  static SoundEffectsUIControls& controls() { return sounds_.controls; }
  static SoundEffectsUIGeneral& general() { return sounds_.general; }

  // --- the machine's own, or those of its type, or the default. Empty where a clip is absent.
  static bool loopSpinningSounds();
  static const SoundClip& GetMachineSound(MachineSoundNormalType type);
  static const SoundClip& GetMachineSound(std::string_view soundName);
  static const SoundClips& GetMachineSounds(MachineSoundNormalType type);
  static const SoundClips& GetMachineSounds(std::string_view soundGroupName);
  // As music; false when there is no such clip.
  static bool PlayMachineSound(MachineSoundNormalType type, bool loop = false,
                               std::function<void()> runOnEndFunction = {});
  static bool PlayMachineSoundImmediately(MachineSoundNormalType type, bool loop = false,
                                          std::function<void()> runOnEndFunction = {});

  // --- effects; false when there is no clip, or too many of that cap id play
  static bool PlaySound(const SoundClip& clip, std::string_view cappedID, bool randomPitch = false);
  static bool PlaySound(const SoundClips& clips, std::string_view cappedID);  // one of them
  static SoundHandle PlaySFX(const SoundClip& clip, SoundOptions options = {});
  // Over and over until the object is gone, or for so many seconds at most.
  static SoundHandle PlaySFXLoop(Object* object, const SoundClip& clip, float maxDuration = 0,
                                 SoundOptions options = {});

  static void ResetSoundSequences();
  static const SoundClip& GetGrenadeSound();
  static void ResetGrenadeSound() { grenadeSoundIndex_ = -1; }

  // --- music: a playlist for each machine that has its own, else the common one. A place's pieces
  // are those whose names begin with it, as in assets/music/lobby-harbour-lights.score; each time
  // another of them comes first.
  static void PlayConnection(const std::string& levelName);
  static void PlaySceneMusic();

  void OnLevelLoadingSoon();
  void OnCurrentSceneDetected();
  void OnSoundTurnOn(const struct Notification& notice);

 private:
  static void ApplyMachineSounds();
  static void PrepareMachineSounds();

  static inline SlotsSounds sounds_;
  // The first that has a clip counts.
  static inline std::vector<std::shared_ptr<const MachineSoundSet>> sets_;
  template <class Key>
  static const SoundClip& FindClip(const Key& key);
  template <class Key>
  static const SoundClips& FindClips(const Key& key);
  static inline int grenadeSoundIndex_ = -1;
};
