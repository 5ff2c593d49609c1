#pragma once
// What the wrappers of the phone's plug-ins ask of the floors above them.
#include <optional>
#include <string>

#include "core/DateTime.h"
#include "core/Json.h"
#include "core/Slot.h"

// What the plug-ins are told of the player.
struct PlayerFacts {
  std::string id, uuid, supportId, offlineSocialId, accessToken;
  int level = 1, vipLevel = 0;
  bool isPurchaser = false;
  std::optional<std::string> hackerTag;
  DateTime lastDailyCredits;
};

struct PhoneSlots {
  static inline constinit Slot<void(const std::string& event, const Json& properties)> Track;
  static inline constinit Slot<void()> PausingForSupport;  // the reason of the coming pause

  static inline constinit Slot<PlayerFacts()> Player;
  static inline constinit Slot<void(const std::string& token)> StoreAccessToken;
};
