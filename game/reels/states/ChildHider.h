#pragma once
// The base of what makes a group way while the machine is in a special state. The component stands
// on the group, and switches what lies directly below it.
#include <optional>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/reels/states/SpinListener.h"

class MachineFront;

class ChildHider : public SpinListener {
 public:
  static void Describe(ClassTable<ChildHider>& t);
  std::vector<Ref<Object>> ignoreChildren;
  bool reverseLogic = false;

  void OnEnabled() override { Refresh(); }
  void OnSpinEnded() override { Refresh(); }
  void Refresh();

 private:
  virtual std::optional<bool> Shows(const MachineFront& machine) const = 0;  // none: as they are
};
