#pragma once
// What the reels view asks of those who show wins: boxes around winning cells, pay lines, the cycle
// through all wins, and celebrations. Each fills its own; without them a spin just ends.
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "core/Enum.h"
#include "core/Slot.h"
#include "game/reels/reel/SymbolCoordinates.h"
#include "runtime/math/Geometry.h"
#include "runtime/scene/Routine.h"

class Object;

NAMED_ENUM(WinLabelType, PRIMARY, SECONDARY)

// A box around one cell, as a reel asks for it when it lands.
struct LandedBox {
  int reel = 0, row = 0;
  Colour colour;
  bool fullEffect = false, isPreHighlight = true;
};

struct WinBoxSlots {
  static inline constinit Slot<Routine()> CreateWinBoxes;
  static inline constinit Slot<void(bool below)> ShowUnderneithSymbol;
  static inline constinit Slot<void(bool hide)> HideOnlyCyclingWins;
  static inline constinit Slot<void(const LandedBox& box)> AddWinBox;
  static inline constinit Slot<void(int reel, int row, bool lock, bool force, bool noEffect)>
      LockSymbol;
  static inline constinit Slot<void(int reel, int row, const std::string& symbol)> SwapTopSprite;
  static inline constinit Slot<void()> ClearLocks;
  static inline constinit Slot<void()> SynchronizeEffects;
  static inline constinit Slot<void()> Undarken;
  static inline constinit Slot<void(bool show)> ShowDarkener;
  // A reel that bounces takes the boxes of its cells along.
  static inline constinit Slot<void(int reel, float y)> SetBouncePosition;
  static inline constinit Slot<void(int reel)> SetFinalPosition;
  static inline constinit Slot<void(int reel, int row)> FlyExperience;  // to its bar
  static inline constinit Slot<bool()> hideBackgroundSymbolWhenHighlighting;
};

struct WinCycleSlots {
  static inline constinit Slot<void()> ShowWinnings;
  static inline constinit Slot<void()> HideWinnings;
  // Cells that won as scatters do; they are shown with the others and not in their turn.
  static inline constinit Slot<void(const std::vector<SymbolCoordinates>& cells, Colour colour)>
      AddWinProperty;
};

struct PayLineSlots {
  static inline constinit Slot<void()> Init;  // the reels stand where they belong
  static inline constinit Slot<void(bool show)> ShowRoot;
};

struct CelebrationSlots {
  static inline constinit Slot<Routine()> CacheWindows;
  // Whoever opens a window sets ReelsManager::playingBigWinEffect, and clears it at its end.
  static inline constinit Slot<void()> PlayWinEffects;
  static inline constinit Slot<void()> PlayAfterBigWinEffects;
  static inline constinit Slot<void(WinLabelType type, const Decimal& amount, const char* prefix)>
      UpdateWinLabel;
  static inline constinit Slot<void(const std::vector<Object*>& stacks, Object* target)>
      CashOutStacks;
  // The spin may earn a pack of cards, which holds back the next one until it has been opened.
  static inline constinit Slot<bool()> CanGetSpinEndCardPack;
  static inline constinit Slot<bool()> GetCardCollectionPack;  // false: there was nothing in it
};
