#pragma once
// Parts of the free-spin screens that do nothing themselves.
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/engine/machine/MachineTypeFwd.h"
#include "runtime/scene/Component.h"

// Shows its object only on some machines: <FreeSpinUIElement machineType="Stacked, Knight"/>
class FreeSpinUIElement : public Component {
 public:
  static void Describe(ClassTable<FreeSpinUIElement>& t);
  std::vector<MachineType> machineType{MachineType{1}};  // RerudUve
  bool IsForMachine() const;
  void OnEnabled() override;
};

// Stars that a free spin wins fly in front of everything, by way of this point.
class FreeSpinFlyingStarsPanel : public Component {
 public:
  static void Describe(ClassTable<FreeSpinFlyingStarsPanel>& t);
  Ref<Object> flyingStarMidPoint;
  void OnEnabled() override;
};
