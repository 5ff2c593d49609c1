#include "machines/TortoiseCountyRace/screens/RacetrackPlayer.h"

#include <algorithm>
#include <cmath>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(RacetrackPlayer, Component)
void RacetrackPlayer::Describe(ClassTable<RacetrackPlayer>& t) {
  using Self = RacetrackPlayer;
  t.Field("start", &Self::start).Field("finish", &Self::finish);
  t.Field("pathCheckpoints", &Self::pathCheckpoints).Field("specialOffset", &Self::specialOffset);
  t.Field("body", &Self::body).Field("newLeaderDisplay", &Self::newLeaderDisplay);
  t.Field("playerSprite", &Self::playerSprite).Field("particlesEffect", &Self::particlesEffect);
  t.Field("feedbackLabel", &Self::feedbackLabel);
}

namespace {

constexpr int kSprint = 3;  // so many steps raise dust and a cheer

// By side of the track.
const struct {
  float turn, mirror;
  Vec2 inwards;
} kTrackSides[] = {{0, 1, {0, -1}}, {270, 1, {-1, 0}}, {0, -1, {0, 1}}, {90, 1, {1, 0}}};

}  // namespace

void RacetrackPlayer::SetTheSteps(int total) {
  totalSteps = total;
  auto out = [this](int side) { return Vec3(kTrackSides[side].inwards * -specialOffset, 0); };
  points_ = {start->Position() + out(PATH_TOP)};
  for (int side = PATH_TOP; side < PATH_LEFT; ++side) {
    points_.push_back(pathCheckpoints.at(side)->Position() + out(side) + out(side + 1));
  }
  points_.push_back(finish->Position() + out(PATH_LEFT));

  stepsTo_ = {0};
  for (int side = PATH_TOP; side <= PATH_LEFT; ++side) {
    const Vec3 way = points_[side + 1] - points_[side];
    stepsTo_.push_back(stepsTo_.back() + std::hypot(way.x, way.y));
  }
  const float stepAmount = stepsTo_.back() / static_cast<float>(total);
  for (float& length : stepsTo_) length /= stepAmount;
}

RacetrackPlayer::PathSide RacetrackPlayer::GetPathSide(float step) const {
  int side = PATH_TOP;
  while (side < PATH_LEFT && step > stepsTo_[side + 1]) ++side;
  return static_cast<PathSide>(side);
}

void RacetrackPlayer::StandAt(float step) {
  shown_ = step;
  const PathSide side = GetPathSide(step);
  const float part = (step - stepsTo_[side]) / (stepsTo_[side + 1] - stepsTo_[side]);
  Owner()->SetPosition(Lerp(points_[side], points_[side + 1], part));
  body->SetTurn(kTrackSides[side].turn);
  body->SetScale(Vec3(kTrackSides[side].mirror, 1, 1));
}

void RacetrackPlayer::Reset() {
  Stop(run_);
  Tween::Kill(this);
  moving_ = particlesEffect->emits = false;
  position = 0;
  StandAt(0);
}

void RacetrackPlayer::MovePlayer(int numSteps) {
  if (numSteps < 1) return;
  Stop(run_);
  Tween::Kill(this);
  position = std::min(position + numSteps, totalSteps);
  run_ = Start(Run(numSteps));
}

Routine RacetrackPlayer::Run(int numSteps) {
  moving_ = true;
  particlesEffect->maximum = 10 * numSteps;
  particlesEffect->emits = numSteps >= kSprint;
  Tween::Kill(playerSprite->Owner());
  Tween::PunchTurn(playerSprite->Owner(), Vec3(0, 0, 14), PLAYER_MOVE_DURATION, 3 + numSteps);
  const Tween way = Tween::Value(this, shown_, static_cast<float>(position), PLAYER_MOVE_DURATION,
                                 [this](float step) { StandAt(step); });
  co_await Finished(way);
  moving_ = particlesEffect->emits = false;
  ShowFeedbackLabel(numSteps);
  NotificationCenter::PostNotification(this, kMovementEnd);
}

void RacetrackPlayer::SetSprite(int spriteDepth) { playerSprite->depth = spriteDepth; }

void RacetrackPlayer::ShowFeedbackLabel(int numSteps) {
  static constexpr const char* kCheers[] = {"woah", "bigWin_Amazing", "bigWin_Incredible"};
  if (!feedbackLabel) return;
  feedbackLabel->SetActive(false);
  const int cheer = numSteps - kSprint;
  if (cheer < 0 || cheer >= std::ssize(kCheers)) return;
  feedbackLabel->SetText(Localization::Localize(kCheers[cheer]) + "!");
  const bool isLevel = kTrackSides[GetPathSide(shown_)].inwards.x == 0;
  feedbackLabel->Owner()->SetPosition(Vec2{0, isLevel ? 40.0f : 0});
  feedbackLabel->SetActive(true);
}

void RacetrackPlayer::ShowNewLeader() {
  newLeaderDisplay->SetActive(false);
  newLeaderDisplay->SetPosition(kTrackSides[GetPathSide(shown_)].inwards * 125);
  newLeaderDisplay->SetActive(true);
}
