#pragma once
// The persistent root: the managers that live as long as the game, and the windows that they keep.
// Made on first use from the template SlotsPersistentManagers.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Monolith : public Component {
 public:
  static Monolith* Instance();  // none when the template is missing, and while the game quits
  void OnCreated() override;
};
