// What happens elsewhere when an object is shown or hidden.
#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/ui/transforms/TransformExtensions.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Camera.h"

// What the next two share: the object that they tell, and the message.
class MessageRelay : public Component {
 public:
  static void Describe(ClassTable<MessageRelay>& t) {
    t.Field("go", &MessageRelay::go).Field("function", &MessageRelay::function);
  }
  Ref<Object> go;
  std::string function;

 protected:
  void Send() {
    if (go) go->Send(function);
  }
};
REGISTER_COMPONENT(MessageRelay, Component)

// Calls another object when it is shown.
class OnEnableSendMessage : public MessageRelay {
 public:
  void OnEnabled() override { Send(); }
};
REGISTER_COMPONENT(OnEnableSendMessage, MessageRelay)

// Calls another object when it is hidden.
class OnDisableSendMessage : public MessageRelay {
 public:
  void OnDisabled() override {
    Log::Info("MESSAGE SENT");
    Send();
  }
};
REGISTER_COMPONENT(OnDisableSendMessage, MessageRelay)

// Posts a notice when it is hidden, or shown, too.
class OnDisableSendNotification : public Component {
 public:
  static void Describe(ClassTable<OnDisableSendNotification>& t) {
    t.Field("notification", &OnDisableSendNotification::notification, "notice");
    t.Field("doOnEnable", &OnDisableSendNotification::doOnEnable);
  }
  std::string notification;
  bool doOnEnable = false;  // then, too

  void OnEnabled() override {
    if (doOnEnable) NotificationCenter::PostNotification({this, notification, {}});
  }
  void OnDisabled() override { NotificationCenter::PostNotification({this, notification, {}}); }
};
REGISTER_COMPONENT(OnDisableSendNotification, Component)

// The nearest camera above it has another depth meanwhile.
class OnEnableChangeCameraDepth : public Component {
 public:
  static void Describe(ClassTable<OnEnableChangeCameraDepth>& t) {
    t.Field("depthValue", &OnEnableChangeCameraDepth::depthValue);
  }
  float depthValue = 0;

  void OnEnabled() override {
    camera_ = Owner()->GetAbove<Camera>();
    if (camera_) cachedValue = std::exchange(camera_->depth, depthValue);
  }
  void OnDisabled() override {
    if (camera_) camera_->depth = cachedValue;
  }

 private:
  Ref<Camera> camera_;
  float cachedValue = 0;
};
REGISTER_COMPONENT(OnEnableChangeCameraDepth, Component)

// Only in the lobby, or only at the machines.
class HideChildrenBasedOnScene : public Component {
 public:
  static void Describe(ClassTable<HideChildrenBasedOnScene>& t) {
    t.Field("scene", &HideChildrenBasedOnScene::scene);
    t.Field("hideWhenSceneMatches", &HideChildrenBasedOnScene::hideWhenSceneMatches);
    t.Call("DoCheck", &HideChildrenBasedOnScene::DoCheck);
  }
  GameScenes scene = GameScenes::game;
  bool hideWhenSceneMatches = true;  // false: they show there alone

  void DoCheck() {
    bool matches = GameLevelLoadLogic::GetCurrentLoadedScene() == scene;
    SetActiveChildren(Owner(), matches != hideWhenSceneMatches);
  }
  void OnEnabled() override { DoCheck(); }
  void OnStart() override { DoCheck(); }
};
REGISTER_COMPONENT(HideChildrenBasedOnScene, Component)

// Marks the window in which coins are bought, for whoever looks for one in the scene.
class GeneralPurchaseWindow : public Component {};
REGISTER_COMPONENT(GeneralPurchaseWindow, Component)
