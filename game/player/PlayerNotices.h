#pragma once
// What has changed on the player. Displays show at these what is true by then.
#include "game/app/bus/Notice.h"

inline constexpr Notice<> kUpdatePlayerStats{"UpdatePlayerStats"};  // balance, level and others
inline constexpr Notice<> kUpdatePlayerVIPBar{"UpdatePlayerVIPBar"};
inline constexpr Notice<> kLevelUp{"OnLevelUp"};
inline constexpr Notice<> kServerDataReceived{"OnServerDataReceived"};
inline constexpr Notice<> kTrustingServerData{"TrustingServerData"};  // the server's copy holds now

// A share of "amount" (Decimal) goes into the vault. "isSpin" and "isAward" (bool) say what it is.
inline constexpr Notice<NotificationData> kIncreaseVaultPrize{"IncreaseVaultPrize"};
// Credits for the player.
inline constexpr Notice<int> kCollectBonus{"OnCollectBonus", "amount"};
inline constexpr Notice<int> kCollectMegaBonus{"OnCollectMegaBonus", "amount"};
inline constexpr Notice<> kFirstCoinHasReachedDestination{"FirstCoinHasReachedDestination"};
