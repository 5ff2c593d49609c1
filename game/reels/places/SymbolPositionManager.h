#pragma once
// Where every symbol of the reels stands when they rest: in the space of the camera that shows the
// reels, and in that of the rest of the machine's screen. Rows count as the strip's cells do: a
// visible row r is r + 1, and 0 lies above the window. Places are kept within the reels' own
// object, so they stay true when the screen shrinks for a banner or the window changes.
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class Camera;

NAMED_ENUM(CameraSpace, REELS = 0, GAME = 1)

class SymbolPositionManager : public SelfGeneratingSingleton<SymbolPositionManager> {
 public:
  static void Describe(ClassTable<SymbolPositionManager>& t);

  Ref<Camera> reelsCamera, gameCamera;  // none: the plain view of the world

  void Init(int reels, int cells, Object* frame);  // with which they move
  void Cleanup();                                  // forgets the places, not their number
  void SetItem(int column, int row, Vec3 position);
  void ResetItemX(int column, int row, Vec3 position);  // a new x; y as it was first set
  bool IsReady() const { return isReady_; }

  Vec3 GetPosition(CameraSpace space, int column, int row) const;
  Vec3 GetCenterOfReelPosition(CameraSpace space, int reel) const;
  // Beyond the outer reels: their place, moved outwards by the distance.
  Vec3 GetLinePosition(int column, int row, float extendLineDistance) const;

  CameraSpace GetWinboxCameraSpace() const;
  void RecursivelyChangeLayer(CameraSpace space, Object* object) const;

 private:
  struct Place {
    Vec3 now, original;  // within the frame
  };
  Place& At(int column, int row) { return places_[column * cells_ + row]; }
  const Place& At(int column, int row) const { return places_[column * cells_ + row]; }

  Ref<Object> frame_;
  int reels_ = 0, cells_ = 0;
  std::vector<Place> places_;
  bool isReady_ = false;
};
