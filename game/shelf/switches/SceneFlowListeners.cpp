// What objects do when the data are ready, or the scene is about to change.
#include <map>
#include <string>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/ui/behaviours/Lifetime.h"
#include "game/ui/behaviours/ToldToggles.h"
#include "platform/Device.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Camera.h"

// Shows another object when the player's data are there.
class ActivateAfterDataIsLoaded : public Component {
 public:
  static void Describe(ClassTable<ActivateAfterDataIsLoaded>& t) {
    t.Field("enableObject", &ActivateAfterDataIsLoaded::enableObject);
    t.Call(kDataReady, &ActivateAfterDataIsLoaded::OnDataReady);
  }
  Ref<Object> enableObject;

  void OnCreated() override { NotificationCenter::AddObserver(this, kDataReady); }
  void OnDataReady() {
    if (enableObject) enableObject->SetActive(true);
  }
};
REGISTER_COMPONENT(ActivateAfterDataIsLoaded, Component)

// Goes when the player has chosen a machine.
class HideOnLevelLoadingSoon : public Component {
 public:
  static void Describe(ClassTable<HideOnLevelLoadingSoon>& t) {
    t.Call(kLevelLoadingSoon, &HideOnLevelLoadingSoon::OnLevelLoadingSoon);
  }
  void OnStart() override { NotificationCenter::AddObserver(this, kLevelLoadingSoon); }
  void OnLevelLoadingSoon() { SetActive(false); }
};
REGISTER_COMPONENT(HideOnLevelLoadingSoon, Component)

// Plays the tweens beside it on the way to a machine, or back.
class PlayTweenOnLevelLoadingSoon : public Component {
 public:
  static void Describe(ClassTable<PlayTweenOnLevelLoadingSoon>& t) {
    using Self = PlayTweenOnLevelLoadingSoon;
    t.Field("onMenuLoadingSoon", &Self::onMenuLoadingSoon);
    t.Field("onLevelLoadingSoon", &Self::onLevelLoadingSoon);
    t.Call(kMenuLoadingSoon, &Self::Play).Call(kLevelLoadingSoon, &Self::Play);
  }
  bool onMenuLoadingSoon = false, onLevelLoadingSoon = true;

  void OnStart() override {
    NotificationCenter::AddObserver(this, kLevelLoadingSoon);
    NotificationCenter::AddObserver(this, kMenuLoadingSoon);
  }
  void Play(const Notification& notice) {
    if (!(notice.Is(kMenuLoadingSoon) ? onMenuLoadingSoon : onLevelLoadingSoon)) return;
    for (const auto& component : Owner()->Components()) {
      if (auto* tween = dynamic_cast<Tweener*>(component.get())) tween->PlayForward();
    }
  }
};
REGISTER_COMPONENT(PlayTweenOnLevelLoadingSoon, Component)

// For the leagues' scene on one platform alone.
class OnSceneLoadedSendNotificationVIPIOS : public Component {
 public:
  static void Describe(ClassTable<OnSceneLoadedSendNotificationVIPIOS>& t) {
    t.Field("notificationToSend", &OnSceneLoadedSendNotificationVIPIOS::notificationToSend,
            "notice");
  }
  std::string notificationToSend;

  void OnCreated() override {
    Scenes::OnLoaded().Add(this, [this](const std::string& scene) {
      if (Device::Platform() != "ios" || Scenes::ActiveName() != "Leagues_Scene") return;
      Log::Info("Scene loaded: " + scene);
      if (!notificationToSend.empty())
        NotificationCenter::PostNotification({this, notificationToSend, {}});
    });
  }
  void OnEnabled() override { Log::Info(Name() + " waits for scene loads"); }
};
REGISTER_COMPONENT(OnSceneLoadedSendNotificationVIPIOS, Component)

// Takes a button's click and does nothing with it: tournaments show and hide by themselves.
class DisableTournamentUIFromGameControl : public Component {
 public:
  static void Describe(ClassTable<DisableTournamentUIFromGameControl>& t) {
    t.Field("enableUI", &DisableTournamentUIFromGameControl::enableUI);
    t.Call("OnClick", &DisableTournamentUIFromGameControl::OnClick);
  }
  bool enableUI = false;
  void OnClick() {}
};
REGISTER_COMPONENT(DisableTournamentUIFromGameControl, Component)

// Goes when it is told to, after a while.
class DisableSelfWhenTold : public Component {
 public:
  static void Describe(ClassTable<DisableSelfWhenTold>& t);
  float delay = 0;

  void DisableSelf() { CallAfter(this, "Deactivate", delay); }
  virtual void Deactivate() { SetActive(false); }
  void OnEnabled() override { CancelCall("Deactivate"); }
};

REGISTER_COMPONENT(DisableSelfWhenTold, Component)
void DisableSelfWhenTold::Describe(ClassTable<DisableSelfWhenTold>& t) {
  t.Field("delay", &DisableSelfWhenTold::delay);
  t.Call("DisableSelf", &DisableSelfWhenTold::DisableSelf);
  t.Call("Deactivate", &DisableSelfWhenTold::Deactivate);
}

// Switches a camera after each change of scene.
class EnableCameraOnLevelWasLoaded : public Component {
 public:
  static void Describe(ClassTable<EnableCameraOnLevelWasLoaded>& t);
  Ref<Camera> targetCamera;  // none: the one beside it
  bool enabledValue = true;

  void OnCreated() override;
};

REGISTER_COMPONENT(EnableCameraOnLevelWasLoaded, Component)
void EnableCameraOnLevelWasLoaded::Describe(ClassTable<EnableCameraOnLevelWasLoaded>& t) {
  t.Field("targetCamera", &EnableCameraOnLevelWasLoaded::targetCamera);
  t.Field("enabledValue", &EnableCameraOnLevelWasLoaded::enabledValue);
}
void EnableCameraOnLevelWasLoaded::OnCreated() {
  Scenes::OnLoaded().Add(this, [this](const std::string&) {
    if (!targetCamera) targetCamera = Get<Camera>();
    if (targetCamera) targetCamera->SetEnabled(enabledValue);
  });
}

// With each scene load, ends the children that carry a DestroyOnLevelWasLoaded, inactive ones, too.
class DestroyChildrenOnLevelWasLoaded : public Component {
  void OnCreated() override {
    Scenes::OnLoaded().Add(this, [this](const std::string&) {
      for (Object* child : std::vector(Owner()->Children())) {
        if (child->Get<DestroyOnLevelWasLoaded>()) child->Destroy();
      }
    });
  }
};
REGISTER_COMPONENT(DestroyChildrenOnLevelWasLoaded, Component)

// Survives scene loads. A second copy that a scene brings again removes itself.
class PersistentObject : public Component {
 public:
  static void Describe(ClassTable<PersistentObject>& t) {
    t.Field("makeRootPersistent", &PersistentObject::makeRootPersistent);
  }
  bool makeRootPersistent = false;

  void OnCreated() override {
    static std::map<std::string, Ref<Object>> persistentObjects;  // by path
    Object* target = Owner();
    while (makeRootPersistent && target->Parent()) target = target->Parent();
    Ref<Object>& first = persistentObjects[Owner()->Path()];
    if (first) {
      target->Destroy();
      return;
    }
    first = target;
    target->SetName(target->Name() + " (Persistent)");
    target->KeepAcrossLoads();
  }
};
REGISTER_COMPONENT(PersistentObject, Component)
