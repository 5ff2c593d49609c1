#pragma once
// The sounds that a machine brings along, as machines/TITLE/sounds.json:
//
//   {"spinButtonSound": "reels/start", "spinningSounds": ["reels/spin-loop"],
//    "loopSpinningSounds": true, "sounds": {"howl": "wolf/howl"}, "groups": {"steps": ["a", "b"]}}
//
// {"mood": "frost"} takes the music assets/music/moods/frost and the reels' sounds in
// assets/sounds/moods/frost. A tune of the machine's own lies in its folder as music/theme.score,
// and free spins play its encore. Other keys overrule both. What it leaves open is the game's own.
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/Enum.h"

NAMED_ENUM(MachineSoundNormalType, spinningSounds = 0, backgroundMusic = 1, freeSpinsMusic = 2,
           bonusAppearMusic = 3, spinButtonSound = 4, wildSoundOverride = 5,
           expandingWildOverride = 6, scatterSoundOverride = 7, bonusSoundOverride = 8,
           betLockedWarm = 9, betLockedFire = 10, betUnlocked = 11, respin = 12,
           specialFeatureWin = 13, symbolLocked = 14, freeSpinsStartSound = 15, freespinsStart = 16,
           reelStopSound = 17, bgMusicMinigame1 = 18, bgMusicMinigame2 = 19, customWinSound = 20,
           customWinSound2 = 21, customWheelTrigger = 22, FlyStar = 23, pickerClick = 24,
           trainComing = 25)

class MachineSoundSet {
 public:
  // None when the machine has no set of its own.
  static std::shared_ptr<const MachineSoundSet> Load(std::string_view name);

  bool loopSpinningSounds = false;

  // Empty where there is none.
  const std::string& GetClip(MachineSoundNormalType type) const;
  const std::string& GetClip(std::string_view name) const;
  const std::vector<std::string>& GetClips(MachineSoundNormalType type) const;
  const std::vector<std::string>& GetClips(std::string_view group) const;
  std::vector<std::string> AllClips() const;

 private:
  void TakeMood(const std::string& mood);
  void TakeTheme(std::string_view machine);
  std::map<std::string, std::string, std::less<>> types_, sounds_;
  std::map<std::string, std::vector<std::string>, std::less<>> typeLists_, groups_;
};
