#pragma once
// The game's standard sounds, in groups. A machine may replace some of them while it is open.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/sound/Sound.h"

using SoundClip = std::string;  // "ui/click"
using SoundClips = std::vector<std::string>;

// Clips that climb while they are played one after the other, until they are reset.
struct SoundSequence {
  SoundClips sounds;
  bool random = false;
  int currentIndex = -1;

  // From the side where the reel stands.
  void PlayNext(std::string_view cappedID, int reelNumber = -1);
  static float PanOf(int reelNumber);
  void Reset() { currentIndex = -1; }
};

struct SoundEffectsRewards {
  SoundClip getCoupon = "rewards/coupon", getKey = "rewards/key", getStar = "rewards/star",
            getWild = "rewards/wild", freeSpinsStartSound = "wins/free-spins-start",
            stairwayStartSound = "rewards/stairway", levelUp = "wins/level-up",
            levelUpVIP = "rewards/level-up-vip", powerupChargeSpin = "rewards/charge",
            powerupChargeEarned = "rewards/charged", multiplierChange = "rewards/multiplier",
            cashBack = "rewards/cash-back";
};

struct SoundEffectsWins {
  SoundClips tinyWinSound{"wins/tiny-1", "wins/tiny-2", "wins/tiny-3"},
      smallWinSound{"wins/small-1", "wins/small-2", "wins/small-3"},
      midWinSound{"wins/medium-1", "wins/medium-2", "wins/medium-3"},
      bigWinSound{"wins/big-1", "wins/big-2"};
  SoundClip bigWinCountUp = "wins/count-up", twinvaleWinSound = "wins/double";
  // Despite their names, the first level of celebration plays the medium one.
  SoundClips bigWinMediumSound{"wins/fanfare-1"}, bigWinSmallSound{"wins/fanfare-2"};
  SoundClip flashingWinSound = "wins/flash", collectWinSound = "wins/collect";
};

struct SoundEffectsReels {
  SoundSequence stop{
      {"reels/stop-1", "reels/stop-2", "reels/stop-3", "reels/stop-4", "reels/stop-5"}},
      scatterStop{
          {"reels/bonus-1", "reels/bonus-2", "reels/bonus-3", "reels/bonus-4", "reels/bonus-5"}},
      bonusStop{scatterStop}, stairwayStop{{"rewards/stairway"}}, tumbleStop{{"reels/tumble"}};
  SoundClip nudge = "reels/nudge", stackStreak = "reels/stack",
            expandingWild = "reels/expanding-wild", movingExpandingWild = "reels/moving-wild",
            powerSpinBackgroundLoop = "reels/power-spin-loop",
            spinLongerAnticipation = "reels/anticipation-stop",
            spinLongerAnticipationLoop = "reels/anticipation";
  SoundClips grendeSymbolSounds{"reels/fuse-1", "reels/fuse-2", "reels/fuse-3", "reels/fuse-4",
                                "reels/fuse-5"};
  SoundClip explosionSound = "reels/explosion", reverAvuvEpecialSymbolSound = "reels/melt";
  std::optional<SoundHandle> spinLongerLoop;  // until its release, even when it has played out

  // A reel keeps spinning: suspense, and its release.
  void PlaySpinLongerLoop();
  void StopSpinLongerLoop();
};

struct SoundEffectsUIControls {
  SoundClip autoSpinStart = "controls/autospin-start", autoSpinStop = "controls/autospin-stop",
            betRaised = "ui/bet-up", betLowered = "ui/bet-down",
            betLockedWarm = "controls/bet-warm", betLockedFire = "controls/bet-fire",
            betUnlocked = "controls/bet-unlocked";
};

struct SoundEffectsUIGeneral {
  SoundClip popupOpen = "ui/open", popupClose = "ui/close", buttonClick = "ui/click",
            buttonBackClick = "ui/back";
};

struct SlotsSounds {
  SoundEffectsRewards rewards;
  SoundEffectsWins wins;
  SoundEffectsReels reels;
  SoundEffectsUIControls controls;
  SoundEffectsUIGeneral general;
};
