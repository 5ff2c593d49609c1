#pragma once
// What comes from the social services.
#include "game/app/bus/Notice.h"

// Answers about players: "success" (bool), "status" (SRequestStatus), "request" (SocialRequest).
inline constexpr Notice<NotificationData> kProfileResponse{"OnProfileResponse"};
inline constexpr Notice<NotificationData> kFollowsResponse{"OnFollowsResponse"};
inline constexpr Notice<NotificationData> kWallPostResponse{"OnWallPostResponse"};
inline constexpr Notice<NotificationData> kBlockedResponse{"OnBlockedResponse"};
inline constexpr Notice<NotificationData> kOnlineResponse{"OnOnlineResponse"};
inline constexpr Notice<NotificationData> kDonationsResponse{"OnDonationsResponse"};
inline constexpr Notice<NotificationData> kNewPlayerGiftsResponse{"OnNewPlayerGiftsResponse"};

inline constexpr Notice<> kMyProfileUpdateRecieved{"OnMyProfileUpdateRecieved"};
inline constexpr Notice<> kPlayerProfileUpdate{"OnPlayerProfileUpdate"};  // its screen draws anew
inline constexpr Notice<> kClosePlayerProfile{"OnClosePlayerProfile"};    // that has closed
