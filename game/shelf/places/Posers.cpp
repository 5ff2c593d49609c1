// Place, turn and scale an object at fixed moments of its life.
#include "core/Random.h"
#include "game/ui/transforms/Pose.h"
#include "runtime/scene/Describe.h"

// At one place, whenever it is shown.
class SetPositionOnStart : public Component {
 public:
  static void Describe(ClassTable<SetPositionOnStart>& t) {
    t.Field("setPositon", &SetPositionOnStart::setPositon);
  }
  Vec3 setPositon;
  void OnEnabled() override { Owner()->SetPosition(setPositon); }
  void OnStart() override { OnEnabled(); }
};
REGISTER_COMPONENT(SetPositionOnStart, Component)

// Turned one way, whenever it is shown.
class SetRotationOnEnable : public Component {
 public:
  static void Describe(ClassTable<SetRotationOnEnable>& t) {
    t.Field("setRotation", &SetRotationOnEnable::setRotation);
  }
  Vec3 setRotation;
  void OnEnabled() override { Owner()->SetTurn(setRotation); }
};
REGISTER_COMPONENT(SetRotationOnEnable, Component)

// In one size, whenever it is shown.
class SetScaleOnEnable : public Component {
 public:
  static void Describe(ClassTable<SetScaleOnEnable>& t) {
    t.Field("scale", &SetScaleOnEnable::scale);
  }
  Vec3 scale{1, 1, 1};
  void OnEnabled() override { Owner()->SetScale(scale); }
};
REGISTER_COMPONENT(SetScaleOnEnable, Component)

NAMED_ENUM(UnparentType, UnparentToRoot, MoveUpOneLevel)

// Leaves its parent, for the root or the parent's own parent.
class UnparentOnAwake : public Component {
 public:
  static void Describe(ClassTable<UnparentOnAwake>& t) {
    t.Field("unparentType", &UnparentOnAwake::unparentType);
  }
  UnparentType unparentType = UnparentType::UnparentToRoot;

  void OnCreated() override {
    Object* parent = Owner()->Parent();
    if (unparentType == UnparentType::MoveUpOneLevel && parent && parent->Parent()) {
      Owner()->SetParent(parent->Parent(), true);
    } else if (parent) {
      Owner()->MoveToRoot(true);
    }
  }
};
REGISTER_COMPONENT(UnparentOnAwake, Component)

// Turned one of several ways, by chance.
class RandomizeOrientation : public Component {
 public:
  static void Describe(ClassTable<RandomizeOrientation>& t) {
    t.Field("orientations", &RandomizeOrientation::orientations);
  }
  std::vector<Vec3> orientations{{0, 0, 0}, {0, 0, 90}, {0, 0, 180}, {0, 0, 270}};

  void OnStart() override {
    int count = static_cast<int>(orientations.size());
    if (count > 0) Owner()->SetTurn(orientations[Random::Looks().Next(count)]);
  }
};
REGISTER_COMPONENT(RandomizeOrientation, Component)

// With `manualScale`, fits the object into `cachedScale` and keeps its proportions.
class FreezeScale : public Component {
 public:
  static void Describe(ClassTable<FreezeScale>& t) {
    t.Field("cachedScale", &FreezeScale::cachedScale)
        .Field("manualScale", &FreezeScale::manualScale);
    t.Field("fitInLimits", &FreezeScale::fitInLimits);
    t.Call("FitToLimit", &FreezeScale::FitToLimit).Call("Rescale", &FreezeScale::Rescale);
  }
  Vec3 cachedScale;
  bool manualScale = false, fitInLimits = true;

  void FitToLimit() {
    Vec2 now = Owner()->Scale().XY();
    float larger = std::max(now.x, now.y), limit = now.x >= now.y ? cachedScale.x : cachedScale.y;
    if (larger != 0) Owner()->SetScale(Vec3(now * (limit / larger), cachedScale.z));
  }
  void Rescale() {
    if (!manualScale) cachedScale = Owner()->Scale();
    if (fitInLimits) FitToLimit();
  }
  void OnEnabled() override { Rescale(); }
};
REGISTER_COMPONENT(FreezeScale, Component)

// Another object makes room while this one is shown.
class ToggleOtherTransformWhenActive : public Component {
 public:
  static void Describe(ClassTable<ToggleOtherTransformWhenActive>& t) {
    using Self = ToggleOtherTransformWhenActive;
    t.Field("transformToEffect", &Self::transformToEffect);
    // To a template, "enabled" is the component's own switch.
    t.Field("whenEnabled", &Self::enabled).Field("whenDisabled", &Self::disabled);
    t.Field("onlyEffectZPos", &Self::onlyEffectZPos);
  }
  Ref<Object> transformToEffect;
  LocalPose enabled, disabled;
  bool onlyEffectZPos = false;

  void saveNow(LocalPose& record) const { record = LocalPose::Of(transformToEffect); }
  void OnEnabled() override { Apply(enabled); }
  void OnDisabled() override { Apply(disabled); }

 private:
  void Apply(LocalPose pose) {
    if (!transformToEffect) return;
    if (onlyEffectZPos) pose.position = Vec3(transformToEffect->Position().XY(), pose.position.z);
    pose.ApplyTo(transformToEffect);
  }
};
REGISTER_COMPONENT(ToggleOtherTransformWhenActive, Component)
