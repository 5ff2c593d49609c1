#include "game/ui/behaviours/Activation.h"

#include <algorithm>

#include "platform/Device.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ActivateObjectsOnStartup, Component)
REGISTER_COMPONENT(ActivateSequence, Component)
REGISTER_COMPONENT(DeactivateWhenAllChildrenAreInactive, Component)
REGISTER_COMPONENT(DisablePartner, Component)
REGISTER_COMPONENT(DisableRival, Component)
REGISTER_COMPONENT(DisableSelfTimer, Component)
REGISTER_COMPONENT(HideOnAwake, Component)
REGISTER_COMPONENT(HideByPlatform, Component)
REGISTER_COMPONENT(EnableComponentBasedOnPlatform, Component)
REGISTER_COMPONENT(SendOnEnable, Component)
REGISTER_COMPONENT(ToggleableComponent, Component)
REGISTER_COMPONENT(DisableOtherObject, Component)

void SetActiveAndWake(Object* object, bool on) {
  if (on && std::ranges::none_of(object->Children(), &Object::IsOn)) {
    for (Ref<Object> child : ObjectList(object->Children().begin(), object->Children().end())) {
      if (child) SetActiveAndWake(child, true);
    }
  }
  object->SetActive(on);
}

static void SetAll(const ObjectList& objects, bool on) {
  for (const Ref<Object>& object : objects) {
    if (object) SetActiveAndWake(object, on);
  }
}

void ActivateObjectsOnStartup::Describe(ClassTable<ActivateObjectsOnStartup>& t) {
  t.Field("gameObjects", &ActivateObjectsOnStartup::gameObjects);
}
void ActivateObjectsOnStartup::OnStart() { SetAll(gameObjects, true); }

void ActivateSequence::Describe(ClassTable<ActivateSequence>& t) {
  t.Field("gameObjects", &ActivateSequence::gameObjects);
  t.Field("interval", &ActivateSequence::interval).Field("delay", &ActivateSequence::delay);
  t.Field("deactivateSelfWhenFinished", &ActivateSequence::deactivateSelfWhenFinished);
}
void ActivateSequence::OnEnabled() {
  SetAll(gameObjects, false);
  Start(PlaySequence());
}
void ActivateSequence::OnDisabled() { SetAll(gameObjects, false); }

Routine ActivateSequence::PlaySequence() {
  if (delay > 0) co_await Seconds(delay);
  for (std::size_t i = 0; i < gameObjects.size(); ++i) {
    co_await Seconds(interval);
    if (gameObjects[i]) SetActiveAndWake(gameObjects[i], true);
  }
  if (deactivateSelfWhenFinished) SetActive(false);
}

void DeactivateWhenAllChildrenAreInactive::Describe(
    ClassTable<DeactivateWhenAllChildrenAreInactive>& t) {
  t.Field("deactivateWhat", &DeactivateWhenAllChildrenAreInactive::deactivateWhat);
  t.Field("exceptions", &DeactivateWhenAllChildrenAreInactive::exceptions);
}
void DeactivateWhenAllChildrenAreInactive::OnFrame() {
  for (Object* child : Owner()->Children()) {
    bool excepted = std::any_of(exceptions.begin(), exceptions.end(),
                                [&](const Ref<Object>& o) { return o.Get() == child; });
    if (child->IsOn() && !excepted) return;
  }
  Object* parent = Owner()->Parent();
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
  if (enablePartner) SetAll(partnersToDisable, true);
}
void DisablePartner::OnDisabled() {
  CancelCalls();
  if (disablePartner) SetAll(partnersToDisable, false);
}

void DisableRival::Describe(ClassTable<DisableRival>& t) {
  t.Field("rivals", &DisableRival::rivals);
}
void DisableRival::OnEnabled() { SetAll(rivals, false); }
void DisableRival::OnDisabled() { SetAll(rivals, true); }

void DisableSelfTimer::Describe(ClassTable<DisableSelfTimer>& t) {
  t.Field("time", &DisableSelfTimer::time);
  t.Call("DisableSelfDelayed", &DisableSelfTimer::DisableSelfDelayed);
}
void DisableSelfTimer::OnEnabled() {
  CancelCalls();
  CallLater("DisableSelfDelayed", time);
}

void HideByPlatform::Describe(ClassTable<HideByPlatform>& t) {
  t.Field("hideOnAndroid", &HideByPlatform::hideOnAndroid);
}
void HideByPlatform::OnEnabled() {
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
  SetEnabled(Device::Platform() == "android" ? onAndroid : onDefault);
}
void EnableComponentBasedOnPlatform::SetEnabled(bool state) {
  for (std::size_t i = 0; i < std::min(components.size(), classes.size()); ++i) {
    const ClassInfo* type = ClassInfo::Find(classes[i]);
    Component* component = components[i] && type ? components[i]->Get(type) : nullptr;
    if (component) component->SetEnabled(state);
  }
}

void SendOnEnable::Describe(ClassTable<SendOnEnable>& t) {
  t.Field("sendOnEnableTo", &SendOnEnable::sendOnEnableTo);
}
void SendOnEnable::OnEnabled() {
  for (const Ref<Object>& target : sendOnEnableTo) {
    if (!target) continue;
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
  if (otherObject) otherObject->SetActive(false);
}
