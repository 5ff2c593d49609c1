#pragma once
// Objects that switch others on and off, and themselves. Templates use them; nothing calls them.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

using ObjectList = std::vector<Ref<Object>>;

// Switches an object; one whose children are all off wakes them with it, and so on below.
void SetActiveAndWake(Object* object, bool on);

class ActivateObjectsOnStartup : public Component {
 public:
  static void Describe(ClassTable<ActivateObjectsOnStartup>& t);
  ObjectList gameObjects;
  void OnStart() override;
};

// One after the other, each time it is shown.
class ActivateSequence : public Component {
 public:
  static void Describe(ClassTable<ActivateSequence>& t);
  ObjectList gameObjects;
  float interval = 0.3f, delay = 0;
  bool deactivateSelfWhenFinished = false;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Routine PlaySequence();
};

NAMED_ENUM(DeactivateChoice, Self = 0, Parent = 1)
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
  void OnEnabled() override { CallLater("Reset", 0); }
  void OnDisabled() override;
};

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

class HideOnAwake : public Component {
 public:
  void OnCreated() override { SetActive(false); }
};

class HideByPlatform : public Component {
 public:
  static void Describe(ClassTable<HideByPlatform>& t);
  bool hideOnAndroid = false;  // as which the desktop counts
  void OnEnabled() override;
};

// Switches components, each named by its object and its class, by the kind of device.
//   <EnableComponentBasedOnPlatform components="#Glow #Rays" classes="Sprite, TweenRotation"
//   onAndroid="true"/>
class EnableComponentBasedOnPlatform : public Component {
 public:
  static void Describe(ClassTable<EnableComponentBasedOnPlatform>& t);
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
  ObjectList sendOnEnableTo;
  void OnEnabled() override;
};

// Something that a list can name and switch off.
class ToggleableComponent : public Component {
 public:
  static void Describe(ClassTable<ToggleableComponent>& t);
  const std::string& GetName() const { return Name(); }
  void Toggle() { SetActive(false); }
};

class DisableOtherObject : public Component {
 public:
  static void Describe(ClassTable<DisableOtherObject>& t);
  Ref<Object> otherObject;
  void OnCreated() override;
};
