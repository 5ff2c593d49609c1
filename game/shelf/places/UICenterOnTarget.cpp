/*
 * Turns the distance between an object and the middle of the enclosing scroll view into a new
 * offset, and springs the view there. Each request looks the view up again; if there is none, it
 * warns and switches the component off. The search for the child nearest the middle uses the same
 * view but scrolls nothing.
 */
#include "game/shelf/places/UICenterOnTarget.h"

#include "core/Log.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(UICenterOnTarget, Component)
void UICenterOnTarget::Describe(ClassTable<UICenterOnTarget>& t) {
  t.Field("springStrength", &UICenterOnTarget::springStrength);
  t.Field("halfOffset", &UICenterOnTarget::halfOffset)
      .Call("Recenter", &UICenterOnTarget::Recenter);
}

static Vec3 MiddleOf(ScrollView* view) { return view->Owner()->ToWorld(view->Area().Centre()); }

ScrollView* UICenterOnTarget::FindView() {
  auto* view = Owner()->GetAbove<ScrollView>();
  if (view) return view;
  Log::Warning("UICenterOnTarget requires ScrollView on a parent object in order to work");
  SetEnabled(false);
  return nullptr;
}

void UICenterOnTarget::Recenter(Ref<Object> target) {
  ScrollView* view = FindView();
  if (!view) return;
  mCenteredObject = target;
  // Jumping to the present offset ends a running spring without moving the view.
  if (!target) return view->Jump(view->Offset());
  Vec3 aim = MiddleOf(view) * (halfOffset ? 0.5f : 1);
  Vec3 off = view->Owner()->ToLocal(target->WorldPosition()) - view->Owner()->ToLocal(aim);
  // Offsets grow to the right and downwards while y grows upwards, hence the minus: a target 30
  // below the aim adds 30.
  float way = view->direction == Direction::Horizontal ? off.x : -off.y;
  view->SpringTo(view->Offset() + way, springStrength);
}

Object* UICenterOnTarget::GetClosestToCenter(const Object* gridParent) {
  ScrollView* view = FindView();
  if (!view) return nullptr;
  auto distance = [middle = MiddleOf(view)](const Object* object) {
    return (object->WorldPosition() - middle).Length();
  };
  Object* closest = nullptr;
  for (Object* child : (gridParent ? gridParent : Owner())->Children()) {
    // Inactive children don't count. Of two equally near the earlier one wins, and with no active
    // child the result is null.
    if (child->IsActive() && (!closest || distance(child) < distance(closest))) closest = child;
  }
  return closest;
}
