#pragma once
// Facts that a template can show without code:  <Label/><DefaultDataBind Type="SUPPORT_ID"/>
#include <string>

#include "core/Enum.h"
#include "core/Slot.h"

NAMED_ENUM(DefaultDataType, NONE, SUPPORT_ID, VERSION, EMAIL, CLUB_BONUS_CREDITS, CLUB_LEVELUP,
           CLUB_BIGWIN)

namespace UIDataBinding {
std::string BindData(DefaultDataType type);
}

// What a club earns by its members' play.
struct ClubPointsSlots {
  static inline constinit Slot<int()> ClubPointsEarned_CollectBonus{[] { return 10; }};
  static inline constinit Slot<int()> ClubPointsEarned_LevelUp{[] { return 50; }};
  static inline constinit Slot<int()> ClubPointsEarned_BigWin{[] { return 100; }};
};
