#pragma once
// Gives a place of the screen its name (see TransformPositionManager):
//   <RegisterTransformPosition place="CoinDestination"/>
//   <RegisterMultipleTransformPositions place="BASE_COIN_STACK_SPAWNS" positions="#Left #Right"/>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class RegisterTransformPosition : public Component {
 public:
  static void Describe(ClassTable<RegisterTransformPosition>& t);
  std::string place;
  Ref<Object> position;  // itself, unless told otherwise
  void RegistPosition();
  void OnCreated() override { RegistPosition(); }  // for those that are shown with it
  void OnEnabled() override { RegistPosition(); }
};

class RegisterMultipleTransformPositions : public Component {
 public:
  static void Describe(ClassTable<RegisterMultipleTransformPositions>& t);
  std::string place;
  std::vector<Ref<Object>> positions;
  void OnCreated() override;
};
