
/*
 * Each frame, copies the chosen axes of the target's position onto the owner and keeps the owner's
 * own values on the rest. One switch picks parent-relative or world coordinates for both reads and
 * for the write, so they agree.
 */
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Camera.h"

// Takes some axes of another object's place.
class MatchPosition : public Component {
 public:
  static void Describe(ClassTable<MatchPosition>& t);
  Ref<Object> target;
  bool isLocal = false;
  bool x = false, y = false, z = false;
  void OnFrame() override;
};

REGISTER_COMPONENT(MatchPosition, Component)

void MatchPosition::Describe(ClassTable<MatchPosition>& t) {
  t.Field("target", &MatchPosition::target).Field("isLocal", &MatchPosition::isLocal);
  t.Field("x", &MatchPosition::x).Field("y", &MatchPosition::y).Field("z", &MatchPosition::z);
}

void MatchPosition::OnFrame() {
  if (!target) return;
  Vec3 theirs = isLocal ? target->Position() : target->WorldPosition();
  Vec3 own = isLocal ? Owner()->Position() : Owner()->WorldPosition();
  // With only x chosen, a target at (5, 6, 7) moves an owner at (1, 2, 3) to (5, 2, 3).
  Vec3 at(x ? theirs.x : own.x, y ? theirs.y : own.y, z ? theirs.z : own.z);
  if (isLocal)
    Owner()->SetPosition(at);
  else
    Owner()->SetWorldPosition(at);
}
