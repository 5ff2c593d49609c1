#pragma once
// One release event: its machine and times, the player's winnings in it, and the leaderboard.
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "core/Slot.h"
#include "game/events/GameEventV2.h"
#include "game/ui/lists/DynamicGrid.h"
#include "runtime/widgets/PlainText.h"

// What the leaderboard asks of the social features.
struct ReleaseEventSocialSlots {
  static inline constinit Slot<bool(const std::string& member)> IsBlocked;  // either way
};

struct ReleaseEventRankedPlayer : IProfileCellData {
  // The server tells the player's member id with its answer to every report.
  static constexpr const char* kMyMemberKey = "ReleaseEventMemberId";

  ReleaseEventRankedPlayer(const Json& entry, int place);
  bool IsMe() const;

  std::string fbid, memberId;
  PlainText name;
  int avatar, fortuneLevel, rank;
};

class ReleaseEvent {
 public:
  explicit ReleaseEvent(GameEventRef eventData) { UpdateData(std::move(eventData)); }
  void UpdateData(GameEventRef eventData);
  void UpdateWinnings(const Decimal& additionalWinnings);

  const GameEventRef& GetBaseEvent() const { return _baseGameEventV2; }
  int nextFortuneLevel() const;
  bool IsAtTheTop() const { return nextFortuneLevel() == myFortuneLevel; }
  Decimal MissingToNextLevel() const;
  float FractionToNextLevel() const;
  int myRank() const;                // the place on the leaderboard, or -1
  std::string TimeLeftText() const;  // "1:02:03:04"

  int eventID = -1;
  std::string machineName;
  DateTime eventStartTime, eventEndTime, eventExpireTime;
  bool overState = false;

  Decimal myTotalWinnings;
  int myFortuneLevel = 0;
  int highestLevelPaid = 0;  // above myFortuneLevel when winnings were taken back
  bool isRewardCollected = false;

  int rank_count = -1;  // other players on the same fortune rank
  std::vector<ReleaseEventRankedPlayer> Top100Players;

 private:
  GameEventRef _baseGameEventV2;
};
