#include "game/ui/windows/QueuedWindowProxy.h"

#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/Monolith.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(QueuedWindowProxy, Component)

void QueuedWindowProxy::GenerateAndQueueProxy(const std::string& sender,
                                              QueuedProxySetting proxySettings) {
  Ref<AbstractWindowsManager> queue = AbstractWindowsManager::Instance();
  if (!queue || !Monolith::Instance()) return;
  Object* window = Object::Make("PROXY_" + sender, ConnectionlessPopupManager::Instance()->Owner());
  window->SetActive(false);
  auto* queued = window->Add<QueuedWindow>();  // first, so that the queue hears before the actions
  queued->DarkenBackgroundType = proxySettings.BackgroundType;
  queued->AllowClickThrough = proxySettings.AllowClickThrough;
  queue->AddToQueue(window, proxySettings.Priority);
  window->Add<QueuedWindowProxy>()->ProxySettings = std::move(proxySettings);
  // Its turn may never come.
  Scenes::OnLoaded().Add(window, [window, queue](const std::string&) {
    if (!queue) window->Destroy();
  });
}

void QueuedWindowProxy::OnEnabled() {
  if (ProxySettings.ActivatedAction) ProxySettings.ActivatedAction();
}

void QueuedWindowProxy::OnFrame() {
  try {
    if (ProxySettings.CheckActiveCondition && ProxySettings.CheckActiveCondition()) return;
  } catch (...) {
    LogHandlerError("the condition of a proxy window");
  }
  SetActive(false);
}

void QueuedWindowProxy::OnDisabled() {
  if (Frame::IsQuitting()) return;
  auto action = std::exchange(ProxySettings.DeactivatedAction, {});
  Owner()->Destroy();
  if (action) action();
}
