#pragma once
// Tortoise County Race. One racer. It runs clockwise around the reels, and posts kMovementEnd
// after each move.
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "runtime/math/Geometry.h"
#include "runtime/scene/Component.h"

class Label;
class Particles;
class Sprite;

class RacetrackPlayer : public Component {
 public:
  static void Describe(ClassTable<RacetrackPlayer>& t);
  static constexpr float PLAYER_MOVE_DURATION = 1.75f;

  void SetTheSteps(int total);
  void Reset();
  void MovePlayer(int numSteps);  // on from where it is, should it still be running
  bool IsMoving() const { return moving_; }
  int GetPosition() const { return position; }
  void SetSprite(int spriteDepth);
  void ShowNewLeader();

 private:
  enum PathSide { PATH_TOP, PATH_RIGHT, PATH_BOTTOM, PATH_LEFT };
  PathSide GetPathSide(float step) const;
  void StandAt(float step);
  Routine Run(int numSteps);
  void ShowFeedbackLabel(int numSteps);

  Ref<Object> start, finish;
  std::vector<Ref<Object>> pathCheckpoints;  // the corners between them
  float specialOffset = 0;                   // outwards: its lane
  Ref<Object> body, newLeaderDisplay;
  Ref<Sprite> playerSprite;
  Ref<Particles> particlesEffect;
  Ref<Label> feedbackLabel;

  std::vector<Vec3> points_;    // the start, the corners, the finish
  std::vector<float> stepsTo_;  // each of them
  int position = 0, totalSteps = 0;
  float shown_ = 0;
  bool moving_ = false;
  RoutineHandle run_;
};

inline constexpr Notice<> kMovementEnd{"OnMovementEnd"};
