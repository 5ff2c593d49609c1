#include "runtime/widgets/Layout.h"

#include <algorithm>

#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(Layout, Component)

void Layout::Describe(ClassTable<Layout>& t) {
  t.Field("sorted", &Layout::sorted).Field("leavesGaps", &Layout::leavesGaps);
  t.Field("watches", &Layout::watches).Field("seconds", &Layout::seconds);
  t.Field("useGrandchildren", &Layout::useGrandchildren).Field("onArranged", &Layout::onArranged);
  t.Call("Arrange", &Layout::Arrange).Call("ArrangeSoon", &Layout::ArrangeSoon);
}

bool Layout::TakesRoom(const Object* child) const {
  if (child->IsDestroyed()) return false;
  bool isEmptied = useGrandchildren && !child->Children().empty() && !child->Children()[0]->IsOn();
  return leavesGaps || (child->IsOn() && !isEmptied);
}

std::vector<Object*> Layout::Objects() const {
  std::vector<Object*> objects;
  for (Object* child : Owner()->Children()) {
    if (TakesRoom(child)) objects.push_back(child);
  }
  return objects;
}

void Layout::Arrange() {
  due_ = false;
  std::vector<Object*> objects = Objects();
  seen_ = 0;
  for (Object* object : objects) seen_ = seen_ * 31 + reinterpret_cast<std::size_t>(object);
  if (before) {
    std::stable_sort(objects.begin(), objects.end(), before);
  } else if (sorted) {
    std::stable_sort(objects.begin(), objects.end(),
                     [](const Object* a, const Object* b) { return a->Name() < b->Name(); });
  }
  Place(objects);
  if (auto* view = Owner()->GetAbove<ScrollView>()) view->Measure();
  onArranged.Fire();
}

void Layout::OnEnabled() {
  atOnce_ = true;
  if (watches || due_) Arrange();
  atOnce_ = false;
}

void Layout::OnLateFrame() {
  if (watches && !due_) {
    std::size_t sum = 0;
    for (const Object* child : Owner()->Children()) {
      if (TakesRoom(child)) sum = sum * 31 + reinterpret_cast<std::size_t>(child);
    }
    due_ = sum != seen_;
  }
  if (due_) Arrange();
}

void Layout::Put(Object* object, Vec2 at) {
  if (seconds > 0 && !atOnce_ && object->Position().XY() != at) {
    Tween::Move(object, at, seconds);
  } else {
    object->SetPosition(at);
  }
}
