// Objects that switch others on and off, and themselves.
#include "game/ui/behaviours/Activation.h"

#include <algorithm>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "platform/Device.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Describe.h"

// Shows others before its first frame.
class ActivateObjectsOnStartup : public Component {
 public:
  // The names given in Describe are those that templates write, so changing one also means
  // changing the templates that use it.
  static void Describe(ClassTable<ActivateObjectsOnStartup>& t);
  ObjectList gameObjects;
  void OnStart() override;
};

// One after the other, each time it is shown.
class ActivateSequence : public Component {
 public:
  static void Describe(ClassTable<ActivateSequence>& t);
  ObjectList gameObjects;
  // In seconds. The interval also passes before the first object, on top of the delay.
  float interval = 0.3f, delay = 0;
  bool deactivateSelfWhenFinished = false;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Routine PlaySequence();
};

// The numbers are fixed, so text or data that holds 0 or 1 keeps its meaning if the choices are
// put in another order.
NAMED_ENUM(DeactivateChoice, Self = 0, Parent = 1)
// Goes, or its parent does, when nothing in it is left to see.
class DeactivateWhenAllChildrenAreInactive : public Component {
 public:
  static void Describe(ClassTable<DeactivateWhenAllChildrenAreInactive>& t);
  DeactivateChoice deactivateWhat = DeactivateChoice::Parent;
  ObjectList exceptions;  // may stay on
  void OnFrame() override;
};

// Its partners come and go with it.
class DisablePartner : public Component {
 public:
  static void Describe(ClassTable<DisablePartner>& t);
  ObjectList partnersToDisable;
  bool enablePartner = true, disablePartner = true;
  void Reset();
  // Reset is called by the name under which Describe lists it; the two strings have to change
  // together.
  void OnEnabled() override { CallLater("Reset", 0); }
  void OnDisabled() override;
};

// Off until somebody wants it.
class HideOnAwake : public Component {
 public:
  // It runs once, at creation, so whoever switches the object on later isn't overruled.
  void OnCreated() override { SetActive(false); }
};

// Not on every kind of device.
class HideByPlatform : public Component {
 public:
  static void Describe(ClassTable<HideByPlatform>& t);
  bool hideOnAndroid = false;  // as which the desktop counts
  void OnEnabled() override;
};

// Switches components, each named by its object and its class, by the kind of device.
//   <EnableComponentBasedOnPlatform components="#Glow #Rays"
//                                   classes="Sprite, TweenRotation" onAndroid="true"/>
class EnableComponentBasedOnPlatform : public Component {
 public:
  static void Describe(ClassTable<EnableComponentBasedOnPlatform>& t);
  // Paired with the classes by position: in the example above, the Sprite of Glow and the
  // TweenRotation of Rays are switched, not both classes on both objects.
  ObjectList components;
  std::vector<std::string> classes;
  bool onDefault = false, onAndroid = false, onIphone = false, onKindle = false;
  bool onMicrosoft = false, onCloudzilla = false, onWebPlayer = false, onWebGL = false;

  void DoEnableCheck();
  void SetEnabled(bool state);  // of those
  void OnCreated() override { DoEnableCheck(); }
};

// Runs what all its targets do when they are shown, once more.
class SendOnEnable : public Component {
 public:
  static void Describe(ClassTable<SendOnEnable>& t);
  // Its own object must not be among them, or OnEnabled would call itself without end.
  ObjectList sendOnEnableTo;
  void OnEnabled() override;
};

// Something that a list can name and switch off.
class ToggleableComponent : public Component {
 public:
  static void Describe(ClassTable<ToggleableComponent>& t);
  const std::string& GetName() const { return Name(); }
  // Despite the name it works in one direction: a second call doesn't bring the object back.
  void Toggle() { SetActive(false); }
};

// Switches another one off as it is made.
class DisableOtherObject : public Component {
 public:
  static void Describe(ClassTable<DisableOtherObject>& t);
  Ref<Object> otherObject;
  void OnCreated() override;
};

REGISTER_COMPONENT(ActivateObjectsOnStartup, Component)
REGISTER_COMPONENT(ActivateSequence, Component)
REGISTER_COMPONENT(DeactivateWhenAllChildrenAreInactive, Component)
REGISTER_COMPONENT(DisablePartner, Component)
REGISTER_COMPONENT(HideOnAwake, Component)
REGISTER_COMPONENT(HideByPlatform, Component)
REGISTER_COMPONENT(EnableComponentBasedOnPlatform, Component)
REGISTER_COMPONENT(SendOnEnable, Component)
REGISTER_COMPONENT(ToggleableComponent, Component)
REGISTER_COMPONENT(DisableOtherObject, Component)

void ActivateObjectsOnStartup::Describe(ClassTable<ActivateObjectsOnStartup>& t) {
  t.Field("gameObjects", &ActivateObjectsOnStartup::gameObjects);
}

void ActivateObjectsOnStartup::OnStart() { SetActiveAndWake(gameObjects, true); }

void ActivateSequence::Describe(ClassTable<ActivateSequence>& t) {
  t.Field("gameObjects", &ActivateSequence::gameObjects);
  t.Field("interval", &ActivateSequence::interval).Field("delay", &ActivateSequence::delay);
  t.Field("deactivateSelfWhenFinished", &ActivateSequence::deactivateSelfWhenFinished);
}

void ActivateSequence::OnEnabled() {
  // Everything goes off first, so a sequence starts from nothing even if the objects were left on
  // in the scene.
  SetActiveAndWake(gameObjects, false);
  Start(PlaySequence());
}

// The objects don't outlast the one that shows them: when it goes off, at whatever point of the
// sequence, they go too.
void ActivateSequence::OnDisabled() { SetActiveAndWake(gameObjects, false); }

Routine ActivateSequence::PlaySequence() {
  if (delay > 0) co_await Seconds(delay);
  for (std::size_t i = 0; i < gameObjects.size(); ++i) {
    co_await Seconds(interval);
    // Looked at after the wait, since an object can be destroyed during it. An empty place still
    // takes up its interval.
    if (gameObjects[i]) SetActiveAndWake(gameObjects[i], true);
  }
  // Switching itself off also leads to OnDisabled, which puts the shown objects off again.
  if (deactivateSelfWhenFinished) SetActive(false);
}

void DeactivateWhenAllChildrenAreInactive::Describe(
    ClassTable<DeactivateWhenAllChildrenAreInactive>& t) {
  t.Field("deactivateWhat", &DeactivateWhenAllChildrenAreInactive::deactivateWhat);
  t.Field("exceptions", &DeactivateWhenAllChildrenAreInactive::exceptions);
}

// One child that is on and not excepted is enough to keep things as they are. Without children, or
// with excepted ones alone, the loop runs through and the object or its parent goes off in this
// frame.
void DeactivateWhenAllChildrenAreInactive::OnFrame() {
  for (Object* child : Owner()->Children()) {
    // Compared by identity, so an exception has to be a direct child; naming something deeper down
    // has no effect.
    bool excepted = std::any_of(exceptions.begin(), exceptions.end(),
                                [&](const Ref<Object>& o) { return o.Get() == child; });
    if (child->IsOn() && !excepted) return;
  }
  Object* parent = Owner()->Parent();
  // At the top of the tree there is no parent, and the choice of Parent then does nothing.
  if (deactivateWhat == DeactivateChoice::Self)
    SetActive(false);
  else if (parent)
    parent->SetActive(false);
}

void DisablePartner::Describe(ClassTable<DisablePartner>& t) {
  t.Field("partnersToDisable", &DisablePartner::partnersToDisable);
  t.Field("enablePartner", &DisablePartner::enablePartner);
  t.Field("disablePartner", &DisablePartner::disablePartner);
  t.Call("Reset", &DisablePartner::Reset);
}

void DisablePartner::Reset() {
  // The two flags are independent: with enablePartner off, the partners go with this object but
  // have to be brought back by somebody else.
  if (enablePartner) SetActiveAndWake(partnersToDisable, true);
}

void DisablePartner::OnDisabled() {
  // Shown and hidden again at once, the object could still have a Reset pending, which would
  // switch the partners on after it had gone.
  CancelCalls();
  if (disablePartner) SetActiveAndWake(partnersToDisable, false);
}

void HideByPlatform::Describe(ClassTable<HideByPlatform>& t) {
  t.Field("hideOnAndroid", &HideByPlatform::hideOnAndroid);
}

void HideByPlatform::OnEnabled() {
  // Checked at each showing, so on Android the object can't be brought back by switching it on
  // again.
  if (hideOnAndroid && Device::Platform() == "android") SetActive(false);
}

void EnableComponentBasedOnPlatform::Describe(ClassTable<EnableComponentBasedOnPlatform>& t) {
  using Self = EnableComponentBasedOnPlatform;
  t.Field("components", &Self::components).Field("classes", &Self::classes);
  t.Field("onDefault", &Self::onDefault).Field("onAndroid", &Self::onAndroid);
  t.Field("onIphone", &Self::onIphone).Field("onKindle", &Self::onKindle);
  t.Field("onMicrosoft", &Self::onMicrosoft).Field("onCloudzilla", &Self::onCloudzilla);
  t.Field("onWebPlayer", &Self::onWebPlayer).Field("onWebGL", &Self::onWebGL);
}

void EnableComponentBasedOnPlatform::DoEnableCheck() {
  // With onAndroid="true" and nothing else set, the listed components are on under Android and off
  // on other platforms. It sets both ways, so whatever state the template gave them is
  // overwritten.
  SetEnabled(Device::Platform() == "android" ? onAndroid : onDefault);
}

void EnableComponentBasedOnPlatform::SetEnabled(bool state) {
  // If one list is longer, its surplus entries have no partner and are left out.
  for (std::size_t i = 0; i < std::min(components.size(), classes.size()); ++i) {
    const ClassInfo* type = ClassInfo::Find(classes[i]);
    // An empty reference, an unknown class name or an object without such a component is passed
    // over quietly, and the remaining pairs are still handled.
    Component* component = components[i] && type ? components[i]->Get(type) : nullptr;
    if (component) component->SetEnabled(state);
  }
}

void SendOnEnable::Describe(ClassTable<SendOnEnable>& t) {
  t.Field("sendOnEnableTo", &SendOnEnable::sendOnEnableTo);
}

// Calls the handlers directly and doesn't switch anything: the targets stay as they are, and their
// components must bear being enabled twice in a row.
void SendOnEnable::OnEnabled() {
  for (const Ref<Object>& target : sendOnEnableTo) {
    if (!target) continue;
    // Goes by index and asks for the size each time round, because a component's OnEnabled may add
    // others to the same object, which could upset an iterator.
    for (std::size_t i = 0; i < target->Components().size(); ++i) {
      Component* component = target->Components()[i].get();
      if (component->IsEnabled()) component->OnEnabled();
    }
  }
}

void ToggleableComponent::Describe(ClassTable<ToggleableComponent>& t) {
  t.Call("Toggle", &ToggleableComponent::Toggle);
}

void DisableOtherObject::Describe(ClassTable<DisableOtherObject>& t) {
  t.Field("otherObject", &DisableOtherObject::otherObject);
}

void DisableOtherObject::OnCreated() {
  // Happens once, at creation; the other object can be switched on again afterwards.
  if (otherObject) otherObject->SetActive(false);
}
