#pragma once
// Sends its object along a curve and tells somebody when it arrives: a star to its bar, a symbol to
// its counter. By itself whenever it is shown, or when asked:
//
//   star->Get<FlyToTarget>()->Fly({from, above, bar->WorldPosition()}, bar);
//
// One that is hidden on its way never arrives, so nothing important may wait for it.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class FlyToTarget : public Component {
 public:
  static void Describe(ClassTable<FlyToTarget>& t);

  bool flyOnEnable = false;
  float flyDelay = 0;
  std::vector<Ref<Object>> transformPath;  // the way of a flight when it is shown
  Vec3 randomizePathPoint;                 // its inner points move by up to that much
  bool flyInZ = true;
  std::vector<Vec3> targets;  // the way under way, in the world
  Ease flyEaseType = Ease::ElasticInOut;
  float time = 2;
  bool ignoreTimeScale = false;
  Ref<Object> destinationReachedTarget;  // hears `reachedMessage`; itself, unless told otherwise
  std::string reachedMessage = "DestinationReached";
  std::string postNotificationOnReached;
  bool setAlphaToZeroOnComplete = false;  // it may have faded: white again whenever it is shown
  bool disableSelf = true;                // or plays its PlayCoinHighlight
  Event onReached;

  void Fly(std::vector<Vec3> path, Object* receiver = nullptr);
  void SetFlyPath(const std::vector<Ref<Object>>& anchors);
  void CleanUp() { flight_.Kill(); }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { CleanUp(); }

 private:
  Routine FlyLater();
  void TweenComplete(Ref<Object> receiver);
  Tween flight_;
  Vec3 originalPos_;
};
