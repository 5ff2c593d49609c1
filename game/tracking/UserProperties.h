#pragma once
// What product analytics learn about the player with every event. Each feature adds its own values,
// and leaves out those that don't apply:
//
//   FILL_SLOTS {
//     UserProperties::Collect.Add([](Json& user) { user.Set("Insurance Active", IsInsured()); });
//   }
#include "core/Json.h"
#include "core/Slot.h"

struct UserProperties {
  static inline constinit SlotList<void(Json& user)> Collect;
};
