/*
 * Remembers where each cell of the reels rests and answers in world space or as the game's camera
 * sees it. Init sizes the grid and sets the frame, SetItem then stores places in that frame's own
 * space, and the getters turn them back into world space when asked, so a frame that has moved
 * needs no new measuring. Two helpers choose a camera space by game and put an object on a
 * camera's layer.
 */
#include "game/reels/places/SymbolPositionManager.h"

#include <algorithm>

#include "game/app/config/GameNames.h"
#include "game/engine/controller/SlotsEngine.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Camera.h"

REGISTER_COMPONENT(SymbolPositionManager, Component)

void SymbolPositionManager::Describe(ClassTable<SymbolPositionManager>& t) {
  t.Field("reelsCamera", &SymbolPositionManager::reelsCamera);
  t.Field("gameCamera", &SymbolPositionManager::gameCamera);
}

void SymbolPositionManager::Init(int reels, int cells, Object* frame) {
  reels_ = reels;
  cells_ = cells;
  frame_ = frame;
  places_.assign(static_cast<std::size_t>(reels) * cells, {});
}

void SymbolPositionManager::Cleanup() {
  for (Place& place : places_) place.now = {};
}

void SymbolPositionManager::SetItem(int column, int row, Vec3 position) {
  Place& place = At(column, row);
  place.now = place.original = frame_->ToLocal(position);
  // Cells lie column by column, so 5 reels of 5 cells end at index 24. Readiness hangs on that
  // cell alone, so it has to be set last.
  if (&place == &places_.back()) isReady_ = true;
}

void SymbolPositionManager::ResetItemX(int column, int row, Vec3 position) {
  Place& place = At(column, row);
  // Starting from the first place drops any earlier shift.
  place.now = place.original;
  place.now.x = frame_->ToLocal(position).x;
}

Vec3 SymbolPositionManager::GetPosition(CameraSpace space, int column, int row) const {
  // Without a frame, or outside the grid, the answer is a default vector and not an error.
  if (!frame_ || column < 0 || column >= reels_ || row < 0 || row >= cells_) return {};
  Vec3 at = frame_->ToWorld(At(column, row).now);
  return space == CameraSpace::GAME ? Camera::Convert(at, reelsCamera, gameCamera) : at;
}

Vec3 SymbolPositionManager::GetCenterOfReelPosition(CameraSpace space, int reel) const {
  int rows = PlayedMachine().ReelHeight(reel);  // further cells lie out of sight
  // With 3 visible rows this averages cells 0 and 4, which lie just above and just below the
  // window.
  return (GetPosition(space, reel, 0) + GetPosition(space, reel, rows + 1)) / 2;
}

Vec3 SymbolPositionManager::GetLinePosition(int column, int row, float extendLineDistance) const {
  Vec3 at = GetPosition(CameraSpace::REELS, std::clamp(column, 0, reels_ - 1), row);
  if (column < 0) at.x -= extendLineDistance;
  if (column >= reels_) at.x += extendLineDistance;
  return at;
}

CameraSpace SymbolPositionManager::GetWinboxCameraSpace() const {
  using Names = GlobalGameNames::GameNames;
  for (Names game :
       {Names::Harrowgate, Names::Mirelane, Names::Quillfen, Names::Drosshal, Names::Brisvane}) {
    if (GlobalGameNames::currentGame == game) return CameraSpace::REELS;
  }
  return CameraSpace::GAME;
}

void SymbolPositionManager::RecursivelyChangeLayer(CameraSpace space, Object* object) const {
  const Camera* camera = space == CameraSpace::REELS ? reelsCamera : gameCamera;
  if (camera && !camera->layers.empty()) object->SetLayer(camera->layers.front(), true);
}
