#pragma once
// What a machine tells while it is played. The engine and the reels post most of it; adverts, the
// widgets and the lobby stand below them and listen, too.
#include "game/app/bus/Notice.h"

inline constexpr Notice<> kReelsBuilt{"OnReelsBuilt"};
inline constexpr Notice<> kReelsInitialized{"OnReelsInitialized"};  // it can be played

// --- a spin, in this order
inline constexpr Notice<> kSlotsEngineSpinStarted{"OnSlotsEngine_SpinStarted"};  // paid and drawn
inline constexpr Notice<> kSpinStarted{"OnSpinStarted"};                         // the reels turn
inline constexpr Notice<> kSpinCancelled{"OnSpinCancelled"};  // the player wants them to stop
inline constexpr Notice<int> kEngineReelStopping{"OnEngineReelStopping", "reel"};  // from 1
inline constexpr Notice<> kSlotsEnginePostspin{"OnSlotsEngine_Postspin"};          // all stand
inline constexpr Notice<> kPlayerWin{"OnPlayerWin"};
inline constexpr Notice<> kSlotsEngineSpinEnded{"OnSlotsEngine_SpinEnded"};  // settled
inline constexpr Notice<> kSpinEnded{"OnSpinEnded"};                         // and shown
inline constexpr Notice<> kSpinStateChanged{"OnSpinStateChanged"};           // at each step

// --- free spins and respins
inline constexpr Notice<> kFreeSpinsStart{"OnFreeSpinsStart"};  // their window opens
inline constexpr Notice<> kStartFreeSpin{"StartFreeSpin"};      // the player has started them
inline constexpr Notice<> kFreeSpinsEnd{"OnFreeSpinsEnd"};
inline constexpr Notice<> kFreeSpinContinueClick{"FreeSpinContinueClick"};
inline constexpr Notice<> kCloseFreeSpinResults{"OnCloseFreeSpinResults"};
inline constexpr Notice<> kRespinStarted{"OnRespinStarted"};
inline constexpr Notice<> kRespinEnded{"OnRespinEnded"};
inline constexpr Notice<> kFreeTimeEnded{"OnFreeTimeEnded"};  // the spins that time in play brings

// --- the bet and the autospin
inline constexpr Notice<> kBetSelectionChange{"OnBetSelectionChange"};
inline constexpr Notice<> kBetButtonLock{"OnBetButtonLock"};
inline constexpr Notice<> kBetButtonUnlock{"OnBetButtonUnlock"};
inline constexpr Notice<> kBetLockRefresh{"BetLockRefresh"};  // a challenge holds it, or lets it go
inline constexpr Notice<> kShowOutOfCredits{"ShowOutOfCredits"};
inline constexpr Notice<> kAutoSpinStart{"OnAutoSpinStart"};
inline constexpr Notice<> kAutoSpinEnd{"OnAutoSpinEnd"};
inline constexpr Notice<> kSlotsEngineCancelAutospin{"OnSlotsEngine_CancelAutospin"};
inline constexpr Notice<> kCollectRewardedVideoSpins{"collectRewardedVideoSpins"};

// --- the screen
inline constexpr Notice<bool> kFullScreenToggle{"OnFullScreenToggle", "isFullScreen"};
inline constexpr Notice<float> kReelsBorderChangeAlpha{"OnReelsBorderChangeAlpha", "a"};
