#pragma once
// Objects that switch others off, or themselves after a while.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

using ObjectList = std::vector<Ref<Object>>;

// Switches an object; one whose children are all off wakes them with it, and so on below.
void SetActiveAndWake(Object* object, bool on);
void SetActiveAndWake(const ObjectList& objects, bool on);

// Its rivals are off while it is on.
class DisableRival : public Component {
 public:
  static void Describe(ClassTable<DisableRival>& t);
  ObjectList rivals;
  void OnEnabled() override;
  void OnDisabled() override;
};

class DisableSelfTimer : public Component {
 public:
  static void Describe(ClassTable<DisableSelfTimer>& t);
  float time = 0;
  void OnEnabled() override;
  void DisableSelfDelayed() { SetActive(false); }
};
