#pragma once
// What the bars of a screen ask of the store and of the machine screen.
#include "core/Slot.h"
#include "game/ui/themes/VariableGameBasedSprite.h"

class Object;

struct HudSlots {
  // Balances that no package of the store fills are not shown.
  static inline constinit Slot<bool(VariableSpriteType currency)> IsSold{
      [](VariableSpriteType currency) { return currency == VariableSpriteType::credits; }};
  static inline constinit Slot<void(VariableSpriteType currency)> ShowBuyWindow;
  // Places that screens have given a name, such as "BetButtonPos".
  static inline constinit Slot<Object*(const char* name)> GetPosition;
  static inline constinit Slot<void()> RefreshBetTip;
  static inline constinit Slot<bool()> IsJackpotOpenToAllBets;  // a weekend's gift
};
