#pragma once
// Keeps effects of a machine in step with its reels, whatever the machine's window and the screen.
#include "core/ClassTableFwd.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "runtime/math/Geometry.h"

// On a symbol's cell; rows count as in SymbolPositionManager.
class AnchorToSymbolPosition2D : public Component {
 public:
  static void Describe(ClassTable<AnchorToSymbolPosition2D>& t);
  CameraSpace cameraSpace = CameraSpace::GAME;
  int reel = 0, pointIndex = 0;
  bool anchorToCenterOfReel = false;
  Vec3 offset;
  bool doOnce = true;
  bool x = true, y = true, z = true;  // which of them it sets

  void SetParams(int reelIndex, int rowIndex);
  void AnchorDown();
  void OnLateFrame() override;

 private:
  bool ranOnce_ = false;
};

// Drawn for a symbol in its own size, and scaled as the machine scales its symbols.
class ScaleToSymbolAspect : public Component {
 public:
  static void Describe(ClassTable<ScaleToSymbolAspect>&) {}
  void OnStart() override;
};
