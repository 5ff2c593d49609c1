#pragma once
// What has changed in the leagues: their screens redraw at these.
#include "game/app/bus/Notice.h"

inline constexpr Notice<> kMyProfileUpdate{"OnMyProfileUpdate"};
inline constexpr Notice<> kMyGuildUpdate{"OnMyGuildUpdate"};
inline constexpr Notice<> kGuildMembersUpdate{"OnGuildMembersUpdate"};
inline constexpr Notice<> kMyGuildChatUpdate{"OnMyGuildChatUpdate"};
inline constexpr Notice<> kMyGuildLogsUpdate{"OnMyGuildLogsUpdate"};
inline constexpr Notice<> kGuildListUpdate{"OnGuildListUpdate"};
inline constexpr Notice<> kLeagueEventUpdate{"OnLeagueEventUpdate"};
inline constexpr Notice<> kLeagueEventRewardsUpdate{"OnLeagueEventRewardsUpdate"};
inline constexpr Notice<> kLeaguesDataUpdate{"OnDataUpdate"};  // follows every answer, as the last
inline constexpr Notice<> kErrorNullResponse{"OnError_Null_Response"};  // no answer came

inline constexpr Notice<> kPowerPlayStarted{"OnPowerPlayStarted"};
inline constexpr Notice<> kPowerPlayfinish{"OnPowerPlayfinish"};
// The bars at the left share a place: each tells its rank, and gives way to a lower one.
inline constexpr Notice<int> kLeftUIUpdate{"OnLeftUIUpdate", "leftUIRank"};
