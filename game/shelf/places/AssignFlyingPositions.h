#pragma once
// Leads what flies or moves on the same object from one named place of the screen to another:
//   <AssignFlyingPositions to="CoinDestination"/><FlyToTarget flyOnEnable="true"/>
// It stands before them, so that they find their way.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class AssignFlyingPositions : public Component {
 public:
  static void Describe(ClassTable<AssignFlyingPositions>& t);
  std::string from, to;  // see TransformPositionManager; empty: as the template says
  void OnEnabled() override;

 private:
  void HandleFlyTo();
  void HandleTweenPosition();
  Ref<Object> posFrom_, posTo_;
};
