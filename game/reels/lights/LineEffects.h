#pragma once
// Light that runs along lines.
#include <string>
#include <vector>

#include "runtime/motion/Tween.h"
#include "runtime/widgets/Widget.h"

class Particles;

// Sends a trail round the corners of a path, for as long as it is shown.
class LineRacer : public Component {
 public:
  static void Describe(ClassTable<LineRacer>& t);

  Ref<Object> racerObject;
  std::vector<Ref<Object>> pathPoints;
  Ref<Particles> particles;
  float tweenTimeScale = 0.75f;

  void SetupTimeScale(float valor);  // a race under way keeps its speed

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Routine Race();
  Tween sequence_;
};

// A bolt through the places of the objects below it. Whenever it is shown it strikes, flares and
// fades, and hides its object.
class LineRendererPoints : public Widget {
 public:
  static void Describe(ClassTable<LineRendererPoints>& t);

  float displayLength = 1, maxLength = 1;  // as parts of all its points
  float duration = 0.8f;
  float lineWidth = 0.2f;                // in hundreds of units
  Ref<Object> enableObjectWhenComplete;  // when it flares
  std::string appearSound;

  void RefreshLine();
  const std::vector<Vec2>& linePoints() const { return linePoints_; }  // those that show

  void OnEnabled() override { Start(Strike()); }
  void Draw(Canvas& canvas) override;

 private:
  Routine Strike();
  Routine ChangeWidth(float from, float to, float seconds);
  void Reach(float part);

  std::vector<Vec2> linePoints_;
  float width_ = 0;
};
