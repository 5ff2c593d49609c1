// What an object does to itself, its children or its partners as it wakes.
#include <string>
#include <vector>

#include "core/Text.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/Monolith.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/TapArea.h"

namespace {

// Where a moved child stands: position, turn and scale, as nine numbers.
struct ChildTransform {
  Vec3 Position, Rotation, Scale{1, 1, 1};
};

}  // namespace

template <>
struct TextForm<ChildTransform> {
  static std::optional<ChildTransform> Read(std::string_view text) {
    std::vector<float> n;
    for (std::string_view word : Split(Trim(text), ' ')) {
      std::optional<float> number = ParseFloat(word);
      if (!number) return std::nullopt;
      n.push_back(*number);
    }
    if (n.size() != 9) return std::nullopt;
    return ChildTransform{{n[0], n[1], n[2]}, {n[3], n[4], n[5]}, {n[6], n[7], n[8]}};
  }
  static std::string Write(const ChildTransform& t) {
    return Str(WriteText(t.Position), " ", WriteText(t.Rotation), " ", WriteText(t.Scale));
  }
};

namespace {

// Off as soon as it is made, or before its first frame.
class DisableOnAwake : public Component {
 public:
  static void Describe(ClassTable<DisableOnAwake>& t) {
    t.Field("doWhen", &DisableOnAwake::doWhen);
  }
  std::string doWhen = "On Awake()";

  void OnCreated() override {
    if (doWhen == "On Awake()") SetActive(false);
  }
  void OnStart() override {
    if (doWhen == "On Start()") SetActive(false);
  }
};
REGISTER_COMPONENT(DisableOnAwake, Component)

// In its parent or in the world.
class SetPositionOnAwake : public Component {
 public:
  static void Describe(ClassTable<SetPositionOnAwake>& t) {
    t.Field("localPosition", &SetPositionOnAwake::localPosition);
    t.Field("position", &SetPositionOnAwake::position);
  }
  bool localPosition = true;
  Vec3 position;

  void OnCreated() override {
    localPosition ? Owner()->SetPosition(position) : Owner()->SetWorldPosition(position);
  }
};
REGISTER_COMPONENT(SetPositionOnAwake, Component)

// Keeps the tap area beside it as large as something that is sized by its scale.
class BoxColliderSetSizeToTransform : public Component {
 public:
  static void Describe(ClassTable<BoxColliderSetSizeToTransform>& t) {
    using Self = BoxColliderSetSizeToTransform;
    t.Field("runOnce", &Self::runOnce).Field("transformToMatch", &Self::transformToMatch);
    t.Field("centerOffset", &Self::centerOffset);
    t.Field("centerOffsetMultiplier", &Self::centerOffsetMultiplier).Call("Resize", &Self::Resize);
  }
  bool runOnce = false;  // only when Resize is called
  Ref<Object> transformToMatch;
  bool centerOffset = false;
  Vec3 centerOffsetMultiplier{1, 1, 1};  // where its middle lies, in its own sizes

  void OnStart() override { SetEnabled(Get<TapArea>() != nullptr); }
  void OnFrame() override {
    if (!runOnce) Resize();
  }
  void Resize() {
    auto* boxCollider = Get<TapArea>();
    if (!boxCollider || !transformToMatch) return;
    boxCollider->size = transformToMatch->Scale().XY();
    if (centerOffset) boxCollider->pivot = Vec2{0.5f, 0.5f} - centerOffsetMultiplier.XY();
  }
};
REGISTER_COMPONENT(BoxColliderSetSizeToTransform, Component)

// Switches others on and off with its own object.
class ActivePartners : public Component {
 public:
  static void Describe(ClassTable<ActivePartners>& t) {
    using Self = ActivePartners;
    t.Field("enable", &Self::enable).Field("disable", &Self::disable);
    t.Field("partners", &Self::partners).Field("useOppositeStates", &Self::useOppositeStates);
    t.Call("ActivatePartners", &Self::ActivatePartners);
  }
  bool enable = true, disable = true;  // which of its own changes they follow
  std::vector<Ref<Object>> partners;
  bool useOppositeStates = false;

  void OnEnabled() override {
    if (enable) ActivatePartners(true);
  }
  void OnDisabled() override {
    if (disable) ActivatePartners(false);
  }
  void ActivatePartners(bool isActive) {
    for (Object* partner : partners) {
      if (partner) partner->SetActive(isActive != useOppositeStates);
    }
  }
};
REGISTER_COMPONENT(ActivePartners, Component)

// Hands its children to another parent, as a rule the one of the popups, which outlives scenes.
class OnAwakeMoveChildrenToElsewhere : public Component {
 public:
  static void Describe(ClassTable<OnAwakeMoveChildrenToElsewhere>& t) {
    using Self = OnAwakeMoveChildrenToElsewhere;
    t.Field("elsewhereParent", &Self::elsewhereParent);
    t.Field("elsewhereIsMonolith", &Self::elsewhereIsMonolith);
    t.Field("destroyThisAfterMove", &Self::destroyThisAfterMove);
    t.Field("children", &Self::children).Field("childTransforms", &Self::childTransforms);
    t.Field("preservePosX", &Self::preservePosX).Field("preservePosY", &Self::preservePosY);
    t.Field("preservePosZ", &Self::preservePosZ).Field("preserveRotX", &Self::preserveRotX);
    t.Field("preserveRotY", &Self::preserveRotY).Field("preserveRotZ", &Self::preserveRotZ);
    t.Field("preserveScaleX", &Self::preserveScaleX).Field("preserveScaleY", &Self::preserveScaleY);
    t.Field("preserveScaleZ", &Self::preserveScaleZ);
  }
  Ref<Object> elsewhereParent;
  bool elsewhereIsMonolith = true;  // without a parent; else they go to the scene's top
  bool destroyThisAfterMove = true;
  std::vector<Ref<Object>> children;            // all, unless told otherwise
  std::vector<ChildTransform> childTransforms;  // for the axes that aren't preserved
  bool preservePosX = false, preservePosY = false, preservePosZ = false;
  bool preserveRotX = false, preserveRotY = false, preserveRotZ = false;
  bool preserveScaleX = false, preserveScaleY = false, preserveScaleZ = false;

  void OnStart() override {
    if (children.empty()) children.assign(Owner()->Children().begin(), Owner()->Children().end());
    childTransforms.resize(children.size());
    Object* parent = elsewhereParent;
    if (!parent && elsewhereIsMonolith && Monolith::Instance()) {
      parent = ConnectionlessPopupManager::Instance()->Owner();
    }
    for (std::size_t i = 0; i < children.size(); ++i) {
      if (!children[i]) continue;
      parent ? children[i]->SetParent(parent) : children[i]->MoveToRoot();
      ApplyTransform(children[i], i);
    }
    if (destroyThisAfterMove) Owner()->Destroy();
  }

  void ApplyTransform(Object* child, std::size_t index) {
    auto pick = [](Vec3 own, Vec3 given, bool x, bool y, bool z) {
      return Vec3(x ? own.x : given.x, y ? own.y : given.y, z ? own.z : given.z);
    };
    const ChildTransform& given = childTransforms[index];
    child->SetPosition(
        pick(child->Position(), given.Position, preservePosX, preservePosY, preservePosZ));
    child->SetTurn(pick(child->Turn(), given.Rotation, preserveRotX, preserveRotY, preserveRotZ));
    child->SetScale(
        pick(child->Scale(), given.Scale, preserveScaleX, preserveScaleY, preserveScaleZ));
  }
};
REGISTER_COMPONENT(OnAwakeMoveChildrenToElsewhere, Component)

}  // namespace
