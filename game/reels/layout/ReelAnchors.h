#pragma once
// Keeps effects of a machine in step with its reels, whatever the machine's window and the screen.
#include "core/ClassTableFwd.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "runtime/math/Geometry.h"
#include "runtime/widgets/Pin.h"

class Panel;
class Reel;

NAMED_ENUM(AnchorCamera, ReelsCamera, OtherCamera)  // that shows the anchored object
NAMED_ENUM(StretchDimensions, Both, Horizontal, Vertical)

// At a side of a reel: the one above it in the tree, unless told otherwise.
class AnchorToReel : public Component {
 public:
  static void Describe(ClassTable<AnchorToReel>& t);
  Ref<Reel> targetReel;
  Side anchorPoint = Side::Centre;
  bool runOnce = true;
  AnchorCamera anchorThroughCamera = AnchorCamera::ReelsCamera;

  void SetTargetReel(int reel);
  void Anchor();
  void OnFrame() override;

 private:
  bool ranAlready_ = false;
};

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

// As large as a symbol, for a widget that is sized by its scale.
class ScaleToSymbolDimensions : public Component {
 public:
  static void Describe(ClassTable<ScaleToSymbolDimensions>& t);
  bool includeSymbolScale = true, includeLockedSymbolExtraScale = false;
  bool useSpriteSize = false;  // of its own sprite's picture, in place of the machine's symbols
  void OnStart() override;
};

// As large as the ground of a reel, for a widget that is sized by its scale.
class StretchToReel : public Component {
 public:
  static void Describe(ClassTable<StretchToReel>& t);
  Ref<Reel> targetReel;  // as for AnchorToReel
  Ref<Panel> clipPanel;  // gives the height; the nearest above that clips, unless told otherwise
  StretchDimensions stretchToDimensions = StretchDimensions::Both;
  bool useReelColumnHeight = false;  // instead
  bool useWithoutReel = false;

  void SetTargetReel(int reel);
  void Stretch();
  void OnStart() override;
};
