#pragma once
// The ground behind each reel. It glows during free spins.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Sprite;

class ReelColumnsBG : public Component {
 public:
  static void Describe(ClassTable<ReelColumnsBG>& t);
  void OnCreated() override;
  void OnReelsBuilt();
  void OnFreeSpinsStart();
  void OnFreeSpinsEnd();

 private:
  std::vector<Ref<Sprite>> columns_;
};
