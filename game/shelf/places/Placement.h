#pragma once
// Place and scale objects by the window's shape, the game's variant, or an object of another
// template. For the sides and corners of the window there is Pin.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/config/GameNames.h"
#include "runtime/scene/Component.h"

// Grows with the window's width, measured in its heights.
class ScaleBasedOnAspectRatio : public Component {
 public:
  static void Describe(ClassTable<ScaleBasedOnAspectRatio>& t);
  float aspectRatioMin = 1, aspectRatioMax = 1.33f;
  float scaleToAtMin = 1, scaleToAtMax = 1.2f;
  bool alsoScaleZAxis = false;
  bool onlyUpdateOnce = false;

  float ScaleAt(float aspectRatio) const;
  void OnFrame() override;
};

// In some variants the object stands elsewhere than its template says. Of several that match, the
// last counts.
//   <SetTransformBasedOnGame gameNames="Mirelane Quillfen" position="0 40 0"/>
class SetTransformBasedOnGame : public Component {
 public:
  static void Describe(ClassTable<SetTransformBasedOnGame>& t);
  std::vector<GlobalGameNames::GameNames> gameNames;
  Vec3 position, rotation, scale{1, 1, 1};
  bool applyScale = true;
  void OnStart() override;
};

// At another object's place, once or always.
class SetToPositionOfObjectWithTag : public Component {
 public:
  static void Describe(ClassTable<SetToPositionOfObjectWithTag>& t);
  std::string tag;
  bool useWorldToScreenSpaceAnchor = false;  // follows it from then on, also across cameras
  void OnStart() override;
};
