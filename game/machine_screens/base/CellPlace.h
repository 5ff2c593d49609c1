#pragma once
#include "game/reels/places/SymbolPositionManager.h"

// The middle of a visible cell in the world, for effects that lie among the win boxes.
inline Vec3 CellPlace(int reel, int row) {
  const SymbolPositionManager& places = *SymbolPositionManager::Instance();
  return places.GetPosition(places.GetWinboxCameraSpace(), reel, row + 1);
}
